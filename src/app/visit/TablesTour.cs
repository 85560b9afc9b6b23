/*
 * Walks the visitor along the game tables of the port and plays there, from the keeper's offer to
 * the goodbye. Steps brings the visitor to the port if needed and then runs one iterator per game.
 * A game starts with SitDown, which finds the table and stores it in a static field, and ends with
 * GetUp, which leaves the table waiting for players again. The helpers that look at the game read
 * that field, so they work only after SitDown has got as far as the running game. As there is one
 * field, games can't overlap.
 */
using System.Numerics;
using Tamsel.Engine;
using World_Challenge.Parlor_Game;
using World_Challenge.Parlor_Game.BallFall;
using World_Challenge.Parlor_Game.CeeLo;
using World_Challenge.Parlor_Game.Dice_Versus;
using World_Challenge.Parlor_Game.Remember_The_Embers;
using World_Challenge.Parlor_Game.Shell_Game;
using World_Challenge.Parlor_Table;

namespace Tamsel.App;

/// <summary>Plays the game with the shells under the awnings of the port. Alone, it plays at all tables.</summary>
internal sealed class TablesTour : Tour
{
    /// <summary>
    /// Set by SitDown for the game at hand and replaced at the next table. It is null before the
    /// first game, and the readers don't check for that.
    /// </summary>
    private static ParlorTable? _table;

    internal override int Order => 115;

    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    /// <summary>
    /// The cast fails at any other table, so this is for PlayShells only, once SitDown has seen the
    /// game start.
    /// </summary>
    private static ShellGame Shells => (ShellGame)_table!._parlorGame!;

    /// <summary>
    /// Chance decides some of the games, so a loss ends them as well as a win. The shells and the
    /// cards wait for WIN instead, because the visitor knows the right choice there.
    /// </summary>
    private static bool IsDecided => _table!.challengeState is ParlorTable.EChallengeState.WIN or ParlorTable.EChallengeState.LOSE;

    internal override IEnumerable<Step> Steps()
    {
        // Checked only when the steps before this tour are done, so a visitor who is already in
        // the port skips the loading.
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort();
        }
        yield return VisitorLegs.WalkTo("the row", new Vector3(-10.8f, 0, -6.2f), Key.LeftShift);
        // Calling these methods runs nothing yet. The body of each iterator starts when the inner
        // loop reaches it, so the games follow one another and each finds its own table in the
        // field.
        foreach (var game in IsAlone ? [PlayShells(), PlayDice(), ShootDice(), TurnWheel(), DropBalls(), TurnCards()] : new[] { PlayShells() })
        {
            foreach (var step in game)
                yield return step;
        }
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(70);
        yield return Step.Picture("tablesBack");
    }

    private static IEnumerable<Step> PlayShells()
    {
        // Only a visitor with time to spare asks for the instructions first.
        foreach (var step in SitDown("ShellTable", new Vector3(-17, 0, -7.2f), isShowing: IsAlone))
            yield return step;
        yield return Answer(0);
        yield return new("the ball", static () => Shells.AllShells.Any(static one => one.hasBall), 30);
        yield return Step.Picture("shellsBall");
        // The shells can't be chosen while they are still being moved, so the press has to wait
        // for this.
        yield return new("the choice", static () => Shells.CanChoose, 60);
        yield return Step.Picture("shellsChoice");
        // Looks up which shell has the ball instead of following it with the eyes. The step is
        // done when the press succeeds, and until then it looks again.
        yield return new("the shell with the ball", static () =>
            Hand.Press(Shells.AllShells.First(static one => one.hasBall).SceneObject));
        // A loss doesn't end this wait, so a wrong choice shows up as a step that isn't done.
        yield return new("the win", static () => _table!.challengeState == ParlorTable.EChallengeState.WIN);
        yield return Step.Picture("shellsWon");
        foreach (var step in GetUp())
            yield return step;
    }

    private static IEnumerable<Step> PlayDice()
    {
        // This table has two games: answer 0 leads to this one and answer 1 to ShootDice.
        foreach (var step in SitDown("DiceTable", new Vector3(-21.8f, 0, -6.4f), game: 0))
            yield return step;
        // The pattern tests type and state together, so it is simply false while another game or
        // none is there.
        yield return new("the dice", static () => _table!._parlorGame is DiceVersus { gamesState: ParlorGame.EGamesState.PLAYING }, 30);
        yield return Step.Picture("versusThrown");
        for (int i = 0; i < 5; i++)
        {
            // A for loop has one i for all its rounds, so the lambda gets a copy of its own. In
            // the round with i = 2 the die goes to slotsPlayer[2].
            int slot = i;
            // A drag takes several steps with frames between them, so that the game can notice the
            // pointer, the button and the move one after the other. The first free die is looked
            // up anew in each round, as a placed one should no longer be free.
            yield return Step.Do("a die to take", static () => Hand.PointAt(OnScreen(((DiceVersus)_table!._parlorGame!).FreeDice.First().Transform)));
            yield return Step.Frames(2);
            yield return Step.Do("the die taken", static () => Hand.Hold(MouseButton.Left));
            yield return Step.Frames(2);
            yield return Step.Do("its place", () => Hand.PointAt(OnScreen(((DiceVersus)_table!._parlorGame!).slotsPlayer[slot])));
            yield return Step.Frames(3);
            // Taken while the button is still held, to show the third die on its way.
            if (i == 2)
                yield return Step.Picture("versusDrag");
            yield return Step.Do("the die let go", static () => Hand.LetGo(MouseButton.Left));
            yield return Step.Frames(12);
        }
        yield return new("the result", static () => IsDecided, 20);
        yield return Step.Picture("versusResult");
        foreach (var step in GetUp())
            yield return step;
    }

    private static IEnumerable<Step> ShootDice()
    {
        foreach (var step in SitDown("DiceTable", new Vector3(-21.8f, 0, -6.4f), game: 1))
            yield return step;
        // PressNowAndThen returns true, so the right side alone decides. It stands on the left so
        // that the key is worked at each check.
        yield return new("the first shot", static () => PressNowAndThen() && Cannon.IsLoaded, 60);
        yield return Step.Frames(8);
        yield return Step.Picture("cannon");
        yield return new("the result", static () => PressNowAndThen() && IsDecided, 120);
        // The result can come in a frame in which the key was just pressed, such as frame 120.
        // Without this, the key would stay down in the talk that follows.
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return Step.Picture("cannonResult");
        foreach (var step in GetUp())
            yield return step;
    }

    private static DiceCannonController Cannon => ((CeeLoController)_table!._parlorGame!).Player.cannonController!;

    /// <summary>
    /// Holds the key in frames such as 120 and 130 and lets it go in those between, which makes
    /// separate presses out of it. The result is true only so that the call fits into a condition.
    /// </summary>
    private static bool PressNowAndThen()
    {
        if (Clock.FrameCount % 10 == 0)
            Hand.Hold(Key.Space);
        else
            Hand.LetGo(Key.Space);
        return true;
    }

    private static IEnumerable<Step> TurnWheel()
    {
        foreach (var step in SitDown("WheelTable", new Vector3(-22.4f, 0, -1.6f)))
            yield return step;
        yield return Answer(0);
        yield return Step.Frames(150);
        yield return Step.Picture("wheel");
        yield return new("the result", static () => IsDecided, 60);
        yield return Step.Picture("wheelResult");
        foreach (var step in GetUp())
            yield return step;
    }

    private static IEnumerable<Step> DropBalls()
    {
        foreach (var step in SitDown("BallTable", new Vector3(-27.3f, 0, -2.4f)))
            yield return step;
        yield return Answer(1);
        // Keeps clicking to drop balls and ends when the 13th is counted.
        yield return new("half of the balls", static () => ClickNowAndThen() && ((BallFallController)_table!._parlorGame!).ballsCounted > 12, 60);
        yield return Step.Picture("balls");
        // The clicks stop as soon as the game has a result, so they don't get into the keeper's
        // talk. The table's own state is awaited separately below.
        yield return new("the last ball", static () => ClickNowAndThen()
            && _table!._parlorGame is BallFallController { gamesResults: not ParlorGame.EGamesResults.NONE }, 60);
        yield return Step.Picture("ballsResult");
        yield return new("the result", static () => IsDecided);
        foreach (var step in GetUp())
            yield return step;
    }

    /// <summary>
    /// Clicks in every 20th frame. The button goes down and up within one call, so nothing stays
    /// held when the wait ends.
    /// </summary>
    private static bool ClickNowAndThen()
    {
        if (Clock.FrameCount % 20 == 0)
        {
            Hand.Hold(MouseButton.Left);
            Hand.LetGo(MouseButton.Left);
        }
        return true;
    }

    /// <summary>Remembers a pair, and finds it.</summary>
    private static IEnumerable<Step> TurnCards()
    {
        foreach (var step in SitDown("CardTable", new Vector3(-17.4f, 0, -3.2f)))
            yield return step;
        yield return Answer(1);
        yield return Step.Frames(120);
        yield return Step.Picture("cards");
        yield return new("the play", static () => _table!._parlorGame is RememberTheEmbers { gamesState: ParlorGame.EGamesState.PLAYING }, 30);
        for (int i = 0; i < 2; i++)
        {
            // Both rounds ask for the first MATCH1 card that isn't flipped. The first round flips
            // one, so the second finds its partner.
            yield return new("a card", static () => Hand.Press(((RememberTheEmbers)_table!._parlorGame!).Cards
                .First(static card => card.MatchObjectType == RememberTheEmbersCard.EMatchObjectType.MATCH1 && !card.cardFlipped).SceneObject));
            // Gives the card time to count as flipped. Otherwise the next round could choose the
            // same card again.
            yield return Step.Frames(40);
            yield return Step.Picture($"card{i}");
        }
        yield return new("the win", static () => _table!.challengeState == ParlorTable.EChallengeState.WIN, 20);
        foreach (var step in GetUp())
            yield return step;
    }

    /// <summary>
    /// Turns a place in the world into a point for the pointer. The depth that the camera returns
    /// is dropped.
    /// </summary>
    private static Vector2 OnScreen(Transform place)
    {
        var point = PlayerCamera.instance!.CachedCamera!.WorldToScreen(place.Position);
        return new Vector2(point.X, point.Y);
    }

    /// <summary>Walks to a table and talks to its keeper, up to the question for the wager or to the game.</summary>
    private static IEnumerable<Step> SitDown(string table, Vector3 place, int game = -1, bool isShowing = false)
    {
        yield return VisitorLegs.WalkTo("the table", place);
        // Runs after the walk, and before the first step that reads the field.
        _table = Objects.Find(table)!.Get<ParlorTable>();
        yield return Step.Do("a look at the keeper", static () =>
        {
            Avatar_Local.instance!.Face(_table!.nPCLocator.Position);
            TamselCamera.ForceSnapRecenter();
        });
        // In long frames, the visitor stops too far away.
        yield return VisitorLegs.WalkUntil("the offer to play", place, static () => InteractionManager.instance!.PrimaryInteractable is NPCInteract);
        yield return Step.Picture($"offer-{table}");
        yield return VisitorLegs.Use("the keeper", static () => Window.OrNull() is { IsOpen: true });
        // The default of -1 means that the keeper has just one game and doesn't ask which.
        if (game >= 0)
            yield return Answer(game);
        // Leaves the window time to move on. Otherwise the wait below could take the question just
        // answered for the one about the rules.
        yield return Step.Frames(10);
        yield return new("the rules", static () => Window.OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Picture($"rules-{table}");
        // Answer 1 asks for the instructions, and answer 0 goes straight on.
        yield return Answer(isShowing ? 1 : 0);
        // The object can exist before it has started. The games cast it and read its members right
        // after this, so both are awaited.
        yield return new("the game", static () => _table!._parlorGame.Exists() && _table._parlorGame.managedStarted);
        if (!isShowing)
            yield break;
        yield return new("the instructions", static () => Window.OrNull() is { IsWaitingForNext: true });
        yield return Step.Picture($"howTo-{table}");
        yield return Step.Press("NextButton");
    }

    /// <summary>
    /// Numbers start at 0, as in the button names. While no question is open or the press fails,
    /// the condition is false and the step tries again.
    /// </summary>
    private static Step Answer(int number) => new($"answer {number}", () =>
        Window.OrNull() is { IsWaitingForAnswer: true } && Hand.Press($"Answer{number}"));

    /// <summary>
    /// Declines another round. Waiting for WAITING matters most at the dice table, which is used
    /// twice in a row: a WIN or LOSE left from the first game would look like the result of the
    /// second.
    /// </summary>
    private static IEnumerable<Step> GetUp()
    {
        yield return new("the keeper's words", static () => Window.OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Picture("tablesAgain");
        yield return Answer(1);
        yield return new("the end of the talk", static () => !Window.Exists() && _table!.challengeState == ParlorTable.EChallengeState.WAITING);
    }

    /// <summary>
    /// The right level alone isn't enough. The loading screen must be gone and the avatar built
    /// before the visitor can walk.
    /// </summary>
    private static Step InPort() => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
}
