using System.Numerics;
using Tamsel.Engine;
using World_Challenge.Parlor_Game.Shell_Game;
using World_Challenge.Parlor_Table;

namespace Tamsel.App;

/// <summary>Plays the game with the shells under the awnings of the port. Alone, it plays at all tables.</summary>
internal sealed class TablesTour : Tour
{
    private static ParlorTable? _table;

    internal override int Order => 115;

    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    private static ShellGame Shells => (ShellGame)_table!._parlorGame!;

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort();
        }
        yield return VisitorLegs.WalkTo("the row", new Vector3(-10.8f, 0, -6.2f), Key.LeftShift);
        foreach (var step in PlayShells())
            yield return step;
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(70);
        yield return Step.Picture("tablesBack");
    }

    private static IEnumerable<Step> PlayShells()
    {
        foreach (var step in SitDown("ShellTable", new Vector3(-17, 0, -7.2f), IsShowing: true))
            yield return step;
        yield return Answer(0);
        yield return new("the ball", static () => Shells.AllShells.Any(static one => one.hasBall), 30);
        yield return Step.Picture("shellsBall");
        yield return new("the choice", static () => Shells.CanChoose, 60);
        yield return Step.Picture("shellsChoice");
        yield return Step.Do("the shell with the ball", static () =>
            Hand.Press(Shells.AllShells.First(static one => one.hasBall).SceneObject));
        yield return new("the win", static () => _table!.challengeState == ParlorTable.EChallengeState.WIN);
        yield return Step.Picture("shellsWon");
        foreach (var step in GetUp())
            yield return step;
    }

    /// <summary>Walks to a table and talks to its keeper, up to the question for the wager or to the game.</summary>
    private static IEnumerable<Step> SitDown(string table, Vector3 place, bool IsShowing = false)
    {
        yield return VisitorLegs.WalkTo("the table", place);
        _table = Objects.Find(table)!.Get<ParlorTable>();
        yield return new("the offer to play", static () => InteractionManager.instance!.PrimaryInteractable is NPCInteract);
        yield return Step.Picture($"offer-{table}");
        yield return VisitorLegs.Use("the keeper", static () => Window.OrNull() is { IsOpen: true });
        yield return new("the rules", static () => Window.OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Picture($"rules-{table}");
        yield return Answer(IsShowing ? 1 : 0);
        if (!IsShowing)
            yield break;
        yield return new("the instructions", static () => Window.OrNull() is { IsWaitingForNext: true });
        yield return Step.Picture($"howTo-{table}");
        yield return Step.Press("NextButton");
    }

    private static Step Answer(int number) => new($"answer {number}", () =>
        Window.OrNull() is { IsWaitingForAnswer: true } && Hand.Press($"Answer{number}"));

    private static IEnumerable<Step> GetUp()
    {
        yield return new("the keeper's words", static () => Window.OrNull() is { IsWaitingForAnswer: true });
        yield return Step.Picture("tablesAgain");
        yield return Answer(1);
        yield return new("the end of the talk", static () => !Window.Exists() && _table!.challengeState == ParlorTable.EChallengeState.WAITING);
    }

    private static Step InPort() => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
}
