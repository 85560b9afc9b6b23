/// <summary>An interface element that follows an object of the world. It fades out with distance and behind other objects.</summary>
public class UI_ScreenSpaceTransform : ManagedBehaviour
{
    public enum VisibilityState { Off = 0, HiddenFromDistance = 1, HiddenFromDirection = 2, HiddenFromGeometry = 3, Visible = 4 }

    /// <summary>
    /// Fainter results become exactly 0, the value for which UpdateVisibilityAndAlpha skips the ray
    /// cast.
    /// </summary>
    private const float LeastAlpha = 0.01f;
    /// <summary>
    /// Measured from the player's avatar, whereas the curves for opacity and scale take the
    /// distance from the camera.
    /// </summary>
    private const float AvatarDistance = 30;
    /// <summary>
    /// Shared by the instances to avoid an allocation per cast. Its contents count only within one
    /// call of IsCovered, and it holds at most 20 hits.
    /// </summary>
    private static readonly CastHit[] _visibilityHitsNoAlloc = new CastHit[20];

    [Authored] private Curve _alphaByDistance = new(new CurveKey(0, 1), new CurveKey(30, 0.1f));
    [Authored] private Curve _scaleByDistance = new(new CurveKey(0, 1), new CurveKey(50, 0.75f));

    /// <summary>Shows the element at any distance, in any direction and behind other objects.</summary>
    [Authored] private bool _showAlways;

    /// <summary>Shows the element also behind other objects.</summary>
    [Authored] private bool _ignoreCollision;

    /// <summary>The number of seconds for a complete fade.</summary>
    [Authored] private float _destAlphaSpeed = 0.5f;
    [Authored] private Camera? _targetCamera;
    [Authored] private Transform? _targetTransform;
    [Authored] private Vector3 _worldOffset;
    [Authored] private Vector2 _anchoredPositionOffset;

    private VisibilityState _currentVisibilityState = VisibilityState.Visible;
    private UI_ScreenSpaceTransformCanvas? _parentCanvas;
    private AlphaGroup? _canvasGroup;
    private Canvas? _canvas;

    public bool ShowAlways { get => _showAlways; set => _showAlways = value; }
    public bool IgnoreCollision { get => _ignoreCollision; set => _ignoreCollision = value; }
    /// <summary>
    /// The opacity toward which CanvasGroup.Alpha fades. To hide an element at once, set both to 0.
    /// </summary>
    public float DestAlpha { get; set; }
    /// <summary>
    /// A duration despite its name, so a larger value fades more slowly.
    /// </summary>
    public float DestAlphaSpeed { get => _destAlphaSpeed; set => _destAlphaSpeed = value; }
    public Transform? TargetTransform { get => _targetTransform; set => _targetTransform = value; }
    public Vector3 WorldOffset { get => _worldOffset; set => _worldOffset = value; }
    public float LastDistance { get; private set; }

    public Camera? TargetCamera
    {
        // Keeps the camera it finds and looks again only once that one is gone.
        get => _targetCamera.Exists() ? _targetCamera : _targetCamera = PlayerCamera.instance.OrNull()?.CachedCamera;
        set => _targetCamera = value;
    }

    protected AlphaGroup CanvasGroup => _canvasGroup.Exists() ? _canvasGroup : _canvasGroup = SceneObject.GetOrAdd<AlphaGroup>();

    public VisibilityState CurrentVisibilityState
    {
        get => _currentVisibilityState;
        set
        {
            if (_currentVisibilityState == value)
                return;
            _currentVisibilityState = value;
            // Runs only when the state changes. Code that raises DestAlpha while a hidden state
            // persists must set it back to 0 itself.
            if (value != VisibilityState.Visible)
                DestAlpha = 0;
        }
    }

    protected float AlphaAt(float distance) => _alphaByDistance.Evaluate(distance);

    protected override void MOnEnable()
    {
        base.MOnEnable();
        _parentCanvas = SceneObject.GetInParents<UI_ScreenSpaceTransformCanvas>(inactive: true);
        _parentCanvas.OrNull()?.Register(this);
        // With both anchors at the lower left corner, AnchoredPosition takes the result of
        // PlaceOnCanvas unchanged. Scale and opacity start at 0, so nothing shows until
        // OnDistanceFromCameraChanged has set them.
        var rect = (Rect)Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.Zero, new Vector2(0.5f));
        DestAlpha = CanvasGroup.Alpha = 0;
        rect.LocalScale = Vector3.Zero;
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        // Uses the canvas found on enabling, so the element leaves the list it joined even if its
        // parent has changed since.
        _parentCanvas.OrNull()?.Unregister(this);
    }

    /// <summary>
    /// Called by the parent canvas in its late update. Visibility comes first, because it decides
    /// whether the position is still needed.
    /// </summary>
    public virtual void SSTUpdate()
    {
        if (!_targetTransform.Exists())
        {
            SceneObject.Destroy();
            return;
        }
        UpdateVisibilityAndAlpha();
        // A point behind the camera has no meaningful place on the screen, so the element vanishes
        // at once instead of fading there.
        if (_currentVisibilityState == VisibilityState.HiddenFromDirection)
            DestAlpha = CanvasGroup.Alpha = 0;
        // An element that is still fading out keeps following its target until its opacity reaches
        // 0.
        if (_currentVisibilityState is VisibilityState.Visible or VisibilityState.HiddenFromGeometry || CanvasGroup.Alpha != 0)
            UpdatePosition();
    }

    public virtual void UpdateVisibilityAndAlpha()
    {
        // Moves toward the goal left by the previous frame, since the new one is found below. With
        // 0.5 seconds for a fade, a frame of 0.02 seconds changes the opacity by 0.04.
        if (CanvasGroup.Alpha != DestAlpha)
            CanvasGroup.Alpha = Maths.MoveTowards(CanvasGroup.Alpha, DestAlpha, Clock.DeltaTime / _destAlphaSpeed);
        var camera = TargetCamera;
        if (!camera.Exists())
            return;
        var target = _targetTransform!.Position;
        if (camera.Transform.ToLocal(target).Z <= 0 && !_showAlways)
        {
            CurrentVisibilityState = VisibilityState.HiddenFromDirection;
            return;
        }
        var player = Avatar_Local.instance;
        if (!player.Exists())
            return;
        // Compares squares to save a root: the limit of 30 becomes 900, and exactly 30 already
        // counts as too far.
        if (Vector3.DistanceSquared(target, player.Transform.Position) >= AvatarDistance * AvatarDistance && !_showAlways)
        {
            CurrentVisibilityState = VisibilityState.HiddenFromDistance;
            return;
        }
        // Sets DestAlpha anew from the distance, so it must come before the tests below. Overrides
        // can lower it to 0 again.
        OnDistanceFromCameraChanged(Vector3.Distance(camera.Transform.Position, target));
        // Saves the ray cast for what can't be seen anyway. The visibility state keeps its last
        // value here.
        if (DestAlpha == 0)
            return;
        if (!_ignoreCollision && !_showAlways && IsCovered(target, camera.Transform.Position, player))
        {
            // Needed although the setter does it too: while the state stays HiddenFromGeometry the
            // setter returns early, and the call above has just raised DestAlpha.
            DestAlpha = 0;
            CurrentVisibilityState = VisibilityState.HiddenFromGeometry;
        }
        else
            CurrentVisibilityState = VisibilityState.Visible;
    }

    /// <summary>
    /// Casts from the target to the camera and no farther, so things behind the camera don't count.
    /// Triggers and the player collision layer are left out.
    /// </summary>
    private static bool IsCovered(Vector3 target, Vector3 eye, Avatar_Local player)
    {
        var way = eye - target;
        int count = Physics.CastAll(new Ray(target, way.Normalized()), _visibilityHitsNoAlloc, way.Length(),
            ~GetLayer.PlayerCollision(returnMask: true), TriggerRule.Ignore);
        for (int i = 0; i < count; i++)
        {
            // The player's own avatar doesn't cover anything, so one hit isn't enough to decide
            // and the loop looks for another object.
            if (_visibilityHitsNoAlloc[i].Collider.SceneObject != player.SceneObject)
                return true;
        }
        return false;
    }

    public virtual void OnDistanceFromCameraChanged(float inDistance)
    {
        float alpha = AlphaAt(inDistance);
        // An opacity of 0.009 becomes 0, while 0.01 stays.
        DestAlpha = alpha < LeastAlpha ? 0 : alpha;
        Transform.LocalScale = new Vector3(_scaleByDistance.Evaluate(inDistance));
        LastDistance = inDistance;
    }

    /// <summary>How large one metre is at the target's distance, in units of the canvas.</summary>
    protected float SizeOfMetre => Screen.Height / CanvasScale / (2 * LastDistance * MathF.Tan(TargetCamera!.FieldOfView / 2 * Maths.ToRadians));

    /// <summary>Where the element belongs on the canvas, measured from the lower left corner.</summary>
    protected Vector2 PlaceOnCanvas => OnCanvas(_targetTransform!.Position + _worldOffset) + _anchoredPositionOffset;

    /// <summary>Where something of the world is seen on the canvas, measured from the lower left corner.</summary>
    protected Vector2 OnCanvas(Vector3 place)
    {
        // Turns pixels into canvas units: at a scale factor of 2, pixel 960 lies at 480.
        var point = TargetCamera!.WorldToScreen(place);
        return new Vector2(point.X, point.Y) / CanvasScale;
    }

    private float CanvasScale
    {
        get
        {
            // Found on first use and then kept. Takes the outermost canvas if several are nested,
            // and the scale counts as 1 without any.
            if (!_canvas.Exists())
                _canvas = SceneObject.GetInParents<Canvas>(inactive: true).OrNull()?.Outermost;
            return _canvas.OrNull()?.ScaleFactor ?? 1;
        }
    }

    private void UpdatePosition()
    {
        // Without a camera the element stays where it was, since PlaceOnCanvas needs one.
        if (TargetCamera.Exists())
            ((Rect)Transform).AnchoredPosition = PlaceOnCanvas;
    }
}
