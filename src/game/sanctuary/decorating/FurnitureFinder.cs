/// <summary>Finds what the camera shows at a point of the window: surfaces, and furniture that stands or hangs on them.</summary>
public sealed class FurnitureFinder
{
    private const float PickDistance = 500;
    private const float WallDistance = 50;

    /// <summary>The height at which pictures hang if the player doesn't say otherwise.</summary>
    private const float HangingHeight = 1.6f;

    /// <summary>How far the land can rise above the surface on which things stand.</summary>
    private const float Unevenness = 0.5f;

    private readonly CastHit[] _hits = new CastHit[128];

    /// <summary>How far it looks. At 0, it finds nothing.</summary>
    public float Reach { get; set; }

    /// <summary>The camera through which the player looks: that of the game, unless another one is set.</summary>
    public Camera? Camera
    {
        get => field.OrNull() ?? (field = PlayerCamera.instance.OrNull()?.CachedCamera);
        set;
    }

    /// <summary>
    /// Finds the farthest surface: the walls between the camera and the room don't count. In the garden, the house hides what is behind it. There,
    /// the ground below the house counts.
    /// </summary>
    /// <param name="point">In points of the window.</param>
    /// <param name="forPicture">Looks for a wall if there is one behind the point.</param>
    /// <param name="hit">Where the surface is. If there is none, where the pointer meets the land beside it.</param>
    public SanctuarySurface? FindSurface(Vector2 point, bool forPicture, out CastHit? hit)
    {
        hit = null;
        SanctuarySurface? farthest = null;
        if (Camera.OrNull() is not { } camera || Reach <= 0)
            return null;
        float distance = 0;
        var ray = camera.ScreenToRay(point);
        float sight = SightAlong(ray, out var seen);
        int count = Physics.CastAll(ray, _hits, sight + Unevenness, SanctuaryManager.sanctuaryLayer, TriggerRule.Count);
        foreach (var other in _hits.AsSpan(0, count))
        {
            float away = Vector3.Distance(camera.Transform.Position, other.Point);
            if (away > distance && other.Collider.GetInParents<SanctuarySurface>(inactive: true).OrNull() is { } surface)
                (farthest, hit, distance) = (surface, other, away);
        }
        if (hit is null && seen is { } thing)
        {
            hit = Physics.Cast(new Ray(thing.Point, -Vector3.UnitY), out var below, Reach, SanctuaryManager.sanctuaryLayer, TriggerRule.Count)
                ? below : thing;
            return hit.Value.Collider.GetInParents<SanctuarySurface>(inactive: true);
        }
        if (forPicture && hit is { } floor && !SanctuaryManager.IsWall(floor.Normal)
            && FindWall(floor.Point, ray.Direction, out var wall).OrNull() is { } behind)
            (farthest, hit) = (behind, wall);
        return farthest;
    }

    /// <summary>Finds the wall behind a point of the floor, so that pictures glide along it while the pointer is still on the floor.</summary>
    public static SanctuarySurface? FindWall(Vector3 floor, Vector3 direction, out CastHit wall)
    {
        var start = floor + Vector3.UnitY * HangingHeight;
        return Physics.Cast(new Ray(start, (direction with { Y = 0 }).Normalized()), out wall, WallDistance, SanctuaryManager.sanctuaryLayer)
            && SanctuaryManager.IsWall(wall.Normal) ? wall.Collider.GetInParents<SanctuarySurface>(inactive: true) : null;
    }

    /// <summary>How far the player sees: up to the house or the land, which can't be moved.</summary>
    private float SightAlong(Ray ray, out CastHit? seen)
    {
        float distance = Reach;
        seen = null;
        int count = Physics.CastAll(ray, _hits, Reach, ~(LayerMask)SanctuaryManager.sanctuaryLayer, TriggerRule.Ignore);
        foreach (var other in _hits.AsSpan(0, count))
        {
            if (other.Distance < distance && other.Collider.GetInParents<SanctuaryObjectBase>(inactive: true).OrNull() is { data.isStatic: true })
                (distance, seen) = (other.Distance, other);
        }
        return distance;
    }

    /// <summary>Finds the nearest piece of furniture that can be moved and that the house doesn't hide.</summary>
    /// <param name="point">In points of the window.</param>
    /// <param name="except">A piece that doesn't count.</param>
    /// <param name="hit">Where the pointer meets the furniture.</param>
    public SanctuaryObjectBase? FindFurniture(Vector2 point, SanctuaryObjectBase? except, out CastHit? hit)
    {
        hit = null;
        SanctuaryObjectBase? nearest = null;
        if (Camera.OrNull() is not { } camera || Reach <= 0)
            return null;
        float distance = PickDistance;
        var ray = camera.ScreenToRay(point);
        int count = Physics.CastAll(ray, _hits, SightAlong(ray, out _), ~(LayerMask)SanctuaryManager.sanctuaryLayer, TriggerRule.Ignore);
        foreach (var other in _hits.AsSpan(0, count))
        {
            float away = Vector3.Distance(camera.Transform.Position, other.Point);
            if (away < distance && other.Collider.GetInParents<SanctuaryObjectBase>(inactive: true).OrNull() is { data.isStatic: false } it
                && !ReferenceEquals(it, except) && !IsSeenFromBehind(it, ray.Direction))
                (nearest, hit, distance) = (it, other, away);
        }
        return nearest;
    }

    /// <summary>Whether a point of the window is in the box around a piece, and the house doesn't hide it.</summary>
    public bool IsAround(SanctuaryObjectBase it, Vector2 point)
    {
        if (Camera.OrNull() is not { } camera || it.touchCollider.OrNull() is not { Bounds: var box })
            return false;
        var ray = camera.ScreenToRay(point);
        float away = Vector3.Dot(box.Center - ray.Origin, ray.Direction);
        return box.Contains(ray.At(away)) && away < SightAlong(ray, out _) + Unevenness;
    }

    /// <summary>
    /// Finds where a small piece stands on another one: as near to the pointer as possible, but with its whole foot on it.
    /// </summary>
    /// <param name="below">The piece that holds it.</param>
    /// <param name="small">The small piece.</param>
    /// <param name="pointed">Where the pointer meets the piece that holds it. If that is at the side, the small one goes to the top.</param>
    public CastHit? FindTop(SanctuaryObjectBase below, SanctuaryObjectBase small, CastHit pointed)
    {
        const int steps = 10;
        const float above = 0.25f, uneven = 0.1f;
        var size = small.meshColliderSize;
        float foot = MathF.Min(size.X, size.Z) * 0.4f;
        var middle = below.meshColliderCenter;
        float height = above + (SanctuaryManager.IsWall(pointed.Normal) ? below.meshColliderBounds.Max.Y : pointed.Point.Y);
        CastHit? nearest = null;
        for (int i = 0; i <= steps; i++)
        {
            var place = Vector3.Lerp(pointed.Point, middle, (float)i / steps) with { Y = height };
            if (TopAt(below, place) is not { } top)
                continue;
            nearest ??= top;
            if (IsLevel(new(foot, 0, 0)) && IsLevel(new(-foot, 0, 0)) && IsLevel(new(0, 0, foot)) && IsLevel(new(0, 0, -foot)))
                return top;

            bool IsLevel(Vector3 aside) => TopAt(below, place + aside) is { } edge && MathF.Abs(edge.Point.Y - top.Point.Y) < uneven;
        }
        return nearest;
    }

    private CastHit? TopAt(SanctuaryObjectBase below, Vector3 place)
    {
        int count = Physics.CastAll(new Ray(place, -Vector3.UnitY), _hits, place.Y - below.meshColliderBounds.Min.Y, triggers: TriggerRule.Ignore);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (ReferenceEquals(hit.Collider, below.meshCollider) && !SanctuaryManager.IsWall(hit.Normal))
                return hit;
        }
        return null;
    }

    /// <summary>Pictures on the walls between the camera and the room are hidden.</summary>
    private static bool IsSeenFromBehind(SanctuaryObjectBase it, Vector3 direction) =>
        it.isWallObject && Vector3.Dot(it.Transform.Up, direction) > 0;
}
