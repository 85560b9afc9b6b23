/*
 * Lets the scripted players of QuickGamePlayer.All play their games through the real buttons, and
 * checks the outcome, the reward and the sounds. The two theories choose a player and a frame
 * length and hand them to Play, which opens the game, steps frames until the results show,
 * compares the reward with the server's rules and closes the game. Play may be repeated up to
 * three times for one case, so it returns only after the game's object is gone. The two sound
 * tests play nothing: one waits at the intro, the other reads sound fields from the templates.
 */
using System.Reflection;
using Tamsel.Server;
using static QuickGamesBase;

namespace Tamsel.QuickGames.Tests;

/// <summary>Plays every small game like a player, once well and once badly.</summary>
public class QuickGamePlayerTests : GameTest
{
    /// <summary>
    /// Wins and frame rates aren't crossed: each player gets two rows, a win at 30 frames a second
    /// and a loss at 144.
    /// </summary>
    public static TheoryData<string, bool, float> Games()
    {
        var games = new TheoryData<string, bool, float>();
        foreach (var player in QuickGamePlayer.All)
        {
            games.Add(player.Name, true, 1 / 30f);
            games.Add(player.Name, false, 1 / 144f);
        }
        return games;
    }

    [Theory]
    [MemberData(nameof(Games))]
    public void Games_can_be_won_and_lost_at_any_frame_rate(string name, bool wins, float frame)
    {
        StartGame();
        var wanted = wins ? EQuickGamesResults.WIN : EQuickGamesResults.LOSE;
        var player = QuickGamePlayer.All.Single(player => player.Name == name);
        EQuickGamesResults result;
        // Some games depend on luck too, so a player may need up to three tries.
        int tries = 3;
        // The result is compared before tries goes down, so a good third try leaves tries at 1.
        // After three bad ones, the assertion below reports the last result.
        do
            result = Play(player, wins, frame);
        while (result != wanted && --tries > 0);
        Assert.Equal(wanted, result);
    }

    /// <summary>In these games, players who have enough for a win can go on for a better prize.</summary>
    [Theory]
    [InlineData("CatchTheFish"), InlineData("CoinCatch"), InlineData("Piano")]
    [InlineData("CatchThrownItems"), InlineData("TimedLock"), InlineData("Timing"), InlineData("WhackAMole")]
    public void Whoever_stops_after_the_goal_has_won(string name)
    {
        StartGame();
        var player = QuickGamePlayer.All.Single(player => player.Name == name);
        int tries = 3;
        // Only three plays without a win bring tries to 0. A win on the third leaves it at 1,
        // which is why the assertion can look at tries alone.
        while (Play(player, true, 1 / 30f, stopsAtGoal: true) != EQuickGamesResults.WIN && --tries > 0)
        {
        }
        Assert.True(tries > 0);
    }

    private EQuickGamesResults Play(QuickGamePlayer player, bool wins, float frame, bool stopsAtGoal = false)
    {
        QuickGamesBase? game = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            $"Minigames/{player.Name}", null, null, true, copy => game = copy.Get<QuickGamesBase>());
        // Buttons ignore clicks for a moment after the last one.
        Until(() => game.Exists() && KxButton.AcceptsClicks);
        Press("PlayButton");
        const float longest = 180;
        float left = longest;
        // This is simulated time, not time on the clock: 180 seconds are 5400 frames of 1/30. It
        // runs from the press of the play button, so whatever comes before PLAYING counts, too.
        for (; left > 0 && game!.QuickGamesState != EQuickGamesState.RESULTS; left -= frame)
        {
            if (game.QuickGamesState == EQuickGamesState.PLAYING)
            {
                // A player who can't lose by playing closes the game instead, which counts as a
                // loss. Stopping at the goal uses the same button, but must give a win.
                if (stopsAtGoal && game.HasReachedGoal)
                    Hand.Press("CloseGameButton");
                else if (wins || player.CanLose)
                    player.Play(game, wins);
                else
                    Hand.Press("CloseGameButton");
            }
            Frame(frame);
        }
        player.Hold();
        Assert.True(left > 0, "The game doesn't end.");
        var result = game!.QuickGamesResults;
        var def = BaseDef.GetDef(game.gameDefId);
        bool hasFinds = def?.GetComponent<MinigameRewardDefComponent>()?.lootLists.Count > 0;
        if (result == EQuickGamesResults.WIN && def?.GetComponent<QuickGameDefComponent>() is { } rules)
        {
            Assert.True(longest - left >= rules.shortestWin, $"The server doesn't believe a win after {longest - left} seconds.");
            Until(() => !game.Exists() || Hand.PointAt("DoneButton"));
            // Reward tiers count one higher than the places in rules.embers, so the first tier
            // reads place 0. Games without tiers use place 0 for everything, and a place that
            // doesn't exist gives the default instead of throwing.
            int tier = rules.hasTiers ? (int)game.QuickGameRewardTier - 1 : 0;
            int collected = game.GameReward.embers;
            // Runs the server's own calculation with the time played here, to see whether it would
            // cut what the game says was collected.
            int paid = new QuickGameFacts(rules.shortestWin, rules.hasTiers, rules.likes, rules.embers, rules.piece, rules.shortestCollecting)
                .Collected(collected, rules.embers.ElementAtOrDefault(tier), longest - left).Count;
            // Whoever guards the field to the end keeps all that is left.
            Assert.Equal(game is ScareTheCrows field ? field.allCrops.Count : collected, collected);
            // Moles are points.
            Assert.True(paid == collected || game is WhackAMole, $"The server pays only {paid} of {collected} things after {longest - left} s.");
        }
        // The bits are gathered at every look, before the button is pressed, because the game
        // can't be asked any more once it is gone.
        int finds = 0;
        // A player who has closed the game is not asked anything.
        Until(() =>
        {
            finds |= game.Exists() ? game.Finds | game.GameReward.embers : 0;
            return !game.Exists() || Hand.Press("DoneButton");
        });
        // Players can win at the door without opening the lock with the star.
        Assert.True(finds != 0 || !hasFinds || game is TimedLock || result != EQuickGamesResults.WIN,
            "The server will give nothing of what can be found here.");
        // The next try must not meet the old game.
        Until(() => !game.Exists());
        return result;
    }

    [Fact]
    public void Sounds_are_there_before_the_player_begins()
    {
        StartGame();
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>("Minigames/PongPong", null, null, true, static _ => { });
        Until(static () => TamselAudioManager.instance!.BankIsLoadedForEvent("event:/Parlor/ParlorCloth") == SoundBankState.Loaded);
        Assert.Equal(EQuickGamesState.INTRO, QuickGamesBase.instance!.QuickGamesState);
    }

    [Fact]
    public void Sounds_of_single_moments_end_by_themselves()
    {
        StartGame();
        var holder = new SceneObject("Holder");
        foreach (var player in QuickGamePlayer.All)
        {
            QuickGamesBase? game = null;
            holder.LoadBundledAsset<SceneObject>($"Minigames/{player.Name}", template => game = template.Get<QuickGamesBase>());
            Until(() => game.Exists());
            // Takes only private and protected fields that the game's own class declares.
            // Inherited and public ones are left out, and OfType drops empty fields as well as
            // other types.
            var fields = game!.GetType().GetFields(BindingFlags.Instance | BindingFlags.NonPublic | BindingFlags.DeclaredOnly);
            foreach (var sound in fields.Select(field => field.GetValue(game)).OfType<TamselAudioInfo>().Where(static it => it.eventRef.Length > 0))
            {
                sound.Load(holder);
                // The event is looked up only after its bank has loaded, since the next line
                // relies on finding it.
                Until(() => TamselAudioManager.instance!.BankIsLoadedForEvent(sound.eventRef) == SoundBankState.Loaded);
                Assert.True(AudioSystem.FindEvent(sound.eventRef)!.IsOneShot, $"{player.Name} repeats {sound.eventRef} without end.");
            }
        }
    }
}
