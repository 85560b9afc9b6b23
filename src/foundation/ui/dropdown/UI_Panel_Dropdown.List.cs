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
    /// Keeps the selection on the chosen value. The list can only be used with the pointer, not with arrow keys.
    /// </summary>
    public void AssignNavigation()
    {
        TamselInputManager.instance.OrNull()?.SetSelectedObject(_mainItem.Button.OrNull()?.SceneObject);
        if (_dropdownItems.Count == 0)
            return;
        var none = new Navigation { Mode = NavigationMode.None };
        if (_mainItem.Button.Exists())
            _mainItem.Button.Navigation = none;
        foreach (var item in _dropdownItems)
        {
            if (item.Button.Exists())
                item.Button.Navigation = none;
        }
    }
}
