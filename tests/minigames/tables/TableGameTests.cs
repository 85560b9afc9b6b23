/*
 * Plays the table games directly, without the keeper's talk, and checks that what a player sees
 * matches the result the table reports. SitDown loads a scene, finds a table by name and sets up
 * its game; Play then runs rounds on it frame by frame until the table's challengeState leaves
 * NO_UPDATE, and hands each ended round to a callback for checking. The games with dice or balls
 * are judged by where the pieces lie. The last two tests need no table: they check the scoring of
 * three dice and the path of a shell as plain calculations.
 */
using World_Challenge.Parlor_Game;
using World_Challenge.Parlor_Game.BallFall;
using World_Challenge.Parlor_Game.DiceTest;
using World_Challenge.Parlor_Game.Roulette;
using World_Challenge.Parlor_Game.Shell_Game;
using World_Challenge.Parlor_Table;
using static World_Challenge.Parlor_Game.CeeLo.CeeLoController;
using static World_Challenge.WorldChallenge;

namespace Tamsel.Parlor.Tests;

/// <summary>The games under the awnings of Market Port. Dice and balls really fall.</summary>
public class TableGameTests : GameTest
{
    /// <summary>
    /// Two rounds are enough to try both wagers, because Play picks option 0 in even rounds and
    /// option 1 in odd ones.
    /// </summary>
    private const int Rounds = 2;

    private ParlorTable SitDown(string name, string scene = "port")
    {
        StartGame();
        Scenes.Load(scene);
        Until(() => Objects.Find(name).Exists());
        var table = Objects.Find(name)!.Get<ParlorTable>()!;
        // Without a talk nobody asks the player anything, so the tests make each choice themselves
        // through OptionSelected.
        table.talk = null;
        // InitializeGame is called only once the table has started; the object can be found before
        // that.
        Until(() => table.managedStarted);
        table.InitializeGame();
        table.OptionSelected(1);
        return table;
    }

    /// <summary>Plays some games, one after another.</summary>
    /// <param name="step">Called each frame, for what the player does.</param>
    private static void Play(ParlorTable table, int rounds, Action? step, Action<int> decided)
    {
        for (int round = 0; round < rounds; round++)
        {
            table.OptionSelected(round % 2);
            table.StartGame();
            // The limit is in game time, not real time: 60 seconds in steps of 0.02 are about 3000
            // frames. A game that never decides fails here instead of hanging the run.
            for (float left = 60; table.challengeState == EChallengeState.NO_UPDATE; left -= 0.02f)
            {
                Assert.True(left > 0, $"Round {round} has not ended.");
                step?.Invoke();
                GameLoop.Frame(0.02f);
            }
            // The callback must come before ResetGame, because it reads the state, labels and
            // balls of the round that has just ended.
            decided(round);
            table.ResetGame();
            table.OptionSelected(0);
        }
    }

    [Fact]
    public void Dice_come_to_rest_on_the_table()
    {
        var table = SitDown("DiceTray", "DiceTray");
        var game = (DiceTest)table._parlorGame!;
        Play(table, Rounds * 4, null, _ =>
        {
            foreach (var (die, value) in game.dice.Zip(game.countedDice))
            {
                Assert.InRange(value, 1, 6);
                // Measured from the game's own origin, so the limits hold wherever the table
                // stands. A die that fell through the table or rolled off it would be too low or
                // too far out.
                var place = game.Transform.ToLocal(die.Transform.Position);
                Assert.InRange(place.Y, 0.03f, 0.2f);
                Assert.InRange(Vector2.Abs(new(place.X, place.Z)).Length(), 0, 0.75f);
            }
        });
    }

    [Fact]
    public void The_ball_of_the_wheel_ends_in_the_pocket_that_counts()
    {
        var table = SitDown("WheelTable");
        var game = (RouletteController)table._parlorGame!;
        Play(table, Rounds, null, round =>
        {
            var ball = game.GetInChildren<RouletteBallController>()!.Transform.Position;
            // The pocket is found by distance alone, without asking the game which one it counted,
            // so a wrong count cannot confirm itself.
            var nearest = game.SceneObject.GetAllInChildren<RouletteTriggerController>()
                .MinBy(pocket => Vector3.Distance(pocket.Transform.Position, ball))!;
            Assert.InRange(Vector3.Distance(nearest.Transform.Position, ball), 0, 0.16f);
            // Round 0 bets on option 0, which is colour 1, and round 1 on option 1, which is
            // colour 2. The equality works both ways: a win on another colour fails, and so does a
            // missed win.
            Assert.Equal(nearest.colorId == 1 + round % 2, table.challengeState == EChallengeState.WIN);
        });
    }

    [Fact]
    public void All_balls_fall_into_the_bins()
    {
        var table = SitDown("BallTable");
        var game = (BallFallController)table._parlorGame!;
        int frame = 0;
        Play(table, Rounds, () =>
        {
            // The frame counter moves only while the game is PLAYING, so a ball is dropped every
            // eighth such frame, or 0.16 seconds apart.
            if (game.gamesState == ParlorGame.EGamesState.PLAYING && ++frame % 8 == 0)
                game.DropBall();
        }, _ =>
        {
            // The counts come from the labels the player reads, in the order that wagerIndex
            // refers to: yellow, red, green, blue.
            int[] counts = [.. new[] { game.yellowCount, game.redCount, game.greenCount, game.blueCount }.Select(label => int.Parse(label.Text))];
            Assert.Equal(game.numBalls, counts.Sum());
            // A ball can come to rest on the wall between two bins, or between two pins. It counts all the same.
            Assert.InRange(game.balls.Count(ball => !game.IsInBin(ball.Transform.Position)), 0, 1);
            // The result is checked only if one bin leads alone. With 2, 1, 0, 0 a wager on index
            // 0 must win and one on index 1 must not; with 1, 1, 1, 0 nothing is claimed.
            if (counts.Count(count => count == counts.Max()) == 1)
                Assert.Equal(counts[table.wagerIndex] == counts.Max(), table.challengeState == EChallengeState.WIN);
        });
    }

    [Fact]
    public void Whoever_gets_up_has_lost_once_and_can_walk_again()
    {
        var table = SitDown("ShellTable");
        Assert.Equal(1, HideHUDCommand.HideCount);
        table.StartGame();
        Run(2);
        var game = (ShellGame)table._parlorGame!;
        // Too early: the shells are still on their way.
        game.ShellSelected(game.AllShells[0]);
        Assert.Equal(EChallengeState.NO_UPDATE, table.challengeState);
        // The second call must change nothing: the game is lost once, and the HUD, hidden once, is
        // back at a count of 0 in the end.
        table.Leave();
        table.Leave();
        Assert.Equal((EChallengeState.LOSE, true), (table.challengeState, table.HasLeft));
        table.EndGame();
        Run(2);
        Assert.Equal((EChallengeState.WAITING, false, 0), (table.challengeState, game.Exists(), HideHUDCommand.HideCount));
    }

    /// <summary>
    /// The number is seen from the player: 1 if the player's throw is better, -1 if the dealer's
    /// is. In the first row the pair of fives leaves 2 and the pair of threes leaves 1, so 2 wins.
    /// The text belongs to the player's throw alone, and runs are written in order, so 5 6 4 reads
    /// "4! 5! 6!".
    /// </summary>
    [Theory]
    [InlineData("5 2 5", "3 1 3", 1, "2")]
    [InlineData("3 3 3", "6 1 1", 1, "3! 3! 3!")]
    [InlineData("1 1 1", "4 3 4", 0, "1! 1! 1!")]
    [InlineData("5 6 4", "6 6 6", 1, "4! 5! 6!")]
    [InlineData("3 1 2", "1 3 5", -1, "1..2..3..")]
    [InlineData("1 3 5", "2 2 1", -1, "0!")]
    public void Scores_of_three_dice_are_compared(string player, string dealer, int better, string text)
    {
        var (mine, other) = (Throw(player), Throw(dealer));
        Assert.Equal((better, text), (CeeLoScore.CompareScores(mine, other), mine.ToString()));

        static CeeLoScore Throw(string dice)
        {
            int[] values = [.. dice.Split(' ').Select(int.Parse)];
            var side = new PlayerState(maxRolls: 0, isDealer: false);
            side.RollComplete(values[0], values[1], values[2]);
            return side.score!;
        }
    }

    /// <summary>
    /// The first number is the time left of 1. With 0.75 left, a quarter of the 150 units is done:
    /// -100 + 37.5 = -62.5. With 0.25 left it is -100 + 112.5 = 12.5. The side only turns the sign
    /// of z.
    /// </summary>
    [Theory]
    [InlineData(0.75f, 1, -62.5f, 22.961f)]
    [InlineData(0.25f, 1, 12.5f, 30)]
    [InlineData(0.25f, -1, 12.5f, -30)]
    public void Shells_swing_aside_on_their_way(float left, int side, float x, float z)
    {
        var place = ShellGame.ShufflePlace(left, 1, new Vector3(-100, 0, 0), new Vector3(50, 0, 0), 30 * side);
        Assert.Equal((x, z), (place.X, place.Z), (a, b) => Math.Abs(a.Item1 - b.Item1) + Math.Abs(a.Item2 - b.Item2) < 0.01f);
    }
}
