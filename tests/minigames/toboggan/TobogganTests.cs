namespace Tamsel.Minigames.Tests;

/// <summary>The sled run, ridden with the keys.</summary>
public class TobogganTests : WorldTest
{
    private static TobogganGameManager Game => TobogganGameManager.instance!;

    private static Transform Sled => Game.Toboggan!.Transform;

    private void EnterRun()
    {
        Arrive();
        MinigameXtHandler.RequestJoin(LevelDefDefines.TOBOGGANRUN);
        Until(() => TobogganGameManager.State == TobogganGameManager.GameState.Running, 60);
    }

    /// <summary>Waits for the finish without a pause, because nobody else takes part in a ride.</summary>
    private static void ComeDown()
    {
        for (int left = 150; left > 0 && TobogganGameManager.State != TobogganGameManager.GameState.Finished; left--)
            Run(1);
        Assert.Equal(TobogganGameManager.GameState.Finished, TobogganGameManager.State);
    }

    /// <summary>
    /// Rides to the finish as players do: from one snowbold to the next, a little late, and against what the sled is about to do.
    /// </summary>
    /// <param name="frame">The length of the frames in seconds.</param>
    private static void Ride(float frame)
    {
        const float lateness = 0.2f, foresight = 0.3f;
        var bolds = Objects.All<TobogganSnowbold>().Select(static one => one.Transform.Position).OrderBy(static place => place.Z).ToList();
        var seen = new Queue<float>();
        float last = 0;
        for (float left = 150; left > 0 && TobogganGameManager.State != TobogganGameManager.GameState.Finished; left -= frame)
        {
            var ahead = bolds.Find(place => place.Z > Sled.Position.Z + 4);
            var goal = ahead.Z > 0 && ahead.Z < Sled.Position.Z + 45 ? ahead : Sled.Position + Vector3.UnitZ * 10;
            seen.Enqueue(Maths.SignedAngle(Sled.Forward with { Y = 0 }, (goal - Sled.Position) with { Y = 0 }, Vector3.UnitY));
            float wrong = seen.Count > lateness / frame ? seen.Dequeue() : 0;
            Steer(wrong + foresight * Math.Clamp((wrong - last) / frame, -80, 80));
            last = wrong;
            Frame(frame);
        }
        Steer(0);
    }

    /// <param name="wrong">The angle between the sled and its goal, in degrees.</param>
    private static void Steer(float wrong)
    {
        foreach (var (key, held) in new[] { (Key.A, wrong < -3), (Key.D, wrong > 3) })
        {
            if (held && !Keyboard.IsHeld(key))
                Hand.Hold(key);
            else if (!held && Keyboard.IsHeld(key))
                Hand.LetGo(key);
        }
    }

    /// <summary>Reports a win to the server, and returns the likes that it pays.</summary>
    private int Report(float seconds, int hits)
    {
        int? likes = null;
        void Hear(MinigamePrizeGiven prize) => likes = prize.ItemCount;
        CoreMessageManager.AddListener<MinigamePrizeGiven>(Hear);
        MinigameXtHandler.RequestMinigameProgress(LevelDefDefines.TOBOGGANRUN, 3, (int)(seconds * 1000), hits);
        Until(() => likes is not null);
        CoreMessageManager.RemoveListener<MinigamePrizeGiven>(Hear);
        return likes!.Value;
    }

    [Fact]
    public void The_server_believes_only_possible_runs()
    {
        EnterRun();
        var best = Game.bestTime;
        // Too soon, without a start, and with too few hits.
        Assert.Equal(MinigamePrizeMessage.NotCounted, Report(50, 14));
        Assert.Equal(MinigamePrizeMessage.NotCounted, Report(50, 14));
        MinigameXtHandler.RequestMinigameStart(LevelDefDefines.TOBOGGANRUN);
        Run(60);
        Assert.Equal(MinigamePrizeMessage.NotCounted, Report(60, 9));
        Assert.Equal(0, best.Value);

        MinigameXtHandler.RequestMinigameStart(LevelDefDefines.TOBOGGANRUN);
        Run(62);
        Assert.Equal(MinigamePrizeMessage.NotCounted, Report(30, 10));

        MinigameXtHandler.RequestMinigameStart(LevelDefDefines.TOBOGGANRUN);
        Run(62);
        Assert.Equal(13, Report(60, 10));
        Assert.Equal(60_000, best.Value);

        // Whoever has won without a connection may already have left the run.
        MinigameXtHandler.RequestMinigameStart(LevelDefDefines.TOBOGGANRUN);
        Run(62);
        RoomXtHandler.RequestJoinPreviousRoom();
        UntilIn(Island);
        Assert.Equal(13, Report(60, 10));
    }

    [Fact]
    public void A_bad_driver_comes_down_too_and_can_ride_again()
    {
        EnterRun();
        Game.requiredKobolds = 15; // there are fourteen, so nobody wins
        Hand.Hold(Key.A);
        ComeDown();
        Hand.LetGo(Key.A);
        Press("AgainButton");
        Until(() => TobogganGameManager.State == TobogganGameManager.GameState.Running);
        Run(1);
        Assert.Equal(0, Game.koboldsDestroyed);
        Assert.InRange(Game.Seconds, 0.5f, 2);
        Assert.All(Objects.All<TobogganSnowbold>(), static one => Assert.True(one.SceneObject.Find("Body")!.Active));
        // The sled waits until the player has answered whether to leave.
        Press("CloseGameButton");
        Until(static () => Clock.TimeScale == 0);
        float seconds = Game.Seconds;
        Press("NoButton");
        Assert.InRange(Game.Seconds - seconds, 0, 0.2f);
        Run(1);
        Assert.True(Game.Seconds > seconds + 0.5f);
        Press("CloseGameButton");
        // Keys answer, too, although the game's time stands still.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
        Run(1);
        foreach (var key in new[] { Key.RightArrow, Key.Enter })
        {
            Hand.Hold(key);
            Hand.LetGo(key);
            Run(0.1f);
        }
        UntilIn(Island);
        Assert.Equal(1, Clock.TimeScale);
        Assert.False(HideHUDCommand.Hidden);
    }

    [Fact]
    public void The_sled_waits_until_a_prize_is_read()
    {
        EnterRun();
        Until(IsHeard, what: "the wind");
        UI_Window_ItemPopup.OpenWindow("", "OK", BaseDef.GetDef(CraftableItemDefDefines.CLASS00_REDFOX));
        Until(static () => CoreWindowManager.IsPopupInFront && Clock.TimeScale == 0);
        float seconds = Game.Seconds;
        Run(2);
        Assert.Equal(seconds, Game.Seconds);
        Assert.False(IsHeard(), "The sled stands still, but is heard.");
        Press("ButtonA");
        Until(() => Game.Seconds > seconds + 1 && IsHeard());

        static bool IsHeard() =>
            Objects.First<TobogganSounds>()!.Get<TamselAudioBehaviour>()?.GetInfo("event:/Toboggan/TobogganWind") is not null;
    }

    [Fact]
    public void A_sled_without_a_driver_comes_down_too()
    {
        EnterRun();
        // How many snowbolds it hits is left to chance: mostly four or five, now and then nine.
        ComeDown();
    }

    [Theory]
    [InlineData(1 / 144f)]
    [InlineData(0.1f)]
    public void Whoever_steers_wins_with_short_and_long_frames(float frame)
    {
        EnterRun();
        // The sled may get stuck once, or miss a snowbold too many.
        for (int tries = 3; ; tries--)
        {
            Ride(frame);
            Assert.Equal(TobogganGameManager.GameState.Finished, TobogganGameManager.State);
            if (tries == 1 || Game.Seconds < 75 && Game.koboldsDestroyed >= Game.requiredKobolds)
                break;
            Press("AgainButton");
            Until(static () => TobogganGameManager.State == TobogganGameManager.GameState.Running);
        }
        Assert.InRange(Game.Seconds, 50, 75);
        Assert.InRange(Game.koboldsDestroyed, Game.requiredKobolds, 14);
    }

    /// <summary>Also if the connection is lost once more just before the finish, so that the server hears of the win later.</summary>
    [Fact]
    public void The_ride_goes_on_without_a_connection_and_is_paid_after_the_return()
    {
        EnterRun();
        var game = Game;
        Run(5);
        ContinueServer();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        int? likes = null;
        CoreMessageManager.AddListener<MinigamePrizeGiven>(prize => likes = prize.ItemCount);
        game.koboldsDestroyed = game.requiredKobolds;
        // The run is not straight, so this is just before the finish.
        for (int left = 1500; left > 0 && Sled.Position.Z < 960; left--)
            Run(0.1f);
        Server.Dispose();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the second loss");
        ComeDown();
        ContinueServer();
        Until(() => likes is not null, 60, "the prize");
        Assert.InRange(likes!.Value, 9, 18);
        Until(() => game.bestTime.Value > 0, what: "the best time");
        Assert.Same(game, TobogganGameManager.instance);
        ForgetErrors();
    }

    [Fact]
    public void Players_who_take_up_a_gamepad_on_the_sled_read_how_to_steer_with_it()
    {
        ConnectGamepad();
        EnterRun();
        var words = Objects.Find("KeysText")!.Get<Label>()!;
        Assert.Equal("A and D to steer", words.Text);
        TakeUpGamepad();
        Assert.Equal("Steer with the left stick", words.Text);
    }

    [Fact]
    public void Fingers_on_the_sled_read_nothing_of_keys()
    {
        Arrive();
        TouchTrial.IsOn = true;
        MinigameXtHandler.RequestJoin(LevelDefDefines.TOBOGGANRUN);
        Until(static () => Objects.Find("KeysText").OrNull()?.Get<Label>()!.Text.Length > 0, 60, "the help");
        Assert.Equal("Steer with the left stick", Objects.Find("KeysText")!.Get<Label>()!.Text);
        Until(static () => TamselInputTouchControllerCanvas.instance!.ControllerCanvas!.SceneObject.Active, what: "the stick");
    }
}
