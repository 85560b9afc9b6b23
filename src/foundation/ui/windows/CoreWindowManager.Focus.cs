// Manages the focus: the panel that receives keys and gamepad input. When a panel loses the focus, the previous one gets it
// back.
public partial class CoreWindowManager
{
    private const float GameCheckSeconds = 0.3f;

    private readonly List<UI_Panel> _focusStack = [];
    private UI_Panel? _focusedPanel;

    private double _nextGameCheck;

    /// <summary>
    /// The screens of a game that fills the window. While no panel has the focus, keys and gamepads select their buttons. Null if there is
    /// no such game.
    /// </summary>
    public static SceneObject? GameScreens { get; set; }

    /// <summary>Where the selected control of the focused panel is, or where the last one was.</summary>
    private Vector3? _selectedPlace;

    /// <summary>The selected control of the focused panel. It may have gone since the last frame, together with its page.</summary>
    private SceneObject? _selectedControl;
    private bool _hadSelection;

    /// <summary>Whether the player was writing when the focused panel, or a message before it, took the keys.</summary>
    private bool _interruptsWriting;

    public static UI_Panel? GetFocusedWindow() => coreInstance.OrNull()?._focusedPanel.OrNull();

    /// <summary>
    /// True while a message or question has the keys, even in front of a game that reads them itself. It keeps them until it has closed: the
    /// press that answers it must not also do something in the game.
    /// </summary>
    public static bool IsPopupInFront => GetFocusedWindow() is UI_Window { UILayer: UILayer.Popup };

    /// <summary>Whether a panel tells or asks the player something.</summary>
    private static bool IsMessage(UI_Panel? panel) => panel.OrNull() is IMessageWindow or UI_Window { UILayer: UILayer.Popup };

    /// <summary>The panel that gets the focus back when the focused one closes.</summary>
    public static UI_Panel? GetNextFocusedWindow() => coreInstance.OrNull()?._focusStack is [.., var next, _] ? next.OrNull() : null;

    /// <summary>Gives a panel the focus.</summary>
    /// <param name="panel">The panel.</param>
    /// <param name="replaceCurrent">The current panel doesn't get the focus back later.</param>
    public static void FocusPanel(UI_Panel panel, bool replaceCurrent = false)
    {
        if (!coreInstance.Exists())
            return;
        var stack = coreInstance._focusStack;
        if (replaceCurrent && coreInstance._focusedPanel.Exists() && !ReferenceEquals(coreInstance._focusedPanel, panel))
            stack.Remove(coreInstance._focusedPanel);
        stack.Remove(panel);
        // A talk can begin just after a message has opened. It gets the keys when the player has read that.
        // The results of a quest are a message, too, but later windows cover them.
        int place = panel is UI_Window { StandsAside: true } ? 0 : stack.Count;
        while (place > 0 && panel is UI_Window { UILayer: UILayer.Window } && stack[place - 1] is UI_Window { CoversLaterWindows: true })
            place--;
        stack.Insert(place, panel);
        coreInstance.RefreshFocusedPanel();
    }

    public static void DefocusPanel(UI_Panel panel)
    {
        if (coreInstance.Exists() && coreInstance._focusStack.Remove(panel))
            coreInstance.RefreshFocusedPanel();
    }

    public override void Init()
    {
        base.Init();
        Focus.MovedFromNothing += SelectNearestControl;
        Focus.TabPressed += OnTabPressed;
    }

    public override void Deinit()
    {
        base.Deinit();
        Focus.MovedFromNothing -= SelectNearestControl;
        Focus.TabPressed -= OnTabPressed;
        Focus.Scope = GameScreens = null;
        Focus.LeavesWalking = false;
    }

    public override void MUpdate()
    {
        base.MUpdate();
        if (_focusedPanel.Exists() && Focus.Selected.OrNull() is { } selected && selected.IsBelowOrSame(_focusedPanel.SceneObject))
            (_selectedPlace, _selectedControl, _hadSelection) = (selected.Transform.Position, selected, true);
        else
            ReplaceVanishedControl();
        if (_focusedPanel.OrNull() is UI_Window { UILayer: UILayer.Popup, IsOpen: true } front && !Mouse.IsHeld(MouseButton.Left)
            && !HasSelection(front))
            front.OnReceiveFocus();
        // The rest of a text that a message has interrupted must not answer it.
        if (_interruptsWriting && !Typing.IsOn && HasTypedLetter() && IsMessage(_focusedPanel))
            KxButton.IgnoreHastyPresses();
        SelectInGame();
    }

    /// <summary>
    /// Whether keys press what a popup shows. A click beside it must not take them away: help says which key goes on, and leaves the window
    /// beside it to the mouse. Only a text field there keeps the keys.
    /// </summary>
    private static bool HasSelection(UI_Window popup) => Focus.Selected.OrNull() is { } selected
        && (selected.IsBelowOrSame(popup.SceneObject) || selected.Get<InputField>().Exists());

    /// <summary>Whether a key for a letter went down in this frame. Space isn't a letter: it also switches toggles.</summary>
    public static bool HasTypedLetter()
    {
        foreach (var happened in Devices.Events)
        {
            if (happened is { Kind: InputEventKind.KeyDown, IsRepeat: false, Letter: > ' ' })
                return true;
        }
        return false;
    }

    /// <summary>
    /// Selects another control for players who use keys, when the one that they have pressed makes way for others. A control that is only
    /// disabled may come back, and is left to its window. So are those in lists, which go when the wheel moves them out of view.
    /// </summary>
    private void ReplaceVanishedControl()
    {
        bool hadSelection = _hadSelection;
        _hadSelection = false;
        if (!hadSelection || _selectedControl.OrNull() is { Active: true } || _selectedControl.OrNull()?.GetInParents<ScrollView>().Exists() == true)
            return;
        if (Focus.Selected.Exists() || !Focus.IsMarked || _focusedPanel.OrNull() is not UI_Window { IsOpen: true, IsHoldingInput: true })
            return;
        SelectAfterVanished();
    }

    /// <summary>Selects the control that is nearest to one that has gone. A hasty second press was meant for that one.</summary>
    public static void SelectAfterVanished()
    {
        KxButton.IgnoreHastyPresses(KxButton.GLOBAL_BUTTON_COOLDOWN);
        SelectNearestControl();
    }

    private void OnTabPressed(bool backwards)
    {
        if (Focus.Selected.OrNull()?.Get<UI_TabStop>() is { } stop)
        {
            stop.Leave(backwards);
            return;
        }
        // Help can have the keys beside a form. Whoever writes there goes on to its next field.
        UI_Panel? form = Focus.Selected.OrNull()?.Get<InputField>().OrNull()?.GetInParents<UI_Window>();
        if ((form.OrNull() ?? _focusedPanel.OrNull()) is { } panel)
            SelectNextControl(panel.SceneObject, backwards);
    }

    /// <summary>
    /// Selects the control that is nearest to the last selected one. Also called when an arrow key or stick is used while nothing is selected.
    /// That happens when the selected control has been disabled or removed.
    /// </summary>
    public static void SelectNearestControl()
    {
        if (coreInstance.OrNull() is not { } manager)
            return;
        if (manager._focusedPanel.OrNull() is not { } panel)
        {
            if (GameScreens.Exists() && UI_Panel.FindFirstVisibleControl(GameScreens).OrNull() is { } shown)
                Focus.SelectByKeys(shown);
            return;
        }
        var control = panel.FindControlToSelect();
        if (manager._selectedPlace is { } place)
        {
            using var lease = ListPool<Widget>.Take(out var widgets);
            GetSelectableControls(panel.SceneObject, widgets);
            control = widgets.MinBy(widget => Vector3.DistanceSquared(widget.Transform.Position, place)).OrNull()?.SceneObject;
        }
        if (control.Exists())
            Focus.SelectByKeys(control);
    }

    /// <summary>
    /// Selects the main button of a game when it comes, for players without a mouse. If they use a gamepad, each new screen has a selected button.
    /// </summary>
    private void SelectInGame()
    {
        if (!GameScreens.Exists() || _focusedPanel.Exists() || !ControlHint.IsWithoutMouse || Clock.UnscaledTime < _nextGameCheck
            || Focus.Selected.OrNull() is { Active: true })
            return;
        _nextGameCheck = Clock.UnscaledTime + GameCheckSeconds;
        if (UI_Panel.FindFirstVisibleControl(GameScreens).OrNull() is { } button && (ControlHint.ShowsGamepad || UI_Panel.IsMainButton(button)))
            Focus.SelectByKeys(button);
    }

    /// <summary>All controls below an object that keys can select, in the order of the hierarchy.</summary>
    public static void GetSelectableControls(SceneObject parent, List<Widget> widgets)
    {
        parent.GetAllInChildren(widgets);
        widgets.RemoveAll(static widget => !widget.Enabled || !widget.CanBeUsed || widget.Navigation.Mode == NavigationMode.None);
    }

    /// <summary>Selects the next control below an object, in the order of the hierarchy. After the last comes the first.</summary>
    public static void SelectNextControl(SceneObject parent, bool backwards)
    {
        using var lease = ListPool<Widget>.Take(out var widgets);
        GetSelectableControls(parent, widgets);
        widgets.RemoveAll(static widget => AlphaGroup.Hides(widget.SceneObject));
        if (widgets.Count == 0)
            return;
        int current = widgets.FindIndex(static widget => ReferenceEquals(widget.SceneObject, Focus.Selected));
        int step = backwards ? -1 : 1;
        int next = current < 0 ? 0 : (current + step + widgets.Count) % widgets.Count;
        Focus.SelectByKeys(widgets[next].SceneObject);
    }

    public void RefreshFocusedPanel()
    {
        var next = _focusStack.Count > 0 ? _focusStack[^1] : null;
        if (ReferenceEquals(next, _focusedPanel))
            return;
        var previous = _focusedPanel;
        _interruptsWriting = Typing.IsOn || _interruptsWriting && previous.OrNull() is IMessageWindow;
        _focusedPanel = next;
        (_selectedPlace, _hadSelection) = (null, false);
        Focus.Scope = next.OrNull()?.SceneObject;
        Focus.LeavesWalking = next.OrNull() is UI_Window { StandsAside: true };
        previous.OrNull()?.OnLoseFocus();
        next.OrNull()?.OnReceiveFocus();
        // The player hasn't seen yet what is selected now. A hasty second press would buy again, or answer a question that nobody has read.
        KxButton.IgnoreHastyKeys(isMessage: IsMessage(previous) || IsMessage(next));
    }
}
