using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Joins the game that a sign in the port offers, loses it, and comes back to the sign.</summary>
internal sealed class MinigameTour : Tour
{
    private static readonly Vector3 _sign = new(7.2f, 0, -14.4f);

    internal override int Order => 112;

    internal override IEnumerable<Step> Steps()
    {
        if (RoomManager.instance!.CurrentLevelDefID != LevelDefDefines.MARKETPORT)
        {
            yield return Step.Do("the way to the port", () => RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT));
            yield return InPort();
        }
        yield return VisitorLegs.WalkTo("the quay", new Vector3(3, 0, -13), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the sign", _sign);
        yield return new("the offer to play", static () => InteractionManager.instance!.PrimaryInteractable is Interaction);
        yield return Step.Picture("sign");
        yield return VisitorLegs.Use("the window",
            static () => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("offer");
        yield return Step.Press("PlayButton");
        yield return new("the pages", static () => !CoreLoadingManager.ProgressScreenIsVisible && Hand.PointAt("NextButton"), 60);
        yield return Step.Frames(20);
        yield return Step.Picture("howToPlay");
        yield return Step.Press("NextButton");
        yield return Step.Frames(20);
        yield return Step.Picture("howToPlay2");
        yield return Step.Press("NextButton");
        yield return new("the game", static () => QuickGamesBase.instance.Exists() && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        yield return Step.Frames(30);
        yield return Step.Picture("play");
        yield return new("the end", static () => Hand.PointAt("DoneButton"), 60);
        yield return Step.Press("DoneButton");
        yield return InPort();
        yield return new("the place at the sign", static () => Vector3.Distance(Avatar_Local.instance!.Transform.Position, _sign) < 4, 5);
        yield return new("the HUD", static () => !HideHUDCommand.Hidden, 5);
        yield return Step.Frames(60);
        yield return Step.Picture("back");
    }

    private static Step InPort() => new("the port", static () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
}
