/*
 * Plays the rune game with the mouse: enters it, does the tutorial, takes up to four turns, and
 * then leaves or, alone, plays on to the results. Learn and Lay both move pieces through Drag; Lay
 * gets its move from FindBest, which weighs the places that Places finds by Touching. Everything
 * is read live from the one RunesGame instance, so Game and Board may only be used once the game
 * is there. The iterators look at the board between their steps, so each step must be done before
 * the next is asked for.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Goes to the rune table, learns the game from its tutorial and lays some pieces. Alone, it plays until nothing fits any more.</summary>
internal sealed class RunesTour : Tour
{
    private static readonly Vector3 _door = new(29.9f, 0, 8.2f);

    internal override int Order => 116;

    private static RunesGame Game => RunesGame.instance!;

    private static RunesGameBoard Board => Game.gameBoard;

    /// <summary>
    /// The powerup's spawn point does not count here, since it may be empty. Places relies on this
    /// check, because it takes the piece of each ordinary spawn point for granted.
    /// </summary>
    private static bool IsReady => !Board.IsPlacing && !Board.TutorialOn && Board.spawns.TrueForAll(static spawn => spawn.RunePiece.Exists());

    private static bool IsOver => Game.ui.resultsScreen.SceneObject.Active;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("runes", static () => Hand.PointAt("PlayRunesButton"), new(20, 0, 2), _door))
            yield return step;
        yield return Step.Press("PlayRunesButton");
        foreach (var step in Learn())
            yield return step;
        for (int i = 0; i < 4; i++)
        {
            foreach (var step in Lay())
                yield return step;
        }
        yield return Step.Picture("runesPlay");
        foreach (var step in IsAlone ? PlayToTheEnd() : Leave())
            yield return step;
        foreach (var step in GameLegs.ComeBack("runes"))
            yield return step;
    }

    /// <summary>Does what the tutorial asks for.</summary>
    private static IEnumerable<Step> Learn()
    {
        yield return Shown(RunesGameBoard.TutorialSteps.RotatePiece);
        yield return Step.Frames(60);
        yield return Step.Picture("runesTurn");
        // The pointer must be on the piece first, as Click only presses the button where the
        // pointer already is.
        yield return Step.Do("the piece", static () => Hand.PointAt(OnScreen(Board.tutorialSpawn.RunePiece!.Transform.Position)));
        yield return Step.Frames(2);
        foreach (var step in Click())
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.DragPiece);
        foreach (var step in Drag(static () => Board.tutorialSpawn, static () => new HexCoord(-1, 0), "runesDrag"))
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.ScorePiece);
        yield return Step.Frames(45);
        foreach (var step in Drag(static () => Board.tutorialSpawn, static () => default))
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.ScorePowerup);
        yield return Step.Picture("runesCombo");
        foreach (var step in Click())
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.ScoreMetersReward);
        yield return Step.Picture("runesBars");
        foreach (var step in Click())
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.CycloneTile);
        yield return Step.Frames(45);
        foreach (var step in Drag(static () => Board.tutorialSpawn, static () => new HexCoord(-1, 1), "runesCyclone"))
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.PowerupTile);
        // Drag takes the piece for granted, so the wait for the tutorial step alone is not enough.
        yield return new("the bomb", static () => Board.powerUpSpawn.RunePiece.Exists());
        yield return Step.Frames(20);
        foreach (var step in Drag(static () => Board.powerUpSpawn, static () => default, "runesBomb"))
            yield return step;
        yield return Shown(RunesGameBoard.TutorialSteps.EndTutorial);
        yield return Step.Frames(20);
        yield return Step.Picture("runesLearned");
        foreach (var step in Click())
            yield return step;
        yield return new("the first pieces", static () => IsReady, 20);
        yield return Step.Frames(45);
    }

    /// <summary>
    /// Asks for the current and the next step, so that a change under way does not count. While the
    /// current one is RotatePiece and the next is DragPiece, the wait for either goes on.
    /// </summary>
    private static Step Shown(RunesGameBoard.TutorialSteps step) =>
        new($"the step {step}", () => Board.TutorialStep == step && Board.NextTutorialStep == step, 20);

    /// <summary>
    /// Holds the button for two frames, so that press and release do not fall into the same frame.
    /// </summary>
    private static IEnumerable<Step> Click()
    {
        yield return Step.Do("a click", static () => Hand.Hold(MouseButton.Left));
        yield return Step.Frames(2);
        yield return Step.Do("the end of the click", static () => Hand.LetGo(MouseButton.Left));
    }

    /// <summary>Lays the piece that scores most.</summary>
    private static IEnumerable<Step> Lay()
    {
        // The game may end instead of handing out new pieces, so the results end this wait too.
        yield return new("the next piece", static () => IsReady || IsOver, 20);
        // The move is chosen only now, when the board is at rest. Without one, the turn ends with
        // nothing laid.
        if (IsOver || FindBest() is not { } best)
            yield break;
        yield return Step.Frames(40);
        foreach (var step in Drag(() => best.Spawn, () => best.Place))
            yield return step;
        yield return new("its place", static () => !Board.IsPlacing || IsOver, 20);
    }

    private static (RuneSpawnPoint Spawn, HexCoord Place)? FindBest()
    {
        // The powerup is saved until no ordinary piece fits anywhere. It then goes to the default
        // cell, without a look at CanDrop.
        if (Board.powerUpSpawn.RunePiece.Exists() && !Board.spawns.Exists(static spawn => Places(spawn).Any()))
            return (Board.powerUpSpawn, default);
        // The sort is stable, so among equal choices the first spawn point and its first tile win.
        // The cast to a nullable makes an empty list give null, rather than a choice without a
        // spawn point.
        return Board.spawns.SelectMany(static spawn => Places(spawn).Select(place => (Spawn: spawn, Place: place)))
            .OrderByDescending(static choice => Touching(choice.Spawn.RunePiece!, choice.Place))
            .Select(static choice => ((RuneSpawnPoint, HexCoord)?)choice).FirstOrDefault();
    }

    /// <summary>
    /// Tries every tile of the board with the piece as it is turned now; other rotations are not
    /// tried.
    /// </summary>
    private static IEnumerable<HexCoord> Places(RuneSpawnPoint spawn) =>
        Board.runeGrid.Tiles.Select(static tile => tile.pos).Where(place => spawn.RunePiece!.CanDrop(Board.runeGrid, place));

    /// <summary>
    /// Counts neighbours of the same element on the board, for each rune of the piece as if it lay
    /// there. If one rune has two such neighbours and another has one, the result is 3; a neighbour
    /// that touches both counts twice.
    /// </summary>
    private static int Touching(RuneGroup piece, HexCoord place) => piece.localGrid.Tiles.Sum(rune =>
        Board.runeGrid.Neighbors(place + rune.pos).Count(next => next.runeType == rune.runeType.ToElement()));

    /// <summary>
    /// Takes functions rather than values, so that the piece and the cell are read when a step
    /// runs. The frames between the steps let the game notice each move of the pointer and each
    /// change of the button.
    /// </summary>
    private static IEnumerable<Step> Drag(Func<RuneSpawnPoint> from, Func<HexCoord> to, string? picture = null)
    {
        yield return Step.Do("a piece to take", () => Hand.PointAt(OnScreen(from().RunePiece!.Transform.Position)));
        yield return Step.Frames(2);
        yield return Step.Do("the piece taken", static () => Hand.Hold(MouseButton.Left));
        yield return Step.Frames(2);
        // The pointer holds the middle of the piece, but its pivot must meet the cell. With the
        // cell at 3, the middle at 10 and the pivot at 9, the pointer goes to 3 + 10 - 9 = 4.
        yield return Step.Do("the way to its place", () => Hand.PointAt(OnScreen(PointFor(from().RunePiece!, to()))));
        yield return Step.Frames(4);
        // Taken while the button is still held, so the picture shows the piece above its place.
        if (picture is not null)
            yield return Step.Picture(picture);
        yield return Step.Do("the piece let go", static () => Hand.LetGo(MouseButton.Left));
        yield return Step.Frames(4);
    }

    /// <summary>Where the middle of a piece must be, so that its pivot is over a cell.</summary>
    private static Vector3 PointFor(RuneGroup piece, HexCoord place) =>
        Board.runeGrid.HexCoordToWorldPos(place) + piece.Transform.Position - piece.localGrid.HexCoordToWorldPos(default);

    private static Vector2 OnScreen(Vector3 place)
    {
        // The board has its own camera, so the point must come from that one. The depth is
        // dropped.
        var point = Board.boardCamera.WorldToScreen(place);
        return new Vector2(point.X, point.Y);
    }

    private static IEnumerable<Step> Leave()
    {
        yield return Step.Press("CloseGameButton");
        yield return Step.Frames(30);
        yield return Step.Press("LeaveRunesButton");
    }

    private static IEnumerable<Step> PlayToTheEnd()
    {
        yield return Step.Press("PrizesButton");
        yield return Step.Frames(40);
        yield return Step.Picture("runesProgress");
        yield return Step.Press("PlayOnRunesButton");
        // IsOver only tells whether the results screen is active. If it were still showing here,
        // the loop below would end before its first turn.
        yield return new("the board", static () => !IsOver, 5);
        // Whoever plays so simply fills the board much sooner.
        for (int i = 0; i < 150 && !IsOver; i++)
        {
            // When nothing fits, a turn is only a wait, and the loop goes on until the results
            // show or 150 turns are over.
            foreach (var step in Lay())
                yield return step;
        }
        yield return Step.Picture("runesFull");
        yield return new("the results", static () => IsOver, 20);
        yield return Step.Frames(40);
        yield return Step.Picture("runesResults");
        yield return Step.Press("DoneRunesButton");
    }
}
