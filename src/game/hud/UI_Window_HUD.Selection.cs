// Players without a mouse press a key to get to the HUD's buttons. Until they go back, the keys move the selection, not the creature.
public partial class UI_Window_HUD
{
    /// <summary>Lets gamepads click on names and other things between the buttons.</summary>
    [Authored] private SceneObject _padPointer;

    private KeySelection? _selection;

    private void SelectButtons()
    {
        if (!IsOpen || HideHUDCommand.Hidden)
            return;
        // At home, the selection begins with the buttons for decorating, because players use them most.
        var row = CoreWindowManager.GetWindow<UI_Window_SanctuaryHUD>().OrNull() is { IsOpenOrOpening: true } home
            ? home.SceneObject : _worldMapBtn.OrNull()?.SceneObject.Parent;
        (_selection ??= new KeySelection(this)).Begin();
        if (row.Exists() && FindFirstControl(row).OrNull() is { } first)
            Focus.SelectByKeys(first);
    }

    private void LeaveButtons() => _selection?.End();

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        LeaveButtons();
    }

    /// <summary>Handles the key that leads to the buttons of the HUD, and the gamepad's button that leads there and back.</summary>
    private void UpdateSelection()
    {
        if (_selection is { IsOn: true })
            _selection.Update();
        else if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.SelectHud))
            SelectButtons();
        _padPointer.SetActive(_selection is { IsOn: true });
    }
}
