namespace Tamsel.Engine;

/// <summary>The selected object, which receives input from keyboard and gamepads.</summary>
public static class Focus
{
    private static SceneObject? _selected;

    public static SceneObject? Selected => _selected.OrNull();

    /// <summary>True while objects are told about a new selection. Another change is refused during that time.</summary>
    public static bool IsChanging { get; private set; }

    /// <summary>
    /// True while the user navigates by keyboard or gamepad, so that the selected control must be highlighted. A press of the
    /// pointer ends this.
    /// </summary>
    public static bool IsMarked { get; internal set; }

    /// <summary>If false, input from keyboard and gamepads doesn't reach the selected object.</summary>
    public static bool TakesKeys { get; set; } = true;

    /// <summary>True while arrow keys and sticks select nothing, because they move something beside the selected object.</summary>
    public static bool LeavesWalking { get; set; }

    /// <summary>
    /// The object that arrow keys and sticks can't leave once something below it is selected: usually the window in front.
    /// Null for no limit.
    /// </summary>
    public static SceneObject? Scope { get; set; }

    /// <summary>Raised when an arrow key or stick should move the selection, but nothing is selected.</summary>
    public static event Action? MovedFromNothing;

    internal static void RaiseMovedFromNothing() => MovedFromNothing?.Invoke();

    /// <summary>
    /// Raised when the Tab key should select the next control, or with true the previous one. After a long frame, letters typed after the key
    /// can have arrived together with it. They go to the new control.
    /// </summary>
    public static event Action<bool>? TabPressed;

    internal static void RaiseTabPressed(KeyModifiers modifiers) => TabPressed?.Invoke((modifiers & KeyModifiers.Shift) != 0);

    /// <summary>Selects an object, or nothing if null. The old one is told first, then the new one.</summary>
    public static void Select(SceneObject? target)
    {
        if (ReferenceEquals(target.OrNull(), Selected))
            return;
        if (IsChanging)
        {
            Log.Error($"{target.OrNull()?.Path ?? "Nothing"} can't be selected while objects are being told about another selection", target);
            return;
        }
        IsChanging = true;
        try
        {
            var old = Selected;
            _selected = target;
            Notify(old, isNew: false);
            Notify(target, isNew: true);
        }
        finally
        {
            IsChanging = false;
        }
    }

    /// <summary>Presses the selected control, as the Enter key does.</summary>
    public static void Submit()
    {
        if (TakesKeys)
            KeyNavigation.Submit();
    }

    /// <summary>Selects an object as arrow keys do, so that it is highlighted.</summary>
    public static void SelectByKeys(SceneObject target)
    {
        IsMarked = true;
        Select(target);
    }

    /// <summary>Also calls components of inactive objects: a text field that was switched off has to stop editing.</summary>
    private static void Notify(SceneObject? target, bool isNew)
    {
        if (!target.Exists())
            return;
        using var lease = ListPool<Component>.Take(out var components);
        target.GetAll(components);
        foreach (var component in components)
        {
            try
            {
                if (isNew)
                    (component as ISelect)?.OnSelect();
                else
                    (component as IDeselect)?.OnDeselect();
            }
            catch (Exception exception)
            {
                Log.Exception(exception, component);
            }
        }
    }

    internal static void Clear()
    {
        _selected = Scope = null;
        IsChanging = IsMarked = LeavesWalking = false;
        TakesKeys = true;
    }
}
