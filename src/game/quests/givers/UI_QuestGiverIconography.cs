/// <summary>
/// Floats over a character who has a quest for the player. Hidden near the character, where the prompt to talk takes over, far away, and
/// during talks.
/// </summary>
public class UI_QuestGiverIconography : BehaviourBase
{
    private const float Fade = 0.25f, DecisionSeconds = 0.5f;

    [Authored] private float _maxDrawDistancee = 50;
    [Authored] private SceneObject _panelObject;
    [Authored] private Rect _panelRectTransform;
    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxImage _icon;

    private Transform? _targetTransform;
    private Vector3 _targetOffset;
    private float _minDrawDistance, _inRangeTimeDelay;
    private bool _isInrange;

    /// <param name="target">What the sign floats over.</param>
    /// <param name="offset">From the target's position to the sign.</param>
    /// <param name="minDrawDistance">Players who are nearer don't see the sign.</param>
    /// <param name="type">The kind of the target's mark on the map.</param>
    public void Setup(Transform target, Vector3 offset, float minDrawDistance, EBlipType type)
    {
        (_targetTransform, _targetOffset, _minDrawDistance) = (target, offset, minDrawDistance);
        ResetIndicator();
        string picture = type == EBlipType.QuestGiver ? ImageDefDefines.MAP_MAINQUEST : ImageDefDefines.MAP_DAILYQUEST;
        CoreSharedUtils.SetIconUsingImageDefComponent(
            ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(picture, true), _icon, CoreSharedUtils.EImageQuality.HQ);
    }

    public void ResetIndicator()
    {
        (_isInrange, _inRangeTimeDelay) = (false, 0);
        Tweens.Kill(_canvasGroup);
        _panelObject.SetActive(false);
    }

    public void ToggleView(bool on)
    {
        Tweens.Kill(_canvasGroup);
        if (on)
        {
            _panelObject.SetActive(true);
            _canvasGroup.Alpha = 0;
            _canvasGroup.TweenAlpha(1, Fade);
        }
        else
            _canvasGroup.TweenAlpha(0, Fade).OnComplete(() => _panelObject.SetActive(false));
    }

    protected override void OnUpdate()
    {
        if (!_targetTransform.Exists() || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        _inRangeTimeDelay -= Clock.DeltaTime;
        if (_inRangeTimeDelay < 0 && Avatar_Local.instance.OrNull() is { } player)
        {
            _inRangeTimeDelay = DecisionSeconds;
            bool isInRange = IsInRange(_targetTransform, player.Transform.Position, camera.Transform);
            if (isInRange != _isInrange)
                ToggleView(_isInrange = isInRange);
        }
        if (!_isInrange || UI_InteractionPrompt.instance.OrNull() is not { } prompt)
            return;
        var place = _targetTransform.Position + _targetOffset;
        _panelRectTransform.AnchoredPosition = CoreSharedUtils.WorldToCanvasPosition(prompt.mainRectTransform, camera, place);
        // The next decision may be half a second away. Until then, a sign behind the camera would appear mirrored in front of it.
        _panelRectTransform.LocalScale = camera.WorldToScreen(place).Z > 0 ? Vector3.One : Vector3.Zero;
    }

    private bool IsInRange(Transform target, Vector3 player, Transform eye)
    {
        float distance = Vector3.DistanceSquared(player, target.Position);
        return distance < _maxDrawDistancee * _maxDrawDistancee && distance > _minDrawDistance * _minDrawDistance
            && !UI_Window_Dialog.IsInstantiatedAndOpen && Vector3.Dot(eye.Forward, target.Position - eye.Position) >= 0;
    }
}
