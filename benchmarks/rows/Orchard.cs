/*
 * Plays 400 moves on a game board in each of 12 rounds and reports the best time, scaled to 20
 * steps. The class is also the board's watcher: when a move completes, the board calls back and is
 * made ready for the next. Play drives one move by ticking the board's clock until the board is
 * ready again.
 */
using System.Diagnostics;

namespace Tamsel.Benchmarks;

/// <summary>
/// Matches, blasts and falling tiles, as the server computes them for each player's move. A step is everything until the tiles have fallen once.
/// </summary>
internal sealed class OrchardCascade : Row, IGameBoardWatcher
{
    private const int Moves = 400, Rounds = 12, Steps = 20;

    private GameBoard _board = null!;

    internal override string What => "a cascade of 20 steps in the bird orchard";
    internal override string Against => "a millisecond";
    internal override double Aim => 1;

    public int CurrentLevelIndex => 5;

    public void OnGameBoardMoveComplete(bool isMove)
    {
        // Without this answer the board would not be told to go on, and the loop in Play waits for
        // Ready.
        if (_board.BoardState == GameBoardState.OutOfMoves)
            _board.ScrambleTiles();
        else
            _board.ReadyForNextMove();
    }

    internal override (double Result, string Details) Measure()
    {
        _board = new GameBoard(GameBoardSetup.Orchard, this);
        double best = double.MaxValue;
        for (int round = 0; round < Rounds; round++)
        {
            _board.InitializeGameBoard("6f9619ff-8b86-d011-b42d-00cf4fc964ff");
            _board.BeginLevel();
            int steps = 0;
            long start = Stopwatch.GetTimestamp();
            for (int move = 0; move < Moves; move++)
                steps += Play(_board.AvailableMoves[move % _board.AvailableMoves.Count]);
            // Rounds may differ in steps, so time is taken per step: 50 ms for 500 steps gives 50
            // / 500 * 20 = 2 ms.
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMilliseconds / steps * Steps);
        }
        return (best, $"{best:0.00} ms");
    }

    /// <returns>How often tiles have fallen.</returns>
    private int Play(GameBoardMove move)
    {
        int steps = 0;
        _board.DoMove(move);
        for (var before = _board.BoardState; _board.BoardState != GameBoardState.Ready; before = _board.BoardState)
        {
            _board.Clock.Tick();
            // Only the change into Dropping counts. A fall that lasts several ticks is one step.
            if (_board.BoardState == GameBoardState.Dropping && before != GameBoardState.Dropping)
                steps++;
        }
        return steps;
    }
}
