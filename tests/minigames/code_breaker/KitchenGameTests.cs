/*
 * Plays the kitchen through the real scene: buttons, pointer, wheel, beetles and the host's lines,
 * against a running server. Enter brings the player into the loaded scene, and StartRecipe goes on
 * from there past the lessons into a running recipe. The tests then act through the mouse, through
 * the game's own methods or through messages, let frames pass and look at the game object that
 * they share as Game. The tests of the lessons use Enter alone, because StartRecipe marks the
 * lessons as seen.
 */
namespace Tamsel.Minigames.Tests;

/// <summary>The beetle kitchen as a player meets it, with the real scene and the real server.</summary>
public class KitchenGameTests : WorldTest
{
    private const string Kitchen = "57600";

    private static CodeBreakerGame Game => CodeBreakerGame.instance!;

    private void Enter()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(Kitchen);
        // The instance can exist before its data has come, so both are awaited, and then the end
        // of the loading screen, which would otherwise cover the buttons.
        Until(() => CodeBreakerGame.instance.OrNull() is { gameData: not null }, 60, "the kitchen");
        Until(() => !CoreLoadingManager.ProgressScreenIsVisible);
    }

    private void StartRecipe(int index)
    {
        Enter();
        // This has to come before the button is pressed. Without it, the button leads into the
        // lessons, as the tests further down use it.
        Game.HasSeenTutorial = true;
        Until(() => Game.HasSeenTutorial);
        Press("StartButton");
        Game.SendGameCommandStartLevel(index);
        Until(() => Game.LevelRunning, what: "the recipe");
    }

    /// <summary>Loads each beetle with what is at the bottom of the wheel, and mixes.</summary>
    private void Mix()
    {
        // One ingredient goes to each beetle. The pause gives each the time to fall before the
        // next is dropped.
        for (int i = 0; i < Game.beetleController!.Beetles.Count; i++)
        {
            Game.ingredientWheel!.OnIngredientDrop();
            Run(0.7f);
        }
        Game.beetleController!.OnMixIngredients();
    }

    /// <param name="isNewServer">Whether another program runs the server after the return.</param>
    [Theory, InlineData(false), InlineData(true)]
    public void An_answer_that_is_lost_with_the_connection_comes_after_the_return(bool isNewServer)
    {
        StartRecipe(0);
        Mix();
        // The beetles still throw when the connection ends, so the guess is lost with it.
        Run(0.2f);
        // A new server process has to be noticed as a loss first, or the wait for the return could
        // succeed on the old connection.
        if (isNewServer)
        {
            ContinueServer();
            Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        }
        else
            LoseConnection();
        Run(1);
        UntilReturned();
        // The guess was never answered, so the count can only reach 1 if it is sent again after
        // the return.
        Until(() => Game.TryCount == 1, what: "the answer");
        Until(() => !Game.ui!.dialogPopup!.hiding, what: "the host's line");
        Run(0.6f);
        // The scripted visit clicks instead.
        Press(Key.Enter);
        Until(() => Game.ui!.mixButton.Active, what: "the next try");
        // The count is checked again at the end, since a guess that was sent twice could raise it
        // to 2 after the first answer.
        Assert.Equal(1, Game.TryCount);
    }

    [Theory, InlineData(12), InlineData(25)]
    public void A_solved_recipe_is_shown_however_late_the_server_answers(float held)
    {
        // The client reaches the game server through this link, which can hold back the traffic.
        // The address must be replaced before StartRecipe, because the connection is made there.
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { Game = line.Port };
        StartRecipe(0);
        CodeBreakerLevelWinMessage? win = null;
        CoreMessageManager.AddListener<CasualGameCommand>(command =>
        {
            if (command.Command == CodeBreakerCommands.EndLevelWin)
                win = new CodeBreakerLevelWinMessage(command.Data);
        });
        // The server keeps the running round as JSON in its saved games, so the secret can be read
        // only after the recipe has started. With it, the first guess is sure to win.
        var secret = OnServer(() => Part<Tamsel.Server.Store>().First("SELECT state FROM saved_games",
            static row => System.Text.Json.JsonSerializer.Deserialize<Tamsel.Server.CodeBreakerRound.State>(row.GetString(0))))!.Secret;
        Run(2);
        // The expected bonus is taken before the guess is sent. After a wait of 12 or 25 seconds,
        // the timer would give a lower one if it had gone on.
        int timeScore = Game.levelGenerator.GetLevel(0).GetTimeBonusScore(Game.LevelTimer);
        line.IsHeld = true;
        // The message goes out directly, without wheel and beetles, so no time passes between the
        // reading of the bonus and the guess.
        CoreMessageManager.SendMessage(new TryCodeMessage(new Code(secret)));
        int time = Game.LevelTimer;
        Run(held);
        // Players can't do anything meanwhile.
        Assert.Equal(time, Game.LevelTimer);
        line.IsHeld = false;
        Until(() => win is not null, what: "the answer");
        Until(static () => !Game.ui!.dialogPopup!.hiding, what: "the host's praise");
        // The late answer must count as one try, and the host's praise must not be skipped by a
        // return to the list of levels.
        Assert.Equal((1, false), (Game.TryCount, Game.ui!.levelSelectScreen.SceneObject.Active));
        // The time of the guess counts, not that of its arrival.
        Assert.Equal(timeScore, win!.TimeScore);
    }

    [Fact]
    public void The_host_speaks_only_in_the_recipe_that_she_means()
    {
        StartRecipe(0);
        var line = Game.ui!.dialogPopup!;
        // Once before she has begun to speak, and once while she speaks.
        foreach (bool isShown in new[] { false, true })
        {
            CoreMessageManager.SendMessage(new TryCodeMessage(new Code([CodeColor.Red, CodeColor.None, CodeColor.None])));
            Until(static () => Game.TryCount == 1, what: "the answer");
            if (isShown)
                Until(() => !line.hiding, what: "the host's line");
            Game.ui.BtnClicked_QuitToLevelSelect();
            // A line that was only delayed would appear within this second, so the check comes
            // after it.
            Run(1);
            Assert.True(line.hiding);
            // After the lessons, she says everything once more.
            Game.TutorialFinished();
            Game.SendGameCommandStartLevel(0);
            Until(static () => Game.LevelRunning, what: "the recipe");
            // A line left over from the recipe before must not hold up the new one.
            Assert.False(Game.Paused);
        }
    }

    [Fact]
    public void An_ingredient_that_still_falls_from_the_wheel_ends_in_the_cauldron()
    {
        StartRecipe(0);
        CodeBreakerIngredient? dropped = null;
        CoreMessageManager.AddListener<IngredientDropMessage>(message => dropped = message.Ingredient);
        // No frame passes between the drop and the mixing, so the ingredient can't have reached a
        // beetle yet.
        Game.ingredientWheel!.OnIngredientDrop();
        Game.beetleController!.OnMixIngredients();
        // The listener must have been called during the drop itself, since no frame has run so
        // far.
        Assert.NotNull(dropped);
        Run(5);
        Assert.False(dropped.Exists(), "It is still in the wheel.");
    }

    /// <summary>Players may hold a key for as long as they do elsewhere, and slow machines show a short press in one long frame.</summary>
    [Fact]
    public void Short_and_long_presses_bring_an_ingredient_to_the_bottom()
    {
        StartRecipe(0);
        var wheel = Game.ingredientWheel!;
        // The presses last about 0.08 seconds, about 0.83 seconds, and 0.3 seconds in a single
        // frame.
        foreach (var (frame, frames) in ((float, int)[])[(1 / 60f, 5), (1 / 60f, 50), (0.3f, 1)])
        {
            // An ingredient that is at the bottom already would pass without any turn. The place
            // on the screen is worked out anew each time, because the wheel has turned since.
            var wanted = wheel.ActiveSpawners.First(spawner => spawner.ingredientPrefab!.color != wheel.ColorAtBottom);
            var point = Camera.Main!.WorldToScreen(wanted.spawnPoint.Position);
            Hand.PointAt(new Vector2(point.X, point.Y));
            // The pointer rests there for a frame first, so that the press is not mixed up with
            // its movement.
            Frames();
            Hand.Hold(MouseButton.Left);
            for (int i = 0; i < frames; i++)
                Frame(frame);
            Hand.LetGo(MouseButton.Left);
            Run(3);
            Assert.Equal(wanted.ingredientPrefab!.color, wheel.ColorAtBottom);
        }
    }

    /// <summary>The wheel is slower than a quick hand. On slow machines, the pointer moves far in the last frame of a drag.</summary>
    [Fact]
    public void The_wheel_turns_as_far_as_a_quick_drag()
    {
        StartRecipe(0);
        var wheel = Game.ingredientWheel!;
        // The numbers are the length of a frame, the frames held before the pointer moves and
        // those held after it. With 1 and 0, the button is let go in the same frame as the
        // movement. With 0 and 1, the press and the movement share a frame.
        foreach (var (frame, before, after) in ((float, int, int)[])[(1 / 60f, 1, 6), (0.1f, 1, 0), (0.1f, 0, 1)])
        {
            var dragged = wheel.FindNearestSpawner(wheel.dropPoint.Position)!;
            // This is a fixed place in the scene, not the spawner that is there now. After the
            // turn, the dragged spawner must be the nearest to it.
            var goal = wheel.ActiveSpawners.First(spawner => spawner != dragged).spawnPoint.Position;
            PointAt(dragged.spawnPoint.Position);
            Frames();
            Hand.Hold(MouseButton.Left);
            for (int i = 0; i < before; i++)
                Frame(frame);
            PointAt(goal);
            for (int i = 0; i < after; i++)
                Frame(frame);
            Hand.LetGo(MouseButton.Left);
            Run(3);
            Assert.Same(dragged, wheel.FindNearestSpawner(goal));
        }

        static void PointAt(Vector3 place)
        {
            var point = Camera.Main!.WorldToScreen(place);
            Hand.PointAt(new Vector2(point.X, point.Y));
        }
    }

    [Fact]
    public void A_wrong_ingredient_does_not_stop_the_lessons()
    {
        const int Select = 2, Drop = 3;
        Enter();
        Press("StartButton");
        var lessons = Game.ui!.forcedTutorial!;
        Until(() => lessons.State > 0, what: "the first line");
        Until(() => Game.ingredientWheel!.ColorAtBottom == CodeColor.Red, what: "the strawberries");
        // The lesson wants a blueberry, but the strawberries are still at the bottom.
        lessons.GoToState(Drop);
        lessons.BtnClicked_TutorialDrop();
        Run(1);
        // The drop is refused while the wrong ingredient is at the bottom, so no beetle has been
        // loaded.
        Assert.All(Game.beetleController!.Beetles, static beetle => Assert.True(beetle.IsEmpty));
        SelectColor(CodeColor.Yellow);
        // Yellow is not what the lesson wants, so it is at the choice again, and only blue leads
        // on to the drop.
        Assert.Equal(Select, lessons.State);
        SelectColor(CodeColor.Blue);
        Assert.Equal(Drop, lessons.State);
    }

    /// <summary>
    /// This announces a choice without turning the wheel. Single fails if no active spawner, or
    /// more than one, has the colour.
    /// </summary>
    private static void SelectColor(CodeColor color) => CoreMessageManager.SendMessage(new IngredientSelectedMessage(
        Game.ingredientWheel!.ActiveSpawners.Select(static spawner => spawner.ingredientPrefab!).Single(template => template.color == color)));

    /// <summary>The lesson wants the ingredient at the bottom to fall, but the player may have turned the wheel.</summary>
    [Fact]
    public void The_wheel_turns_back_to_the_ingredient_of_the_lesson()
    {
        const int DropAgain = 11;
        Enter();
        Press("StartButton");
        var lessons = Game.ui!.forcedTutorial!;
        Until(() => lessons.State > 0, what: "the first line");
        Game.ingredientWheel!.dragWheel!.TurnTo(120);
        // The wheel can report None, which does not count as another ingredient.
        Until(() => Game.ingredientWheel.ColorAtBottom is not (CodeColor.None or CodeColor.Red), what: "another ingredient");
        lessons.GoToState(DropAgain);
        Press("LearnDrop");
        // The state only passes this step when the strawberry has fallen, so the wheel must have
        // turned back by itself.
        Until(() => lessons.State > DropAgain, 10, "the strawberry");
    }

    [Fact]
    public void The_beetles_are_quiet_after_the_lessons()
    {
        Enter();
        Press("StartButton");
        // The sound must be heard first, or its absence at the end would prove nothing.
        Until(Hum, what: "the wings");
        Game.ui!.forcedTutorial!.BtnClicked_TutorialPopup();
        Frames(2);
        Assert.False(Hum());

        // A behaviour gives no information about an event that it isn't playing, so one hit among
        // all of them is enough.
        static bool Hum() => TamselAudioManager.instance!.tamselAudioBehaviours.Values
            .Any(static heard => heard.GetInfo("event:/Kitchen/KitchenWings") is not null);
    }
}
