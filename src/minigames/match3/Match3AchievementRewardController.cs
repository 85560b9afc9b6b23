/// <summary>Puts earned pieces into their pictures. The server remembers them, and gives the prize for a whole picture.</summary>
public class Match3AchievementRewardController : BehaviourBase
{
    /// <summary>By then, the last piece has flown into its picture.</summary>
    private const float PrizeDelay = 1;

    public Match3AchievementTracker tracker;

    /// <summary>A piece has been put into its picture. Passes puzzle and piece.</summary>
    [Runtime] public readonly NumberPairEvent puzzlePieceRedeemed = new();

    /// <summary>A picture is whole.</summary>
    [Runtime] public readonly NumberEvent puzzleRedeemed = new();

    private CachedUserVar? _puzzles, _pieces;

    private static Match3Game Game => Match3Game.instance!;

    private CachedUserVar PuzzleStatus => _puzzles ??= new CachedUserVar(Game.GameData?.puzzleRedemptionStatusUserVarDefId ?? "");
    private CachedUserVar PieceStatus => _pieces ??= new CachedUserVar(Game.GameData?.puzzlePieceRedemptionStatusUserVarDefId ?? "");

    protected override void OnStart()
    {
        base.OnStart();
        this.Listen<MinigamePrizeGiven>(OnPrizeGiven);
    }

    private void OnPrizeGiven(MinigamePrizeGiven prize)
    {
        if (prize.PrizeIndex1 != Match3Rules.PUZZLE_PRIZE_LIST_INDEX)
            return;
        string item = prize.ItemDefId;
        this.DoAfterWait(PrizeDelay, () =>
        {
            Match3Audio.PlayPuzzleComplete();
            UI_Window_ItemPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.MATCH3_YOUGOT),
                LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), BaseDef.GetDef(item));
        });
    }

    public bool GetPuzzlePieceRedemptionStatus(int inPuzzleIndex, int inPieceIndex) =>
        PieceStatus.GetValue(inPieceIndex + Match3Rules.PiecesOfPuzzle * inPuzzleIndex) == 1;

    public bool GetPuzzleRedemptionStatus(int inPuzzleIndex) => PuzzleStatus.GetValue(inPuzzleIndex) == 1;

    /// <summary>Counts the pieces that are earned and not yet in their picture.</summary>
    /// <param name="inPuzzleIndex">-1 for all puzzles.</param>
    public int GetAvailablePuzzlePieces(int inPuzzleIndex)
    {
        int count = 0;
        for (int puzzle = 0; puzzle < tracker.Puzzles.Count; puzzle++)
        {
            var pieces = tracker.Puzzles[puzzle].achievements;
            for (int piece = 0; piece < pieces.Count && (inPuzzleIndex < 0 || inPuzzleIndex == puzzle); piece++)
                count += !GetPuzzlePieceRedemptionStatus(puzzle, piece) && tracker.IsCompleted(pieces[piece]) ? 1 : 0;
        }
        return count;
    }

    public void RedeemPuzzlePiece(int inPuzzleIndex, int inPieceIndex)
    {
        if (GetPuzzlePieceRedemptionStatus(inPuzzleIndex, inPieceIndex))
            return;
        Game.SendRedeemPuzzlePiece(inPuzzleIndex, inPieceIndex);
        puzzlePieceRedeemed.Raise(inPuzzleIndex, inPieceIndex);
        if (!GetPuzzleRedemptionStatus(inPuzzleIndex)
            && Enumerable.Range(0, Match3Rules.PiecesOfPuzzle)
                .All(piece => piece == inPieceIndex || GetPuzzlePieceRedemptionStatus(inPuzzleIndex, piece)))
            RedeemPuzzle(inPuzzleIndex);
    }

    public void RedeemPuzzle(int inPuzzleIndex) => puzzleRedeemed.Raise(inPuzzleIndex);
}
