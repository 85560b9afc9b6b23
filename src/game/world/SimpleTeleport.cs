/// <summary>Takes the player to a level, or a place of one, when the scene calls it.</summary>
public class SimpleTeleport : BehaviourBase
{
    [Authored, ChartDef("Level")] private string _levelDefId = "";
    [Authored] private LevelDefComponent.WorldMapInfo? _worldMapInfo;

    [Callable] public void Teleport() => RoomManager.instance.OrNull()?.TeleportToLevel(_levelDefId, true, false, _worldMapInfo);
}
