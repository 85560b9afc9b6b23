/// <summary>A choice of one: the chosen value, and behind a click the others. It is open while it has the focus.</summary>
public partial class UI_Panel_Dropdown : UI_PopDownPanel
{
    /// <summary>With the number of the new value.</summary>
    [Authored]
    public class OnDropdownItemSelectedEvent : WiredEvent<int>;

    [Authored] private UI_DropdownItem _mainItem;

    /// <summary>Rows are copies of this one.</summary>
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

    /// <summary>Other values than the authored ones.</summary>
    public void SetItems(IEnumerable<DropdownItemInfo> inInfos, int inIndexToSelect = 0)
    {
        _itemInfos = [.. inInfos];
        SetupItems(true, inIndexToSelect);
    }

    /// <summary>The list does not offer this value; -1 for none.</summary>
    public void HideValueAtIndex(int inIndex) => _dontShowIndex = inIndex;

    /// <summary>The list does not offer what is chosen already.</summary>
    public void HideSelectedItems(bool inHide) => _hideSelectedItems = inHide;

    /// <param name="inIndexToSelect">Below 0 the choice stays.</param>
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
        // What is left shows values of an earlier choice.
        for (; row < _dropdownItems.Count; row++)
            _dropdownItems[row].SceneObject.SetActive(false);
    }

    /// <summary>As if a row of the list was clicked.</summary>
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
