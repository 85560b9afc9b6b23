/*
 * Plays the lock game with the space key and checks its result, its picks and the windows it
 * opens. PickLocks does the playing: it watches the moving ring and presses either at the right or
 * at the wrong moment until the game has a result. Some tests start the game at a sign, others
 * call QuickGamesBase.Start to set up the controller in the callback, as for a chest. All wait for
 * PLAYING before they touch a ring.
 */
using static QuickGamesBase;

namespace Tamsel.QuickGames.Tests;

/// <summary>The game in which players pick a lock. How a lock opens a chest is tested with the chests.</summary>
public class LockPickingTests : SmallGameTest
{
    /// <summary>Presses the key when the next ring lets the pick pass, or when it doesn't.</summary>
    private void PickLocks(LockPickingController game, bool isSkilled) => Until(() =>
    {
        // Without a moving ring the key is let go, so the next press is a new one. When the result
        // is there the key may still be down, which is why callers let go of it afterwards.
        var ring = game.SceneObject.GetAllInChildren<LockPickingRingController>().FirstOrDefault(static ring => ring.moving);
        if (ring.Exists() && ring.CanPickEnterRing() == isSkilled)
            Hand.Hold(Key.Space);
        else
            Hand.LetGo(Key.Space);
        return game.QuickGamesResults != EQuickGamesResults.NONE;
    }, 60);

    /// <summary>
    /// A skilled player wins with all 5 picks left, an unskilled one goes on until none is left.
    /// </summary>
    [Theory]
    [InlineData(true, EQuickGamesResults.WIN, EQuickGameRewardTier.BRONZE, 5)]
    [InlineData(false, EQuickGamesResults.LOSE, EQuickGameRewardTier.NONE, 0)]
    public void A_pick_passes_openings_and_breaks_elsewhere(bool isSkilled, EQuickGamesResults result, EQuickGameRewardTier tier, int left)
    {
        StartGame();
        var game = StartAtSign<LockPickingController>("43684");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        Assert.True(LockPickingController.IsActive);
        PickLocks(game, isSkilled);
        Hand.LetGo(Key.Space);
        Assert.Equal((result, tier, left), (game.QuickGamesResults, game.QuickGameRewardTier, game.totalPicks));
        game.SceneObject.Destroy();
        // IsActive is static and outlives a single game. The frames let the destruction take
        // effect before it is read.
        Frames(2);
        Assert.False(LockPickingController.IsActive);
    }

    [Fact]
    public void The_locks_of_the_next_chest_appear_with_their_pictures()
    {
        StartGame();
        var game = StartAtSign<LockPickingController>("43684");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        PickLocks(game, isSkilled: true);
        Hand.LetGo(Key.Space);
        Until(() =>
        {
            // Checked on every round of the wait and not just at the end, so that a lock that is
            // shown for a moment without its picture is noticed too.
            Assert.All(game.levels.SelectMany(static level => level.locks).Where(static it => it.SceneObject.Active),
                static it => Assert.True(it.Sprite.Exists()));
            return game.levels[1].lockGroup.Active;
        });
    }

    /// <summary>
    /// In some quests, players open a lock with borrowed picks. The game shows them as such, and doesn't say that the player's own are gone when
    /// those break.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_whoever_has_no_picks_left_is_told_so(bool areLent)
    {
        StartGame();
        LockPickingController? game = null;
        QuickGamesBase.Start("43684", new SceneObject("Chest"), pays: false, started =>
        {
            // Set in the callback, before PlayButton is pressed, so that the game begins with
            // these values.
            game = (LockPickingController)started;
            (game.initializeFromSettings, game.lendsPicks, game.PlayAgain) = (true, areLent, null);
        });
        Until(() => game.Exists());
        Press("PlayButton");
        Until(() => game!.QuickGamesState == EQuickGamesState.PLAYING);
        var count = game!.GetInChildren<QuickGamesHUD>()!.SceneObject.FindBelow("Value")!.Get<Label>()!;
        // The player owns no picks here, hence the "0". Lent ones are shown as what is left out of
        // 5.
        Assert.Equal(areLent ? "5 / 5" : "0", count.Text);
        // With one pick left, the first wrong press decides the game.
        game.totalPicks = 1;
        PickLocks(game, isSkilled: false);
        Hand.LetGo(Key.Space);
        bool isTold = false;
        Until(() =>
        {
            // Remembers the window once it was seen. The wait ends with it, or when DoneButton can
            // be reached without it, which is the expected way for lent picks.
            isTold |= CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists();
            return isTold || Hand.PointAt("DoneButton");
        });
        Assert.Equal(!areLent, isTold);
        // Nobody hears of the broken pick: the test has no chest.
        if (!areLent)
            ExpectErrors("Could not update pick count");
    }

    [Fact]
    public void Whoever_closes_the_game_while_the_last_ring_fades_has_won()
    {
        StartGame();
        LockPickingController? game = null;
        QuickGamesBase.Start("43684", new SceneObject("Chest"), pays: false, started =>
            ((game = (LockPickingController)started).initializeFromSettings, game.PlayAgain) = (true, null));
        Until(() => game.Exists());
        Press("PlayButton");
        Until(() => game!.QuickGamesState == EQuickGamesState.PLAYING);
        PickLocks(game!, isSkilled: true);
        Hand.LetGo(Key.Space);
        game!.Close();
        // Checked without a frame in between, so Close itself must show the results instead of
        // asking whether to leave.
        Assert.Equal((EQuickGamesState.RESULTS, EQuickGamesResults.WIN), (game.QuickGamesState, game.QuickGamesResults));
        // A question could also open late, so some time passes before it is ruled out.
        Run(3);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        // This game was started for a chest and ends with PRIZE, while a win at the sign brings
        // BRONZE.
        Assert.Equal(EQuickGameRewardTier.PRIZE, game.QuickGameRewardTier);
    }

    [Fact]
    public void A_lock_can_be_left_after_the_question_was_closed_without_an_answer()
    {
        StartGame();
        var game = StartAtSign<LockPickingController>("43684");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        var question = Question();
        // The button that pushes the pick also answers questions.
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);
        // Closes the window without an answer. The game must go on and be able to ask again, which
        // the second Question proves.
        question.BackButtonPressed();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Assert.Equal(EQuickGamesState.PLAYING, game.QuickGamesState);
        Question().BtnClicked_Response(true);
        Until(() => !game.Exists());

        // Asks to close again and again until the window is open, so Close can be called several
        // times for one question.
        UI_Window_YesNoPopup Question()
        {
            Until(() =>
            {
                game.Close();
                return CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true };
            });
            return CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!;
        }
    }

    [Fact]
    public void A_finger_on_the_close_button_breaks_no_pick()
    {
        StartGame();
        var game = StartAtSign<LockPickingController>("43684");
        Press("PlayButton");
        Until(() => game.QuickGamesState == EQuickGamesState.PLAYING);
        // Rings that still move are counted before the touch, to compare with afterwards.
        int closed = ClosedRings();
        TouchTrial.IsOn = true;
        Assert.True(Hand.PointAt("CloseGameButton"));
        Frames(2);
        Hand.Hold(MouseButton.Left);
        Run(0.3f);
        // Compared while the button is still held: the same picks mean that none broke, and the
        // same rings that none was passed.
        Assert.Equal((5, closed), (game.totalPicks, ClosedRings()));
        Hand.LetGo(MouseButton.Left);
        Frames(2);

        int ClosedRings() => game.SceneObject.GetAllInChildren<LockPickingRingController>().Count(static ring => ring.moving);
    }
}
