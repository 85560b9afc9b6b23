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

    public override void MUpdate()
    {
        base.MUpdate();
        // Some controls know better where to go.
        if (Keyboard.WasPressed(Key.Tab) && Focus.TakesKeys && _focusedPanel.Exists() && Focus.Selected.OrNull()?.Get<UI_TabStop>() is null)
            SelectNext(_focusedPanel, (Keyboard.Modifiers & KeyModifiers.Shift) != 0 ? -1 : 1);
    }

    /// <summary>Goes through the controls of a panel in the order in which they lie in it, and round.</summary>
    private static void SelectNext(UI_Panel panel, int step)
    {
        using var lease = ListPool<Widget>.Take(out var widgets);
        panel.SceneObject.GetAllInChildren(widgets);
        widgets.RemoveAll(static widget => !widget.CanBeUsed || widget.Navigation.Mode == NavigationMode.None);
        if (widgets.Count == 0)
            return;
        int at = widgets.FindIndex(static widget => ReferenceEquals(widget.SceneObject, Focus.Selected));
        Focus.SelectByKeys(widgets[at < 0 ? 0 : (at + step + widgets.Count) % widgets.Count].SceneObject);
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
