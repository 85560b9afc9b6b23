[Authored]
public class PinchEvent : WiredEvent<float>;

/// <summary>Recognises gestures with two fingers: moving apart, and dragging. Only works on phones and tablets.</summary>
public class UI_PinchPanel : BehaviourBase, IPointerDown, IPointerUp
{
    /// <summary>Raised while the fingers move apart. Passes the distance as a share of the screen.</summary>
    public PinchEvent OnPinch = new();
    public WiredEvent OnPinchStart = new(), OnPinchEnd = new();

    /// <summary>Like <see cref="OnPinch"/>, with the middle between the fingers.</summary>
    public event Action<float, Vector2>? OnPinchPos;

    /// <summary>Raised while both fingers drag. Passes the movement, and the middle between the fingers.</summary>
    public event Action<Vector2, Vector2>? OnTwoFingerDrag;

    private readonly List<PointerEvent> _activeTouches = [];
    private bool _pinchStarted;

    public bool IsMultitouching => _activeTouches.Count > 1;

    public void OnPointerDown(PointerEvent pointer)
    {
        if (CorePlatformManager.IsMobilePlatform())
            Press(pointer);
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (CorePlatformManager.IsMobilePlatform())
            Release(pointer);
    }

    /// <summary>Adds a finger. It may also have touched another element first.</summary>
    public void Press(PointerEvent finger)
    {
        if (!_activeTouches.AddIfAbsent(finger) || _activeTouches.Count != 2 || _pinchStarted)
            return;
        _pinchStarted = true;
        OnPinchStart.Invoke();
    }

    /// <summary>Removes a finger. The gesture ends when no finger is left.</summary>
    public void Release(PointerEvent finger)
    {
        if (!_activeTouches.Remove(finger) || _activeTouches.Count > 0 || !_pinchStarted)
            return;
        _pinchStarted = false;
        OnPinchEnd.Invoke();
    }

    protected override void OnDisable()
    {
        while (_activeTouches.Count > 0)
            Release(_activeTouches[^1]);
    }

    protected override void OnUpdate()
    {
        if (!IsMultitouching)
            return;
        GetPinchValues(out float spread, out var middle);
        OnPinch.Invoke(spread);
        OnPinchPos?.Invoke(spread, middle);
        if (OnTwoFingerDrag is null)
            return;
        GetTwoFingerDragValues(out var drag, out middle);
        OnTwoFingerDrag(drag, middle);
    }

    public void GetPinchValues(out float pinchDelta, out Vector2 screenPosition)
    {
        (pinchDelta, screenPosition) = (0, Vector2.Zero);
        if (IsMultitouching)
            MultitouchUtil.GetPinchValues(out pinchDelta, out screenPosition, _activeTouches[0], _activeTouches[1]);
    }

    /// <returns>False if there aren't two fingers. The values are 0 then.</returns>
    public bool GetTwoFingerDragValues(out Vector2 dragDelta, out Vector2 screenPosition)
    {
        dragDelta = screenPosition = Vector2.Zero;
        if (IsMultitouching)
            MultitouchUtil.GetTwoFingerDragValues(out dragDelta, out screenPosition, _activeTouches[0], _activeTouches[1]);
        return IsMultitouching;
    }
}
