// Where the decal goes: a ray through the pointer finds the place on the part's picture, and its twin on the other side.
public partial class UI_LazyListItemDetailPanel_DecalEntry
{
    private const float MirrorDistance = 0.25f, SampleHeight = 0.03f, SampleDepth = 0.01f, SampleStep = 0.01f;

    /// <summary>Cosine of the angle from which on a place counts as level.</summary>
    private const float Steep = 0.8f;

    private const int SearchSteps = 4;
    private const float SearchStep = 0.03f, WorstFlank = 0.35f;

    private readonly Dictionary<Collider, ActorInfoBodyPart> _bodyPartLookup = [];
    private bool _isDraggingDecal;

    // Near an edge only one of two samples may lie on the part: then the last angle still fits best.
    private float? _lastGoodVerticalAngle;
    private float? _lastGoodMirrorVerticalAngle;

    private static ActorBase? Creature => UI_Stage_Avatar.instance.OrNull()?.CurrentLook?.actor;
    private static Camera? View => PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() ?? Camera.Main;

    public void SetupBodyPartLookup()
    {
        _bodyPartLookup.Clear();
        foreach (var part in Creature.OrNull()?.AttachedBodyParts ?? [])
        {
            if (part.instanceRenderer.OrNull()?.Get<MeshCollider>() is { } collider)
                _bodyPartLookup[collider] = part.bodyPartInfo;
        }
    }

    // --- The pointer --------------------------------------------------------------------------------------------

    protected override void OnUpdate()
    {
        if (_isDraggingDecal && Mouse.WasReleased(MouseButton.Left))
            EndDrag();
        else if (Mouse.WasPressed(MouseButton.Left) && _itemList.AvatarPositioner.ContainsPointer)
        {
            // It may have moved since the page opened.
            UI_LazyItemList_DecalEntry.TakeShapes();
            _isDraggingDecal = Cast(Mouse.Position, out _);
            _itemList.AvatarPositioner.SetSpinEnabled(!_isDraggingDecal);
        }
        if (_isDraggingDecal && _data is not null && UI_Stage_Avatar.EditedLook is { IsRefreshingDirty: false } && Mouse.IsHeld(MouseButton.Left))
            RaycastMirrored(Mouse.Position, _data);
    }

    private void EndDrag()
    {
        if (_isDraggingDecal)
            _itemList.AvatarPositioner.SetSpinEnabled(true);
        _isDraggingDecal = false;
    }

    // --- Rays ---------------------------------------------------------------------------------------------------

    private bool Cast(Vector2 screenPoint, out CastHit hit)
    {
        hit = default;
        return View.OrNull() is { } camera && Physics.Cast(camera.ScreenToRay(screenPoint), out hit, mask: _raycastLayerMask);
    }

    private bool Cast(Vector3 from, Vector3 towards, out CastHit hit) =>
        Physics.Cast(new Ray(from, Vector3.Normalize(towards - from)), out hit, mask: _raycastLayerMask);

    /// <summary>Under the middle of the body.</summary>
    public void PositionDecalAtDefaultPosition(ActorInfoDecalEntry? inDecal = null)
    {
        var decal = inDecal ?? _data;
        if (_bodyPartLookup.Count == 0 || _bodyPartLookup.Keys.Any(static collider => !collider.Exists()))
            SetupBodyPartLookup();
        if (decal is null || UI_Stage_Avatar.EditedLook is not { } look || Creature.OrNull() is not { } creature || View.OrNull() is not { } camera)
            return;
        var middle = camera.WorldToScreen(creature.CameraLookBody.OrNull()?.Position ?? creature.Transform.Position);
        var point = new Vector2(middle.X, middle.Y);
        if (FindFlank(point) is { } flank)
            point = flank;
        if (!Cast(point, out var hit))
            return;
        if (!_bodyPartLookup.TryGetValue(hit.Collider, out var part))
        {
            Dbg.LogError($"no body part associated with collider {hit.Collider.Name}");
            return;
        }
        if (look.GetDecalBodyPart(decal) is { } before && before != part)
            look.SetDecalBodyPart(decal, before, part);
        _bodyPart = part;
        look.SetDecalPositionFromHit(hit, null, decal, part);
        RaycastMirrored(point, decal);
        RefreshLayerButtons();
    }

    /// <summary>Near a point of the screen, where a side of the body is seen best: there a decal keeps its shape, and no chin hides it.</summary>
    private Vector2? FindFlank(Vector2 around)
    {
        (float best, Vector2? found) = (WorstFlank, null);
        for (int x = -SearchSteps; x <= SearchSteps; x++)
        {
            for (int y = -SearchSteps; y <= SearchSteps; y++)
            {
                var point = around + new Vector2(x, y) * (SearchStep * Screen.Height);
                if (!Cast(point, out var hit) || !_bodyPartLookup.TryGetValue(hit.Collider, out var part) || part.NodeDefID != ActorBodyPartNodeDefDefines.BODY)
                    continue;
                float side = MathF.Abs(Vector3.Dot(hit.Normal, hit.SceneObject.Transform.Right));
                float seen = Vector3.Dot(hit.Normal, Vector3.Normalize(View!.Transform.Position - hit.Point));
                // Of equals the nearest.
                float score = MathF.Min(side, seen) - 0.02f * (Math.Abs(x) + Math.Abs(y));
                if (score > best)
                    (best, found) = (score, point);
            }
        }
        return found;
    }

    /// <summary>Puts a decal where a point of the screen lies on the creature, upright there, and its twin on the other side.</summary>
    public void RaycastMirrored(Vector2 inScreenPoint, ActorInfoDecalEntry inDecal)
    {
        // The picture does not reach the back of the head: there all is one corner of it.
        if (UI_Stage_Avatar.EditedLook is not { } look || !Cast(inScreenPoint, out var hit) || hit.Uv == Vector2.Zero || !_bodyPartLookup.TryGetValue(hit.Collider, out var part))
            return;
        var frame = hit.SceneObject.Transform;
        var (point, normal) = (hit.Point, hit.Normal);
        CastHit? mirrorHit = Cast(Mirror(point + normal * MirrorDistance), Mirror(point), out var other) ? other : null;

        // The top of a decal points up or, on the back and the belly, ahead.
        var axis = MathF.Abs(Vector3.Dot(normal, frame.Up)) < Steep ? frame.Up : frame.Forward;
        var from = point + normal * SampleHeight;
        var to = point + normal * SampleDepth;
        if (Angle(Sample(from - axis * SampleStep, to), Sample(from, to), ref _lastGoodVerticalAngle) is not { } angle)
            return;
        inDecal.RotationCompensation = angle;
        if (Angle(Sample(Mirror(from - axis * SampleStep), Mirror(to)), Sample(Mirror(from), Mirror(to)), ref _lastGoodMirrorVerticalAngle) is not { } mirrorAngle)
            return;
        inDecal.MirrorRotationCompensation = mirrorAngle;

        bool changesPart = _bodyPart is not null && part != _bodyPart;
        if (changesPart)
            look.SetDecalBodyPart(inDecal, _bodyPart!, part);
        _bodyPart = part;
        // Without a place on the other side, the twin stays where it is.
        look.SetDecalPositionFromHit(hit, mirrorHit, inDecal, part);
        if (changesPart)
            RefreshLayerButtons();

        Vector3 Mirror(Vector3 place)
        {
            var local = frame.ToLocal(place);
            return frame.ToWorld(local with { X = -local.X });
        }

        Vector2? Sample(Vector3 start, Vector3 towards) =>
            Cast(start, towards, out var sample) && ReferenceEquals(sample.SceneObject, hit.SceneObject) ? sample.Uv : null;
    }

    /// <summary>Which way is up on the picture.</summary>
    private static float? Angle(Vector2? first, Vector2? second, ref float? lastGood)
    {
        if (first is null && second is null)
            return null;
        if (first is { } a && second is { } b)
            lastGood = MathF.Atan2(a.Y - b.Y, a.X - b.X) * Maths.ToDegrees - 90;
        return lastGood;
    }
}
