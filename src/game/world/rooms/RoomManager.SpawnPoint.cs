/// <summary>Where the player appears in a level.</summary>
public partial class RoomManager
{
    /// <summary>The first rule that finds a place: beside a friend, at a quest's place, at the gate they came through, anywhere.</summary>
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
        Objects.All<LevelGate>().Find(gate => gate.toLevelID.Equals(PreviousLevelDefID, StringComparison.OrdinalIgnoreCase)).OrNull()?.returnSpawnPoint;

    private static Transform? PlaceOnMap(string uniqueMapId)
    {
        var place = Objects.All<WorldMapLocation>().Find(location => location.uniqueMapId == uniqueMapId);
        return place.OrNull()?.Get<LevelGate>() is { } gate ? gate.returnSpawnPoint : place.OrNull()?.Transform;
    }

    private static Transform? AnyPlace()
    {
        if (CoreLevelBase.instance.OrNull() is not CoreLevelBaseWorld world)
            return null;
        // A level without places still lets the player in: at its root.
        return world.spawnPoints.Count > 0 ? world.spawnPoints[Rng.Range(0, world.spawnPoints.Count)] : world.Transform;
    }
}
