// Places the decal where the pointer hits the creature, and its mirror image on the other side.
public partial class UI_LazyListItemDetailPanel_DecalEntry
{
    private const float MirrorDistance = 0.25f, SampleHeight = 0.03f, SampleDepth = 0.01f, SampleStep = 0.01f;

    /// <summary>
    /// Cosine of an angle. Surfaces that are steeper than this keep the decal's top pointing up. On flatter ones, such as the back and
    /// the belly, it points forward.
    /// </summary>
    private const float LevelSurface = 0.8f;

    /// <summary>The coordinates of the face and the cheeks are below this, those of the back of the head above it.</summary>
    private const float BackOfHead = 1.35f;

    private const int SearchSteps = 4;
    private const float SearchStep = 0.03f, WorstFlank = 0.35f;

    private readonly Dictionary<Collider, ActorInfoBodyPart> _bodyPartLookup = [];
    private bool _isDraggingDecal;

    // Near the edge of a body part, one of the two samples may miss it. The last good angle is used then.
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

    protected override void OnUpdate()
    {
        if (_decalDragger.OrNull() is { IsShowing: true } handle)
        {
            if (handle.GetScreenPoint() is { } point)
                ApplyPositionFromDragger(point);
            return;
        }
        if (Mouse.WasPressed(MouseButton.Left) && _itemList.AvatarPositioner.ContainsPointer)
        {
            // The creature may have moved since the page was opened.
            UI_LazyItemList_DecalEntry.UpdateColliders();
            _isDraggingDecal = Cast(Mouse.PressPlace(MouseButton.Left), out _);
            _itemList.AvatarPositioner.SetSpinEnabled(!_isDraggingDecal);
        }
        // On slow frames, a click can begin and end before this looks at it. So the place of the release counts, too.
        if (_isDraggingDecal && _data is not null && UI_Stage_Avatar.EditedLook is { IsRefreshingDirty: false })
        {
            // On phones, the finger would cover the decal. From now on, the player drags a handle.
            if (CorePlatformManager.IsMobilePlatform())
                _decalDragger.OrNull()?.Show(Mouse.Position);
            RaycastMirrored(Mouse.Position, _data);
        }
        if (!Mouse.IsHeld(MouseButton.Left))
            EndDrag();
    }

    public void ApplyPositionFromDragger(Vector2 inScreenPoint)
    {
        if (_data is not null)
            RaycastMirrored(inScreenPoint, _data);
    }

    private void EndDrag()
    {
        if (_isDraggingDecal)
            _itemList.AvatarPositioner.SetSpinEnabled(true);
        _isDraggingDecal = false;
    }

    private bool Cast(Vector2 screenPoint, out CastHit hit)
    {
        hit = default;
        return View.OrNull() is { } camera && Physics.Cast(camera.ScreenToRay(screenPoint), out hit, mask: _raycastLayerMask);
    }

    private bool Cast(Vector3 from, Vector3 towards, out CastHit hit) =>
        Physics.Cast(new Ray(from, Vector3.Normalize(towards - from)), out hit, mask: _raycastLayerMask);

    /// <summary>Puts a new decal on the side of the body that the player sees best.</summary>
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

    /// <summary>
    /// Searches around a point of the screen for a place where the player sees the side of the body best. A decal keeps its shape
    /// there, and the head doesn't cover it.
    /// </summary>
    private Vector2? FindFlank(Vector2 around)
    {
        (float best, Vector2? found) = (WorstFlank, null);
        for (int x = -SearchSteps; x <= SearchSteps; x++)
        {
            for (int y = -SearchSteps; y <= SearchSteps; y++)
            {
                var point = around + new Vector2(x, y) * (SearchStep * Screen.Height);
                if (!Cast(point, out var hit) || !_bodyPartLookup.TryGetValue(hit.Collider, out var part)
                    || part.NodeDefID != ActorBodyPartNodeDefDefines.BODY)
                    continue;
                float side = MathF.Abs(Vector3.Dot(hit.Normal, hit.SceneObject.Transform.Right));
                float seen = Vector3.Dot(hit.Normal, Vector3.Normalize(View!.Transform.Position - hit.Point));
                // Prefers near places among equally good ones.
                float score = MathF.Min(side, seen) - 0.02f * (Math.Abs(x) + Math.Abs(y));
                if (score > best)
                    (best, found) = (score, point);
            }
        }
        return found;
    }

    /// <summary>Puts a decal where the pointer is, with its top up, and its mirror image on the other side of the creature.</summary>
    public void RaycastMirrored(Vector2 inScreenPoint, ActorInfoDecalEntry inDecal)
    {
        // Parts without coordinates for decals can't have any.
        if (UI_Stage_Avatar.EditedLook is not { } look || !Cast(inScreenPoint, out var hit) || hit.Uv == Vector2.Zero
            || !_bodyPartLookup.TryGetValue(hit.Collider, out var part))
        {
            return;
        }
        var frame = hit.SceneObject.Transform;
        var (point, normal) = (hit.Point, hit.Normal);
        CastHit? mirrorHit = Cast(Mirror(point + normal * MirrorDistance), Mirror(point), out var other) ? other : null;

        // The top of a decal points up or, on the back and the belly, forward.
        var axis = MathF.Abs(Vector3.Dot(normal, frame.Up)) < LevelSurface ? frame.Up : frame.Forward;
        var from = point + normal * SampleHeight;
        var to = point + normal * SampleDepth;
        if (Angle(Sample(from - axis * SampleStep, to), Sample(from, to), ref _lastGoodVerticalAngle) is not { } angle)
            return;
        inDecal.RotationCompensation = angle;
        var mirrorSample = Sample(Mirror(from - axis * SampleStep), Mirror(to));
        if (Angle(mirrorSample, Sample(Mirror(from), Mirror(to)), ref _lastGoodMirrorVerticalAngle) is not { } mirrorAngle)
            return;
        inDecal.MirrorRotationCompensation = mirrorAngle;

        bool changesPart = _bodyPart is not null && part != _bodyPart;
        if (changesPart)
            look.SetDecalBodyPart(inDecal, _bodyPart!, part);
        _bodyPart = part;
        // If the ray to the other side hits nothing, the mirror image stays where it is.
        look.SetDecalPositionFromHit(hit, mirrorHit, inDecal, part);
        if (changesPart)
            RefreshLayerButtons();

        Vector3 Mirror(Vector3 place)
        {
            var local = frame.ToLocal(place);
            return frame.ToWorld(local with { X = -local.X });
        }

        // The face and the back of a head lie far apart on the texture. A sample from the other one tells no direction.
        Vector2? Sample(Vector3 start, Vector3 towards) =>
            Cast(start, towards, out var sample) && ReferenceEquals(sample.SceneObject, hit.SceneObject)
                && sample.Uv.X > BackOfHead == hit.Uv.X > BackOfHead
                ? sample.Uv
                : null;
    }

    /// <summary>Finds the direction on the texture, in degrees, that points up on the creature.</summary>
    private static float? Angle(Vector2? first, Vector2? second, ref float? lastGood)
    {
        if (first is null && second is null)
            return null;
        if (first is { } a && second is { } b)
            lastGood = MathF.Atan2(a.Y - b.Y, a.X - b.X) * Maths.ToDegrees - 90;
        return lastGood;
    }
}
