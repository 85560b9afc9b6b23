using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Solves the first level of the builders' yard. The yard has no door yet, so only a visit of its own goes there.</summary>
internal sealed class BuildersYardTour : Tour
{
    internal override int Order => 117;

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    internal override IEnumerable<Step> Steps()
    {
        if (!IsAlone)
            yield break;
        yield return Step.Do("the way to the yard", static () => MinigameXtHandler.RequestJoin(LevelDefDefines.BUILDERSYARD));
        yield return new("the yard", static () => !CoreLoadingManager.ProgressScreenIsVisible && Hand.PointAt("StartButton"), 60);
        yield return Step.Frames(20);
        yield return Step.Picture("yardTitle");
        yield return Step.Press("StartButton");
        yield return new("the first level", static () => Game.tileManager.resourceTiles.Count > 0, 20);
        yield return Step.Frames(20);
        yield return Step.Picture("yardPlan");
        foreach (var step in Draw((0, 1), (1, 1), (3, 1), (5, 1)).Concat(Draw((0, 1), (0, 2), (4, 2), (5, 2), (5, 1))))
            yield return step;
        yield return new("both goals", static () => Game.levelPoints == 30, 5);
        yield return Step.Picture("yardPaths");
        yield return Step.Press("WorkButton");
        for (int i = 1; i <= 4; i++)
        {
            yield return Step.Frames(50);
            yield return Step.Picture($"yardWork{i}");
        }
        yield return new("the result", static () => Hand.PointAt("NextLevelButton"), 60);
        yield return Step.Frames(30);
        yield return Step.Picture("yardResult");
        yield return Step.Press("NextLevelButton");
        yield return new("the second level", static () => Game.tileManager.resourceTiles.Count > 0 && Game.currentLevelData!.levelIndex == 1, 20);
        yield return Step.Frames(30);
        yield return Step.Picture("yardSecond");
        yield return Step.Press("CloseGameButton");
        yield return new("the world", static () => !BuildersFollyGame.instance.Exists() && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        yield return Step.Frames(60);
    }

    /// <summary>Draws a path with the mouse.</summary>
    private static IEnumerable<Step> Draw(params (int Column, int Row)[] cells)
    {
        yield return Step.Do("the pointer", () => PointAt(cells[0]));
        yield return Step.Frames(2);
        yield return Step.Do("the press", static () => Hand.Hold(MouseButton.Left));
        foreach (var cell in cells)
        {
            yield return Step.Do($"cell {cell}", () => PointAt(cell));
            yield return Step.Frames(3);
        }
        yield return Step.Do("the release", static () => Hand.LetGo(MouseButton.Left));
        yield return Step.Frames(3);
    }

    private static void PointAt((int Column, int Row) cell)
    {
        var point = Game.gameCamera!.WorldToScreen(new Vector3(cell.Column + 0.5f, 0, -0.5f - cell.Row));
        Hand.PointAt(new Vector2(point.X, point.Y));
    }
}
