using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>The way to the large games in the port, and back from them.</summary>
internal static class GameLegs
{
    private static Step InPort => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);

    /// <summary>Runs to the door of a game and accepts its offer.</summary>
    /// <param name="game">Begins the names of the pictures.</param>
    /// <param name="isThere">Whether the visitor can begin to play.</param>
    /// <param name="way">The last of these places is at the door.</param>
    internal static IEnumerable<Step> Enter(string game, Func<bool> isThere, params Vector3[] way)
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort;
        }
        foreach (var place in way)
            yield return VisitorLegs.WalkTo(game, place, Key.LeftShift);
        yield return new("the offer to enter", static () => InteractionManager.instance!.PrimaryInteractable is GameDoor or Interaction);
        yield return Step.Frames(20);
        yield return Step.Picture($"{game}Door");
        yield return VisitorLegs.Use("the window",
            static () => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        yield return Step.Press("PlayButton");
        yield return new("the game", () => !CoreLoadingManager.ProgressScreenIsVisible && isThere(), 60);
        yield return Step.Frames(30);
        yield return Step.Picture($"{game}Start");
    }

    /// <summary>Waits until the visitor stands at the door again, after the game was left.</summary>
    internal static IEnumerable<Step> ComeBack(string game)
    {
        yield return InPort;
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(60);
        yield return Step.Picture($"{game}Back");
    }
}
