/// <summary>Shows how a harvested item flies from its place in the world into the HUD.</summary>
public class UI_GainHarvestableFX : BehaviourBase
{
    private const float Grow = 0.25f, Flight = 0.6f, LookAhead = 0.1f, ArrivingSize = 0.75f;

    [Authored] private UI_Window _window;

    /// <summary>The parent of the flying pictures.</summary>
    [Authored] private Rect _parent;
    [Authored] private KxImage _iconTemplate;
    [Authored] private Rect _target;
    [Authored] private TamselAudioInfo? _harvestFXAudio;

    /// <summary>
    /// Hidden icons that have finished their flight. An icon in flight is not in here, so harvests
    /// in quick succession each get their own.
    /// </summary>
    private readonly Stack<KxImage> _free = [];

    protected override void OnStart() => this.Listen<InteractableHarvestedMessage>(OnInteractableHarvested);

    public void OnInteractableHarvested(InteractableHarvestedMessage message)
    {
        if (_window.OrNull()?.Get<Canvas>().OrNull() is { Enabled: true } && !HideHUDCommand.Hidden)
            StartRoutine(DoHarvestFX(message));
    }

    public IEnumerator DoHarvestFX(InteractableHarvestedMessage message)
    {
        var picture = CraftableItemChartData.GetDefWithDefID(message.DefId)?.GetComponent<Icon2DDefComponent>()?.IconImageDef;
        // A missing item, picture or bundle anywhere in this chain ends in an empty path, and then
        // nothing flies.
        string path = picture?.GetComponent<BundleIDDefComponent>()?.BundleID ?? "";
        if (path.Length == 0)
            yield break;
        Sprite? sprite = null;
        yield return SceneObject.LoadBundledAssetAndWait<Sprite>(path, loaded => sprite = loaded.OrNull());
        // The camera is looked up only after the load, since it may have changed or gone during
        // the wait.
        if (!sprite.Exists() || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            yield break;
        // Start and end are both in the local space of _parent, which the local path below needs.
        var start = new Vector3(CoreSharedUtils.WorldToCanvasPosition(_parent, camera, message.WorldPosition), 0);
        var end = _parent.ToLocal(_target.Position) with { Z = 0 };
        // A copy starts inactive and a reused icon was hidden on arrival, so neither shows before
        // its sprite, place and zero scale are set.
        var icon = _free.Count > 0 ? _free.Pop() : _iconTemplate.SceneObject.Copy(_parent.SceneObject, active: false).Get<KxImage>()!;
        icon.Sprite = sprite;
        var place = icon.Transform;
        (place.LocalPosition, place.LocalScale) = (start, Vector3.Zero);
        icon.SceneObject.SetActive(true);
        // Halfway across, but at a random 30 to 80 percent of the height, which bends the path
        // differently each time. From (0, 0) to (200, 100) the bend is at x 100 and y between 30
        // and 80.
        Vector3 bend = new(start.X + (end.X - start.X) / 2, start.Y + Rng.Range(0.3f, 0.8f) * (end.Y - start.Y), 0);
        // Growing takes 0.25 seconds and the flight lasts until 0.85. The shrinking inserted at
        // 0.6 also takes 0.25, so it ends on arrival.
        Tweens.Sequence(icon)
            .Append(place.TweenScale(1, Grow).Eased(Ease.OutBack))
            .Append(place.TweenPath([bend, end], Flight, local: true, lookAhead: LookAhead).Eased(Ease.Linear))
            .Insert(Flight, place.TweenScale(ArrivingSize, Grow))
            .OnComplete(() =>
            {
                _harvestFXAudio?.Play(SceneObject);
                icon.SceneObject.SetActive(false);
                _free.Push(icon);
            });
    }
}
