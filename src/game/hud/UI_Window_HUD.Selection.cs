// Players with a gamepad press a button to get to the HUD's buttons. Until they go back, the stick moves the selection, not the creature.
public partial class UI_Window_HUD
{
    /// <summary>The HUD's own buttons. Arrow keys find them only while the player chooses one.</summary>
    private readonly List<Widget> _ownButtons = [];
    private GameplayInputHold _selectionHold;

    private void SelectButtons()
    {
        if (!IsOpen || HideHUDCommand.Hidden || _selectionHold.IsTaken)
            return;
        _selectionHold.Take();
        ListenForBack(true);
        _ownButtons.Clear();
        _ownButtons.AddRange(GetAllInChildren<Widget>().Where(static widget => widget.Navigation.Mode == NavigationMode.None));
        LetKeysSelectButtons(true);
        CoreWindowManager.FocusPanel(this);
        // At home, the selection begins with the buttons for decorating, because players use them most.
        var row = CoreWindowManager.GetWindow<UI_Window_SanctuaryHUD>().OrNull() is { IsOpenOrOpening: true } home
            ? home.SceneObject : _worldMapBtn.OrNull()?.SceneObject.Parent;
        if (row.Exists() && FindFirstControl(row).OrNull() is { } first)
            Focus.SelectByKeys(first);
    }

    private void LeaveButtons()
    {
        if (!_selectionHold.IsTaken)
            return;
        _selectionHold.Release();
        ListenForBack(false);
        LetKeysSelectButtons(false);
        CoreWindowManager.DefocusPanel(this);
    }

    private void LetKeysSelectButtons(bool allowed)
    {
        foreach (var button in _ownButtons)
        {
            if (button.Exists())
                button.Navigation = button.Navigation with { Mode = allowed ? NavigationMode.KeysOnly : NavigationMode.None };
        }
        // The marks on the small map can't be selected: another button of the gamepad opens the large one.
        _minimapCanvas.Get<AlphaGroup>()!.Interactable = !allowed;
    }

    public override void OnBackButton() => LeaveButtons();

    public override void OnLoseFocus()
    {
        base.OnLoseFocus();
        LeaveButtons();
    }

    /// <summary>Handles the gamepad's button that leads to the buttons of the HUD and back. A click beside them also ends the selection.</summary>
    private void UpdateSelection()
    {
        if (TamselInputManager.InputPlayer.WasPressed(InputMapConsts.SelectHud))
            SelectButtons();
        else if (_selectionHold.IsTaken
            && (TamselInputManager.WasPadPressed(InputMapConsts.SelectHud) || Focus.Selected.OrNull()?.IsBelowOrSame(SceneObject) != true))
            LeaveButtons();
    }
}
