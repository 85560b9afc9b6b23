// What client and server tell each other at the rune table.

public static class RunesCommands
{
    // Sent by the client and by the server.
    public const string StartGame = "startGame";
    /// <summary>
    /// The request and the answer share this name but carry different fields, so a reader has to
    /// know the direction of a message before it picks the class.
    /// </summary>
    public const string PlaceTile = "placeTile";

    // From the client.
    public const string RotateTile = "rotateTile";

    // From the server.
    public const string SpawnTile = "spawnTile";
    public const string GameOver = "gameOver";
}

/// <summary>The player turns a piece.</summary>
public class RunesRotateTileRequest : CasualGameCommand
{
    public RunesRotateTileRequest(int slot) : base(RunesCommands.RotateTile) => Slot = slot;
    public RunesRotateTileRequest(INetMessageReader received) : base(received) => Slot = Data.ReadInt();

    public int Slot { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(Slot);
}

/// <summary>The player lays a piece with its pivot on a cell.</summary>
public class RunesPlaceTileRequest : CasualGameCommand
{
    public RunesPlaceTileRequest(int slot, HexCoord coord) : base(RunesCommands.PlaceTile) => (Slot, Coord) = (slot, coord);

    /// <summary>
    /// C# evaluates tuple elements and arguments from left to right, so the numbers are taken as
    /// slot, q, r, just as WriteFields sends them. Slot 1 on cell (2, -1) travels as 1, 2, -1.
    /// </summary>
    public RunesPlaceTileRequest(INetMessageReader received) : base(received) =>
        (Slot, Coord) = (Data.ReadInt(), new HexCoord(Data.ReadInt(), Data.ReadInt()));

    public int Slot { get; }
    public HexCoord Coord { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(Slot).WriteInt(Coord.q).WriteInt(Coord.r);
}

/// <summary>The first pieces of a game.</summary>
public class RunesGameStartMessage : CasualGameCommand
{
    /// <summary>
    /// Needs exactly RuneRules.Slots pieces: WriteFields sends no count, and the receiving
    /// constructor reads three pieces whatever was sent.
    /// </summary>
    public RunesGameStartMessage(IReadOnlyList<RunePiece> pieces) : base(RunesCommands.StartGame)
    {
        runeGroupTypes = [.. pieces.Select(static piece => piece.Shape)];
        runeGroups = [.. pieces.Select(RunesOf)];
    }

    public RunesGameStartMessage(INetMessageReader received) : base(received)
    {
        for (int i = 0; i < RuneRules.Slots; i++)
        {
            // The shape comes before its runes, as in WriteFields. Both lists grow together, so
            // one index stands for the same piece in each.
            runeGroupTypes.Add((RuneGroupType)Data.ReadInt());
            runeGroups.Add(ReadRunes(Data));
        }
    }

    public List<RuneGroupType> runeGroupTypes { get; } = [];
    public List<List<RuneType>> runeGroups { get; } = [];

    protected override void WriteFields(INetMessageWriter fields)
    {
        for (int i = 0; i < runeGroups.Count; i++)
            WriteRunes(fields.WriteInt((int)runeGroupTypes[i]), runeGroups[i]);
    }

    /// <summary>
    /// Takes the runes without their cells. RunePiece keeps the order of its runes when it is
    /// turned, so a turned piece gives the same list as an unturned one, and the turns aren't part
    /// of the message.
    /// </summary>
    internal static List<RuneType> RunesOf(RunePiece piece) => [.. piece.Runes.Select(static rune => rune.Rune)];
    /// <summary>
    /// ReadIntArray has to take the count that WriteRunes sends as well as the numbers, as nothing
    /// else here reads it. The cast checks nothing: a number without a name in RuneType stays in
    /// the list as it is.
    /// </summary>
    internal static List<RuneType> ReadRunes(INetMessageReader data) => [.. data.ReadIntArray().Select(static rune => (RuneType)rune)];

    /// <summary>
    /// A flame and a flora go out as the count 2, then the array 2, 3.
    /// </summary>
    internal static void WriteRunes(INetMessageWriter fields, List<RuneType> runes) =>
        fields.WriteInt(runes.Count).WriteArray([.. runes.Select(static rune => (int)rune)]);
}

/// <summary>The answer to a placement. After a refusal, the index names no piece and all other values are 0.</summary>
public class RunesPlaceTileMessage : CasualGameCommand
{
    /// <summary>The placement isn't possible.</summary>
    public RunesPlaceTileMessage() : base(RunesCommands.PlaceTile) => PlaceGroupIndex = RuneRules.Refused;

    /// <param name="slot">The place from which the piece was taken.</param>
    /// <param name="coord">The cell of its pivot.</param>
    /// <param name="board">The board after the placement.</param>
    public RunesPlaceTileMessage(int slot, HexCoord coord, RuneBoard board) : base(RunesCommands.PlaceTile)
    {
        // Copies the values of the moment, so the board must have taken the piece already:
        // RuneBoard.Place changes the score, the meter, the combo and the levels.
        var levels = board.Levels;
        (PlaceGroupIndex, PlaceCoord, Score, PowerupMeter, TurnComboMultiplier) = (slot, coord, board.Score, board.Meter, board.Combo);
        (FlameScore, FloraScore, MiasmaScore) =
            (levels.ProgressOf(RuneType.Flame), levels.ProgressOf(RuneType.Flora), levels.ProgressOf(RuneType.Miasma));
        (FlameLevel, FloraLevel, MiasmaLevel) = (levels.LevelOf(RuneType.Flame), levels.LevelOf(RuneType.Flora), levels.LevelOf(RuneType.Miasma));
    }

    public RunesPlaceTileMessage(INetMessageReader received) : base(received)
    {
        PlaceGroupIndex = Data.ReadInt();
        // A refusal consists of the index alone, so reading on would run past what was sent. The
        // other properties keep their defaults.
        if (PlaceGroupIndex == RuneRules.Refused)
            return;
        PlaceCoord = new HexCoord(Data.ReadInt(), Data.ReadInt());
        (Score, PowerupMeter) = (Data.ReadInt(), Data.ReadInt());
        (FlameScore, FloraScore, MiasmaScore) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt());
        (FlameLevel, FloraLevel, MiasmaLevel) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt());
        TurnComboMultiplier = Data.ReadInt();
    }

    /// <summary>
    /// RuneRules.Refused (-2) is the only value that cuts the message short. RuneRules.BombSlot
    /// (-1) is followed by the other values, like a normal slot.
    /// </summary>
    public int PlaceGroupIndex { get; }
    public HexCoord PlaceCoord { get; }
    public int Score { get; }
    public int PowerupMeter { get; }
    /// <summary>
    /// Progress since the last full level, so it can fall while Score rises: with a threshold of
    /// 10, 8 points and 3 more leave 1 and raise the level by one.
    /// </summary>
    public int FlameScore { get; }
    public int FloraScore { get; }
    public int MiasmaScore { get; }
    public int FlameLevel { get; }
    public int FloraLevel { get; }
    public int MiasmaLevel { get; }
    /// <summary>
    /// 0 if no region scored or a bomb was placed, otherwise 1, 2 or 4.
    /// </summary>
    public int TurnComboMultiplier { get; }

    protected override void WriteFields(INetMessageWriter fields)
    {
        fields.WriteInt(PlaceGroupIndex);
        if (PlaceGroupIndex == RuneRules.Refused)
            return;
        // The order must match the receiving constructor. These are all plain ints, so a swap
        // would show up only as wrong values.
        fields.WriteInt(PlaceCoord.q).WriteInt(PlaceCoord.r).WriteInt(Score).WriteInt(PowerupMeter);
        fields.WriteInt(FlameScore).WriteInt(FloraScore).WriteInt(MiasmaScore);
        fields.WriteInt(FlameLevel).WriteInt(FloraLevel).WriteInt(MiasmaLevel).WriteInt(TurnComboMultiplier);
    }
}

/// <summary>The server deals a new piece, or a bomb.</summary>
public class RunesSpawnRuneGroupMessage : CasualGameCommand
{
    public RunesSpawnRuneGroupMessage(int slot, RunePiece piece) : base(RunesCommands.SpawnTile) =>
        (GroupIndex, GroupType, Group) = (slot, piece.Shape, RunesGameStartMessage.RunesOf(piece));

    public RunesSpawnRuneGroupMessage(INetMessageReader received) : base(received) =>
        (GroupIndex, GroupType, Group) = (Data.ReadInt(), (RuneGroupType)Data.ReadInt(), RunesGameStartMessage.ReadRunes(Data));

    public int GroupIndex { get; }
    public RuneGroupType GroupType { get; }
    public List<RuneType> Group { get; }

    /// <summary>
    /// The slot goes first, followed by the same layout as one piece of RunesGameStartMessage.
    /// </summary>
    protected override void WriteFields(INetMessageWriter fields) =>
        RunesGameStartMessage.WriteRunes(fields.WriteInt(GroupIndex).WriteInt((int)GroupType), Group);
}

/// <summary>Nothing fits any more.</summary>
public class RunesGameOverMessage : CasualGameCommand
{
    public RunesGameOverMessage() : base(RunesCommands.GameOver) { }
    public RunesGameOverMessage(INetMessageReader received) : base(received) { }
}
