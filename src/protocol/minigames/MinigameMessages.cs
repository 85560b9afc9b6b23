/// <summary>The player wants to play the game of a level.</summary>
public class MinigameJoinRequest : ServerMessage
{
    public MinigameJoinRequest(string levelDefId) => LevelDefId = levelDefId;

    public MinigameJoinRequest(INetMessageReader data) : base(data) => LevelDefId = data.ReadDefId();

    public string LevelDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(LevelDefId);
}

/// <summary>Says whether the player may play. If so, the server then sends the player into the game's room.</summary>
public class MinigameJoinResponseMessage : ServerMessage
{
    public MinigameJoinResponseMessage(string joinMessage) => JoinMessage = joinMessage;

    public MinigameJoinResponseMessage(INetMessageReader data) : base(data) => JoinMessage = data.ReadString();

    /// <summary>Empty if the player may play, otherwise a code for the reason.</summary>
    public string JoinMessage { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(JoinMessage);
}

/// <summary>
/// The player begins to play a quick game. The server pays for a win only if it has heard of the beginning. The time that the client tells with this
/// command also names the game, so that a late report ends no other one.
/// </summary>
public class MinigameStartRequest : ServerMessage
{
    public MinigameStartRequest(string gameDefId) => GameDefId = gameDefId;

    public MinigameStartRequest(INetMessageReader data) : base(data) => GameDefId = data.ReadDefId();

    public string GameDefId { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteString(GameDefId);
}

public class MinigameStartResponseMessage(INetMessageReader data) : ServerMessage(data);

public class MinigameCurrencyResponseMessage : ServerMessage
{
    public MinigameCurrencyResponseMessage(int currency) => Currency = currency;

    public MinigameCurrencyResponseMessage(INetMessageReader data) : base(data) => Currency = data.ReadInt();

    public int Currency { get; }

    public override void Write(INetMessageWriter fields) => fields.WriteInt(Currency);
}

/// <summary>The player chooses or takes a prize.</summary>
public class MinigamePrizeRequest : ServerMessage
{
    public MinigamePrizeRequest(string levelDefId, int stage, int operation, int prizeIndex1, int prizeIndex2) =>
        (LevelDefId, Stage, Operation, PrizeIndex1, PrizeIndex2) = (levelDefId, stage, operation, prizeIndex1, prizeIndex2);

    public MinigamePrizeRequest(INetMessageReader data) : base(data) =>
        (LevelDefId, Stage, Operation, PrizeIndex1, PrizeIndex2) =
            (data.ReadDefId(), data.ReadInt(), data.ReadInt(), data.ReadInt(), data.ReadInt());

    public string LevelDefId { get; }
    public int Stage { get; }
    public int Operation { get; }
    public int PrizeIndex1 { get; }
    public int PrizeIndex2 { get; }

    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(LevelDefId).WriteInt(Stage).WriteInt(Operation).WriteInt(PrizeIndex1).WriteInt(PrizeIndex2);
}

public class MinigamePrizeMessage : ServerMessage
{
    /// <summary>Stands in place of the number of likes if the server doesn't count a win, for example because the game was too short.</summary>
    public const int NotCounted = -1;

    /// <summary>Marks the prizes of quick games: stands in place of the first index, which is never negative for other games.</summary>
    private const int QuickGame = -1;

    public MinigamePrizeMessage(string itemDefId, int itemCount, bool given, int prizeIndex1, int prizeIndex2) =>
        (ItemDefId, ItemCount, Given, PrizeIndex1, PrizeIndex2) = (itemDefId, itemCount, given, prizeIndex1, prizeIndex2);

    public MinigamePrizeMessage(INetMessageReader data) : base(data) =>
        (ItemDefId, ItemCount, Given, PrizeIndex1, PrizeIndex2) =
            (data.ReadDefId(), data.ReadInt(), data.ReadBool(), data.ReadInt(), data.ReadInt());

    /// <summary>A prize of a quick game. Clients recognise the game by the second index.</summary>
    /// <param name="game">See <see cref="MinigameProgressRequest.Begin"/>.</param>
    public static MinigamePrizeMessage Of(long? game, string itemDefId, int itemCount) =>
        new(itemDefId, itemCount, given: true, QuickGame, IndexOf(game));

    public static int IndexOf(long? game) => (int)((game ?? 0) % int.MaxValue);

    public string ItemDefId { get; }
    public int ItemCount { get; }

    /// <summary>True if the player has the prize now; false if it is only chosen.</summary>
    public bool Given { get; }
    public int PrizeIndex1 { get; }
    public int PrizeIndex2 { get; }
    public bool IsOfQuickGame => PrizeIndex1 == QuickGame;

    public override void Write(INetMessageWriter fields) =>
        fields.WriteString(ItemDefId).WriteInt(ItemCount).WriteBool(Given).WriteInt(PrizeIndex1).WriteInt(PrizeIndex2);
}

/// <summary>A message between a game and the server. Its first word is a command; the game decides about the others.</summary>
public class MinigameMessageResponseMessage : ServerMessage
{
    public MinigameMessageResponseMessage(params string[] words) => Words = words;

    public MinigameMessageResponseMessage(INetMessageReader data) : base(data) => Words = data.Data[data.cursor..];

    public string[] Words { get; }

    public override void Write(INetMessageWriter fields)
    {
        foreach (string word in Words)
            fields.WriteString(word);
    }
}

/// <summary>
/// The client reports the player's progress and score in a game. For a quick game, these are the tier of the win, a bit for each thing that was
/// found, and the number of embers.
/// </summary>
public class MinigameProgressRequest : ServerMessage
{
    /// <summary>Instead of a tier: the player has not won, or has ended the game early. What was collected until then is still theirs.</summary>
    public const int NotWon = -2;

    /// <summary>Instead of a tier: a win for fun in a game without tiers. -11 is a win for fun with bronze, -12 with silver, -13 with gold.</summary>
    private const int JustForFun = -10;

    public MinigameProgressRequest(string levelDefId, int levelProgress, int totalScore, int deltaScore, long? begin = null) =>
        (LevelDefId, LevelProgress, TotalScore, DeltaScore, Begin) = (levelDefId, levelProgress, totalScore, deltaScore, begin);

    public MinigameProgressRequest(INetMessageReader data) : base(data) =>
        (LevelDefId, LevelProgress, TotalScore, DeltaScore, Begin) =
            (data.ReadDefId(), data.ReadInt(), data.ReadInt(), data.ReadInt(), data.HasNext ? data.ReadLong() : null);

    public string LevelDefId { get; }

    /// <summary>The tier of the win, <see cref="NotWon"/>, or a number from <see cref="ForFun"/>.</summary>
    public int LevelProgress { get; }
    public int TotalScore { get; }
    public int DeltaScore { get; }

    /// <summary>Names the game: when it began, by the client's clock. Null for the one that the server has heard of last.</summary>
    public long? Begin { get; }

    /// <summary>The player has won a game for fun. It counts for the season, but brings nothing.</summary>
    public bool IsForFun => LevelProgress <= JustForFun;

    /// <summary>0 without a tier, 1 for bronze, 2 for silver, 3 for gold.</summary>
    public int Tier => IsForFun ? JustForFun - LevelProgress : LevelProgress;

    /// <summary>Instead of a tier: the player has won this tier, but only for fun.</summary>
    public static int ForFun(int tier) => JustForFun - tier;

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(LevelDefId).WriteInt(LevelProgress).WriteInt(TotalScore).WriteInt(DeltaScore);
        if (Begin is { } begin)
            fields.WriteLong(begin);
    }
}
