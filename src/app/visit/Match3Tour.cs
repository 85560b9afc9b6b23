/*
 * Plays a board of matching tiles with the mouse until the first level is done, then looks through
 * the game's other screens and leaves. Steps enters through a door, turns the pages of the rules,
 * and repeats a cycle: wait for a quiet board, pick a move with BestMove, drag it with Move, wait
 * for the end. BestMove rates each possible move with the help of RowAfter, which works out the
 * rows without touching the board. Game and Board read the running game, so they can be used only
 * between entering and leaving.
 */
using System.Numerics;
using Kx.Debug;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Enters the bird orchard at the fairground, finishes its first level and looks at the pictures.</summary>
internal sealed class Match3Tour : Tour
{
    private static readonly Vector3 _door = new(32.6f, 0, 5.2f);

    internal override int Order => 116;

    /// <summary>
    /// Not checked for null, so it must not be read before the game has been entered.
    /// </summary>
    private static Match3Game Game => Match3Game.instance!;

    private static GameBoard Board => Game.gameBoard.Board;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("orchard", static () => Hand.PointAt("StartButton"), new(20, 0, 1), _door))
            yield return step;
        yield return Step.Press("StartButton");
        // The rules have four pages, 0 to 3, and the button on the last one leads to the board.
        for (int page = 0; page < 4; page++)
        {
            yield return new($"page {page}", static () => Hand.PointAt("NextButton"));
            yield return Step.Frames(10);
            yield return Step.Picture($"orchardRules{page}");
            yield return Step.Press("NextButton");
        }
        // The loop ends as soon as the first level is done. The limit of 30 moves keeps it from
        // going on forever if the level is never finished.
        for (int move = 0; move < 30 && Game.CurrentLevelIndex == 0; move++)
        {
            // Also accepts a later level, because the board needn't be ready while levels change.
            yield return new("a quiet board", static () => Board.BoardState == GameBoardState.Ready || Game.CurrentLevelIndex > 0, 20);
            if (move == 0)
                yield return Step.Picture("orchardBoard");
            // The move is chosen only now, after the board has come to rest. A boosted tile counts
            // 10 and the longest row is added, so one booster with a row of 3 gets 13 and beats a
            // plain row of 5, while two boosters get at least 21. There has to be at least one
            // available move, or First throws.
            foreach (var step in Move(BestMove()))
                yield return step;
            // Gives the move time to begin. The board was ready before the move, and the wait
            // below would accept that state at once.
            yield return Step.Frames(24);
            if (move < 6 || IsAlone)
                yield return Step.Picture($"orchardMove{move}");
            // Ready means that the level goes on, and Waiting that it is done. Both end the wait,
            // and the branch below tells them apart.
            yield return new("the end of the move", static () => Board.BoardState is GameBoardState.Ready or GameBoardState.Waiting, 20);
            if (Board.BoardState == GameBoardState.Waiting)
            {
                yield return Step.Frames(40);
                yield return Step.Picture("orchardLevelDone");
                yield return new("the next level", static () => Game.CurrentLevelIndex > 0, 20);
            }
        }
        yield return Step.Frames(60);
        // The statistics are shown only when this tour runs alone. Otherwise an empty list takes
        // their place.
        foreach (var step in IsAlone ? ShowStatistics() : [])
            yield return step;
        yield return Step.Press("PicturesButton");
        yield return Step.Frames(30);
        yield return Step.Picture("orchardPictures");
        yield return Step.Press("Puzzle");
        yield return Step.Frames(30);
        yield return Step.Picture("orchardPicture");
        yield return Step.Press("TaskPiece");
        yield return Step.Frames(75);
        yield return Step.Picture("orchardPiece");
        yield return Step.Press("BackToPicturesButton");
        yield return Step.Press("ClosePicturesButton");
        yield return Step.Press("BasketButton");
        yield return Step.Frames(30);
        yield return Step.Picture("orchardBasket");
        yield return Step.Press("GoOnButton");
        yield return Step.Press("SettingsButton");
        yield return Step.Frames(20);
        yield return Step.Picture("orchardSettings");
        // Closes the settings with the key, so that the button to leave can be reached.
        yield return VisitorLegs.Tap(Key.Escape);
        yield return Step.Press("LeaveButton");
        yield return Step.Press("QuitButton");
        foreach (var step in GameLegs.ComeBack("orchard"))
            yield return step;
    }

    /// <summary>Opens the statistics for developers with the developer console.</summary>
    private static IEnumerable<Step> ShowStatistics()
    {
        // The console is made by code, then opened with its key and clicked through to the page of
        // this game. It is destroyed before the picture, so that it doesn't cover the statistics.
        yield return Step.Do("the console", DebugConsoleWindow.Create);
        yield return new("its popup", static () => DebugConsoleWindow.instance.Exists());
        yield return Step.Frames(20);
        yield return VisitorLegs.Tap(Key.BackQuote);
        yield return Step.Frames(20);
        yield return Step.Press("DebugConsoleWindow/Side");
        yield return Step.Press("ButtonTab");
        yield return Step.Frames(25);
        yield return Step.Press("Match3");
        yield return Step.Press("Show Statistics/Button");
        yield return Step.Do("no console", static () => DebugConsoleWindow.instance!.SceneObject.Destroy());
        yield return Step.Frames(5);
        yield return Step.Picture("orchardStatistics");
    }

    /// <summary>Boosters first, best two together. Otherwise long rows, because they make boosters.</summary>
    private static GameBoardMove BestMove() => Board.AvailableMoves.OrderByDescending(static move =>
        (move.Cell1.Tile!.IsBoosted ? 10 : 0) + (move.Cell2?.Tile!.IsBoosted == true ? 10 : 0)
        + Math.Max(RowAfter(move, move.Cell1), move.Cell2 is { } other ? RowAfter(move, other) : 0)).First();

    /// <summary>The length of the longest row through a cell when a move has been made.</summary>
    private static int RowAfter(GameBoardMove move, GameBoardCell cell)
    {
        // Tells which kind would lie at a position after the move, with the two cells of the move
        // swapped. Beside the board, in an empty cell, or where a tapped tile has no partner to
        // swap with, the result is null, which ends a row.
        GameBoardTileKind? KindAt(int x, int y) => Board.GetCell(x, y) is not { } at ? null
            : (at == move.Cell1 ? move.Cell2 : at == move.Cell2 ? move.Cell1 : at)?.Tile?.Kind;
        // Counts the tiles of the same kind next to the cell in one direction, without the cell
        // itself. It stops at the first that differs.
        int Alike(int x, int y)
        {
            int count = 0;
            // A tapped booster has no kind here, like the cells beside the board.
            while (KindAt(cell.X, cell.Y) is { } kind && KindAt(cell.X + x * (count + 1), cell.Y + y * (count + 1)) == kind)
                count++;
            return count;
        }
        // Adds opposite directions and the cell itself, then takes the better of across and down.
        // With one equal tile to the left, two to the right and none above or below, that is 1 +
        // max(2 + 1, 0) = 4.
        return 1 + Math.Max(Alike(1, 0) + Alike(-1, 0), Alike(0, 1) + Alike(0, -1));
    }

    /// <summary>
    /// Drags the first cell's tile onto the second with the mouse. A move without a second cell
    /// points at the first one again, so the drag becomes a tap. The frames between the steps let
    /// the game see the pointer and the button change one after the other.
    /// </summary>
    private static IEnumerable<Step> Move(GameBoardMove move)
    {
        yield return Step.Do("a bird", () => Hand.PointAt(OnScreen(move.Cell1)));
        yield return Step.Frames(1);
        yield return Step.Do("the bird taken", static () => Hand.Hold(MouseButton.Left));
        yield return Step.Frames(2);
        yield return Step.Do("its neighbour", () => Hand.PointAt(OnScreen(move.Cell2 ?? move.Cell1)));
        yield return Step.Frames(2);
        yield return Step.Do("the bird let go", static () => Hand.LetGo(MouseButton.Left));
    }

    private static Vector2 OnScreen(GameBoardCell cell)
    {
        // Half a unit is added in both directions to get from the cell's corner to its middle, so
        // the pointer doesn't land on the border between two tiles.
        var middle = Game.gameBoard.grid.GridPosToWorldPos(cell.X, cell.Y) + new Vector3(0.5f, 0.5f, 0);
        var point = Game.gameBoard.gridCamera.Camera.WorldToScreen(middle);
        return new Vector2(point.X, point.Y);
    }
}
