// What the server tells a running game of match-3.

/// <summary>A new game begins on the board with this id.</summary>
public class Match3GameStartMessage(INetMessageReader received) : CasualGameCommand(received)
{
    public string GameBoardId { get; } = received.ReadString();
    public int GameBoardChecksum { get; } = received.ReadInt();
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; } = Match3LevelObjectiveTrackingInfo.ReadList(received);
}

public class Match3GoToLevelMessage(INetMessageReader received) : CasualGameCommand(received)
{
    /// <summary>The index of the level. The first is 0.</summary>
    public int Level { get; } = received.ReadInt();
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; } = Match3LevelObjectiveTrackingInfo.ReadList(received);
}

/// <summary>The server's state of the game, which replaces that of the client.</summary>
public class Match3SyncClientMessage(INetMessageReader received) : CasualGameCommand(received)
{
    public int MoveCount { get; } = received.ReadInt();
    public int Level { get; } = received.ReadInt();
    public int Score { get; } = received.ReadInt();
    public int Powerup { get; } = received.ReadInt();
    public string SerializedGameBoard { get; } = received.ReadString();
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; } = Match3LevelObjectiveTrackingInfo.ReadList(received);
}
