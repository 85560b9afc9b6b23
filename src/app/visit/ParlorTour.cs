/*
 * Plays one round of the dice game at table game0 and, when the tour runs alone, a round at each
 * of three other tables. A round runs through SitDown, the moves of its game, a wait for the
 * winner and TakeLikes, and ends with EnoughButton, after which the visitor may stay or go out.
 * Some conditions here also click each time they are checked, so waiting for them is what moves
 * the game on. State is read from the current parlor game at each step, so steps must not run
 * ahead of the table.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Enters the Moonlit Parlor, plays a round of Deruri Dure, and comes back to the door. Alone, it plays the other games, too.</summary>
internal sealed class ParlorTour : Tour
{
    private static readonly Vector3 _door = new(-14.2f, 0, 15.8f);

    internal override int Order => 114;

    private static ParlorManager Parlor => ParlorManager.instance!;

    /// <summary>
    /// The cast holds only while the dice game is on the table, so this serves the first round
    /// alone. The other rounds test the type of currentParlorGame themselves.
    /// </summary>
    private static QueensDuelGame Game => (QueensDuelGame)Parlor.currentParlorGame!;

    internal override IEnumerable<Step> Steps()
    {
        foreach (var step in GameLegs.Enter("parlor", static () => Hand.PointAt("game0"), new(-2, 0, -4), new(-4, 0, 14), _door))
            yield return step;
        foreach (var step in SitDown("game0", pages: 3))
            yield return step;
        yield return new("the throw", static () => Game.diceManager.Exists() && Game.diceManager.Shaking);
        yield return Step.Frames(20);
        yield return Step.Picture("parlorThrow");
        yield return Thrown("the first throw", QueensDuelGame.EgameState.Select1);
        foreach (var step in Place())
            yield return step;
        yield return Step.Picture("parlorPlaced");
        // Place leaves a die without a spot when the board can't take it, for example a sword
        // while no column has a character. Only then is there a second throw; if all dice lie, the
        // attack follows at once.
        if (Game.diceManager.playerDice.Any(static die => !die.OccupiedSpot.Exists()))
        {
            yield return Step.Press("ThrowButton");
            yield return Thrown("the second throw", QueensDuelGame.EgameState.Select2);
            foreach (var step in Place())
                yield return step;
        }
        yield return Step.Press("AttackButton");
        yield return Decided();
        yield return Step.Frames(30);
        yield return Step.Picture("parlorResult");
        yield return new("the question", TakeLikes, 60);
        yield return Step.Picture("parlorAgain");
        yield return Step.Press("EnoughButton");
        foreach (var step in IsAlone ? OtherGames() : [])
            yield return step;
        yield return Step.Press("GoOutButton");
        foreach (var step in GameLegs.ComeBack("parlor"))
            yield return step;
    }

    private static IEnumerable<Step> OtherGames()
    {
        // Calling the three methods here only creates their iterators. Each body starts when the
        // inner loop reaches it, which is after StayButton has been pressed.
        foreach (var game in (IEnumerable<Step>[])[BetOnMoths(), CallCrows(), LayMoons()])
        {
            yield return Step.Press("StayButton");
            foreach (var step in game)
                yield return step;
        }
    }

    /// <summary>Plays a round of Vuzur ozo Vededa, and leaves the table.</summary>
    private static IEnumerable<Step> BetOnMoths()
    {
        foreach (var step in SitDown("game1", pages: 2))
            yield return step;
        yield return new("the dice under the cup", static () => Parlor.currentParlorGame is MothsAndFlamesGame { CanChoose: true });
        yield return Step.Press("MM");
        yield return Step.Frames(15);
        yield return Step.Picture("parlorMoths");
        yield return Step.Press("LiftCupButton");
        yield return Decided();
        yield return Step.Frames(20);
        yield return Step.Picture("parlorMothsResult");
        yield return new("the question", TakeLikes, 60);
        yield return Step.Press("EnoughButton");
    }

    /// <summary>Plays a round of Ziro Vodor, and leaves the table.</summary>
    private static IEnumerable<Step> CallCrows()
    {
        foreach (var step in SitDown("game2", pages: 2))
            yield return step;
        for (int turn = 1; turn <= 4; turn++)
        {
            // The hand should count 5, 4, 3 and 2 cards in turns 1 to 4. Waiting for the exact
            // number keeps a turn from starting before the last card has left the hand.
            int left = 6 - turn;
            yield return new($"turn {turn}", () => Parlor.currentParlorGame is FourCrowsGame { Hand: var hand } && hand.Count == left);
            if (turn == 4)
                yield return Step.Picture("parlorCrows");
            // The press is itself the condition, so it is tried again until the first card takes
            // it.
            yield return new("a card", static () => Hand.Press(((FourCrowsGame)Parlor.currentParlorGame!).Hand[0].SceneObject));
        }
        yield return Decided();
        yield return Step.Frames(20);
        yield return Step.Picture("parlorCrowsResult");
        yield return new("the question", TakeLikes, 60);
        yield return Step.Press("EnoughButton");
    }

    /// <summary>Plays a round of Zezu Roriri, and leaves the table.</summary>
    private static IEnumerable<Step> LayMoons()
    {
        foreach (var step in SitDown("game3", pages: 2))
            yield return step;
        yield return new("the moons", static () => Parlor.currentParlorGame is MoonPhasesGame { Choice.Count: 3 });
        yield return Step.Picture("parlorMoons");
        yield return new("a moon", static () => Hand.Press(((MoonPhasesGame)Parlor.currentParlorGame!).Choice[0].SceneObject));
        // Presses DrawButton at each check while clicks are accepted, and ignores whether it was
        // there. Only a win for either side ends the wait, which may last 90 seconds.
        yield return new("a winner", static () =>
        {
            if (KxButton.AcceptsClicks)
                Hand.Press("DrawButton");
            return Parlor.WinState is ParlorManager.EWinState.Player or ParlorManager.EWinState.Opponent;
        }, 90);
        yield return Step.Frames(20);
        yield return Step.Picture("parlorMoonsResult");
        yield return new("the question", TakeLikes, 60);
        yield return Step.Press("EnoughButton");
    }

    /// <summary>
    /// The number of pages must match the rules of the game: each page is pictured and turned, and
    /// the bet can be placed only after the last. With 3 pages, the pictures end in 0, 1 and 2.
    /// </summary>
    private static IEnumerable<Step> SitDown(string game, int pages)
    {
        yield return Step.Press(game);
        yield return Step.Press("SitDownButton");
        for (int page = 0; page < pages; page++)
        {
            yield return Step.Frames(10);
            yield return Step.Picture($"parlorRules-{game}-{page}");
            yield return Step.Press("NextRuleButton");
        }
        // A wager limit above zero serves as the sign that the table is ready for a bet.
        yield return new("the table", static () => Parlor.maxWager > 0);
        yield return Step.Press("PlaceBetButton");
    }

    private static Step Decided() =>
        Hurry("a winner", static () => Parlor.WinState is ParlorManager.EWinState.Player or ParlorManager.EWinState.Opponent, 90);

    /// <summary>Waits for something, and presses where nothing is: that ends many pauses.</summary>
    private static Step Hurry(string what, Func<bool> isThere, int seconds) => new(what, () =>
    {
        // Checked before the click, so that nothing more is pressed once the awaited state is
        // there.
        if (isThere())
            return true;
        Hand.PointAt(Vector2.Zero);
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        return false;
    }, seconds);

    /// <summary>Takes what the visitor may have won, until the parlor asks for another round.</summary>
    private static bool TakeLikes()
    {
        // Tries TakeButton, and ThanksButton only if the first press failed. With neither there,
        // nothing happens and the next check tries again.
        if (KxButton.AcceptsClicks && !Hand.Press("TakeButton"))
            Hand.Press("ThanksButton");
        // Being able to point at EnoughButton is the proof that the question has come. The button
        // isn't pressed here; callers do that.
        return Hand.PointAt("EnoughButton");
    }

    private static Step Thrown(string what, QueensDuelGame.EgameState state) => Hurry(what, () => Game.GameState == state, 60);

    /// <summary>Lays as many dice as the board takes: first the characters, then the swords.</summary>
    private static IEnumerable<Step> Place()
    {
        var dice = Game.diceManager;
        // The list is fixed before any die moves. The sort goes by the numeric values of the
        // faces, and characters must come first because they open columns for swords.
        foreach (var die in dice.playerDice.OrderByDescending(static die => die.diceFaceValue).ToList())
        {
            bool isSword = die.diceFaceValue == QueensDuelDice.EDiceFaceValue.Sword;
            // A character takes the first free Row[0]; a sword takes a free later spot in a column
            // whose Row[0] is occupied. If only column A has its character, a sword goes to A's
            // Row[1], and the next character to B's Row[0]. The search runs after the previous die
            // was let go, so it sees that die in its spot.
            var spot = dice.playerPlacementLocators.Where(column => !isSword || column.Row[0].OccupyingDice.Exists())
                .SelectMany(column => isSword ? column.Row.Skip(1) : column.Row.Take(1)).FirstOrDefault(static spot => !spot.OccupyingDice.Exists());
            // Skips dice that already lie from an earlier throw, and those for which no spot is
            // free.
            if (die.OccupiedSpot.Exists() || !spot.Exists())
                continue;
            yield return Step.Do("a die to take", () => Hand.PointAt(OnScreen(die.Transform)));
            yield return Step.Frames(2);
            yield return Step.Do("the die taken", static () => Hand.Hold(MouseButton.Left));
            yield return Step.Frames(2);
            yield return Step.Do("the way to its place", () => Hand.PointAt(OnScreen(spot.Transform)));
            // The spot must claim the die while the button is still held; letting go earlier could
            // drop it elsewhere.
            yield return new("the die in its place", () => spot.OccupyingDice == die, 5);
            yield return Step.Do("the die let go", static () => Hand.LetGo(MouseButton.Left));
            yield return Step.Frames(12);
        }
    }

    private static Vector2 OnScreen(Transform place)
    {
        // Only X and Y are kept, since the pointer has no use for depth.
        var point = Parlor.parlorCamera.WorldToScreen(place.Position);
        return new Vector2(point.X, point.Y);
    }
}
