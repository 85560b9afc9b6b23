/// <summary>Where the player stood in a home when its level was unloaded.</summary>
/// <param name="House">The object id of the house, which belongs to one owner only.</param>
/// <param name="GreenhouseDoor">Outside of the greenhouse, if they stood in it. Its inside may load only after they have come back.</param>
internal sealed record SanctuaryStand(string House, Pose Place, Pose? GreenhouseDoor);

// When rooms are added or changed, the whole home is loaded again. This part then puts the player back where they stood.
public partial class SanctuaryController
{
    private const float BodyRadius = 0.3f, RoofHeight = 30;

    /// <summary>If furniture stands where players arrive, the game looks for a free place in such steps, up to this distance. In metres.</summary>
    private const float ArrivalStep = 0.6f, FarthestArrival = 2.5f;

    /// <summary>Where a free place is looked for, the best direction first: in degrees from ahead. Behind the player may be the door.</summary>
    private static readonly float[] _arrivalSides = [0, 45, -45, 90, -90];

    /// <summary>
    /// After a lost connection, the owner may live in another house, or have other rooms. These are built only when the level is loaded.
    /// </summary>
    /// <returns>True if the player enters the home once more.</returns>
    internal bool EnterAgainIfRebuilt(string house, SanctuaryObjectBaseInfo info)
    {
        bool isSame = house == activeSanctuaryObjectBaseHouse.OrNull()?.Id && info.expansionIndex == expansionIdx
            && info.enlargedAreas.SequenceEqual(enlargedAreas);
        if (!hasInitialized || isSame || SanctuaryXtHandler.sanctuaryJoinOwnerUUID is not { } owner)
            return false;
        SanctuaryXtHandler.RequestReturn(owner);
        return true;
    }

    private void RememberPlayer()
    {
        if (Avatar_Local.instance.OrNull() is not { } player || activeSanctuaryObjectBaseHouse.OrNull() is not { } house)
            return;
        var greenhouseDoor = SanctuaryGreenHouse.instance.OrNull()?.WayOut.OrNull()?.Pose;
        SanctuaryManager.instance!.LastStand = new SanctuaryStand(house.Id, player.Transform.Pose, greenhouseDoor);
    }

    /// <summary>Call this when the home is complete, and only if the level before was a home, too.</summary>
    internal void BringPlayerBack()
    {
        if (SanctuaryManager.instance!.LastStand is not { } last || Avatar_Local.instance.OrNull() is not { } player
            || last.House != activeSanctuaryObjectBaseHouse.OrNull()?.Id)
            return;
        var place = FindPlaceNear(last.GreenhouseDoor is { } door && !ActorGround.FindBelow(last.Place.Position, out _) ? door : last.Place);
        player.Teleport(place.Position, place.Rotation);
        player.SendPlace();
        TamselCamera.ForceSnapRecenter();
    }

    /// <summary>The same place if it is still free, else one beside it. Furniture moves the player by itself when it appears.</summary>
    private Pose FindPlaceNear(Pose last)
    {
        var room = sanctuaryInterior!.indoorRooms.Find(room => room.roomBoxCollider.OrNull()?.Bounds.Contains(last.Position) == true).OrNull();
        bool isIndoors = room.Exists(), isOpen = room.OrNull() is not { locked: true };
        if (isOpen && ActorGround.FindBelow(last.Position, out var ground) && HasSpace(ground) && (isIndoors || !IsBelowRoof(ground)))
            return last with { Position = ground };
        List<Transform> places = !isOpen ? [] : room.OrNull()?.GetSafeSpawns() ?? [safeSpawnHouseEntrance.Transform, .. GardenPlaces];
        var free = places.MinBy(place => Vector3.DistanceSquared(place.Position, last.Position)).OrNull();
        return (free.Exists() ? free : (safeSpawnInterior.OrNull() ?? safeSpawnExterior).Transform).Pose;
    }

    private IEnumerable<Transform> GardenPlaces =>
        exteriorSafeSpawnObject.OrNull()?.SceneObject.Children.Select(static place => place.Transform) ?? [];

    /// <summary>Where a player arrives. Owners can put furniture there: then it is the nearest free place ahead or to the sides.</summary>
    private static Vector3 FindArrival(Vector3 place, Quaternion rotation)
    {
        if (HasSpace(place))
            return place;
        for (float distance = ArrivalStep; distance < FarthestArrival; distance += ArrivalStep)
        {
            foreach (float side in _arrivalSides)
            {
                var spot = place + Vector3.Transform(Vector3.UnitZ, rotation * Rotations.FromAngles(0, side, 0)) * distance;
                if (ActorGround.FindBelow(spot, out var ground) && MathF.Abs(ground.Y - place.Y) < ActorStride.BodyHeight / 2 && HasSpace(ground))
                    return ground;
            }
        }
        return place;
    }

    private static bool HasSpace(Vector3 ground) => !Physics.Overlaps(
        Probe.Capsule(ground + Vector3.UnitY * 0.5f, ground + Vector3.UnitY * 0.9f, BodyRadius), ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore);

    /// <summary>Whether the house stands above a place in the garden. The house is hollow, so there could be space in it.</summary>
    private bool IsBelowRoof(Vector3 ground) =>
        Physics.Cast(new Ray(ground + Vector3.UnitY * RoofHeight, -Vector3.UnitY), out var hit, RoofHeight - 1, ActorBase.COLLISION_LAYER_MASK,
            TriggerRule.Ignore)
        && ReferenceEquals(hit.Collider.GetInParents<SanctuaryObjectBase>(), activeSanctuaryObjectBaseHouse);
}
