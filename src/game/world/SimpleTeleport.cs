/// <summary>Takes the player to a level, or to a certain place in it. Events of the scene call <see cref="Teleport"/>.</summary>
public class SimpleTeleport : BehaviourBase
{
    [Authored, ChartDef("Level")] private string _levelDefId = "";
    [Authored] private LevelDefComponent.WorldMapInfo? _worldMapInfo;

    [Callable] public void Teleport() => RoomManager.instance.OrFail().TeleportToLevel(_levelDefId, true, false, _worldMapInfo);
}
