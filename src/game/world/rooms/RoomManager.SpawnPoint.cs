// Chooses the place where the player appears in a level.
public partial class RoomManager
{
    /// <summary>
    /// Chooses beside a friend, at the start of a quest, or at the gate to the previous level. Takes any spawn point if none of these
    /// fits.
    /// </summary>
    private Transform? ChooseSpawnPoint(string? playerToJoin)
    {
        var info = worldMapInfo;
        worldMapInfo = null;
        Transform? found = null;
        if (playerToJoin is not null)
            found = Objects.All<Avatar_Network>().FindLast(avatar => avatar.User?.UUID == playerToJoin).OrNull()?.Transform;
        else if (info is null && Objects.Find("Quest_Spawnpoint") is { } questPlace)
            found = questPlace.Transform;
        else if (PreviousLevelDef is not null)
            found = info is null || info.uniqueMapId.Length == 0 || info.level.Length == 0 ? GateBack() : PlaceOnMap(info.uniqueMapId);
        return found.Exists() ? found : AnyPlace();
    }

    private Transform? GateBack() =>
        Objects.All<LevelGate>().Find(gate => gate.toLevelID.Equals(PreviousLevelDefID, StringComparison.OrdinalIgnoreCase))
            .OrNull()?.returnSpawnPoint;

    /// <summary>The place in this level that a map shows with this id. For a gate, that is the place before it. Null if there is none.</summary>
    internal static Transform? PlaceOnMap(string uniqueMapId)
    {
        var place = Objects.All<WorldMapLocation>().Find(location => location.uniqueMapId == uniqueMapId);
        return place.OrNull()?.Get<LevelGate>() is { } gate ? gate.returnSpawnPoint : place.OrNull()?.Transform;
    }

    /// <summary>Where the player appears if there is no server that decides it. Null if the level has no place for players.</summary>
    internal static Transform? PlaceToArrive(string uniqueMapId) =>
        uniqueMapId.Length > 0 && PlaceOnMap(uniqueMapId).OrNull() is { } place ? place : AnyPlace();

    private static Transform? AnyPlace()
    {
        if (CoreLevelBase.instance.OrNull() is not CoreLevelBaseWorld world)
            return null;
        // Without spawn points the player appears at the root of the level.
        return world.spawnPoints.Count > 0 ? world.spawnPoints[Rng.Range(0, world.spawnPoints.Count)] : world.Transform;
    }
}
