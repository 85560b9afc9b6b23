/// <summary>The mark below the selected furniture. While that moves or turns, lines show its directions, so that the player can line it up.</summary>
internal sealed class SelectionMark(SceneObject parent)
{
    /// <summary>
    /// Added to the whole width and depth, so half of it lies on each side: a box of 2 by 1 gives a
    /// scale of 3.25 by 2.25.
    /// </summary>
    private const float HighlightMargin = 1.25f;
    /// <summary>
    /// Serves both as the thickness of the mark and as the height of the guide lines above the
    /// furniture's origin.
    /// </summary>
    private const float HighlightHeight = 0.05f;

    /// <summary>How far the lines reach beyond the furniture.</summary>
    private const float LineReach = 2;

    /// <summary>
    /// Carries the marks and the guide lines. Moving it to the pose of the furniture moves them
    /// all.
    /// </summary>
    private SceneObject? _highlightTracker;
    private readonly List<SceneObject> _highlights = [];
    /// <summary>
    /// Holds each material once, even if copies share it, so ShowFit colours it once.
    /// </summary>
    private readonly List<Material> _highlightMaterials = [];
    private SanctuaryGridOverlay? _guideLines;

    /// <summary>Creates the mark as soon as its template is known.</summary>
    internal void Create(SceneObject? template)
    {
        // Can be called repeatedly: without a template nothing is made and a later call tries
        // again, and once the tracker exists nothing is made twice.
        if (_highlightTracker.Exists() || !template.Exists())
            return;
        _highlightTracker = new SceneObject("HighlightTracker");
        for (int i = 0; i < 2; i++)
        {
            var mark = template.Copy(parent);
            if (mark.GetInChildren<Visual>(inactive: true).OrNull()?.Material.OrNull() is not { } material)
            {
                // A mark without a material couldn't show whether the furniture fits. If no copy
                // has one, the list stays empty and Update does nothing.
                mark.Destroy();
                continue;
            }
            _highlights.Add(mark);
            _highlightMaterials.AddIfAbsent(material);
            mark.SetParent(_highlightTracker, keepWorld: false);
            // Set after the change of parent, because the values are relative to the tracker. The
            // nudge shifts the mark along the tracker's own up axis.
            mark.Transform.SetLocal(Vector3.UnitY * SanctuaryManager.instance.OrFail().highlightNudge, Quaternion.Identity, Vector3.One);
            mark.SetActive(false);
        }
        _guideLines = _highlightTracker.Add<SanctuaryGridOverlay>();
    }

    /// <summary>Follows the selected furniture.</summary>
    internal void Update(SanctuaryObjectBase? selected, bool showsLines)
    {
        if (_highlights.Count == 0)
            return;
        var box = selected.OrNull()?.touchCollider.OrNull();
        _highlights[0].SetActive(box.Exists());
        // Comes before the return below, so that the lines also stop tracking when nothing is
        // selected.
        ShowGuideLines(showsLines ? selected : null);
        if (!box.Exists())
            return;
        var size = new Vector3(box.Size.X + HighlightMargin, HighlightHeight, box.Size.Z + HighlightMargin);
        foreach (var mark in _highlights)
            mark.Transform.LocalScale = size;
        // Neither can be null here: a box comes only from a selected object, and marks are listed
        // only after the tracker is made.
        _highlightTracker!.Transform.Pose = selected!.Transform.Pose;
    }

    private void ShowGuideLines(SanctuaryObjectBase? moved)
    {
        if (_guideLines.OrNull() is not { } lines)
            return;
        lines.TrackingObject = moved.OrNull()?.Transform;
        if (moved.Exists())
        {
            // This size is half the furniture's. With a width of 2, each end lies 1 + 2 = 3 from
            // the middle.
            var (place, size) = (moved.Transform.Position + moved.Transform.Up * HighlightHeight, moved.meshColliderSize / 2);
            var right = moved.Transform.Right * (size.X + LineReach);
            var forward = moved.Transform.Forward * (size.Z + LineReach);
            // The ends go in as left, right, front, back.
            lines.UpdateEdges(place - right, place + right, place + forward, place - forward);
        }
        lines.RenderObjectOverlay();
    }

    /// <summary>Shows whether the furniture fits where the player wants to have it.</summary>
    internal void ShowFit(bool fits)
    {
        var manager = SanctuaryManager.instance.OrFail();
        foreach (var material in _highlightMaterials)
        {
            if (material.Exists())
                material.Color = fits ? manager.colorValid : manager.colorInvalid;
        }
    }
}
