/// <summary>Scrolls the sheet with the notes, by dragging or with the mouse wheel.</summary>
public class CodeBreakerScroll : BehaviourBase, IPointerDown, IPointerUp, IDrag, IScroll
{
    private const float ReachOfRay = 100, WheelStep = -20, SettleSeconds = 0.33f, SmallestMove = 0.01f, SoundSeconds = 0.25f;

    /// <summary>What the pointer takes hold of. If there is none, the object's own collider.</summary>
    public Collider? scrollCollider;
    public Camera? raycastCamera;

    /// <summary>How far the sheet moves for each unit that the pointer moves in the world.</summary>
    public float scrollScale = 4;

    /// <summary>How many degrees the knobs turn for each unit that the sheet moves.</summary>
    public float scrollKnobScale = 1;

    /// <summary>Carries all notes.</summary>
    public SceneObject? notesContainer;
    public List<SceneObject> scrollKnobs = [];

    /// <summary>
    /// The point in the world that the pointer last touched. Each drag step is measured from here.
    /// </summary>
    private Vector3 _lastPos;
    /// <summary>
    /// The offset _scrollY is the local height of the notes, 0 at the start and larger the further
    /// the sheet is moved up. The timer holds the seconds until the scroll sound stops; at 0 or
    /// below, no countdown runs.
    /// </summary>
    private float _minScrollY, _maxScrollY, _scrollY, _playScrollSfxTimer;
    private int _pausedCount;
    private bool _dragging;

    private bool IsBlocked => _pausedCount > 0 || CodeBreakerGame.InputBlocked;

    protected override void OnCreate()
    {
        base.OnCreate();
        scrollCollider = scrollCollider.OrNull() ?? Get<Collider>();
        Clear();
        this.Listen<CodeBreakerGamePausedMessage>(message => _pausedCount = message.Count(_pausedCount));
    }

    /// <summary>
    /// With both limits at 0, the sheet has no room to scroll until SetMaxScrollPosition gives it
    /// some.
    /// </summary>
    public void Clear()
    {
        (_minScrollY, _maxScrollY) = (0, 0);
        Place(0);
    }

    public void OnPointerDown(PointerEvent pointer)
    {
        if (!scrollCollider.Exists() || !raycastCamera.Exists() || IsBlocked)
            return;
        StopMoving();
        _lastPos = PointUnder(pointer);
        _dragging = true;
    }

    /// <summary>
    /// If the ray misses the collider, the last point is returned, so a drag step there has length
    /// 0 and the sheet stays where it is. OnPointerDown has checked collider and camera before a
    /// drag can begin.
    /// </summary>
    private Vector3 PointUnder(PointerEvent pointer) =>
        scrollCollider!.Cast(raycastCamera!.ScreenToRay(pointer.Position), out var hit, ReachOfRay) ? hit.Point : _lastPos;

    public void OnDrag(PointerEvent pointer)
    {
        if (!_dragging || IsBlocked)
            return;
        var point = PointUnder(pointer);
        var delta = point - _lastPos;
        _lastPos = point;
        // The limits aren't applied here, so the sheet can be pulled past its ends; OnPointerUp
        // lets it glide back. At a scale of 4, a pointer that rises by 0.5 moves the sheet by 2.
        Place(_scrollY + delta.Y * scrollScale);
        if (delta.Length() > SmallestMove)
            Rustle();
    }

    private void Rustle()
    {
        CodeBreakerAudio.PlayScrollNotesLP();
        _playScrollSfxTimer = SoundSeconds;
    }

    public void OnPointerUp(PointerEvent pointer)
    {
        if (!_dragging)
            return;
        (_dragging, _playScrollSfxTimer) = (false, -1);
        // The countdown was ended above, so that OnUpdate can't cut off the sound of the glide,
        // which stops it by itself on completion.
        float inside = Math.Clamp(_scrollY, _minScrollY, _maxScrollY);
        if (inside != _scrollY)
            GlideTo(inside);
        else
            CodeBreakerAudio.StopScrollNotesLP();
    }

    public void OnScroll(PointerEvent pointer)
    {
        float before = _scrollY;
        // A scroll of -1 moves the sheet up by 20, but not past the limits: from 50 with a maximum
        // of 64, it stops at 64.
        Place(Math.Clamp(_scrollY + pointer.Scroll.Y * WheelStep, _minScrollY, _maxScrollY));
        if (_scrollY != before)
            Rustle();
    }

    protected override void OnUpdate()
    {
        if (_playScrollSfxTimer <= 0)
            return;
        _playScrollSfxTimer -= Clock.DeltaTime;
        if (_playScrollSfxTimer <= 0)
            CodeBreakerAudio.StopScrollNotesLP();
    }

    /// <param name="inMaxScroll">How far the sheet can be moved up.</param>
    public void SetMaxScrollPosition(float inMaxScroll, bool autoScrollToMax)
    {
        _maxScrollY = _minScrollY + inMaxScroll;
        // During a drag, only the limit changes, so that the sheet isn't pulled away from the
        // pointer.
        if (autoScrollToMax && !_dragging)
            GlideTo(_maxScrollY);
    }

    private void StopMoving()
    {
        if (notesContainer.Exists())
            Tweens.Kill(notesContainer.Transform);
    }

    private void GlideTo(float y)
    {
        if (!notesContainer.Exists())
            return;
        StopMoving();
        CodeBreakerAudio.PlayScrollNotesLP();
        // Each step of the glide goes through Place, so _scrollY is current when a drag or another
        // glide takes over midway. The tween is bound to the notes' transform, by which StopMoving
        // finds it.
        Tweens.Run(_scrollY, y, SettleSeconds, Place, notesContainer.Transform).Eased(Ease.OutQuad).OnComplete(CodeBreakerAudio.StopScrollNotesLP);
    }

    private void Place(float y)
    {
        _scrollY = y;
        if (!notesContainer.Exists())
            return;
        notesContainer.Transform.LocalPosition = notesContainer.Transform.LocalPosition with { Y = y };
        // At a scale of 1, a sheet moved up by 64 turns the knobs to -64 degrees.
        foreach (var knob in scrollKnobs)
            knob.Transform.LocalAngles = new Vector3(-y * scrollKnobScale, 0, 0);
    }
}
