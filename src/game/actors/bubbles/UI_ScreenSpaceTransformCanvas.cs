/// <summary>
/// The parent of all interface elements that follow objects of the world. Moves them after all cameras have moved, so that they
/// don't lag behind.
/// </summary>
[LateOrder(300)]
public class UI_ScreenSpaceTransformCanvas : ManagedBehaviour
{
    public enum ScreenSpaceTransformType { Namebar = 0, SanctuaryItem = 5 }

    /// <summary>A position outside the screen, for new elements until their first frame.</summary>
    private static readonly Vector3 _outsideScreen = new(0, 1000, 0);

    /// <summary>How much farther away something must be to go behind another element. Creatures side by side would flicker otherwise.</summary>
    private const float Farther = 0.3f;

    [Authored] private Canvas _namebarCanvas;
    [Authored] private Canvas _sanctuaryItemCanvas;

    private readonly List<UI_ScreenSpaceTransform> _registeredTransforms = [];

    /// <summary>The canvas that was enabled last.</summary>
    public static UI_ScreenSpaceTransformCanvas? instance { get; private set; }

    protected override void MOnEnable()
    {
        base.MOnEnable();
        instance = this;
    }

    protected override void MStart()
    {
        base.MStart();
        this.Listen<HideNamebarsCommand>(_ => _namebarCanvas.Enabled = !HideNamebarsCommand.Hidden);
    }

    public void Register(UI_ScreenSpaceTransform inTransform)
    {
        if (!_registeredTransforms.Contains(inTransform))
            _registeredTransforms.Add(inTransform);
    }

    public void Unregister(UI_ScreenSpaceTransform inTransform) => _registeredTransforms.Remove(inTransform);

    /// <summary>Opens the card of a creature's player, which offers what one can do with them.</summary>
    public static void ShowQuickMenu(UI_ActorBubble inBubble) => ShowQuickMenu(inBubble.TargetId);

    public static void ShowQuickMenu(string inUUID)
    {
        if (inUUID.Length > 0)
            UI_Window_PlayerCard.OpenWindow(inUUID);
    }

    protected override void OnLateUpdate() => SSTUpdate();

    public void SSTUpdate()
    {
        for (int i = 0; i < _registeredTransforms.Count; i++)
            _registeredTransforms[i].SSTUpdate();
        PutNearInFront();
        // The player's own name gives way only to names that are still there after that.
        UI_ActorBubble? own = null;
        for (int i = 0; i < _registeredTransforms.Count; i++)
        {
            if ((_registeredTransforms[i] as UI_ActorBubble).OrNull() is not { } bubble)
                continue;
            if (bubble.IsLocal)
                own = bubble;
            else
                bubble.GiveWayTo(_registeredTransforms);
        }
        own.OrNull()?.GiveWayTo(_registeredTransforms);
    }

    /// <summary>Whether somebody's speech bubble lies in an area.</summary>
    /// <param name="space">The element in whose space the area is.</param>
    /// <param name="area">The area.</param>
    internal bool HasWordsIn(Rect space, Area area)
    {
        for (int i = 0; i < _registeredTransforms.Count; i++)
        {
            if ((_registeredTransforms[i] as UI_ActorBubble).OrNull()?.WordsIn(space)?.Overlaps(area) == true)
                return true;
        }
        return false;
    }

    private void PutNearInFront()
    {
        var names = _namebarCanvas.SceneObject.Children;
        for (int i = 1; i < names.Count; i++)
        {
            int at = i;
            while (at > 0 && DistanceOf(names[at - 1]) + Farther < DistanceOf(names[i]))
                at--;
            names[i].SiblingIndex = at;
        }

        static float DistanceOf(SceneObject name) => name.Get<UI_ScreenSpaceTransform>().OrNull()?.LastDistance ?? 0;
    }

    /// <summary>Loads an element and lets it follow an object.</summary>
    public QRoutine InstantiateFromBundleAndSetTarget<T>(string inBundleID, Transform inTargetTransform,
        ScreenSpaceTransformType inScreenSpaceTransformType, Action<T?>? inResult = null)
        where T : class
    {
        var parent = inScreenSpaceTransformType switch
        {
            ScreenSpaceTransformType.Namebar => _namebarCanvas.Transform,
            ScreenSpaceTransformType.SanctuaryItem => _sanctuaryItemCanvas.Transform,
            _ => Transform,
        };
        return SceneObject.StartQRoutine(SceneObject.InstantiateBundledAssetAndWait<SceneObject>(inBundleID, parent, true, made =>
        {
            if (!made.Exists())
                return;
            made.Transform.LocalPosition = _outsideScreen;
            var widget = made.GetOrAdd<UI_ScreenSpaceTransform>();
            widget.TargetTransform = inTargetTransform;
            inResult?.Invoke(made.GetInChildren<T>());
        }, AssetQualityLevel.None, BundlePriority.Normal));
    }
}
