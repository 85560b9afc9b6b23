/// <summary>
/// Finds the first place of a new piece of furniture. It is free, and as near as possible to where the player looks: the middle of the room, or in
/// the garden the point at which the camera looks.
/// </summary>
internal sealed class FirstPlaces(SanctuaryController home)
{
    private const float LongestView = 200, ProbeLength = 3;

    /// <summary>The share of the picture that tools can cover at each side, and at the top and bottom.</summary>
    private static readonly Vector2 _tools = new(0.05f, 0.12f);

    /// <summary>The garden's surface lies this much above the grass.</summary>
    private const float SurfaceHeight = 0.04f;

    /// <inheritdoc cref="SanctuaryController.GetSurfaceFromRay"/>
    internal SanctuarySurface? FindMiddle(bool wasDragged, out Vector3 position, out int index)
    {
        var origin = home.currentRoom.OrNull()?.Transform.Position ?? Avatar_Local.instance.OrNull()?.Transform.Position ?? Vector3.Zero;
        position = origin + Vector3.UnitY;
        index = 0;
        SanctuarySurface? surface = null;
        var camera = home.cachedCamera;
        if (wasDragged && camera.Exists() && Physics.Cast(camera.ScreenToRay(Mouse.Position), out var pointed, LongestView))
            surface = SurfaceAt(pointed, ref position, ref index);
        if (!home.isInterior)
        {
            if (!home.exteriorSafeSpawnObject.Exists() || !camera.Exists())
                return surface;
            var (eye, ahead) = (camera.Transform.Position, camera.Transform.Forward);
            origin = Physics.Cast(new Ray(eye, ahead), out var seen, LongestView, SanctuaryManager.sanctuaryLayer) ? seen.Point : eye;
        }
        if (SurfaceBelow(origin, ref position, ref index).OrNull() is { } ground)
            return ground;
        // On its way from the house to the garden, the camera sees no ground.
        var safePlace = surface.Exists() || home.isInterior ? null : home.exteriorSafeSpawnObject.OrNull()?.GetClosestSafeSpawn(Vector3.Zero);
        return safePlace.Exists() ? SurfaceBelow(safePlace.Position, ref position, ref index) : surface;
    }

    private SanctuarySurface? SurfaceBelow(Vector3 place, ref Vector3 position, ref int index) =>
        Physics.Cast(new Ray(place + Vector3.UnitY, -Vector3.UnitY), out var below, ProbeLength, SanctuaryManager.sanctuaryLayer)
            ? SurfaceAt(below, ref position, ref index) : null;

    private SanctuarySurface? SurfaceAt(CastHit hit, ref Vector3 position, ref int index)
    {
        if (hit.Collider.GetInParents<SanctuarySurface>(inactive: true).OrNull() is not { } surface)
            return null;
        (position, index) = (hit.Point, home.GetSurfaceIndex(surface));
        return surface;
    }

    /// <inheritdoc cref="SanctuaryController.MovePlacedItemFromUI"/>
    internal bool Find(SanctuaryObjectBase it, bool wasDragged)
    {
        if ((wasDragged || !LooksAtHouse) && FindWhere(IsInPicture))
            return true;
        if (wasDragged || !FindWhere(place => home.isInterior || home.sanctuaryCamera.OrNull()?.IsHiddenByHouse(place) != true))
            return false;
        home.sanctuaryCamera.OrNull()?.Show(it.Transform.Position);
        return true;

        bool FindWhere(Predicate<Vector3> isSeen) => it.isWallObject ? FindOnWall(it, isSeen) : FindOnGround(it, isSeen);
    }

    /// <summary>The view begins with the house. New things belong in front of it, not to the places that one sees behind it.</summary>
    private bool LooksAtHouse => !home.isInterior && home.cachedCamera.OrNull() is { } camera && FindMiddle(false, out var middle, out _).Exists()
        && SanctuaryCamera.IsHiddenByHouse(middle, camera.Transform.Position);

    /// <summary>Whether the player sees a place now, and not below the tools at the edges of the picture.</summary>
    private bool IsInPicture(Vector3 place) => IsInPicture(place, _tools);

    private bool IsInPicture(Vector3 place, Vector2 edge) => home.cachedCamera.OrNull() is { } camera
        && camera.WorldToViewport(place) is { Z: > 0 } seen && Math.Min(seen.X, 1 - seen.X) > edge.X && Math.Min(seen.Y, 1 - seen.Y) > edge.Y
        && (home.isInterior || !SanctuaryCamera.IsHiddenByHouse(place, camera.Transform.Position));

    /// <summary>
    /// Moves a piece that doesn't fit where the player has dropped it to the nearest free place that they see, unless they see it about as near.
    /// </summary>
    internal void FindNear(SanctuaryObjectBase it, CastHit wanted)
    {
        if (it.isWallObject && !SanctuaryManager.IsWall(wanted.Normal))
            return;
        var area = AreaAround(it);
        var goal = it.isWallObject ? wanted.Point : wanted.Point with { Y = area.Min.Y };
        var before = it.Transform.Pose;
        float distance = IsInPicture(before.Position, Vector2.Zero)
            ? Vector3.Distance(before.Position, goal) - FurnitureMover.NearEnough : float.PositiveInfinity;
        if (it.isWallObject)
            it.MoveRotation(FurnitureMover.RotationOn(it, wanted.Normal));
        if (FreePlaces.Find(it, goal, area, place => Vector3.Distance(place, goal) < distance && IsInPicture(place)))
        {
            it.SetSanctuaryObjectParent(null);
            it.GetLastGoodPosition(it.Transform.Up);
            return;
        }
        it.MovePosition(before.Position);
        it.MoveRotation(before.Rotation);
    }

    private bool FindOnGround(SanctuaryObjectBase it, Predicate<Vector3> isSeen)
    {
        // The owner may have gone to another room while the model was loading.
        if (FindMiddle(false, out var middle, out _).OrNull() is not { } surface)
            return false;
        it.SetSanctuarySurface(surface);
        it.MovePosition(middle);
        it.MoveRotation(FacingPlayer());
        // If the view is on the house, look in front of it.
        if (!home.isInterior && !it.HasFreePlace(out var obstacle) && obstacle.OrNull() is { data.isStatic: true })
            middle = home.exteriorSafeSpawnObject.OrNull()?.GetClosestSafeSpawn(middle).OrNull()?.Position ?? middle;
        // So furniture stands in rows, although the view moves in between.
        middle = new Vector3(MathF.Round(middle.X), middle.Y, MathF.Round(middle.Z));
        if (!FreePlaces.Find(it, middle, AreaAround(it), isSeen))
            return false;
        if (home.isInterior)
            return true;
        // The feet of some furniture reach into the land.
        var place = it.Transform.Position;
        it.MovePosition(place - Vector3.UnitY * SurfaceHeight);
        if (!it.HasFreePlace(out _))
            it.MovePosition(place);
        it.AssumeGoodPlace();
        return true;
    }

    /// <summary>New things turn their fronts to the player, parallel to the walls. Their models look towards z.</summary>
    private Quaternion FacingPlayer()
    {
        const float quarter = MathF.PI / 2;
        var ahead = home.cachedCamera.OrNull()?.Transform.Forward ?? -Vector3.UnitZ;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.Round(MathF.Atan2(-ahead.X, -ahead.Z) / quarter) * quarter);
    }

    /// <summary>Hangs a picture on one of the walls that the player sees: if possible, in a row with others.</summary>
    private bool FindOnWall(SanctuaryObjectBase it, Predicate<Vector3> isSeen)
    {
        // The owner may have gone into the garden while the model was loading.
        if (home.currentRoom.OrNull() is not { } room)
            return false;
        var ahead = (home.cachedCamera.OrNull()?.Transform.Forward ?? Vector3.UnitZ) with { Y = 0 };
        var side = Vector3.Cross(Vector3.UnitY, ahead);
        foreach (bool inRow in (bool[])[true, false])
        {
            foreach (var direction in (Vector3[])[ahead, side, -side])
            {
                // There may be a doorway in the middle.
                foreach (float aside in (float[])[0, 2, -2])
                {
                    var from = room.Transform.Position + Vector3.Cross(Vector3.UnitY, direction).Normalized() * aside;
                    if (!room.HasSurface(FurnitureFinder.FindWall(from, direction, out var wall)))
                        continue;
                    it.MoveRotation(FurnitureMover.RotationOn(it, wall.Normal));
                    if (FreePlaces.Find(it, wall.Point, AreaAround(it), isSeen, inRow))
                        return true;
                    break;
                }
            }
        }
        return false;
    }

    /// <summary>A box around all surfaces on which an object can be: those of the room, or the ground of the garden.</summary>
    private Bounds AreaAround(SanctuaryObjectBase it)
    {
        var area = Bounds.Empty;
        foreach (var surface in home.currentRoom.OrNull()?.sanctuarySurfaces ?? [it.onSurface!])
            area.Add(surface.GetInChildren<Collider>().OrNull()?.Bounds ?? Bounds.Empty);
        return area;
    }
}
