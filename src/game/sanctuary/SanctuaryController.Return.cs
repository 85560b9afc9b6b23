/// <summary>Where the player stood in a home when its level was unloaded.</summary>
/// <param name="House">The object id of the house, which belongs to one owner only.</param>
/// <param name="GreenhouseDoor">Outside of the greenhouse, if they stood in it. Its inside may load only after they have come back.</param>
internal sealed record SanctuaryStand(string House, Pose Place, Pose? GreenhouseDoor);

// When rooms are added or changed, the whole home is loaded again. This part then puts the player back where they stood.
public partial class SanctuaryController
{
    private const float RoofHeight = 30;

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

    /// <summary>The same place if it is still free, else the nearest safe spot.</summary>
    private Pose FindPlaceNear(Pose last)
    {
        var room = FindRoom(last.Position);
        if (ActorGround.FindBelow(last.Position, out var ground) && IsSafe(ground) && HasSpace(ground) && (room.Exists() || !IsBelowRoof(ground)))
            return last with { Position = ground };
        return FindSafePlace(room, last.Position) ?? safeSpawnExterior.Transform.Pose;
    }

    /// <summary>Whether the house stands above a place in the garden. The house is hollow, so there could be space in it.</summary>
    private bool IsBelowRoof(Vector3 ground) =>
        Physics.Cast(new Ray(ground + Vector3.UnitY * RoofHeight, -Vector3.UnitY), out var hit, RoofHeight - 1, ActorBase.COLLISION_LAYER_MASK,
            TriggerRule.Ignore)
        && ReferenceEquals(hit.Collider.GetInParents<SanctuaryObjectBase>(), activeSanctuaryObjectBaseHouse);
}
