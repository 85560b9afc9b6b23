using Kx.Debug;

/// <summary>
/// The buttons of the developer console for the match-3 game. Developers can take moves back. The server knows nothing of it, and brings
/// its own board with the next move.
/// </summary>
public class Match3DebugUtils : BehaviourBase
{
    /// <summary>The names of pictures tell the shape of the window. The widest shape with each name, from narrow to wide.</summary>
    private static readonly (float Aspect, string Suffix)[] _shapes =
    [
        (1.25f, "_5x4_1080p"), (1.3333334f, "_4x3_1080p"), (1.5f, "_3x2_1080p"), (1.6f, "_16x10_1080p"), (1.7777778f, "_16x9_1080p"),
        (2.1666667f, "_195x90_1080p"), (2.3333333f, "_21x9_1080p"),
    ];

    public Match3Statistics statistics;

    private readonly Stack<SavedBoardState> _states = [];

    private readonly record struct SavedBoardState(string Tiles, int MoveCount, long Seed);

    protected override void OnStart()
    {
        base.OnStart();
        this.AddDebugButtons();
    }

    protected override void OnDestroy()
    {
        this.RemoveDebugButtons();
        base.OnDestroy();
    }

    /// <summary>Called before each move, when it has been counted, and before the dizzy bird shuffles the tiles.</summary>
    public void PushBoardState(GameBoard board) => _states.Push(new SavedBoardState(board.Serialize(), board.MoveCount, board.Random.Seed));

    public void PopBoardState(GameBoard board)
    {
        if (!_states.TryPop(out var state))
            return;
        board.ResetBoardFromSerializedString(state.MoveCount, state.Tiles);
        board.Random.SetSeed(state.Seed, false);
    }

    [DebugButton("Undo Last Move", "Match3")]
    public static void UndoLastMove()
    {
        if (Match3Game.instance.OrNull()?.gameBoard.OrNull() is { } board)
            board.match3DebugUtils.OrNull()?.PopBoardState(board.Board);
    }

    [DebugButton("Show Hint", "Match3")]
    public static void ShowHint() => Match3Game.instance.OrNull()?.gameBoard.ShowHint();

    [DebugButton("Show Statistics", "Match3")]
    public void ShowStatistics() => statistics.panel.SetActive(!statistics.panel.ActiveSelf);

    [DebugButton("Reset High Score", "Match3")]
    public void DebugResetHighScore() => statistics.ResetHighScore();

    /// <summary>Saves a picture of the window in the user's folder for pictures.</summary>
    [DebugButton("Take Screenshot", "Match3")]
    public void DebugScreenCapture() => Screenshots.Save("", ScreenshotName((float)Screen.PixelWidth / Screen.PixelHeight));

    /// <param name="aspect">The width of the window divided by its height.</param>
    public static string ScreenshotName(float aspect) =>
        $"Match3ScreenShot{Array.Find(_shapes, shape => aspect <= shape.Aspect).Suffix}.png";
}
