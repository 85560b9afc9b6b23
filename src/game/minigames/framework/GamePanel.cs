/// <summary>
/// A panel that a game shows over itself: its title, a question, a result. While it is open, keys and gamepads reach its buttons, and nothing
/// behind it.
/// </summary>
public class GamePanel : UI_Panel
{
    private bool _hasAsked;

    protected override void OnEnable()
    {
        base.OnEnable();
        AskForFocus();
    }

    protected override void OnDisable()
    {
        // The next time, the panel begins again with the button that most players want.
        if (IsFocused && !Focus.IsChanging)
            Focus.Select(null);
        CoreWindowManager.DefocusPanel(this);
        _hasAsked = false;
        base.OnDisable();
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!_hasAsked)
            AskForFocus();
        // A click beside the buttons doesn't take the keys away from them. Some buttons can be used only after a moment.
        else if (IsFocused && !Focus.Selected.Exists())
            OnReceiveFocus();
    }

    /// <summary>Waits while a window lies over the game, which would otherwise lose the keys.</summary>
    private void AskForFocus()
    {
        if (CoreWindowManager.GetFocusedWindow() is UI_Window and not UI_Window_HUD)
            return;
        _hasAsked = true;
        CoreWindowManager.FocusPanel(this);
    }
}
