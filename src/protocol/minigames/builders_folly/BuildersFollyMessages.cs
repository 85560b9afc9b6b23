using Product = BuildersFollyRules.Product;

// What client and server tell each other in the builders' yard. The player's plan has a file of its own.

public static class BuildersFollyCommands
{
    // Sent by the client and by the server.
    public const string StartLevel = "startLevel";
    public const string EndLevel = "endLevel";
    public const string EditLevels = "editLevels";

    // From the client.
    public const string RequestResults = "requestResults";
}

/// <summary>The player wants to play a level.</summary>
public class BuildersFollyStartLevelRequest : CasualGameCommand
{
    public BuildersFollyStartLevelRequest(int levelIndex, bool isExpert) : base(BuildersFollyCommands.StartLevel) =>
        (LevelIndex, IsExpert) = (levelIndex, isExpert);

    public BuildersFollyStartLevelRequest(INetMessageReader received) : base(received) =>
        (LevelIndex, IsExpert) = (Data.ReadInt(), Data.ReadBool());

    public int LevelIndex { get; }
    public bool IsExpert { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(LevelIndex).WriteBool(IsExpert);
}

/// <summary>
/// The goals that the player's workers fulfil. The client sends them when a run begins, and again when all workers have finished. Only then
/// they count.
/// </summary>
public class BuildersFollyResultsRequest : CasualGameCommand
{
    public BuildersFollyResultsRequest(IEnumerable<Product> products) : base(BuildersFollyCommands.RequestResults) => Products = [.. products];

    public BuildersFollyResultsRequest(INetMessageReader received) : base(received)
    {
        while (Data.HasNext)
            Products.Add(new Product(Data.ReadInt(), Data.ReadInt(), Data.ReadInt()));
    }

    public List<Product> Products { get; } = [];

    protected override void WriteFields(INetMessageWriter fields)
    {
        foreach (var (resource, station, dye) in Products)
            fields.WriteInt(resource).WriteInt(station).WriteInt(dye);
    }
}

/// <summary>The server has started a level. A negative index is a refusal.</summary>
public class BuildersFollyStartLevelMessage : CasualGameCommand
{
    public const int Refused = -1;

    public BuildersFollyStartLevelMessage(int levelIndex) : base(BuildersFollyCommands.StartLevel) => LevelIndex = levelIndex;
    public BuildersFollyStartLevelMessage(INetMessageReader received) : base(received) => LevelIndex = Data.ReadInt();

    public int LevelIndex { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(LevelIndex);
}

/// <summary>The points that the server gives for a level.</summary>
public class BuildersFollyReceiveEndLevelMessage : CasualGameCommand
{
    public BuildersFollyReceiveEndLevelMessage(int levelPoints) : base(BuildersFollyCommands.EndLevel) => LevelPoints = levelPoints;
    public BuildersFollyReceiveEndLevelMessage(INetMessageReader received) : base(received) => LevelPoints = Data.ReadInt();

    public int LevelPoints { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(LevelPoints);
}
