/*
 * Tests the rules of the code-breaking game directly, and the server's handling of it through raw
 * minigame messages. The tests of the rules call hint comparison, time bonus and scroll position
 * without a server. The others first call EnterKitchen, whose listener puts the fields of each
 * game command into _answers. Ask then clears that list, sends one message, waits for the first
 * answer and returns a copy of all that came, so it only works after EnterKitchen. Messages that
 * should get no answer go through Say instead, with a fixed wait and a look at _answers.
 */
using static CodeColor;

namespace Tamsel.Minigames.Tests;

/// <summary>The rules of the beetle kitchen, and the server's side of it.</summary>
public class CodeBreakerTests : ItemsTest
{
    private const string Kitchen = "57600";

    private readonly List<string[]> _answers = [];

    private static void Say(params string[] words) => MinigameXtHandler.SendMessage(words);

    private void EnterKitchen()
    {
        Enter();
        // The slice drops what stands before the first field, so each entry begins with the name
        // of the command, as in "hint", "1", "0".
        CoreMessageManager.AddListener<CasualGameCommand>(command => _answers.Add(command.Data.Data[XtReader.FirstField..]));
        MinigameXtHandler.RequestJoin(Kitchen);
        Run(0.2f);
    }

    /// <summary>Sends something, and returns all that the server answers to it.</summary>
    private List<string[]> Ask(params string[] words)
    {
        _answers.Clear();
        Say(words);
        Until(() => _answers.Count > 0, what: string.Join(' ', words));
        // The wait before ends with the first answer. This one collects those that follow it, such
        // as the end of the level after a hint.
        Run(0.2f);
        return [.. _answers];
    }

    /// <summary>
    /// The fields are the time, the number of colours and then each colour as a number, so three
    /// colours make six words with the command.
    /// </summary>
    private static string[] Guess(int time, params CodeColor[] colors) =>
        ["guess", $"{time}", $"{colors.Length}", .. colors.Select(static color => $"{(int)color}")];

    /// <summary>
    /// In the second row, the guess Red, Red, Blue meets the secret Red, Blue, Red. The first place
    /// fits, and the other Red and the Blue are each found elsewhere, which makes 1 and 2. In the
    /// first row, two of the three Reds get no hint, because the secret has only one.
    /// </summary>
    [Theory]
    [InlineData(new[] { Red, Red, Red }, new[] { Red, Blue, Yellow }, 1, 0)]
    [InlineData(new[] { Red, Red, Blue }, new[] { Red, Blue, Red }, 1, 2)]
    [InlineData(new[] { Blue, Yellow, Yellow, Red }, new[] { Yellow, Yellow, Blue, Green }, 1, 2)]
    [InlineData(new[] { None, Red, Yellow }, new[] { Red, Yellow, Blue }, 0, 2)]
    [InlineData(new[] { Blue, Yellow, Red }, new[] { Red, Yellow, Blue }, 1, 2)]
    public void Each_position_of_the_secret_answers_once(CodeColor[] guess, CodeColor[] secret, int correct, int misplaced)
    {
        var attempt = new CodeAttempt(new Code(guess));
        Assert.False(attempt.TutorialCompareToCode(new Code(secret)));
        Assert.Equal(Enumerable.Repeat(CodeHintType.CorrectPlace, correct).Concat(Enumerable.Repeat(CodeHintType.WrongPlace, misplaced)),
            attempt.Hint.hints);
    }

    /// <summary>
    /// Each pair is a limit in seconds and the points per second left before it. At 30 seconds, the
    /// first tier pays (60 - 30) * 10 = 300 and the second only its own part, (120 - 60) * 5 = 300,
    /// together 600. At 60 seconds, the first pays nothing and the others pay 300 + 180 = 480.
    /// </summary>
    [Theory]
    [InlineData(30, 600, 60, 10, 120, 5)]
    [InlineData(60, 480, 60, 10, 120, 5, 300, 1)]
    [InlineData(120, 0, 60, 10, 120, 5)]
    public void Seconds_are_paid_once_by_the_first_tier(int seconds, int points, params int[] tiers) =>
        Assert.Equal(points, CodeBreakerRules.TimeBonus(tiers.Chunk(2).Select(static tier => (tier[0], tier[1])), seconds));

    /// <summary>
    /// The position is 0 for the last of 12 levels and 1 where the list has only three. The
    /// comparison is to five decimals.
    /// </summary>
    [Theory]
    [InlineData(4, 20, 0.833333f)]
    [InlineData(11, 12, 0)]
    [InlineData(1, 3, 1)]
    public void The_list_of_levels_begins_where_the_player_is(int selected, int count, float position) =>
        Assert.Equal(position, CodeBreakerLevelSelect.ScrollPosition(selected, count), 5);

    [Fact]
    public void Nobody_learns_the_code_before_the_level_is_over()
    {
        EnterKitchen();
        // Recipes that are not open yet, and guesses without a recipe.
        Assert.Equal([["startLevel", "-1"]], Ask("startLevel", "5"));
        Assert.Equal([["startLevel", "-1"]], Ask(Guess(1000, Red, Yellow, Blue)));
        Assert.Equal([["startLevel", "0"]], Ask("startLevel", "0"));

        // Guesses that no honest client sends get no answer: unknown colours, two in one place, a wrong length, nothing at all.
        _answers.Clear();
        Say(Guess(1000, Pink, Yellow, Blue));
        Say(Guess(1000, Red | Yellow, Yellow, Blue));
        Say(Guess(1000, Red, Yellow, Blue, Red));
        Say(Guess(1000, None, None, None));
        // This one announces three colours but brings two, and its time is no number.
        Say("guess", "x", "3", "1", "2");
        Say("setUnlockedLevelDEBUG", "19");
        // There is no answer to wait for, so a fixed time has to pass before the list counts as
        // empty.
        Run(0.5f);
        Assert.Empty(_answers);

        // With red only, the answer never says more than a number, until red is used up and the secret can't be made any more.
        for (int i = 1; i < 9; i++)
            Assert.Equal([["hint", "1", "0"]], Ask(Guess(i * 1000, Red, None, None), i));
        // The ninth guess ends the level, so now the secret may be told. It follows the first two
        // fields of the second answer and is sorted, because its order differs from game to game.
        var end = Ask(Guess(9000, None, Red, None));
        Assert.Equal(["hint", "endLevelLose"], end.Select(static answer => answer[0]));
        Assert.Equal([(int)Red, (int)Yellow, (int)Blue], end[1][2..].Select(int.Parse).Order());
    }

    /// <summary>
    /// The number only selects this overload. It turns either allowed hint into "hint 1 0", so that
    /// the loop can expect one value wherever red is. Further answers are kept, so a level that
    /// ends too early still fails the comparison.
    /// </summary>
    private List<string[]> Ask(string[] guess, int _)
    {
        var answers = Ask(guess);
        // Red is somewhere in the secret: in this place or in another.
        Assert.Contains(string.Join(' ', answers[0]), (string[])["hint 1 0", "hint 0 1"]);
        return [["hint", "1", "0"], .. answers[1..]];
    }

    [Fact]
    public void Players_cook_the_recipes_that_they_see_while_an_author_changes_them()
    {
        EnterKitchen();
        // The longest recipe is the first one now.
        OnServer(() => Deliver(static world =>
        {
            var levels = world["codeBreakers"]![Kitchen]!["levels"]!.AsArray();
            var last = levels[^1];
            levels.Remove(last);
            levels.Insert(0, last);
        }));
        Assert.Equal([["startLevel", "0"]], Ask("startLevel", "0"));
        // The guess has three colours, as the old first recipe needs. If the server took the new
        // order, the length would be wrong, no answer would come and Ask would fail.
        Assert.Equal("hint", Ask(Guess(1000, Red, Yellow, Blue))[0][0]);
    }

    [Fact]
    public void A_solved_recipe_brings_its_prize_once()
    {
        EnterKitchen();
        int prizes = 0, likes = Me.Likes;
        CoreMessageManager.AddListener<MinigamePrizeGiven>(_ => prizes++);
        Ask("startLevel", "0");
        Run(20);
        // These are all the orders of the three colours, so one of them must be the secret, and
        // six tries are fewer than the nine that lose the level.
        CodeColor[][] codes = [[Red, Yellow, Blue], [Red, Blue, Yellow], [Yellow, Red, Blue], [Yellow, Blue, Red],
            [Blue, Red, Yellow], [Blue, Yellow, Red]];
        int time = 10_000;
        string[] guess = [];
        List<string[]> answers = [];
        foreach (var code in codes)
        {
            guess = Guess(time += 1000, code);
            answers = Ask(guess);
            // A wrong guess brings only a hint. A second answer means that the level has ended.
            if (answers.Count > 1)
                break;
        }
        Assert.Equal("endLevelWin", answers[1][0]);
        int score = answers[1][1..].Sum(int.Parse);
        var scores = new CachedUserVar("57603");
        // Only one recipe is solved, so its own score and the total are the same number.
        Until(() => scores[0] == score && scores[CodeBreakerRules.PlaceOfTotal] == score && new CachedUserVar("57602").Value == 1);
        Assert.True(Me.Likes > likes);
        (likes, int before) = (Me.Likes, prizes);

        // A client that has lost the answer asks again and hears the same, also about the prize. Nothing is given twice.
        Assert.Equal(answers, Ask(guess));
        Say(Guess(time + 1000, codes[0]));
        Run(0.5f);
        // The repeated answer announces the prizes again, which doubles the messages, while the
        // likes stay as they were. The later guess with another time adds nothing.
        Assert.Equal((likes, 2 * before), (Me.Likes, prizes));
        Assert.Equal([["startLevel", "1"]], Ask("startLevel", "1"));
        // Only the server writes the records.
        scores[0] = 99999;
        Run(0.5f);
        Assert.Equal(score, scores[0]);
    }

    [Fact]
    public void Three_stars_never_bring_less_than_two()
    {
        Enter();
        var facts = Part<WorldFacts>();
        // A reward holds indexes into the prizes of the kitchen. The first entry of such a prize
        // names the loot whose likes are added up, with zero if it has none.
        Assert.All(facts.CodeBreakers[Kitchen].LevelRewards!, rewards =>
            Assert.True(LikesFor(rewards.ThreeStarReplayRewardIndex) >= LikesFor(rewards.TwoStarRewardIndex)));

        int LikesFor(int prize) => facts.Loot[facts.GamePrizes[Kitchen][prize][0]].Choices
            .Where(static choice => choice.ItemDefID == Goods.Likes).Sum(static choice => choice.MinCount);
    }
}
