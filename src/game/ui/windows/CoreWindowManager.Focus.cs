// The panel that keys and gamepads work on. One that gives it up hands it back to the panel before it.
public partial class CoreWindowManager
{
    private readonly List<UI_Panel> _focusStack = [];
    private UI_Panel? _focusedPanel;

    public static UI_Panel? GetFocusedWindow() => coreInstance.OrNull()?._focusedPanel.OrNull();

    /// <param name="replaceCurrent">The panel that has the focus now does not get it back.</param>
    public static void FocusPanel(UI_Panel panel, bool replaceCurrent = false)
    {
        if (!coreInstance.Exists())
            return;
        var stack = coreInstance._focusStack;
        if (replaceCurrent && coreInstance._focusedPanel.Exists() && !ReferenceEquals(coreInstance._focusedPanel, panel))
            stack.Remove(coreInstance._focusedPanel);
        stack.Remove(panel);
        stack.Add(panel);
        coreInstance.RefreshFocusedPanel();
    }

    public static void DefocusPanel(UI_Panel panel)
    {
        if (coreInstance.Exists() && coreInstance._focusStack.Remove(panel))
            coreInstance.RefreshFocusedPanel();
    }

    public void RefreshFocusedPanel()
    {
        var next = _focusStack.Count > 0 ? _focusStack[^1] : null;
        if (ReferenceEquals(next, _focusedPanel))
            return;
        var previous = _focusedPanel;
        _focusedPanel = next;
        previous.OrNull()?.OnLoseFocus();
        next.OrNull()?.OnReceiveFocus();
    }
}
