/*
 * Plays the dice, the wheel and the falling balls at their tables, and checks that each round
 * comes to its end in time. SitDown loads a scene and readies the table, Begin chooses a wager and
 * starts, Simulate steps the game until a condition holds, and Again readies the table for the
 * next round. The ROUNDS environment variable sets how many rounds are played, and the printed
 * lines show how the pieces behave over many of them.
 */
using World_Challenge.Parlor_Game;
using World_Challenge.Parlor_Game.BallFall;
using World_Challenge.Parlor_Game.CeeLo;
using World_Challenge.Parlor_Game.DiceTest;
using World_Challenge.Parlor_Game.Roulette;
using World_Challenge.Parlor_Game.Shell_Game;
using World_Challenge.Parlor_Table;
using static World_Challenge.WorldChallenge;

namespace Tamsel.Minigames.Tests;

/// <summary>The games under the awnings of Market Port.</summary>
public class TableGameTests : GameTest
{
    /// <summary>
    /// One round when the variable is not set. Text that is not a whole number makes the test
    /// throw.
    /// </summary>
    private static int Rounds => int.Parse(Environment.GetEnvironmentVariable("ROUNDS") ?? "1");

    /// <summary>Sits down at a table of the port.</summary>
    private ParlorTable SitDown(string name, int game = 0, string scene = "port")
    {
        StartGame();
        Scenes.Load(scene);
        Until(() => Objects.Find(name).Exists());
        var table = Objects.Find(name)!.Get<ParlorTable>()!;
        (table.talk, table.gameIndex) = (null, game);
        // The table must have started before its game is initialized.
        Until(() => table.managedStarted);
        table.InitializeGame();
        table.OptionSelected(1);
        return table;
    }

    private static void Begin(ParlorTable table, int wager)
    {
        // OptionSelected takes the answer to whatever the table asks at the moment: 1 in SitDown,
        // the wager here, 0 in Again. The order of the calls therefore gives the number its
        // meaning.
        table.OptionSelected(wager);
        table.StartGame();
    }

    private static void Again(ParlorTable table)
    {
        table.ResetGame();
        table.OptionSelected(0);
    }

    private static bool IsOver(ParlorTable table) => table.challengeState is EChallengeState.WIN or EChallengeState.LOSE;

    /// <summary>
    /// Counts game time and not real time: a limit of 5 allows about 250 frames. The condition is
    /// called once before each frame, so callers may also use it to count time or to act, as the
    /// dice and the balls do.
    /// </summary>
    private static void Simulate(Func<bool> until, float most, string what)
    {
        for (float left = most; !until(); left -= 0.02f)
        {
            Assert.True(left > 0, what);
            GameLoop.Frame(0.02f);
        }
    }

    [Fact]
    public void Dice_come_to_rest_on_the_table()
    {
        var table = SitDown("DiceTray", scene: "DiceTray");
        // Seven slots let a face from 1 to 6 be its own index. Slot 0 collects dice without a
        // value and must stay empty.
        var seen = new int[7];
        int slow = 0, far = 0;
        for (int i = 0; i < Rounds * 5; i++)
        {
            Begin(table, 0);
            var game = (DiceTest)table._parlorGame!;
            float time = 0;
            Simulate(() => { time += 0.02f; return IsOver(table); }, 12, "the dice");
            // Slow throws are only reported; a throw fails the test when it takes more than 12
            // seconds.
            slow += time > 5.2f ? 1 : 0;
            foreach (int value in game.countedDice)
                seen[value]++;
            foreach (var die in game.dice)
            {
                // In the space of the game, so that the limits below hold wherever the table
                // stands.
                var at = game.Transform.ToLocal(die.Transform.Position);
                if (i < 8)
                    Console.WriteLine($"die {at.X:0.00} {at.Y:0.000} {at.Z:0.00} v {die.Get<RigidBody>()!.Velocity.Length():0.00}");
                // The whole chain of conditions decides between 1 and 0. A die at X 0.7 is far,
                // and so is one at height 0.01, while one at 0.2, 0.1, 0.2 is not.
                far += MathF.Abs(at.X) > 0.6f || MathF.Abs(at.Z) > 0.5f || at.Y is < 0.03f or > 0.2f ? 1 : 0;
            }
            Again(table);
        }
        Log.Info($"dice {string.Join(' ', seen)} slow {slow} far {far}");
        Console.WriteLine($"dice {string.Join(' ', seen)} slow {slow} far {far}");
        Assert.Equal((0, 0), (seen[0], far));
    }

    [Fact]
    public void The_ball_of_the_wheel_ends_in_a_pocket()
    {
        var table = SitDown("WheelTable");
        int wins = 0;
        for (int i = 0; i < Rounds; i++)
        {
            // Rounds take wagers 0 and 1 in turn, so a single round plays only wager 0.
            Begin(table, i % 2);
            var game = (RouletteController)table._parlorGame!;
            Simulate(() => IsOver(table), 30, "the ball");
            wins += table.challengeState == EChallengeState.WIN ? 1 : 0;
            var ball = game.SceneObject.FindBelow("Ball")!;
            var at = game.Transform.ToLocal(game.GetInChildren<RouletteBallController>()!.Transform.Position);
            if (i < 12)
                Console.WriteLine($"ball {at.X:0.00} {at.Y:0.000} {at.Z:0.00} r {new Vector2(at.X, at.Z).Length():0.00} color {game.enteredColorId}");
            Again(table);
        }
        Console.WriteLine($"wheel wins {wins} of {Rounds}");
    }

    [Fact]
    public void All_balls_fall_into_the_bins()
    {
        var table = SitDown("BallTable");
        for (int i = 0; i < Rounds; i++)
        {
            Begin(table, 0);
            var game = (BallFallController)table._parlorGame!;
            // Balls are dropped only after the game says that it is playing.
            Simulate(() => game.gamesState == ParlorGame.EGamesState.PLAYING, 5, "the start");
            float time = 0;
            Simulate(() =>
            {
                time += 0.02f;
                // Drops one ball about every 0.2 seconds until all are used.
                if (time > 0.2f && game.ballsUsed < game.numBalls)
                {
                    time = 0;
                    game.DropBall();
                }
                // Waits for the balls that were counted, not those that were dropped, so a ball
                // that gets stuck runs into the limit of 60 seconds.
                return game.ballsCounted == game.numBalls;
            }, 60, "the balls");
            if (i < 12)
                Console.WriteLine($"balls {game.yellowCount.Text} {game.redCount.Text} {game.greenCount.Text} {game.blueCount.Text}");
            Simulate(() => IsOver(table), 5, "the end");
            Again(table);
        }
    }
}
