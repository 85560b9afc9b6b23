using Kx.Debug;

/// <summary>Lets developers take moves back. The server knows nothing of it, and brings its own board with the next move.</summary>
public class Match3DebugUtils : BehaviourBase
{
    private readonly Stack<SavedBoardState> _states = [];

    private readonly record struct SavedBoardState(string Tiles, int MoveCount, long Seed);

    /// <summary>Called before each move, when it has been counted.</summary>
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
}
