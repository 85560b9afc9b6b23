/// <summary>
/// A dropdown: shows the chosen value, and a list of the other values after a click. The list is open while the panel has the
/// focus.
/// </summary>
public partial class UI_Panel_Dropdown : UI_PopDownPanel
{
    /// <summary>Raised with the index of the newly chosen value.</summary>
    [Authored]
    public class OnDropdownItemSelectedEvent : WiredEvent<int>;

    [Authored] private UI_DropdownItem _mainItem;

    /// <summary>The template for the rows of the list.</summary>
    [Authored] private UI_DropdownItem _prefabItem;
    [Authored] private bool _autoSetup = true;
    [Authored] private List<UI_DropdownItem> _dropdownItems = [];
    [Authored] private List<DropdownItemInfo> _itemInfos = [];
    [Authored] private OnDropdownItemSelectedEvent _onDropdownItemSelected = new();
    [Authored] private int _selectedIndex;
    [Authored] private int _dontShowIndex = -1;
    [Authored] private bool _hideSelectedItems = true;

    public OnDropdownItemSelectedEvent onDropdownItemSelected => _onDropdownItemSelected;
    public int SelectedIndex => _selectedIndex;
    public int DontShowIndex => _dontShowIndex;
    public bool HidingSelectedItems => _hideSelectedItems;

    protected override void MStart()
    {
        base.MStart();
        if (_autoSetup)
            SetupItems(true, 0);
    }

    /// <summary>Replaces the authored values.</summary>
    public void SetItems(IEnumerable<DropdownItemInfo> inInfos, int inIndexToSelect = 0)
    {
        _itemInfos = [.. inInfos];
        SetupItems(true, inIndexToSelect);
    }

    /// <summary>Leaves a value out of the list. -1 shows all.</summary>
    public void HideValueAtIndex(int inIndex) => _dontShowIndex = inIndex;

    /// <summary>Whether the list leaves out the value that is already chosen.</summary>
    [NotYetUsed("Templates say whether the list leaves out the chosen value.")]
    public void HideSelectedItems(bool inHide) => _hideSelectedItems = inHide;

    /// <summary>Fills the rows of the list.</summary>
    /// <param name="inIsInitialSetup">True the first time and after the values have changed.</param>
    /// <param name="inIndexToSelect">The value to choose. Below 0, the choice stays as it is.</param>
    public void SetupItems(bool inIsInitialSetup, int inIndexToSelect)
    {
        if (inIndexToSelect >= 0)
            _selectedIndex = inIndexToSelect < _itemInfos.Count ? inIndexToSelect : 0;
        int rows = _hideSelectedItems ? _itemInfos.Count - 1 : _itemInfos.Count;
        while (_dropdownItems.Count < rows)
            _dropdownItems.Add(_prefabItem.SceneObject.Copy(_prefabItem.SceneObject.Parent).Get<UI_DropdownItem>()!);
        int row = 0;
        for (int i = 0; i < _itemInfos.Count; i++)
        {
            if (i == _selectedIndex)
                _mainItem.Setup(_itemInfos[i], inIsInitialSetup ? OnMainItemClicked : null);
            if (i == _dontShowIndex || i == _selectedIndex && (_hideSelectedItems || inIsInitialSetup))
                continue;
            _dropdownItems[row++].Setup(_itemInfos[i], OnDropdownItemClicked);
        }
        // Hide rows that are left over from a longer list.
        for (; row < _dropdownItems.Count; row++)
            _dropdownItems[row].SceneObject.SetActive(false);
    }

    /// <summary>Chooses a value as if the player had clicked its row.</summary>
    [NotYetUsed("For code that chooses a value. Players do it themselves.")]
    public void ForceSetMainItem(int itemNumber)
    {
        if (itemNumber < 0 || itemNumber >= _dropdownItems.Count)
            Dbg.LogError("ItemNumber is out of bounds for _dropDownItems", this);
        else
            OnDropdownItemClicked(_dropdownItems[itemNumber]);
    }

    public void OnMainItemClicked(UI_DropdownItem inItem)
    {
        if (IsFocused)
            CoreWindowManager.DefocusPanel(this);
        else
            CoreWindowManager.FocusPanel(this);
    }

    public void OnDropdownItemClicked(UI_DropdownItem inItem)
    {
        int index = inItem.Info is null ? -1 : _itemInfos.IndexOf(inItem.Info);
        if (index >= 0 && index != _selectedIndex)
        {
            _selectedIndex = index;
            _mainItem.Setup(_itemInfos[index]);
            _onDropdownItemSelected.Invoke(index);
        }
        CoreWindowManager.DefocusPanel(this);
    }
}
