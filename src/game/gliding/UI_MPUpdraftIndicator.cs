/// <summary>Shows above an updraft how many players it needs.</summary>
public class UI_MPUpdraftIndicator : BehaviourBase
{
    private const float Fade = 0.25f, Grow = 0.15f;

    [Authored] private Rect _mainRectTransform;
    [Authored] private Rect _panelRectTransform;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private Transform _actionGroup;
    [Authored] private KxImage _actionIcon;

    /// <summary>
    /// Null while no updraft is chosen. OnUpdate then leaves the panel where it is, so it fades out
    /// in place.
    /// </summary>
    private Transform? _targetTransform;
    private Vector3 _targetOffset;

    public static UI_MPUpdraftIndicator? instance { get; private set; }

    protected override void OnStart()
    {
        instance = this;
        ResetIndicator();
        Setup();
    }

    protected override void OnDestroy()
    {
        // A newer indicator may have registered itself already, and its entry must stay.
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    public void ResetIndicator() => _panelRectTransform.SceneObject.SetActive(false);

    /// <summary>Shows the updraft that the gliding manager has chosen.</summary>
    public void Setup()
    {
        // A fade-out that is still running would end in ResetIndicator and hide the panel that is
        // about to be shown.
        Tweens.Kill(_canvasGroup);
        if (GlidingManager.instance.OrNull()?.currentMPWindUpdraft.OrNull() is not { } updraft)
        {
            _targetTransform = null;
            _canvasGroup.TweenAlpha(0, Fade).OnComplete(ResetIndicator);
            return;
        }
        (_targetTransform, _targetOffset) = (updraft.Transform, Vector3.UnitY * GlidingManager.instance!.iconOffset);
        _panelRectTransform.SceneObject.SetActive(true);
        _canvasGroup.Alpha = 0;
        _canvasGroup.TweenAlpha(1, Fade);
        Tweens.Kill(_actionGroup);
        // The icon stays at zero size until its sprite has arrived, so the icon of an earlier
        // updraft can't show in the meantime.
        _actionGroup.LocalScale = Vector3.Zero;
        CoreSharedUtils.SetSpriteUsingImageDefComponent(ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(updraft.imageDefId), SceneObject,
            sprite =>
            {
                // The sprite may come after this indicator is gone, or not at all. The icon then
                // stays at zero size.
                if (!this.Exists() || !sprite.Exists())
                    return;
                _actionIcon.Sprite = sprite;
                _actionGroup.TweenScale(1, Grow);
            });
    }

    protected override void OnUpdate()
    {
        if (!_targetTransform.Exists() || UI_Window_Dialog.IsInstantiatedAndOpen
            || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        // In first person, the panel rests at its anchor. Otherwise it is placed anew in each
        // frame, because both the camera and the projected point can move.
        _panelRectTransform.AnchoredPosition = TamselCamera.FirstPersonModeOrForced ? Vector2.Zero
            : CoreSharedUtils.WorldToCanvasPosition(_mainRectTransform, camera, _targetTransform.Position + _targetOffset);
    }
}
