// What client and server tell each other during a game of match-3.

public static class Match3Commands
{
    // Sent by the client and by the server.
    public const string StartGame = "startGame";

    // From the client.
    public const string ContinueGame = "continueGame";
    public const string SaveGame = "saveGame";
    public const string Move = "move";
    public const string DizzyBird = "dizzyBird";
    public const string RedeemPiece = "redeemPiece";

    // From the server.
    public const string GoToLevel = "goToLevel";
    public const string SyncClient = "syncClient";
}

/// <summary>A move of the player. The checksum is that of the client's board before the move.</summary>
public class Match3MoveRequest : CasualGameCommand
{
    /// <summary>Stands for the second cell of a move that only taps a booster.</summary>
    public const int None = -1;

    public Match3MoveRequest(int checksum, int x1, int y1, int x2 = None, int y2 = None) : base(Match3Commands.Move) =>
        (Checksum, X1, Y1, X2, Y2) = (checksum, x1, y1, x2, y2);

    public Match3MoveRequest(INetMessageReader received) : base(received) =>
        (Checksum, X1, Y1, X2, Y2) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt(), Data.ReadInt(), Data.ReadInt());

    public int Checksum { get; }
    public int X1 { get; }
    public int Y1 { get; }
    public int X2 { get; }
    public int Y2 { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        fields.WriteInt(Checksum).WriteInt(X1).WriteInt(Y1).WriteInt(X2).WriteInt(Y2);
}

/// <summary>The player lets the dizzy bird shuffle the tiles.</summary>
public class Match3DizzyBirdRequest : CasualGameCommand
{
    public Match3DizzyBirdRequest(int checksum) : base(Match3Commands.DizzyBird) => Checksum = checksum;
    public Match3DizzyBirdRequest(INetMessageReader received) : base(received) => Checksum = Data.ReadInt();

    public int Checksum { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(Checksum);
}

/// <summary>The player puts a piece into a puzzle.</summary>
public class Match3RedeemPieceRequest : CasualGameCommand
{
    public Match3RedeemPieceRequest(int puzzle, int piece) : base(Match3Commands.RedeemPiece) => (Puzzle, Piece) = (puzzle, piece);
    public Match3RedeemPieceRequest(INetMessageReader received) : base(received) => (Puzzle, Piece) = (Data.ReadInt(), Data.ReadInt());

    public int Puzzle { get; }
    public int Piece { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(Puzzle).WriteInt(Piece);
}

/// <summary>A new game begins on the board with this id.</summary>
public class Match3GameStartMessage : CasualGameCommand
{
    public Match3GameStartMessage(string gameBoardId, int gameBoardChecksum, List<Match3LevelObjectiveTrackingInfo> objectives)
        : base(Match3Commands.StartGame) => (GameBoardId, GameBoardChecksum, trackedObjectives) = (gameBoardId, gameBoardChecksum, objectives);

    public Match3GameStartMessage(INetMessageReader received) : base(received) => (GameBoardId, GameBoardChecksum, trackedObjectives) =
        (Data.ReadString(), Data.ReadInt(), Match3LevelObjectiveTrackingInfo.ReadList(Data));

    public string GameBoardId { get; }
    public int GameBoardChecksum { get; }
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        Match3LevelObjectiveTrackingInfo.WriteList(fields.WriteString(GameBoardId).WriteInt(GameBoardChecksum), trackedObjectives);
}

public class Match3GoToLevelMessage : CasualGameCommand
{
    public Match3GoToLevelMessage(int level, List<Match3LevelObjectiveTrackingInfo> objectives) : base(Match3Commands.GoToLevel) =>
        (Level, trackedObjectives) = (level, objectives);

    public Match3GoToLevelMessage(INetMessageReader received) : base(received) =>
        (Level, trackedObjectives) = (Data.ReadInt(), Match3LevelObjectiveTrackingInfo.ReadList(Data));

    /// <summary>The index of the level. The first is 0.</summary>
    public int Level { get; }
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        Match3LevelObjectiveTrackingInfo.WriteList(fields.WriteInt(Level), trackedObjectives);
}

/// <summary>The server's state of the game, which replaces that of the client.</summary>
public class Match3SyncClientMessage : CasualGameCommand
{
    public Match3SyncClientMessage(int moveCount, int level, int score, int powerup, string board, List<Match3LevelObjectiveTrackingInfo> objectives,
        IReadOnlyDictionary<string, int> prizes)
        : base(Match3Commands.SyncClient) => (MoveCount, Level, Score, Powerup, SerializedGameBoard, trackedObjectives, Prizes) =
            (moveCount, level, score, powerup, board, objectives, prizes);

    public Match3SyncClientMessage(INetMessageReader received) : base(received)
    {
        (MoveCount, Level, Score, Powerup) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt(), Data.ReadInt());
        (SerializedGameBoard, trackedObjectives) = (Data.ReadString(), Match3LevelObjectiveTrackingInfo.ReadList(Data));
        var prizes = new Dictionary<string, int>();
        while (Data.HasNext)
            prizes[Data.ReadDefId()] = Data.ReadInt();
        Prizes = prizes;
    }

    public int MoveCount { get; }
    public int Level { get; }
    public int Score { get; }
    public int Powerup { get; }
    public string SerializedGameBoard { get; }
    public List<Match3LevelObjectiveTrackingInfo> trackedObjectives { get; }

    /// <summary>What the levels of this game have brought until now: the items, and how many of each.</summary>
    public IReadOnlyDictionary<string, int> Prizes { get; }

    protected override void WriteFields(INetMessageWriter fields)
    {
        fields.WriteInt(MoveCount).WriteInt(Level).WriteInt(Score).WriteInt(Powerup).WriteString(SerializedGameBoard);
        Match3LevelObjectiveTrackingInfo.WriteList(fields, trackedObjectives);
        foreach (var (item, count) in Prizes)
            fields.WriteString(item).WriteInt(count);
    }
}
