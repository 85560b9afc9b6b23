/// <summary>
/// Lets players choose among the buttons of a window that floats over the world, by keyboard or gamepad. Until they go back, the arrow keys and
/// sticks don't move the creature.
/// </summary>
/// <param name="window">The window. It calls <see cref="Update"/> in each frame, and <see cref="End"/> when it closes or loses the focus.</param>
public sealed class KeySelection(UI_Window window)
{
    /// <summary>The window's own buttons. Arrow keys find them only while the player chooses one.</summary>
    private readonly List<Widget> _buttons = [];
    private GameplayInputHold _hold;

    /// <summary>What was selected in the last frame.</summary>
    private SceneObject? _selected;

    public bool IsOn => _hold.IsTaken;

    /// <param name="first">The button to select first. Null for the window's choice.</param>
    public void Begin(SceneObject? first = null)
    {
        if (IsOn)
            return;
        _hold.Take();
        BackButtonHandler.Push(End);
        _buttons.Clear();
        _buttons.AddRange(window.GetAllInChildren<Widget>().Where(static widget => widget.Navigation.Mode == NavigationMode.None));
        LetKeysSelect(true);
        CoreWindowManager.FocusPanel(window);
        if ((first.OrNull() ?? Focus.Selected.OrNull() ?? UI_Panel.FindFirstControl(window.SceneObject).OrNull()) is { } chosen)
            Focus.SelectByKeys(chosen);
    }

    /// <summary>Gives the keys back to the creature.</summary>
    public void End()
    {
        if (!IsOn)
            return;
        _hold.Release();
        BackButtonHandler.Pop(End);
        LetKeysSelect(false);
        CoreWindowManager.DefocusPanel(window);
    }

    /// <summary>
    /// Ends the selection if the player presses the gamepad's button for it again, clicks beside the window, or has pressed a button that leads to
    /// another place. Letters choose nothing here. Whoever presses one wants to walk on.
    /// </summary>
    public void Update()
    {
        if (!IsOn)
            return;
        // A button can disappear or switch off when it is pressed: in a call, "start" becomes "leave", and at the last side quest, the arrow to
        // the next one is off. Then this selects the nearest button.
        if (!Focus.Selected.Exists() && !CanBeSelected(_selected))
            CoreWindowManager.SelectAfterVanished();
        // A gamepad has clicked beside the buttons. Only a mouse click there ends the selection.
        else if (!Focus.Selected.Exists() && ControlHint.ShowsGamepad)
            Focus.SelectByKeys(_selected!);
        _selected = Focus.Selected;
        if (TamselInputManager.WasPadPressed(InputMapConsts.SelectHud) || CoreWindowManager.HasTypedLetter()
            || _selected.OrNull()?.IsBelowOrSame(window.SceneObject) != true || UI_ProgressScreen.instance.OrNull() is { IsVisible: true })
            End();
    }

    private static bool CanBeSelected(SceneObject? button) =>
        button.OrNull() is { Active: true } shown && shown.Get<Widget>().OrNull()?.CanBeUsed != false;

    private void LetKeysSelect(bool allowed)
    {
        foreach (var button in _buttons)
        {
            if (button.Exists())
                button.Navigation = button.Navigation with { Mode = allowed ? NavigationMode.KeysOnly : NavigationMode.None };
        }
    }
}
