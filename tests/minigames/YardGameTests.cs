/*
 * Solves the first three levels of the yard through buttons and pointer calls, from the start
 * button to the result of the third level. Draw and Place act as the pointer on the input manager,
 * and Work starts the workers and compares the points of the client with those of the server. The
 * levels must be played in this order, because each is reached by the button that follows the
 * result before it.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The builders' yard as a player meets it, with the real scene and the real server.</summary>
public class YardGameTests : WorldTest
{
    private const string Yard = LevelDefDefines.BUILDERSYARD;

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    /// <summary>Draws a path over cells, given by column and row, as the pointer does.</summary>
    private static void Draw(params int[] cells)
    {
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        // The manager is off during these calls, so that its own updates cannot mix with them. It
        // must be on again afterwards.
        pointer.Enabled = false;
        // Center reads only the first two numbers, so the whole array stands for its first cell.
        pointer.MouseDown(Center(cells));
        // Only the corners of a path are given: 0, 1, 5, 1 is a single move from column 0 to
        // column 5, and the input manager has to fill the cells between.
        foreach (int[] cell in cells.Skip(2).Chunk(2))
            pointer.MouseMove(Center(cell));
        pointer.MouseUp();
        pointer.Enabled = true;
    }

    /// <summary>
    /// Cells are one unit wide and rows run towards negative z, so column 3, row 2 has its center
    /// at 3.5, 0, -2.5.
    /// </summary>
    private static Vector3 Center(int[] cell) => new(cell[0] + 0.5f, 0, -0.5f - cell[1]);

    private static void Place(BuildersFollyData.ETileTypes station, params int[] cell)
    {
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        // Taking a station stands in for pressing the pointer; letting go then drops it on the
        // cell of the last move.
        pointer.TakeStation(station);
        pointer.MouseMove(Center(cell));
        pointer.MouseUp();
        pointer.Enabled = true;
    }

    private void Work(int points)
    {
        // Buttons ignore a second click that follows at once.
        Run(1);
        // Checked before the press, because the client already knows the points of the drawn ways.
        Assert.Equal(points, Game.levelPoints);
        Press("WorkButton");
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 40, "the result");
        Assert.Equal(points, Game.serverLevelPoints);
        // Players look at their stars for a moment.
        Run(2);
    }

    [Fact]
    public void All_levels_can_be_solved()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(Yard);
        Until(() => BuildersFollyGame.instance.Exists(), 60, "the yard");
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible);
        Press("StartButton");
        Press("LevelStartButton");
        Until(static () => Game.tileManager.resourceTiles.Count > 0, what: "the first level");
        Draw(0, 1, 5, 1);
        Work(10);
        Press("ImproveButton");
        // A detour over row 2 between the same two ends brings the level from 10 to 30 points.
        Draw(0, 1, 0, 2, 5, 2, 5, 1);
        Work(30);

        Press("NextLevelButton");
        Until(static () => Game.tileManager.resourceTiles.Count > 0, what: "the second level");
        Place(BuildersFollyData.ETileTypes.StationCut, 3, 2);
        Draw(0, 2, 3, 2);
        Draw(3, 2, 7, 2);
        // A second way from the same supply runs along row 5 and reaches the same end without the
        // Cut station.
        Draw(0, 2, 0, 5, 7, 5, 7, 2);
        Work(30);

        Press("NextLevelButton");
        Until(static () => Game.tileManager.resourceTiles.Count > 0, what: "the third level");
        Place(BuildersFollyData.ETileTypes.StationCut, 2, 3);
        Place(BuildersFollyData.ETileTypes.StationSew, 3, 5);
        Place(BuildersFollyData.ETileTypes.StationBuild, 5, 3);
        Draw(0, 2, 0, 3, 2, 3);
        Draw(2, 3, 5, 3);
        Draw(0, 5, 3, 5);
        // Ends in row 4, because a Build station also covers the cell below the one where it is
        // placed.
        Draw(3, 5, 4, 5, 4, 4, 5, 4);
        Draw(5, 3, 9, 3);
        Place(BuildersFollyData.ETileTypes.StationCut, 4, 1);
        Draw(0, 2, 0, 1, 4, 1);
        // The way from the second Cut station goes over row 0 and comes down to 9, 3, where the
        // way from the Build station ends too.
        Draw(4, 1, 5, 1, 5, 0, 9, 0, 9, 3);
        Work(30);
    }
}
