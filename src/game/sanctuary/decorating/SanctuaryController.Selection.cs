// The selected object, and the mark below it.
public partial class SanctuaryController
{
    /// <summary>
    /// Added to the whole width and depth of the touch box, not to each side: a box of 2 by 1 gives
    /// a mark scaled to 3.25 by 2.25.
    /// </summary>
    private const float HighlightMargin = 1.25f;
    /// <summary>
    /// Serves twice: as the vertical scale of the mark, and as the distance by which the guide
    /// lines are lifted along the object's up direction.
    /// </summary>
    private const float HighlightHeight = 0.05f;

    private SanctuaryObjectBase? _currentSanctuaryObject;
    private SceneObject? _highlightTracker;
    private readonly List<SceneObject> _highlights = [];
    /// <summary>
    /// Holds each material once, even if the copies of the template share it, so that
    /// UpdateHighlightColor sets it a single time.
    /// </summary>
    private readonly List<Material> _highlightMaterials = [];
    private SanctuaryGridOverlay? _guideLines;

    /// <summary>The selected object.</summary>
    public SanctuaryObjectBase? currentSanctuaryObject
    {
        get => _currentSanctuaryObject.OrNull();
        set
        {
            var old = currentSanctuaryObject;
            value = value.OrNull();
            if (ReferenceEquals(value, old))
                return;
            // These messages go out before the field changes, so a receiver that reads
            // currentSanctuaryObject still gets the former selection. Only
            // SanctuaryObjectSelectedMessage, sent last, finds the new one in place.
            SetSanctuaryObjectActive(old, false);
            SetSanctuaryObjectActive(value, true);
            if (value.Exists())
            {
                // Switching straight from one object to another takes this branch alone. The drag
                // end message is sent only when the selection becomes empty.
                layoutData.OrNull()?.audioSelectObject.Play(value.SceneObject);
                CoreMessageManager.SendMessage(new SanctuaryObjectDragStartMessage(value.SceneObject));
                CoreMessageManager.SendMessage(new SanctuaryObjectDraggingMessage(value.SceneObject));
            }
            else if (old.Exists())
                CoreMessageManager.SendMessage(new SanctuaryObjectDragEndMessage(old.SceneObject));
            _currentSanctuaryObject = value;
            if (!value.Exists())
                lastSurface = activeSurface = null;
            activeSanctuaryObject = value.Exists() ? activeSanctuaryObject : null;
            CoreMessageManager.SendMessage(new SanctuaryObjectSelectedMessage(value));
        }
    }

    public void SetSanctuaryObjectActive(SanctuaryObjectBase? inObject, bool inActive)
    {
        if (inObject.Exists())
        {
            // With move, rotate and last good all false, the message carries nothing but the
            // active flag. Null is ignored above, so the selection setter can pass its old and new
            // values unchecked.
            CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(inObject, null, null, null,
                inMove: false, inRotate: false, inActiveObject: inActive, inUpdateToLastGood: false));
        }
    }

    /// <summary>Creates the mark from the layout's template.</summary>
    private void CreateHighlight()
    {
        // UpdateHighlight calls this each time. While the template is missing no tracker is made,
        // so a later call tries again.
        if (_highlightTracker.Exists() || layoutData.OrNull()?.editHighlightTemplate.OrNull() is not { } template)
            return;
        _highlightTracker = new SceneObject("HighlightTracker");
        for (int i = 0; i < 2; i++)
        {
            var mark = template.Copy(SceneObject);
            if (mark.GetInChildren<Visual>(inactive: true).OrNull()?.Material.OrNull() is not { } material)
            {
                mark.Destroy();
                continue;
            }
            _highlights.Add(mark);
            _highlightMaterials.AddIfAbsent(material);
            mark.SetParent(_highlightTracker, keepWorld: false);
            // Set after the parent, because the nudge is relative to the tracker, which takes over
            // the pose of the selected object.
            mark.Transform.SetLocal(Vector3.UnitY * SanctuaryManager.instance.OrFail().highlightNudge, Quaternion.Identity, Vector3.One);
            mark.SetActive(false);
        }
        _guideLines = _highlightTracker.Add<SanctuaryGridOverlay>();
    }

    public void UpdateHighlight()
    {
        CreateHighlight();
        if (_highlights.Count == 0)
            return;
        var selected = currentSanctuaryObject;
        var box = selected.OrNull()?.touchCollider.OrNull();
        // This and the guide lines come before the return below, since an empty selection has to
        // hide both.
        _highlights[0].SetActive(box.Exists());
        ShowGuideLines(moveObject || rotateObject ? selected : null);
        if (!box.Exists())
            return;
        var size = new Vector3(box.Size.X + HighlightMargin, HighlightHeight, box.Size.Z + HighlightMargin);
        foreach (var mark in _highlights)
            mark.Transform.LocalScale = size;
        // The marks are children of the tracker and follow it. A mark in the list implies a
        // tracker, and a box implies a selected object, so neither is null here.
        _highlightTracker!.Transform.Pose = selected!.Transform.Pose;
    }

    /// <summary>Shows the object's directions while it moves or turns, so that the player can line it up with others.</summary>
    private void ShowGuideLines(SanctuaryObjectBase? moved)
    {
        if (_guideLines.OrNull() is not { } lines)
            return;
        lines.TrackingObject = moved.OrNull()?.Transform;
        if (moved.Exists())
        {
            const float reach = 2;
            var (place, size) = (moved.Transform.Position + moved.Transform.Up * HighlightHeight, moved.meshColliderSize / 2);
            var right = moved.Transform.Right * (size.X + reach);
            var forward = moved.Transform.Forward * (size.Z + reach);
            lines.UpdateEdges(place - right, place + right, place + forward, place - forward);
        }
        // Also needed when nothing moves, as this call is what switches the lines off. It copies
        // the edges into the lines, so it has to follow UpdateEdges.
        lines.RenderObjectOverlay();
    }

    /// <param name="inValidPosition">Whether the selected object fits.</param>
    public void UpdateHighlightColor(bool inValidPosition)
    {
        var manager = SanctuaryManager.instance.OrFail();
        foreach (var material in _highlightMaterials)
        {
            if (material.Exists())
                material.Color = inValidPosition ? manager.colorValid : manager.colorInvalid;
        }
    }
}
