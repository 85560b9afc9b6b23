// Finds what is under the pointer: surfaces, and objects that stand on them.
public partial class SanctuaryController
{
    private const float PickDistance = 500;
    private const float RayLength = 50;

    /// <summary>The height at which pictures hang if the player doesn't say otherwise.</summary>
    private const float HangingHeight = 1.6f;

    private static readonly CastHit[] _pointed = new CastHit[128];
    private Camera? _cachedCamera;

    /// <summary>From the mouse to the foot of the object that it drags. Without it, objects would jump when they are picked up.</summary>
    private Vector2 _grabOffset;

    /// <summary>The point of the window at which things are looked for.</summary>
    private Vector2 PointedAt => _droppedAt ?? (_selectedObjectMove ? Mouse.Position + _grabOffset : Mouse.Position);

    /// <summary>The object under the pointer, if it isn't the selected one.</summary>
    [Runtime] public SanctuaryObjectBase? activeSanctuaryObject;
    [Runtime] public CastHit? activeSanctuaryObjectRaycastHit;

    /// <summary>The surface under the pointer.</summary>
    [Runtime] public SanctuarySurface? activeSurface;

    /// <summary>Where the pointer last met a surface.</summary>
    [Runtime] public CastHit? activeSurfaceRaycastHit;

    /// <summary>The last surface that was under the pointer.</summary>
    [Runtime] public SanctuarySurface? lastSurface;
    [Runtime] public CastHit? lastSurfaceRaycastHit;

    public Camera? cachedCamera => _cachedCamera.OrNull() ?? (_cachedCamera = PlayerCamera.instance.OrNull()?.CachedCamera);

    public void UpdateSanctuarySurfaces()
    {
        activeSurface = FindSurface(PointedAt, out var hit);
        if (!activeSurface.Exists())
            return;
        activeSurfaceRaycastHit = hit;
        if (ReferenceEquals(activeSurface, lastSurface))
            return;
        (lastSurface, lastSurfaceRaycastHit) = (activeSurface, hit);
    }

    /// <summary>Finds the farthest surface: the walls between the camera and the room don't count.</summary>
    private SanctuarySurface? FindSurface(Vector2 screenPoint, out CastHit? surfaceHit)
    {
        surfaceHit = null;
        SanctuarySurface? farthest = null;
        if (cachedCamera.OrNull() is not { } camera || !layoutData.Exists())
            return null;
        float distance = 0;
        int count = Physics.CastAll(
            camera.ScreenToRay(screenPoint), _pointed, layoutData.rayDistance, SanctuaryManager.sanctuaryLayer, TriggerRule.Count);
        foreach (var hit in _pointed.AsSpan(0, count))
        {
            float away = Vector3.Distance(camera.Transform.Position, hit.Point);
            if (away > distance && hit.Collider.GetInParents<SanctuarySurface>(inactive: true).OrNull() is { } surface)
                (farthest, surfaceHit, distance) = (surface, hit, away);
        }
        if (surfaceHit is { } floor && currentSanctuaryObject.OrNull() is { isWallObject: true } && !SanctuaryManager.IsWall(floor.Normal)
            && FindWall(floor.Point, camera.ScreenToRay(screenPoint).Direction, out var wall).OrNull() is { } behind)
            (farthest, surfaceHit) = (behind, wall);
        return farthest;
    }

    /// <summary>Finds the wall behind a point of the floor, so that pictures glide along it while the pointer is still on the floor.</summary>
    private static SanctuarySurface? FindWall(Vector3 floor, Vector3 direction, out CastHit wall)
    {
        var start = floor + Vector3.UnitY * HangingHeight;
        return Physics.Cast(new Ray(start, (direction with { Y = 0 }).Normalized()), out wall, RayLength, SanctuaryManager.sanctuaryLayer)
            && SanctuaryManager.IsWall(wall.Normal) ? wall.Collider.GetInParents<SanctuarySurface>(inactive: true) : null;
    }

    /// <summary>Selects the object that was pressed, or nothing.</summary>
    public void UpdateCurrentSanctuaryObject()
    {
        if (!_leftMouseButtonDown && !_rightMouseButtonDown)
            return;
        currentSanctuaryObject = GetSanctuaryObjectAtMousePosition(out _, inCheckCurrent: false);
        if (currentSanctuaryObject.OrNull() is not { } pressed || cachedCamera.OrNull()?.WorldToScreen(pressed.Transform.Position) is not { } foot)
            return;
        _grabOffset = new Vector2(foot.X, foot.Y) - Mouse.Position;
    }

    public void UpdateActiveSanctuaryObject()
    {
        activeSanctuaryObject = GetSanctuaryObjectAtScreenPosition(new(PointedAt, 0), out var hit, inCheckCurrent: true);
        activeSanctuaryObjectRaycastHit = hit;
    }

    public SanctuaryObjectBase? GetSanctuaryObjectAtMousePosition(out CastHit? outHit, bool inCheckCurrent) =>
        GetSanctuaryObjectAtScreenPosition(MousePoint, out outHit, inCheckCurrent);

    /// <summary>Finds the nearest object that can be moved.</summary>
    /// <param name="inPosition">In points of the window.</param>
    /// <param name="outHit">Where the pointer meets it.</param>
    /// <param name="inCheckCurrent">Whether to ignore the selected object.</param>
    public SanctuaryObjectBase? GetSanctuaryObjectAtScreenPosition(Vector3 inPosition, out CastHit? outHit, bool inCheckCurrent)
    {
        outHit = null;
        SanctuaryObjectBase? nearest = null;
        if (cachedCamera.OrNull() is not { } camera || !layoutData.Exists())
            return null;
        float distance = PickDistance;
        var ray = camera.ScreenToRay(new(inPosition.X, inPosition.Y));
        int count = Physics.CastAll(ray, _pointed, layoutData.rayDistance, ~(LayerMask)SanctuaryManager.sanctuaryLayer, TriggerRule.Ignore);
        foreach (var hit in _pointed.AsSpan(0, count))
        {
            float away = Vector3.Distance(camera.Transform.Position, hit.Point);
            if (away < distance && hit.Collider.GetInParents<SanctuaryObjectBase>(inactive: true).OrNull() is { data.isStatic: false } it
                && !(inCheckCurrent && ReferenceEquals(it, currentSanctuaryObject)) && !IsSeenFromBehind(it, ray.Direction))
                (nearest, outHit, distance) = (it, hit, away);
        }
        return nearest;
    }

    /// <summary>Pictures on the walls between the camera and the room are hidden.</summary>
    private static bool IsSeenFromBehind(SanctuaryObjectBase thing, Vector3 direction) =>
        thing.isWallObject && Vector3.Dot(thing.Transform.Up, direction) > 0;

    /// <summary>Finds where a moved object goes: onto the object under the pointer if it may stand there, else onto the surface.</summary>
    public CastHit? GetActiveHit()
    {
        if (!moveObject || currentSanctuaryObject.OrNull() is not { } selected)
            return activeSurfaceRaycastHit;
        bool stacks = CanStandOnActive(selected);
        selected.SetSanctuaryObjectParent(stacks ? activeSanctuaryObject : null);
        return stacks ? activeSanctuaryObjectRaycastHit : activeSurfaceRaycastHit;
    }

    /// <summary>Whether an object may stand on the one under the pointer. It can't stand on something that stands on it.</summary>
    private bool CanStandOnActive(SanctuaryObjectBase selected) => activeSanctuaryObject.OrNull() is { data.canStackOn: true } below
        && selected.data.canStack && !below.SceneObject.IsBelowOrSame(selected.SceneObject);

    /// <summary>Moves an object below a finger.</summary>
    public void MoveObjectToScreenPosition(SanctuaryObjectBase? inObject, Vector2 inPosition)
    {
        if (inObject.OrNull() is not { } moved)
            return;
        var surface = FindSurface(inPosition, out var target);
        SanctuaryObjectBase? below = null;
        if (currentSanctuaryObject.OrNull() is { } selected && CanStandOnActive(selected))
        {
            below = GetSanctuaryObjectAtScreenPosition(new(inPosition, 0), out var hit, inCheckCurrent: true);
            target = below.Exists() ? hit : target;
        }
        moved.SetSanctuaryObjectParent(below);
        CoreMessageManager.SendMessage(new SanctuaryObjectUpdateMessage(moved, 0, target, surface,
            inMove: true, inRotate: false, inActiveObject: true, inUpdateToLastGood: false));
    }

    /// <summary>Looks for the first collider along a ray.</summary>
    /// <param name="inCallback">Gets the point; null if there is none.</param>
    public static void Ray(Ray inRay, LayerMask inMask, Action<Vector3?>? inCallback) =>
        inCallback?.Invoke(Physics.Cast(inRay, out var hit, RayLength, inMask, TriggerRule.Ignore) ? hit.Point : null);
}
