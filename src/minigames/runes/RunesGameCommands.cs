// What the server tells the rune table.

/// <summary>The first pieces of a game.</summary>
public class RunesGameStartMessage : CasualGameCommand
{
    public RunesGameStartMessage(INetMessageReader received) : base(received)
    {
        for (int i = 0; i < RuneRules.Slots; i++)
        {
            runeGroupTypes.Add((RuneGroupType)Data.ReadInt());
            runeGroups.Add(ReadRunes(Data));
        }
    }

    public List<RuneGroupType> runeGroupTypes { get; } = [];
    public List<List<RuneType>> runeGroups { get; } = [];

    internal static List<RuneType> ReadRunes(INetMessageReader data) =>
        [.. Enumerable.Range(0, Math.Max(0, data.ReadInt())).Select(_ => (RuneType)data.ReadInt())];
}

/// <summary>The answer to a placement. After a refusal, the index names no piece and all other values are 0.</summary>
public class RunesPlaceTileMessage : CasualGameCommand
{
    public RunesPlaceTileMessage(INetMessageReader received) : base(received)
    {
        PlaceGroupIndex = Data.ReadInt();
        if (PlaceGroupIndex == RuneRules.Refused)
            return;
        PlaceCoord = new HexCoord(Data.ReadInt(), Data.ReadInt());
        (Score, PowerupMeter) = (Data.ReadInt(), Data.ReadInt());
        (FlameScore, FloraScore, MiasmaScore) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt());
        (FlameLevel, FloraLevel, MiasmaLevel) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt());
        TurnComboMultiplier = Data.ReadInt();
    }

    public int PlaceGroupIndex { get; }
    public HexCoord PlaceCoord { get; }
    public int Score { get; }
    public int PowerupMeter { get; }
    public int FlameScore { get; }
    public int FloraScore { get; }
    public int MiasmaScore { get; }
    public int FlameLevel { get; }
    public int FloraLevel { get; }
    public int MiasmaLevel { get; }
    public int TurnComboMultiplier { get; }
}

/// <summary>The server deals a new piece, or a bomb.</summary>
public class RunesSpawnRuneGroupMessage : CasualGameCommand
{
    public RunesSpawnRuneGroupMessage(INetMessageReader received) : base(received) =>
        (GroupIndex, GroupType, Group) = (Data.ReadInt(), (RuneGroupType)Data.ReadInt(), RunesGameStartMessage.ReadRunes(Data));

    public int GroupIndex { get; }
    public RuneGroupType GroupType { get; }
    public List<RuneType> Group { get; }
}

/// <summary>Nothing fits any more.</summary>
public class RunesGameOverMessage(INetMessageReader received) : CasualGameCommand(received);
