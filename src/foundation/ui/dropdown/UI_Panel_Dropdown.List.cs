// The open list. While it is open, keys don't move the player's creature.
public partial class UI_Panel_Dropdown
{
    private GameplayInputHold _inputHold;

    protected override void FillList()
    {
        _inputHold.Take();
        SetupItems(false, -1);
    }

    public override void OnReceiveFocus()
    {
        base.OnReceiveFocus();
        AssignNavigation();
    }

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        _inputHold.Release();
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        _inputHold.Release();
    }

    /// <summary>
    /// For arrow keys and gamepads, selects the value after the chosen one. For the pointer, the selection stays on the chosen
    /// value.
    /// </summary>
    public void AssignNavigation()
    {
        var rows = _dropdownItems.FindAll(static item => item.SceneObject.Active);
        int next = rows.FindIndex(item => _itemInfos.IndexOf(item.Info!) >= _selectedIndex);
        var selected = Focus.IsMarked && rows.Count > 0 ? rows[next < 0 ? ^1 : next] : _mainItem;
        TamselInputManager.instance.OrNull()?.SetSelectedObject(selected.Button.OrNull()?.SceneObject);
    }
}
