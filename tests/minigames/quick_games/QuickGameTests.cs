/*
 * Checks what all quick games share, such as opening, closing, results, buttons, captions and the
 * pointer, and how some of them play. Most tests open a game by its sign or name, or add a bare
 * controller to an object, then send input and wait until QuickGamesState goes from INTRO to
 * PLAYING to RESULTS. StartCourse and StartBells return a game that is already being played. Input
 * is only noticed when frames run, so steps and waits stand between sending it and looking at the
 * effect. Several tests also wait until the game's object is gone, which happens some time after
 * the result is set.
 */
using static QuickGamesBase;

namespace Tamsel.QuickGames.Tests;

/// <summary>The frame of the quick games, and a game in it.</summary>
public class QuickGameTests : SmallGameTest
{
    /// <summary>
    /// A game without rules or an end. It counts its updates, and those in which WasTapped was
    /// true, so that a test can compare both with the time and the presses it sent.
    /// </summary>
    private sealed class Steps : QuickGamesBase
    {
        [Runtime] public int Count, Taps;

        protected override void QuickGameUpdate() => (Count, Taps) = (Count + 1, Taps + (WasTapped ? 1 : 0));
    }

    /// <summary>
    /// Listens in the mixer without changing the samples, and keeps the highest level heard so far.
    /// </summary>
    private sealed class Ear : IMixEffect
    {
        /// <summary>
        /// Volatile, so that the waiting test sees new values whichever thread the mixer runs on.
        /// </summary>
        public volatile float Loudest;

        public void Process(Span<float> samples, int channels)
        {
            foreach (float sample in samples)
                Loudest = Math.Max(Loudest, Math.Abs(sample));
        }
    }

    /// <summary>
    /// Returns once the ball is on its way. From then on it needs jumps: without any input, the
    /// game ends in a loss.
    /// </summary>
    private JumpGaps StartCourse()
    {
        StartGame();
        var game = StartAtSign<JumpGaps>("43680");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        return game;
    }

    /// <summary>True if the ball comes to a gap next.</summary>
    private static bool IsBeforeGap(JumpGaps game)
    {
        // Looks at one point ahead of the ball and just under it. With its center at x = 100 and
        // its lowest edge at y = 50, that is (130, 40). No collider there means a gap. One place
        // in the array is enough, as only zero or not zero matters.
        var ball = game.SceneObject.FindBelow("Ball")!.Get<SphereCollider>()!.Bounds;
        return Physics.At(new Vector2(ball.Center.X + 30, ball.Min.Y - 10), new Collider[1]) == 0;
    }

    [Fact]
    public void Whoever_jumps_over_every_gap_wins()
    {
        var game = StartCourse();
        // Without a level, names are hidden anyway.
        int hidingNames = HideNamebarsCommand.HideCount;
        Assert.Equal(1, HideHUDCommand.HideCount);
        Until(() =>
        {
            // The key is let go over each plank, so that every gap gets a new press.
            if (IsBeforeGap(game))
                Hand.Hold(Key.Space);
            else
                Hand.LetGo(Key.Space);
            return game.QuickGamesState == EQuickGamesState.RESULTS;
        }, 60);
        Assert.Equal(EQuickGamesResults.WIN, game.QuickGamesResults);
        // The text has the form "7 / 7". A win needs the same number on both sides.
        string[] planks = game.SceneObject.FindBelow("Score")!.Find("Value")!.Get<Label>()!.Text.Split(" / ");
        Assert.Equal(planks[1], planks[0]);
        Press("DoneButton");
        Until(() => !game.Exists());
        Frames();
        Assert.Equal((0, hidingNames - 1), (HideHUDCommand.HideCount, HideNamebarsCommand.HideCount));
    }

    [Fact]
    public void Whoever_falls_loses_once_and_may_try_again()
    {
        var game = StartCourse();
        int repeated = 0;
        game.PlayAgain = () => repeated++;
        Until(() => game.QuickGamesState == EQuickGamesState.RESULTS);
        Assert.Equal(EQuickGamesResults.LOSE, game.QuickGamesResults);
        // Ends the game twice more by hand. Neither call may start a repetition or spoil the
        // button, so the count is 1 after the press.
        game.QuickGameResults();
        game.Close();
        Press("AgainButton");
        Until(() => !game.Exists());
        Assert.Equal(1, repeated);
    }

    [Fact]
    public void A_game_closed_before_it_begins_does_not_begin()
    {
        StartGame();
        var game = StartAtSign<JumpGaps>("43680");
        Until(() => game.QuickGamesState == EQuickGamesState.INTRO);
        // Closing during the intro goes straight to a lost result without passing through PLAYING.
        Press("CloseGameButton");
        Frames(2);
        Assert.Equal((EQuickGamesState.RESULTS, EQuickGamesResults.LOSE), (game.QuickGamesState, game.QuickGamesResults));
        Until(() => !game.Exists());
    }

    [Fact]
    public void A_game_without_play_lasts_until_it_is_closed()
    {
        StartGame();
        // Nothing but the controller is there, not even a play button, and still the game gets to
        // PLAYING by itself and stays there.
        var game = new SceneObject("Game").Add<BasicQGEController>();
        Frames(120);
        Assert.Equal((EQuickGamesState.PLAYING, EQuickGamesResults.NONE), (game.QuickGamesState, game.QuickGamesResults));
        game.Close();
        // Closing sets the result at once, but the object stays for a while. It must still exist
        // after 60 frames, then go by itself and clear the shared instance.
        Frames(60);
        Assert.True(game.Exists());
        Assert.Equal(EQuickGamesResults.LOSE, game.QuickGamesResults);
        Until(() => !game.Exists());
        Assert.Null(QuickGamesBase.instance);
    }

    [Theory]
    [InlineData(1 / 30f)]
    [InlineData(1 / 144f)]
    public void Games_take_60_steps_a_second_and_miss_no_press(float frame)
    {
        StartGame();
        var game = new SceneObject("Steps").Add<Steps>();
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        // Steps were already counted while the test waited for PLAYING. Taps need no reset, as
        // nothing has been pressed yet.
        game.Count = 0;
        for (int i = 0; i < 6; i++)
        {
            // The key is down for a single frame. At 144 frames a second that is shorter than a
            // step of 1/60 second, so a press can begin and end between two steps and must be
            // counted all the same.
            Hand.Hold(Key.Space);
            Frame(frame);
            Hand.LetGo(Key.Space);
            // Fills each round up to half a second: 14 more frames at 1/30, or 71 more at 1/144.
            for (int more = (int)MathF.Round(0.5f / frame) - 1; more > 0; more--)
                Frame(frame);
        }
        // Six rounds of half a second are 3 seconds, so 180 steps, with 10 allowed either way.
        Assert.InRange(game.Count, 170, 190);
        Assert.Equal(6, game.Taps);
    }

    [Fact]
    public void Snails_wait_for_the_signal_and_take_a_step_when_two_keys_are_pressed_in_turn()
    {
        StartGame();
        var race = StartAtSign<RaceController>("43681");
        Press("PlayButton");
        float start = Place("Player");
        // These presses come before the signal, so neither the player nor the others may have
        // moved.
        Type(Key.A, Key.D);
        Assert.Equal((start, start), (Place("Player"), Place("Quick")));
        Until(() => race.QuickGamesState == EQuickGamesState.PLAYING);
        Frames(2);
        // Five presses, but only three changes of key, because the second A repeats the first.
        // Together they bring 30 units.
        Type(Key.A, Key.A, Key.D, Key.A, Key.D);
        Assert.Equal(start + 30, Place("Player"));
        float quick = Place("Quick"), slow = Place("Slow");
        for (int i = 0; i < 60; i++)
            Frame(1 / 30f);
        // 120 steps of time: one step of the snail for every 8 or 10 of them.
        Assert.Equal(150, Place("Quick") - quick, 10f);
        // With 10 units a step, 120 / 8 = 15 steps make 150, and 120 / 10 = 12 steps make 120. The
        // tolerance is one step.
        Assert.Equal(120, Place("Slow") - slow, 10f);
        Assert.Equal("3 / 3", race.SceneObject.FindBelow("Value")!.Get<Label>()!.Text);
        // The player does nothing more, so the others reach the line first.
        Until(() => race.QuickGamesState == EQuickGamesState.RESULTS, 30);
        Assert.Equal(EQuickGamesResults.LOSE, race.QuickGamesResults);
    }

    /// <summary>
    /// Searches the whole scene by name, and fails if there is no such object. Local positions are
    /// compared, so moving the whole game on the screen changes nothing.
    /// </summary>
    private static float Place(string name) => Objects.Find(name)!.Transform.LocalPosition.X;

    /// <summary>
    /// Gives every key frames while it is down and again while it is up. Otherwise the game could
    /// not tell two presses of the same key apart.
    /// </summary>
    private static void Type(params ReadOnlySpan<Key> keys)
    {
        foreach (var key in keys)
        {
            Hand.Hold(key);
            Frames();
            Hand.LetGo(key);
            Frames();
        }
    }

    [Fact]
    public void Whoever_is_first_at_the_line_wins_the_race()
    {
        StartGame();
        var race = StartAtSign<RaceController>("43681");
        Press("PlayButton");
        Until(() => race.QuickGamesState == EQuickGamesState.PLAYING);
        // Type runs frames itself, so the race goes on with each turn of this loop.
        while (race.QuickGamesState == EQuickGamesState.PLAYING)
            Type(Key.A, Key.D);
        Assert.Equal(EQuickGamesResults.WIN, race.QuickGamesResults);
        Assert.NotEqual(EQuickGameRewardTier.NONE, race.QuickGameRewardTier);
    }

    private PatternRepeat StartBells()
    {
        StartGame();
        var game = StartAtSign<PatternRepeat>("43682");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        return game;
    }

    private static List<PatternRepeatObject> Bells(PatternRepeat game) => [.. game.SceneObject.GetAllInChildren<PatternRepeatObject>()];

    [Fact]
    public void Bells_that_ring_in_the_same_order_win()
    {
        var game = StartBells();
        // Bells outside the pattern have a negative index. The others are due from the highest
        // index down to the lowest, so with four of them the one with index 0 would come last.
        var pattern = Bells(game).Where(bell => bell.patternIndex >= 0).OrderByDescending(bell => bell.patternIndex).ToList();
        Assert.Equal((8, 4), (Bells(game).Count, pattern.Count));
        foreach (var bell in pattern)
        {
            // Checked before each press: three right bells are not yet a win, only the fourth ends
            // the game.
            Assert.Equal(EQuickGamesState.PLAYING, game.QuickGamesState);
            Press(bell.SceneObject.Name);
            Frames(2);
            Assert.Same(game.goodImage, bell.image.Sprite);
        }
        Assert.Equal((EQuickGamesState.RESULTS, EQuickGamesResults.WIN), (game.QuickGamesState, game.QuickGamesResults));
    }

    [Fact]
    public void The_first_wrong_bell_loses_and_the_right_one_lights_up()
    {
        var game = StartBells();
        var wrong = Bells(game).First(bell => bell.patternIndex < 0);
        Press(wrong.SceneObject.Name);
        Until(() => game.QuickGamesState == EQuickGamesState.RESULTS);
        Assert.Equal(EQuickGamesResults.LOSE, game.QuickGamesResults);
        Assert.Same(game.badImage, wrong.image.Sprite);
        // The bell with the highest index was due first, so that is the one shown to the player
        // after the mistake.
        Assert.Same(game.onImage, Bells(game).MaxBy(bell => bell.patternIndex)!.image.Sprite);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Rain_puts_out_the_cinder(bool byMouse)
    {
        StartGame();
        var game = StartAtSign<DouseCinder>("43683");
        Press("PlayButton");
        var cinder = game.obj_cinder.Get<DouseCinder.Cinder>()!;
        var cloud = game.obj_cloud.Transform;
        // The pointer must be on the cloud before the button goes down, or there would be nothing
        // to take hold of.
        Devices.Send(InputEvent.MouseTo(new Vector2(cloud.Position.X, cloud.Position.Y - 20)));
        // Quick players take hold of the cloud before the play begins.
        if (byMouse)
            Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        if (!byMouse)
        {
            // With keys, the cloud does nothing until Space is held: after 60 frames the cinder
            // has lost nothing.
            Frames(60);
            Assert.Equal(cinder.StartHps, cinder.Hps);
            Hand.Hold(Key.Space);
        }
        Until(() =>
        {
            // Positive when the cinder is to the right of the cloud. It is measured anew at every
            // look, because both can move.
            float way = game.obj_cinder.Transform.Position.X - cloud.Position.X;
            if (byMouse)
                Devices.Send(InputEvent.MouseTo(new Vector2(game.obj_cinder.Transform.Position.X, cloud.Position.Y)));
            else
                Steer(way);
            return game.QuickGamesState == EQuickGamesState.RESULTS;
        }, 60);
        // Zero lets go of both arrows: the first line of Steer releases the right one, and its
        // last branch the left one.
        Steer(0);
        Hand.LetGo(Key.Space);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Assert.Equal(EQuickGamesResults.WIN, game.QuickGamesResults);
        Assert.True(cinder.Hps <= 0);

        static void Steer(float way)
        {
            // The opposite arrow is released first, so both are never held together. Within 20
            // units neither is held, which keeps the cloud from swinging to and fro. A way of 35
            // holds right, and one of -12 holds nothing.
            Hand.LetGo(way > 0 ? Key.LeftArrow : Key.RightArrow);
            if (MathF.Abs(way) > 20)
                Hand.Hold(way > 0 ? Key.RightArrow : Key.LeftArrow);
            else
                Hand.LetGo(way > 0 ? Key.RightArrow : Key.LeftArrow);
        }
    }

    [Fact]
    public void A_graph_waits_for_its_game_and_hears_how_it_went()
    {
        StartGame();
        bool? isDone = null;
        var terrace = Assets.Load<Sprite>("quests/righttime/terrace");
        var owner = new SceneObject("Lamp").Add<GraphOwner>(owner =>
            (owner.StartsWhen, owner.Steps) = (GraphStart.Asked, new StartGameQGE { quickGameBundleId = "43682", scenery = terrace }));
        // isDone stays null while the graph is waiting, so null, true and false tell three cases
        // apart.
        owner.StartGraph(success => isDone = success);
        Until(() => QuickGamesBase.instance.Exists());
        var game = QuickGamesBase.instance!;
        // A quest has put another picture behind the game. The light that belongs to the usual picture must be gone.
        Assert.Same(terrace, game.scenery!.Sprite);
        Assert.Empty(game.scenery.SceneObject.Children);
        Assert.False(game.giveReward);
        Assert.Equal(EQuickGamesResults.NONE, owner.Board.Get<EQuickGamesResults>("gameResults"));
        // Whatever a game puts here under a name must be on the graph's board under the same name
        // once the game has ended.
        game.QuickGameCustomResults["score"] = 12;
        Frames(30);
        Assert.Null(isDone);
        game.Close();
        Until(() => isDone is not null);
        // A lost game is still a step that went well: the graph reports success, and the loss is
        // only in gameResults.
        Assert.Equal((true, EQuickGamesResults.LOSE, 12),
            (isDone, owner.Board.Get<EQuickGamesResults>("gameResults"), owner.Board.Get<int>("score")));
        Until(() => !game.Exists());
    }

    [Fact]
    public void A_graph_without_its_game_does_not_count_the_last_result_again()
    {
        StartGame();
        bool? isDone = null;
        var owner = new SceneObject("Lamp").Add<GraphOwner>(static owner =>
            (owner.StartsWhen, owner.Steps) = (GraphStart.Asked, new StartGameQGE { quickGameBundleId = "0" }));
        // Stands for the result of an earlier game. The step must set it back to NONE even though
        // no game opens, or the graph would take the old win for a new one.
        owner.Board.Set("gameResults", EQuickGamesResults.WIN);
        owner.StartGraph(success => isDone = success);
        Until(() => isDone is not null);
        Assert.Equal((true, EQuickGamesResults.NONE), (isDone, owner.Board.Get<EQuickGamesResults>("gameResults")));
        ExpectErrors("found no bundle def component");
    }

    [Fact]
    public void A_graph_that_is_started_twice_while_its_game_loads_opens_one_game()
    {
        StartGame();
        var owner = new SceneObject("Bell").Add<GraphOwner>(owner =>
            (owner.StartsWhen, owner.Steps) = (GraphStart.Asked, new StartGameQGE { quickGameBundleId = "43682" }));
        owner.StartGraph();
        // After one frame the first start is under way, but its game is not there yet. This is
        // when a second start could load another copy.
        Frames(1);
        owner.StartGraph();
        Until(() => QuickGamesBase.instance.Exists());
        // Gives a second copy time to appear before the games are counted.
        Frames(30);
        Assert.Single(Objects.All<QuickGamesBase>());
    }

    [Fact]
    public void Ingredients_are_drawn_by_their_chances()
    {
        Assert.Equal("", new QuickGameReward([]).winIngredientDefId);
        Assert.Equal("only", new QuickGameReward([new() { defId = "only" }]).winIngredientDefId);
        // Chances are weights, not percentages: 3 against 1 gives the first in 3 of 4 draws, about
        // 3000 of 4000. The usual spread is about 27, so the limits of 200 either way are
        // practically never missed by chance.
        int first = Enumerable.Range(0, 4000).Count(_ => new QuickGameReward(
            [new() { defId = "first", chanceOfIngredient = 3 }, new() { defId = "second", chanceOfIngredient = 1 }]).winIngredientDefId == "first");
        Assert.InRange(first, 2800, 3200);
    }

    [Fact]
    public void The_frame_names_what_was_won()
    {
        StartGame();
        var label = new SceneObject("Line", null, rect: true).Add<Label>();
        QuickGamesHUD.MakeResults(new QuickGameReward { embers = 12 }, label);
        Assert.Equal("Embers x 12", label.Text);
        // The id comes out as a name, so the line looks up the def instead of printing what the
        // reward holds.
        QuickGamesHUD.MakeResults(new QuickGameReward { winIngredientDefId = "42158", winIngreientAwardAmmount = 2 }, label);
        Assert.Equal("Ingredient_Berries x 2", label.Text);
    }

    [Fact]
    public void The_cursor_follows_the_mouse_within_the_play_area()
    {
        StartGame();
        var middle = Screen.Size / 2;
        MoveMouse(middle);
        var host = new SceneObject("Game");
        var canvas = new SceneObject("Elements", host, rect: true);
        canvas.Add<Canvas>();
        host.Add<Steps>(game => game.HUDElements = canvas);
        var cursor = host.Add<QuickGamesMoveCursor>(it => it.cursorObject = new SceneObject("Cursor").Transform);
        // MoveCursor is called by hand below, so the component must have started first.
        Until(() => cursor.managedStarted);
        MoveMouse(middle + new Vector2(2000, 100));
        cursor.MoveCursor();
        // The mouse is 2000 to the right, but the cursor stops 470 from the middle. The height of
        // 100 is within the area and stays as it is.
        Assert.Equal(middle + new Vector2(470, 100), cursor.CursorPosition);
        MoveMouse(middle + new Vector2(3000, 90));
        cursor.MoveCursor();
        Assert.Equal(middle + new Vector2(470, 90), cursor.CursorPosition);
        // The direction is the way of the cursor, not of the mouse. The mouse went 1000 to the
        // right, but the cursor was at the edge both times, so only the 10 downwards are left.
        Assert.Equal(new Vector2(0, -10), cursor.moveDir);

        static void MoveMouse(Vector2 to)
        {
            Devices.Send(InputEvent.MouseTo(to));
            Frames();
        }
    }

    [Fact]
    public void Small_games_are_heard_wherever_the_player_is()
    {
        var game = Start<MazeController>("Maze");
        // Puts the listener 50 units away from the origin, as if the player stood somewhere else
        // in the world.
        var manager = TamselAudioManager.instance!;
        (manager.AudioListenerOverride = new SceneObject("Player")).Transform.Position = new Vector3(50, 0, 0);
        // Other sounds are stopped and get a moment to fade, so that the ear hears only the one
        // played below.
        manager.KillAllInstances();
        Run(0.3f);
        var ear = new Ear();
        AudioSystem.Mixer.InsertFirst(ear);
        new TamselAudioInfo("event:/World/Pick").Play(game.SceneObject);
        Until(() => ear.Loudest > 0.01f, 5, "the sound");
        // The mixer is shared, so the ear would otherwise go on listening during later tests.
        AudioSystem.Mixer.Remove(ear);
    }

    [Fact]
    public void After_a_hasty_press_of_one_button_Enter_does_not_press_the_other()
    {
        var game = StartCourse();
        int repeated = 0;
        game.PlayAgain = () => repeated++;
        Until(static () => Hand.PointAt("DoneButton"));
        // Called right before the click, so that the click on the done button counts as hasty and
        // is ignored. That the game still exists a second later proves it.
        KxButton.IgnoreHastyPresses();
        Click();
        Run(1);
        Assert.True(game.Exists());
        // A click on an empty corner, away from both buttons. Enter must then press the done
        // button: the game closes, and nothing is repeated.
        Hand.PointAt(new Vector2(4, 4));
        Click();
        Press(Key.Enter);
        Until(() => !game.Exists());
        Assert.Equal(0, repeated);

        // Runs frames before, during and after the click, so that the new pointer position and
        // both changes of the button are noticed.
        static void Click()
        {
            Frames(2);
            Hand.Hold(MouseButton.Left);
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Frames(3);
        }
    }

    [Fact]
    public void Whoever_still_taps_when_the_result_opens_sees_it()
    {
        var game = StartCourse();
        game.PlayAgain = static () => { };
        Until(() => game.SceneObject.FindBelow("AgainButton")!.Active);
        Frames(5);
        // A single attempt five frames after the button has appeared must fail. The press after it
        // gets through and closes the game.
        Assert.False(Hand.Press("AgainButton"));
        Press("AgainButton");
        Until(() => !game.Exists());
    }

    [Fact]
    public void Keys_go_on_in_a_game_after_a_message_in_front_of_it()
    {
        Start<FindMatch>("FindMatch");
        var card = Focus.Selected;
        // Without this check, the comparison at the end would also hold if nothing had been
        // selected before and after.
        Assert.NotNull(card);
        UI_Window_OkPopup.OpenWindow("", "News");
        Until(static () => CoreWindowManager.IsPopupInFront);
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !CoreWindowManager.IsPopupInFront);
        Frames(2);
        Assert.Same(card, Focus.Selected);
    }

    [Fact]
    public void The_piano_shows_no_letters_to_players_with_a_gamepad()
    {
        ConnectGamepad();
        StartGame();
        TakeUpGamepad();
        var piano = StartAtSign<PianoController>("61661");
        Assert.All(piano.GetAllInChildren<PianoKeyController>(), static key => Assert.Equal("", key.GetInChildren<Label>()!.Text));
    }

    [Fact]
    public void Players_who_take_up_a_gamepad_during_a_game_read_its_buttons()
    {
        ConnectGamepad();
        // The label is searched among inactive objects too, so it is found even while the frame
        // hides it.
        var words = StartCourse().SceneObject.FindBelow("Controls")!.GetInChildren<Label>(inactive: true)!;
        Assert.Equal("Space or click", words.Text);
        TakeUpGamepad();
        Assert.Equal("Button A", words.Text);
        // A key, and then a stick.
        Press(Key.G);
        Assert.Equal("Space or click", words.Text);
        // Moving a stick is enough to change the words back, no button is needed.
        Hand.Push(PadAxis.RightX, 1);
        Frames(2);
        Assert.Equal("Button A", words.Text);
    }

    [Fact]
    public void Space_begins_a_game_that_names_it_and_gamepads_read_how_to_move_the_pointer()
    {
        ConnectGamepad();
        StartGame();
        var gaps = StartAtSign<JumpGaps>("43680");
        // Space would be lost if it came before the button is there and keys are accepted.
        Until(() => gaps.SceneObject.FindBelow("PlayButton") is { Active: true } && KxButton.AcceptsKeys);
        Press(Key.Space);
        Until(() => gaps.QuickGamesState == EQuickGamesState.PLAYING, 1);
        // Removed at once, without results, to make room for the next game.
        gaps.SceneObject.DestroyNow();
        TakeUpGamepad();
        Assert.Equal("Right stick, RB", StartAtSign<LeadMoth>("64115").Controls);
    }

    [Fact]
    public void On_a_touch_screen_the_piano_names_no_keys()
    {
        // Set before the game opens, so that its labels are written for fingers from the start.
        TouchTrial.IsOn = true;
        var piano = Start<PianoController>("Piano");
        Assert.All(piano.GetAllInChildren<PianoKeyController>(), static key => Assert.Equal("", key.GetInChildren<Label>()!.Text));
        Assert.Equal("Hold your finger down", piano.SceneObject.FindBelow("Controls")!.GetInChildren<Label>(inactive: true)!.Text);
    }

    [Fact]
    public void Two_fingers_play_the_piano_in_turn()
    {
        var keys = Start<PianoController>("Piano").GetAllInChildren<PianoKeyController>();
        Devices.Send(InputEvent.TouchDown(0, MiddleOf(keys[0])));
        Frames(3);
        Assert.Equal((true, false), (keys[0].IsDown, keys[1].IsDown));
        // The second finger comes down while the first is still on its key. When the first is
        // lifted, only its own key may go up.
        Devices.Send(InputEvent.TouchDown(1, MiddleOf(keys[1])));
        Frames(3);
        Devices.Send(InputEvent.TouchUp(0));
        Frames(3);
        Assert.Equal((false, true), (keys[0].IsDown, keys[1].IsDown));
        Devices.Send(InputEvent.TouchUp(1));
        Frames(2);

        static Vector2 MiddleOf(PianoKeyController key)
        {
            // Touches are sent in screen points, so the middle of the key goes from its own space
            // to the world, and from there through the camera of its canvas.
            var middle = ((Rect)key.Transform).ToWorld(new Vector3(((Rect)key.Transform).Area.Center, 0));
            var point = key.SceneObject.GetInParents<Canvas>()!.Camera!.WorldToScreen(middle);
            return new Vector2(point.X, point.Y);
        }
    }

    /// <summary>For a moment, a game that was closed looks as if nothing had happened.</summary>
    [Fact]
    public void Whoever_closes_a_won_game_twice_still_sees_the_win()
    {
        var game = StartCourse();
        // The win is set by hand, which saves the test from jumping over the whole course.
        game.QuickGamesResults = EQuickGamesResults.WIN;
        Press("CloseGameButton");
        Press("CloseGameButton");
        Press("DoneButton");
        Until(() => !game.Exists());
    }

    [Fact]
    public void The_back_button_answers_a_question_before_it_closes_the_game_behind_it()
    {
        StartGame();
        // The question is opened before the game and must still be answered first: one press of
        // Escape closes it and leaves the game in its intro.
        UI_Window_YesNoPopup.OpenWindow("", "Do you come along?");
        Until(static () => CoreWindowManager.IsPopupInFront);
        var game = StartAtSign<JumpGaps>("43680");
        Until(() => game.QuickGamesState == EQuickGamesState.INTRO);
        Run(1);
        Press(Key.Escape);
        Until(static () => !CoreWindowManager.IsPopupInFront);
        Assert.Equal(EQuickGamesState.INTRO, game.QuickGamesState);
    }

    [Fact]
    public void Fingers_hear_of_no_keys_that_they_lack()
    {
        TouchTrial.IsOn = true;
        StartGame();
        var race = StartAtSign<RaceController>("43681");
        Assert.Equal("Tap left and right in turn", race.Controls);
        race.SceneObject.DestroyNow();
        // This game is made for the mouse, and can be played by keys instead.
        var night = StartAtSign<LeadMoth>("64115");
        // Waits until the frame shows its play button, so that the hint about keys is looked at
        // when it could be visible.
        Until(() => night.SceneObject.FindBelow("PlayButton") is { Active: true });
        Assert.False(night.SceneObject.FindBelow("WithoutMouse")!.Active);
    }
}
