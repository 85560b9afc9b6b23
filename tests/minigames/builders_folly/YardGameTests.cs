/*
 * Plays the builders' yard through its own input manager and buttons against a running server, and
 * compares the points the game shows with those the server gives. Tests call Enter first, because
 * Game has no instance before the yard has loaded. Build then turns a text plan into pointer
 * calls, with Place handling the station lines, and Play takes one level from setup to reward.
 * Around that path, the tests cut or delay the connection, send results that no run has earned,
 * stop runs halfway and check the level editor. Ten points make a star, so 30 is a full score.
 */
using Tamsel.Server;
using static BuildersFollyData;
using static BuildersFollyResource;

namespace Tamsel.Minigames.Tests;

/// <summary>The builders' yard as a player meets it, with the real scene and the real server.</summary>
public class YardGameTests : WorldTest
{
    private const string Yard = LevelDefDefines.CASUALGAME_BUILDERSFOLLY;

    /// <summary>
    /// Looks the instance up at each use. The exclamation mark only quiets the compiler: before
    /// Enter has finished, this can be null.
    /// </summary>
    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    /// <summary>
    /// Gives the middle of a cell written as "column,row". Rows grow towards negative z, so "3,2"
    /// becomes (3.5, 0, -2.5).
    /// </summary>
    private static Vector3 Center(string cell)
    {
        int[] numbers = [.. cell.Split(',').Select(int.Parse)];
        return new Vector3(numbers[0] + 0.5f, 0, -0.5f - numbers[1]);
    }

    private void Enter()
    {
        Arrive();
        // The player has left a quick game on the island before its end. It must not come back after a lost connection.
        GameReport.Begin("43681");
        MinigameXtHandler.RequestJoin(Yard);
        Until(() => BuildersFollyGame.instance.Exists(), 60, "the yard");
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible);
        Run(1);
    }

    /// <summary>Builds a plan with the pointer, as a player does.</summary>
    private static void Build(string plan)
    {
        // The component is switched off while the plan is drawn, and its methods are called
        // directly, so the real pointer has no part in it.
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        pointer.Enabled = false;
        // Lines run from top to bottom, so a station must stand in the plan before the paths that
        // lead to or from it. An empty line would fail at line[0].
        foreach (string line in plan.Split('\n', StringSplitOptions.TrimEntries))
        {
            string[] words = line.Split(' ');
            if (char.IsLetter(line[0]))
                Place(pointer, words);
            else
            {
                // Only corners are given: "0,1 5,1" presses at column 0 and moves straight to
                // column 5. The input manager has to fill in the cells between them.
                pointer.MouseDown(Center(words[0]));
                foreach (string corner in words.Skip(1))
                    pointer.MouseMove(Center(corner));
                pointer.MouseUp();
            }
        }
        pointer.Enabled = true;
    }

    /// <summary>
    /// Reads a line such as "Cut 3 3 turn1 mirror option2": the kind, column, row, and then any
    /// number of changes, applied in the order written.
    /// </summary>
    private static void Place(BuildersFollyInputManager pointer, string[] words)
    {
        pointer.TakeStation(Enum.Parse<ETileTypes>("Station" + words[0]));
        // Relies on TakeStation adding the new station at the end of the list.
        var station = Game.tileManager.stationTiles[^1];
        // The grid is asked for the places of this very station, in place of Center. Its table is
        // indexed by row first, while the plan names the column first, hence words[2] before
        // words[1].
        pointer.MouseMove(Game.gridManager.PlacesFor(station)[int.Parse(words[2]), int.Parse(words[1])].position);
        pointer.MouseUp();
        foreach (string word in words.Skip(3))
        {
            // The last character is the number of turns, so "turn1" gives '1' - '0' = 1. Only a
            // single digit works. Any word that no branch knows is parsed as a colour and throws
            // if there is none of that name.
            if (word.StartsWith("turn", StringComparison.Ordinal))
                Game.tileManager.RotateTile(station, word[^1] - '0');
            else if (word is "mirror" or "flip")
                Game.tileManager.FlipTile(station, word == "mirror");
            else if (word == "option2")
                Game.ChangeOption(station, false);
            else
                station.resourceDyeColor_output = Enum.Parse<EResourceColor>(word);
        }
        // The colour above is written straight into a field, so the stars for the goals are
        // brought up to date here, before a caller reads levelPoints.
        Game.UpdateGoalListStars();
    }

    /// <summary>
    /// Takes an index from zero, while messages count from one. Only the expert branch sets the
    /// game mode and nothing sets it back, so normal levels must be played before expert ones.
    /// </summary>
    private void Play(int index, bool isExpert, string plan)
    {
        string name = $"{(isExpert ? "expert level" : "level")} {index + 1}";
        if (isExpert)
            (Game.gameMode, Game.selectedExpertLevelIndex) = (BuildersFollyGame.EGameMode.Expert, index);
        else
            Game.selectedLevelIndex = index;
        bool hasStarted = false;
        void Started(int _) => hasStarted = true;
        // Subscribed before the command is sent, so that the start can't be missed. The handler is
        // a named function because it must be removed again; otherwise one would pile up for each
        // level played.
        Game.LevelStarted += Started;
        Game.LevelSetup();
        Game.SendGameCommandStartLevel();
        Until(() => hasStarted, 10, name);
        Game.LevelStarted -= Started;
        Run(0.5f);
        Build(plan);
        // Checked before the run, so a faulty plan is told apart from a server that disagrees
        // about a good one.
        Assert.True(Game.levelPoints == 30, $"The plan for {name} earns {Game.levelPoints} points.");
        Game.StartRun();
        Game.FastForward = true;
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 90, "the result of " + name);
        Assert.True(Game.serverLevelPoints == 30, $"The server gives {Game.serverLevelPoints} points for {name}.");
        Game.FastForward = false;
        // Players look at their stars for a moment.
        Run(0.5f);
    }

    [Fact]
    public void All_levels_can_be_solved_with_three_stars()
    {
        Enter();
        // A level added without a plan, or a plan without a level, fails here instead of being
        // passed over by the loops.
        Assert.Equal((YardPlans.Level.Length, YardPlans.Expert.Length),
            (Game.buildersFollyData.FurnitureLevels.Length, Game.buildersFollyData.ExpertLevels.Length));
        for (int i = 0; i < YardPlans.Level.Length; i++)
            Play(i, false, YardPlans.Level[i]);
        for (int i = 0; i < YardPlans.Expert.Length; i++)
            Play(i, true, YardPlans.Expert[i]);
    }

    [Fact]
    public void A_lost_connection_costs_neither_the_plan_nor_its_stars()
    {
        Enter();
        Game.SendGameCommandStartLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.design, 10, "the level");
        Build(YardPlans.Level[0]);
        // The connection breaks three times: while the plan lies ready, two seconds into the run,
        // and when the server has received the end of the level.
        LoseConnection();
        UntilReturned();
        Game.StartRun();
        Run(2);
        LoseConnection();
        UntilReturned();
        OnServer(() => Part<Tamsel.Server.Minigames>().Received += LoseAnswer);
        Until(static () => Game.IsWaitingForResponse, 60, "the end of the run");
        // Nothing happens for a while, so the player thinks of leaving.
        var screens = Objects.First<BuildersFollyUIManager>()!;
        // Opens the question about leaving while the answer is still due. The result must then
        // close it, which the check on exitGame proves.
        screens.BtnClicked_GameX();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 60, "the result");
        Assert.Equal((true, false), (screens.rewardScreen.Active, screens.exitGame.Active));
        Assert.Equal((30, 30), (Game.levelPoints, Game.serverLevelPoints));
        Assert.Equal([10, 12, 15], Game.rewards.Select(static prize => prize.rewardCount));

        // The server counts the points, but the game doesn't hear of them.
        void LoseAnswer(Player player, Room room, string[] words)
        {
            if (words[0] != BuildersFollyCommands.EndLevel)
                return;
            // Removes itself first, so that only one answer is lost. If it stayed, it would end
            // the session again when the game repeats its command.
            Part<Tamsel.Server.Minigames>().Received -= LoseAnswer;
            player.Session.End("Test");
        }
    }

    [Fact]
    public void A_run_counts_although_another_program_runs_the_server_at_its_end()
    {
        Enter();
        Game.SendGameCommandStartLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.design, 10, "the level");
        Build(YardPlans.Level[0]);
        Game.StartRun();
        Until(static () => Game.IsEnding, 60, "the last delivery");
        // Stops just short of the moment when the game goes on by itself, so the server changes
        // over before it hears of the end.
        Run(Game.autoContinueDelay - 0.1f);
        ContinueServer();
        // Without this wait, the test could pass without any loss having taken place.
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 60, "the result");
        Assert.Equal((30, 30), (Game.levelPoints, Game.serverLevelPoints));
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(12, true)]
    [InlineData(25, true)]
    [InlineData(12, false)]
    public void A_run_counts_however_late_the_server_hears_of_it(float held, bool isAtStart)
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // Must come before Enter, which connects: from here on, the game reaches the server
        // through the slow line.
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { Game = line.Port };
        Enter();
        Game.SendGameCommandStartLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.design, 10, "the level");
        Build(YardPlans.Level[0]);
        // Holds the line either from before the start of the run or, in the other case, only from
        // its end. When it is held already, setting it again below changes nothing.
        line.IsHeld = isAtStart;
        Game.StartRun();
        Game.FastForward = true;
        if (!isAtStart)
            Until(static () => Game.IsEnding, 60, "the end of the run");
        line.IsHeld = true;
        Run(held);
        line.IsHeld = false;
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 60, "the result");
        Assert.Equal((30, 30), (Game.levelPoints, Game.serverLevelPoints));
    }

    [Theory]
    [InlineData(BuildersFollyRules.PlaceOfOpening, true)]
    [InlineData(BuildersFollyRules.PlaceOfTotal, true)]
    [InlineData(null, false)]
    public void Expert_levels_stay_open_for_those_who_have_not_passed_a_new_last_level(int? place, bool isOpen)
    {
        Enter();
        if (place is { } known)
        {
            // The value is set on the server, and the wait after it gives the game time to hear of
            // it. With null, the player has no such value at all.
            OnServer(() => Part<UserVars>().Set(Part<Players>().All.Single(),
                Part<WorldFacts>().BuildersYards[Yard].ExpertLevelScoresUserVarDefId, 1, known));
            Run(1);
        }
        Assert.Equal(isOpen, Game.ExpertModeUnlocked);
        int? started = null;
        Game.LevelStarted += index => started = index;
        Game.gameMode = BuildersFollyGame.EGameMode.Expert;
        // Sent even when the levels are closed, to show that the server refuses. As that means
        // waiting for something that must not happen, a fixed time follows instead of Until.
        Game.SendGameCommandStartLevel();
        Run(2);
        Assert.Equal(isOpen ? 0 : null, started);
    }

    [Fact]
    public void Results_without_a_plan_for_them_earn_nothing()
    {
        Enter();
        Game.SendGameCommandStartLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.design, 10, "the level");
        // No run was started, so the server has no plan to set these two empty results against.
        Game.SendGameCommandRequestResults(new BuildersFollyResultsRequest([default, default]));
        Game.SendGameCommandRequestEndLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 10, "the result");
        Assert.Equal((0, false), (Game.serverLevelPoints, ShowsStar()));

        // Only players who have won see the star. Enter leads the others back to their plan, also after a click beside the result.
        Run(1);
        Hand.PointAt(new Vector2(4, 4));
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(3);
        Press(Key.Enter);
        Build(YardPlans.Level[0]);
        Game.StartRun();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 60, "the next result");
        Assert.Equal((30, true), (Game.serverLevelPoints, ShowsStar()));

        static bool ShowsStar() => Objects.First<BuildersFollyUIManager>()!.rewardScreen.Find("ResultPanel/Badge/Icon")!.Get<Picture>()!.Enabled;
    }

    [Theory]
    [InlineData("no workers")]
    [InlineData("workers on their way")]
    [InlineData("results that come too early")]
    public void Only_a_run_that_has_ended_earns_points(string state)
    {
        Enter();
        Game.SendGameCommandStartLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.design, 10, "the level");
        Build(YardPlans.Level[0]);
        if (state == "no workers")
            MinigameXtHandler.SendMessage(Game.DescribePlan().Write());
        else
            Game.StartRun();
        Run(1);
        if (state == "results that come too early")
            Game.SendGameCommandRequestResults(Game.ResultsOf(Game.currentLevelData!.goals));
        Game.SendGameCommandRequestEndLevel();
        Until(static () => Game.GameState == BuildersFollyGame.EgameState.reward, 10, "the result");
        // The game's own count depends on the plan only and stays at 30, while the server gives
        // nothing for an unfinished run.
        Assert.Equal((30, 0), (Game.levelPoints, Game.serverLevelPoints));
    }

    [Fact]
    public void The_levels_that_teach_the_game_can_be_solved()
    {
        Enter();
        BuildersFollyLevel_Scriptable[] levels = [Game.buildersFollyData.TutorialLevel_1!, Game.buildersFollyData.TutorialLevel_2!];
        for (int i = 0; i < levels.Length; i++)
        {
            Game.LevelSetup();
            // Put in between the two setup calls, so that SetupLevel builds the board from the
            // lesson instead of the selected level.
            Game.currentLevelData = levels[i];
            Game.SetupLevel();
            // The guide follows the number of tiles.
            Assert.Equal(i == 0 ? 3 : 15, Game.tileManager.allTiles.Count);
            Build(YardPlans.Tutorial[i]);
            Assert.Equal(10, Game.levelPoints);
        }
    }

    [Fact]
    public void Stopped_runs_and_refused_materials_leave_no_traces()
    {
        Enter();
        Game.LevelSetup();
        Game.currentLevelData = Game.buildersFollyData.TutorialLevel_2;
        Game.SetupLevel();
        Build(YardPlans.Tutorial[1]);
        // The same list is read again after the restart. Workers left over from the stopped run
        // would raise its count above two.
        var workers = Game.vazozorManager.activeVazozors;
        Game.StartRun();
        Until(() => workers.Exists(static worker => worker.state == BuildersFollyVazozor.EState.GotoPathPartEnd), 10, "somebody who walks");
        Run(0.5f);
        Game.StopRun();
        Game.StartRun();
        Run(0.3f);
        Assert.Equal(2, workers.Count);
        Assert.All(workers, static worker => Assert.Equal("Stand", worker.GetInChildren<Animator>()!.CurrentState().Name));
        var saw = Game.tileManager.stationTiles[0].animator!;
        Until(() => saw.CurrentState().Name == "Work", 20, "the saw");
        Game.StopRun();
        Run(1);
        Assert.Equal("Rest", saw.CurrentState().Name);

        var material = Game.tileManager.resourceTiles[0];
        // The plan already uses one log, so with a stock of one, each click below is refused.
        // Three refusals in quick succession must not add up to a shifted or resized pile.
        material.startAmount = 1;
        var place = material.Transform.LocalPosition;
        var pointer = Game.Get<BuildersFollyInputManager>()!;
        for (int i = 0; i < 3; i++)
        {
            pointer.MouseDown(material.Transform.Position);
            pointer.MouseUp();
            Run(0.15f);
        }
        Run(1);
        Assert.Equal((place, Vector3.One), (material.Transform.LocalPosition, material.Transform.LocalScale));
    }

    /// <summary>The tiles on the board, with their places, turns and materials.</summary>
    private static List<string> Board() => [.. Game.tileManager.allTiles.Select(static tile =>
        $"{tile.tileType} {tile.gridXspot} {tile.gridZspot} {tile.tileRotation} "
        + (tile is BuildersFollyResourceTile material ? $"{material.resource!.Name} {material.startAmount}" : "")).Order()];

    [Fact]
    public void Levels_can_be_edited_and_checked_by_developers()
    {
        Enter();
        Game.RequestLevelEditor();
        Run(1);
        Assert.False(Game.showDevTools, "Players get the level editor.");
        var data = Game.buildersFollyData;
        // Changes the third cell of the second row in the loaded data, so the level text checked
        // below must show 13 in third place. The star also goes through the saving and reloading.
        data.FurnitureLevels[3].RowsInfo_CenterGrid[1].columnsInfo[2] = (int)ETileTypes.FixedStar;
        foreach (var level in data.FurnitureLevels.Concat(data.ExpertLevels))
        {
            Game.LevelSetup();
            Game.currentLevelData = level;
            Game.SetupLevel();
            // Board sorts its lines, so tiles may come back in another order after reloading, but
            // not with another place, turn or material.
            var before = Board();
            Game.SaveData();
            Game.ReloadLevel();
            Assert.Equal(before, Board());
        }
        Assert.Contains("0 0 13 0 0 0 0 0", BuildersFollyLevelText.Write(data.FurnitureLevels[3]));
        Assert.DoesNotMatch("!ERROR!|!WARNING!|why is", Game.GetLevelGoals([.. data.FurnitureLevels, .. data.ExpertLevels]));

        var good = data.FurnitureLevels[3];
        // Breaks several rules at once: a colour that can't be made, three logs where two goals
        // need one each, and no stations to cut or dye. The number of sewing stations is left at
        // its default, which the report finds needless.
        var faulty = new BuildersFollyLevel_Scriptable
        {
            numberOfCutStations = 0, numberOfBuildStations = 0, numberOfKilnStations = 0, numberOfDyeStations = 0,
            goals =
            [
                new() { goalResource = good.goals[0].goalResource, dyeColor = EResourceColor.Mixed },
                new() { goalResource = good.goals[1].goalResource, dyeColor = EResourceColor.Red },
            ],
            resourceInfos = [new() { resource = good.resourceInfos[0].resource, startAmount = 3 }],
        };
        // The text must match to the character, including the space after "Mixed" and the two line
        // ends that the blank lines leave. Line endings are made equal because the literal takes
        // those of the source file.
        Assert.Equal("""
            Level-0 has 2 goal(s)
             - goal 1 is !COLOR! Mixed 
            !ERROR!  Mixed is not a supported color to make.
            Planks, from a Cut station (option _1) (0)
             --- Logs, from a Resource station
             - goal 2 is !COLOR! Red Beam, from a Cut station (option _2) (1)
             --- Logs, from a Resource station
            !WARNING! Logs Mismatch - need: 2 - have: 3
            !ERROR! Station - Cut: needs some, but doesn't have any to place
            !WARNING! Station - Sew: has some to place, but doesn't need any
            !ERROR! Station - Dye: needs some, but doesn't have any to place


            """.ReplaceLineEndings("\n"), Game.GetLevelGoals([faulty]));
    }
}
