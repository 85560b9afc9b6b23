using static BuildersFollyData;
using static BuildersFollyGame;

namespace Tamsel.Minigames.Tests;

/// <summary>The screens of the builders' yard: the lessons, the menus with their ways back, and what players choose for a station.</summary>
public class YardScreenTests : WorldTest
{
    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private static BuildersFollyUIManager Screens => Objects.First<BuildersFollyUIManager>()!;

    private void Enter()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(LevelDefDefines.CASUALGAME_BUILDERSFOLLY);
        Until(() => BuildersFollyGame.instance.Exists(), 60, "the yard");
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible);
        Run(1);
    }

    /// <summary>Moves the pointer over cells as a player does, given by column and row.</summary>
    private static void Draw(params int[] cells)
    {
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        pointer.MouseDown(Center(cells[0], cells[1]));
        Move(pointer, cells[2..]);
        pointer.Enabled = true;
    }

    private static void Drop(ETileTypes station, params int[] cells)
    {
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        pointer.TakeStation(station);
        Move(pointer, cells);
        pointer.Enabled = true;
    }

    private static void Move(BuildersFollyInputManager pointer, int[] cells)
    {
        foreach (int[] cell in cells.Chunk(2))
            pointer.MouseMove(Center(cell[0], cell[1]));
        pointer.MouseUp();
    }

    private static Vector3 Center(int column, int row) => new(column + 0.5f, 0, -0.5f - row);

    private void Escape()
    {
        // The back button ignores a second press that follows at once.
        Run(0.5f);
        Hand.Hold(Key.Escape);
        Frames(2);
        Hand.LetGo(Key.Escape);
        Frames(2);
    }

    private void Read(EWalkthroughState until)
    {
        while (Game.WalkthrougState != until)
        {
            var before = Game.WalkthrougState;
            Run(0.5f);
            Press("Reader");
            Assert.NotEqual(before, Game.WalkthrougState);
        }
    }

    [Fact]
    public void New_players_learn_the_game_and_can_go_back_from_everywhere()
    {
        Enter();
        foreach (var (points, fills) in new (int, float[])[] { (4, [0, 0, 0]), (5, [0.5f, 0, 0]), (25, [1, 1, 0.5f]), (35, [1, 1, 1]) })
        {
            Screens.rewardStars.Show(points);
            Assert.Equal(fills, Screens.rewardStars.stars.Select(static star => star.FillAmount));
        }
        Press("StartButton");
        Until(static () => Game.WalkthrougState == EWalkthroughState.intro, what: "the first lesson");
        Escape();
        Assert.Equal((EgameState.paused, true, false), (Game.GameState, Screens.exitGame.Active, Screens.gameHUD.Active));
        Escape();
        Assert.Equal((EgameState.walkthrough1, EWalkthroughState.intro, false), (Game.GameState, Game.WalkthrougState, Screens.exitGame.Active));
        Run(1);
        Press(Key.Enter);
        Assert.Equal(EWalkthroughState.showGoals, Game.WalkthrougState);

        Read(EWalkthroughState.clickToDragLogPath);
        // The lesson goes on only when the path reaches the cart.
        Draw(0, 1, 2, 1);
        Assert.Equal(EWalkthroughState.dragLogPath, Game.WalkthrougState);
        // Lessons keep paths to the cells that are shown. Elsewhere, they could lie in the way of the next one.
        Draw(0, 1, 2, 1, 2, 0, 5, 0, 5, 1);
        Assert.Equal(EWalkthroughState.dragLogPath, Game.WalkthrougState);
        // A menu that opens while the player draws leaves no half path in the way.
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        pointer.MouseDown(Center(0, 1));
        pointer.MouseMove(Center(2, 1));
        Escape();
        Escape();
        Assert.DoesNotContain(Game.tileManager.allTiles, static tile => tile.tileType is ETileTypes.PathTool or ETileTypes.PathStraight);
        Draw(0, 1, 5, 1);
        Assert.Equal(EWalkthroughState.pressPlay1, Game.WalkthrougState);
        // Players who steer the pointer by keys needn't take it to the button.
        ControlHint.ExpectClickByKeys();
        Run(1);
        Assert.Equal("WorkButton", Focus.Selected.OrNull()?.Name);
        Press(Key.Enter);
        // The workers wait while the menu is open, and the lesson still comes to its end.
        Run(3);
        Escape();
        Run(20);
        Assert.Equal(EWalkthroughState.building1, Game.WalkthrougState);
        Escape();
        Until(static () => Game.WalkthrougState == EWalkthroughState.complete1, 40, "the delivery");
        Read(EWalkthroughState.none);
        Assert.Equal((EgameState.levelSelect, 0), (Game.GameState, Game.serverLevelPoints));

        Run(1);
        Press("LevelStartButton");
        Until(static () => Game.GameState == EgameState.design, what: "the first level");
        Draw(0, 1, 5, 1);
        Run(1);
        Press("SweepButton");
        Escape();
        Assert.Equal((EgameState.design, 10), (Game.GameState, Game.levelPoints));
        Run(1);
        Press("CloseGameButton");
        Run(1);
        Press("BreakLevelsButton");
        Assert.True(Screens.levelSelectScreen.SceneObject.Active);
        Escape();
        UntilIn(Island);
    }

    [Fact]
    public void Players_turn_mirror_and_set_a_station()
    {
        Enter();
        Press("StartButton");
        Until(static () => Game.IsInWalkthrough, what: "the first lesson");
        // The second walkthrough, as it comes before the fourth level.
        (Game.playWalkthrough1, Game.playWalkthrough2, Game.tutorial2Level) = (false, true, 0);
        Game.SendGameCommandStartLevel();
        Until(static () => Game.WalkthrougState == EWalkthroughState.showCutStation, what: "the second walkthrough");
        Read(EWalkthroughState.clickToDragStation);
        Drop(ETileTypes.StationCut, 5, 2);
        Assert.Empty(Game.tileManager.stationTiles);
        Drop(ETileTypes.StationCut, 3, 3);
        var saw = Game.tileManager.stationTiles[0];
        Press("MirrorAcrossButton");
        Assert.False(saw.flipped);
        Run(1);
        Press("TurnButton");
        Run(1);
        Press("MirrorAcrossButton");
        Assert.Equal((1, true, EWalkthroughState.clickToDragResourcePath), (saw.tileRotation, saw.flipped, Game.WalkthrougState));
        Draw(0, 1, 1, 1, 1, 2, 3, 2);
        Read(EWalkthroughState.changeOption);
        Assert.Equal("Plank", saw.outPutResource!.Name);
        Run(1);
        Press("OptionRight");
        Assert.Equal("Beam", saw.outPutResource!.Name);
        Draw(3, 4, 0, 4);
        Assert.Equal((EWalkthroughState.pressPlay2, 10), (Game.WalkthrougState, Game.levelPoints));

        // The only log is in use. Players hear that, and get it back with the path.
        Game.Advance(EWalkthroughState.none);
        Draw(0, 1, 0, 2);
        Assert.True(Screens.notice.Alpha > 0.9f);
        Draw(3, 3, 3, 3);
        Run(1);
        Press("DeleteStationButton");
        Assert.Equal((0, 0), (Game.tileManager.stationTiles.Count, Game.levelPoints));

        // The description of a station goes with it, whether it is dropped beside the board or swept away.
        Drop(ETileTypes.StationCut);
        Assert.Equal((0, false), (Game.tileManager.stationTiles.Count, Screens.infoWindow.SceneObject.Active));
        Drop(ETileTypes.StationCut, 3, 3);
        Assert.Equal((1, true), (Game.tileManager.stationTiles.Count, Screens.infoWindow.SceneObject.Active));

        // A recipe takes the place of the description, which then comes back.
        Run(1);
        Press("Goals/Row");
        Assert.False(Screens.infoWindow.SceneObject.Active);
        Escape();
        Assert.True(Screens.infoWindow.SceneObject.Active);

        // Only paths may lie at the edge. Without a word, players would look for the start button in vain.
        Drop(ETileTypes.StationCut, 3, 0);
        Frames(2);
        Assert.True(Screens.objection.Active);
        Assert.Equal("Stations need free ground, inside the pale edge.", Screens.objectionText.Text);
        Run(1);
        Press("SweepButton");
        Run(1);
        Press("SweepYesButton");
        Assert.Equal((0, false), (Game.tileManager.stationTiles.Count, Screens.infoWindow.SceneObject.Active));
    }

    /// <summary>On slow machines, the pointer moves far in the last frame of a drag.</summary>
    [Fact]
    public void A_station_lies_where_the_player_lets_it_go()
    {
        Enter();
        Press("StartButton");
        Until(static () => Game.IsInWalkthrough, what: "the first lesson");
        (Game.playWalkthrough1, Game.playWalkthrough2, Game.tutorial2Level) = (false, true, 0);
        Game.SendGameCommandStartLevel();
        Until(static () => Game.WalkthrougState == EWalkthroughState.showCutStation, what: "the second walkthrough");
        Read(EWalkthroughState.clickToDragStation);
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        PointAt(1, 1);
        Hand.Hold(MouseButton.Left);
        Frames();
        pointer.TakeStation(ETileTypes.StationCut);
        pointer.Enabled = true;
        Frames();
        PointAt(3, 3);
        Hand.LetGo(MouseButton.Left);
        Frame(0.1f);
        Assert.Single(Game.tileManager.stationTiles);

        void PointAt(int column, int row)
        {
            var point = pointer.gameCamera.WorldToScreen(Center(column, row));
            Hand.PointAt(new Vector2(point.X, point.Y));
        }
    }
}
