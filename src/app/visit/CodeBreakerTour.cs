/*
 * Plays a code-guessing game: coloured ingredients are dropped on beetles and mixed, and the hints
 * that come back narrow down the next guess. Steps enters the kitchen, takes or skips the lessons,
 * wins the first recipe with Solve and, when alone, fails the next with Lose. A drop is made by
 * Turn, then AtBottom, then a press, because the wheel needs time to bring a colour down.
 * ClickAway closes dialogs inside the waits, so these waits also act.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>
/// Enters the beetle kitchen and solves the first recipe by thinking. Alone, it also takes the lessons and loses a recipe on purpose.
/// </summary>
internal sealed class CodeBreakerTour : Tour
{
    private static readonly Vector3 _door = new(26.6f, 0, 9.8f);

    internal override int Order => 116;

    private static CodeBreakerGame Game => CodeBreakerGame.instance!;

    private static BeetleController Row => Game.beetleController!;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("kitchen", static () => Hand.PointAt("StartButton"), new(19.5f, 0, 0.5f), _door))
            yield return step;
        yield return Step.Press("StartButton");
        // Either way ends where CookButton can be reached, which is what the next step waits for.
        foreach (var step in IsAlone ? Learn() : SkipLessons())
            yield return step;
        yield return new("the recipes", static () => Hand.PointAt("CookButton"));
        yield return Step.Frames(60);
        yield return Step.Picture("kitchenLevels");
        yield return Step.Press("CookButton");
        foreach (var step in Solve())
            yield return step;
        yield return new("Clove's praise", static () => !Game.ui!.dialogPopup!.hiding);
        yield return Step.Frames(45);
        yield return Step.Picture("kitchenWon");
        yield return Step.Do("a click", Click);
        yield return new("the result", static () => Hand.PointAt("NextButton"));
        yield return Step.Frames(200);
        yield return Step.Picture("kitchenResult");
        foreach (var step in IsAlone ? Lose() : [])
            yield return step;
        // Lose ends on the failed recipe's result, the short tour on the won one's, and each has
        // its own button back to the levels.
        yield return Step.Press(IsAlone ? "FailureLevels" : "SuccessLevels");
        yield return Step.Frames(30);
        yield return Step.Press("Outside");
        yield return Step.Press("YesButton");
        foreach (var step in GameLegs.ComeBack("kitchen"))
            yield return step;
    }

    private static IEnumerable<Step> SkipLessons()
    {
        yield return Step.Frames(100);
        yield return Step.Picture("kitchenLesson");
        yield return Step.Press("LearnSkip");
        yield return Step.Frames(20);
        yield return Step.Picture("kitchenRules");
        yield return Step.Press("HowToDone");
    }

    /// <summary>
    /// Follows the tutorial's state number: drops lead to 4, 6 and 8, the mix to 9, a click to 10.
    /// The second round goes through 12, 14 and 16 to 17, and the last three states take a click
    /// each.
    /// </summary>
    private static IEnumerable<Step> Learn()
    {
        yield return Lesson(1);
        yield return Step.Frames(30);
        yield return Step.Picture("kitchenLesson1");
        yield return Step.Do("a click", Click);
        (CodeColor Color, int Next)[] first = [(CodeColor.Blue, 4), (CodeColor.Yellow, 6), (CodeColor.Red, 8)];
        (CodeColor Color, int Next)[] second = [(CodeColor.Red, 12), (CodeColor.Yellow, 14), (CodeColor.Blue, 16)];
        foreach (var step in LearnToMix(first, 8))
            yield return step;
        yield return Step.Frames(90);
        yield return Step.Picture("kitchenLesson9");
        yield return Step.Do("a click", Click);
        yield return Lesson(10);
        yield return Step.Frames(20);
        yield return Step.Do("a click", Click);
        foreach (var step in LearnToMix(second, 16))
            yield return step;
        for (int state = 17; state <= 19; state++)
        {
            yield return Lesson(state);
            yield return Step.Frames(45);
            yield return Step.Do("a click", Click);
        }
    }

    /// <summary>
    /// Next is the state that a drop leads to, so the picture before it is numbered one lower: 3, 5
    /// and 7 in the first round. Last is the state after the final drop, and mixing leads to the
    /// one after that.
    /// </summary>
    private static IEnumerable<Step> LearnToMix((CodeColor Color, int Next)[] drops, int last)
    {
        foreach (var (color, next) in drops)
        {
            yield return Step.Frames(30);
            // The drop that leads to 12 is red, the colour the first round ended with. No step in
            // between turns the wheel, so it is dropped without a turn.
            if (next != 12)
            {
                yield return Turn(color);
                yield return AtBottom(color);
            }
            yield return Step.Picture($"kitchenLesson{next - 1}");
            yield return Step.Press("LearnDrop");
            yield return Lesson(next);
        }
        yield return new($"the beetles with their load", static () => Row.Beetles.All(static beetle => beetle.Color != CodeColor.None));
        yield return Step.Frames(45);
        yield return Step.Press("LearnMix");
        yield return Lesson(last + 1);
    }

    /// <summary>
    /// Waits for exactly this number, so the step before it mustn't push the tutorial past it.
    /// </summary>
    private static Step Lesson(int state) => new($"lesson {state}", () => Game.ui!.forcedTutorial!.State == state);

    /// <summary>Tries codes that fit all answers so far, until one is right.</summary>
    private static IEnumerable<Step> Solve()
    {
        var answers = new List<CodeAttempt>();
        yield return Playing();
        // Kept in a variable so that the same delegate can be removed once the recipe is solved.
        // It adds each attempt's answer to the list that the loop and NextGuess read.
        var listener = new Action<CodeAttemptMessage>(message => answers.Add(message.Attempt));
        CoreMessageManager.AddListener(listener);
        while (!answers.Exists(static answer => answer.AllHintsCorrect))
        {
            yield return Playing();
            yield return Step.Frames(10);
            yield return Step.Picture($"kitchenCook{answers.Count}");
            // Counted before mixing. The wait below needs one more answer than this, or the next
            // guess would be made without the newest hint.
            int before = answers.Count;
            foreach (var step in Mix(NextGuess(answers)))
                yield return step;
            yield return new("the answer", () => answers.Count > before, 10);
        }
        CoreMessageManager.RemoveListener(listener);
    }

    /// <summary>
    /// Lists the possible codes place by place and returns the first that agrees with the answers
    /// so far. With three colours and two places there are nine codes when colours may repeat, and
    /// six when they may not. It throws when no code fits.
    /// </summary>
    private static CodeColor[] NextGuess(List<CodeAttempt> answers)
    {
        var level = Game.gameData!.levels![Game.currentLevel];
        CodeColor[] colors = [.. Enum.GetValues<CodeColor>().Where(color => color != CodeColor.None && level.colors.HasFlag(color))];
        // Starts with one empty code rather than none, as there would be nothing to add colours to
        // otherwise. The query is lazy, so codes after the first fitting one are never built.
        IEnumerable<CodeColor[]> codes = [[]];
        for (int i = 0; i < level.codeLength; i++)
        {
            codes = codes.SelectMany(code => colors.Where(color => level.allowRepeatColors || !code.Contains(color)),
                static (code, color) => (CodeColor[])[.. code, color]);
        }
        return codes.First(code => answers.TrueForAll(answer => Fits(answer, code)));
    }

    /// <summary>
    /// Takes the candidate as if it were the solution and asks whether the earlier guess would have
    /// earned the same hint. Say A B C was answered with one right place and one wrong place: A C D
    /// still fits, while C B A has two in the wrong place and is dropped.
    /// </summary>
    private static bool Fits(CodeAttempt answer, CodeColor[] code) => CodeBreakerRules.Compare(answer.Code.sequence, code)
        == (answer.Hint.Count(CodeHintType.CorrectPlace), answer.Hint.Count(CodeHintType.WrongPlace));

    private static IEnumerable<Step> Mix(CodeColor[] guess)
    {
        foreach (var color in guess)
        {
            yield return Turn(color);
            yield return AtBottom(color);
            // Counted before the press, so that the beetle loaded by this drop makes the number
            // grow.
            int loaded = Row.Beetles.Count(static beetle => !beetle.IsEmpty);
            yield return Step.Press("DropButton");
            yield return new("a beetle with its load", () => Row.Beetles.Count(static beetle => beetle.Color != CodeColor.None) > loaded);
        }
        yield return Step.Frames(40);
        yield return Step.Press("MixButton");
    }

    /// <summary>Uses up one ingredient after another, until the recipe can't be made any more.</summary>
    private static IEnumerable<Step> Lose()
    {
        yield return Step.Press("NextButton");
        yield return Playing();
        var level = Game.gameData!.levels![Game.currentLevel];
        while (Game.LevelRunning)
        {
            int tries = Game.TryCount;
            for (int i = 0; i < level.codeLength; i++)
            {
                // Chosen anew for each drop: the ingredient with the least left, but not one that
                // is used up. With 3, 1 and 0 left it takes the second, and after that the first.
                // At least one must have something left.
                var next = Game.ingredientWheel!.ActiveSpawners.Where(static spawner => spawner.IngredientsLeft > 0)
                    .MinBy(static spawner => spawner.IngredientsLeft)!.ingredientPrefab!.color;
                yield return Turn(next);
                yield return AtBottom(next);
                yield return Step.Press("DropButton");
                yield return Step.Frames(30);
            }
            yield return Step.Press("MixButton");
            yield return new("the answer", () => Game.TryCount > tries, 10);
            // A finished level has no next try to wait for, so LevelRunning being false ends the
            // wait as well as DropButton does.
            yield return new("the next try", static () => ClickAway() && (!Game.LevelRunning || Hand.PointAt("DropButton")), 20);
        }
        yield return new("the end", static () => ClickAway() && Hand.PointAt("AgainButton"), 20);
        yield return Step.Frames(30);
        yield return Step.Picture("kitchenLost");
    }

    /// <summary>Waits until the player can mix, and closes what Clove says.</summary>
    private static Step Playing() => new("the ingredients", static () => ClickAway() && Game.LevelRunning && Hand.PointAt("DropButton"), 30);

    /// <summary>
    /// True only when nothing is being said. While a dialog shows, it clicks on frames divisible by
    /// 20, such as 40 and 60, so that a check on every frame doesn't click every time. It still
    /// returns false on the frame of the click.
    /// </summary>
    private static bool ClickAway()
    {
        bool speaks = !Game.ui!.dialogPopup!.hiding;
        if (speaks && Clock.FrameCount % 20 == 0)
            Click();
        return !speaks;
    }

    /// <summary>
    /// Clicks on the place where the colour is now, found when the step runs, because the wheel
    /// moves. It doesn't wait for the turn to end; AtBottom does. Exactly one active spawner must
    /// have the colour, or Single throws.
    /// </summary>
    private static Step Turn(CodeColor color) => Step.Do($"the wheel turned to {color}", () =>
    {
        var spawner = Game.ingredientWheel!.ActiveSpawners.Single(spawner => spawner.ingredientPrefab!.color == color);
        var point = Camera.Main!.WorldToScreen(spawner.spawnPoint.Position);
        Hand.PointAt(new Vector2(point.X, point.Y));
        Click();
    });

    /// <summary>
    /// The colour at the bottom is that of the spawner nearest to the drop point, so this can hold
    /// slightly before the wheel stands still.
    /// </summary>
    private static Step AtBottom(CodeColor color) => new($"{color} at the bottom", () =>
        Game.ingredientWheel!.FindNearestSpawner(Game.ingredientWheel.dropPoint.Position)!.ingredientPrefab!.color == color, 10);

    /// <summary>
    /// Presses and releases in one go at the pointer's present place, so the pointer has to be put
    /// there first where the place matters.
    /// </summary>
    private static void Click()
    {
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
    }
}
