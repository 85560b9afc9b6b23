[Authored]
public class PinchEvent : WiredEvent<float>;

/// <summary>Feels two fingers: how they spread, and where they drag. Only phones and tablets have any.</summary>
public class UI_PinchPanel : BehaviourBase, IPointerDown, IPointerUp
{
    /// <summary>By how much of the view the fingers have spread.</summary>
    public PinchEvent OnPinch = new();
    public WiredEvent OnPinchStart = new(), OnPinchEnd = new();

    /// <summary>The same, and the middle between the fingers.</summary>
    public event Action<float, Vector2>? OnPinchPos;

    /// <summary>Movement and place of the middle between the fingers.</summary>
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

    /// <summary>A finger comes down, wherever it is from.</summary>
    public void Press(PointerEvent finger)
    {
        if (!_activeTouches.AddIfAbsent(finger) || _activeTouches.Count != 2 || _pinchStarted)
            return;
        _pinchStarted = true;
        OnPinchStart.Invoke();
    }

    /// <summary>The pinch ends with the last finger.</summary>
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

    /// <returns>False, with zeros, without two fingers.</returns>
    public bool GetTwoFingerDragValues(out Vector2 dragDelta, out Vector2 screenPosition)
    {
        dragDelta = screenPosition = Vector2.Zero;
        if (IsMultitouching)
            MultitouchUtil.GetTwoFingerDragValues(out dragDelta, out screenPosition, _activeTouches[0], _activeTouches[1]);
        return IsMultitouching;
    }
}
