/// <summary>The server has started a level. A negative index is a refusal.</summary>
public class BuildersFollyStartLevelMessage : CasualGameCommand
{
    public BuildersFollyStartLevelMessage(INetMessageReader received) : base(received) => LevelIndex = Data.ReadInt();

    public int LevelIndex { get; }
}

/// <summary>The points that the server gives for a level.</summary>
public class BuildersFollyReceiveEndLevelMessage : CasualGameCommand
{
    public BuildersFollyReceiveEndLevelMessage(INetMessageReader received) : base(received) => LevelPoints = Data.ReadInt();

    public int LevelPoints { get; }
}
