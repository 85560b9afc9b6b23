/*
 * Makes a round trip from the island to the visitor's own home, through the house and the
 * greenhouse, on to a neighbour's home and through the gate back to the island. DecorateLegs,
 * PlanLegs and GreenhouseLegs supply steps for the places where the visitor then stands. At waits
 * until a level is ready, and Arrived until the blackout after a door is gone. One of them follows
 * each change of place, before the next walk.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Goes home, furnishes a room, visits a resident, and returns to the world.</summary>
internal sealed class HomeTour : Tour
{
    private static readonly Vector3 _garden = new(0.5f, 0, -30), _house = new(0.3f, 0, -12);
    private static readonly Vector3 _gateFront = new(0.5f, 0, -55), _gate = new(0.5f, 0, -62.5f);

    /// <summary>After the tours around the dock, and before those that leave the island for good.</summary>
    internal override int Order => 95;

    private static SanctuaryController Home => SanctuaryController.instance!;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("a neighbour", static () => ChatTour.NearestResident is not null);
        // Kept now, because the nearest resident is looked for on the island, while the visit
        // starts from home.
        string neighbour = ChatTour.NearestResident!.UUID;
        yield return Step.Press($"{nameof(UI_Window_HUD)}/SanctuaryButton");
        yield return At("home", LevelDefDefines.SANCTUARY);
        yield return Step.Picture("home");
        yield return VisitorLegs.WalkTo("the garden", _garden, Key.LeftShift);
        yield return VisitorLegs.WalkTo("the house", _house, Key.LeftShift);
        yield return Step.Picture("home-house");
        yield return VisitorLegs.WalkUntil("through the door", Vector3.Zero, static () => Home.isInterior);
        yield return Arrived();
        yield return Step.Picture("home-room");
        foreach (var step in DecorateLegs.Furnish().Concat(PlanLegs.Steps()))
            yield return step;

        // Read while the visitor is still inside. The aim is 2 units past the portal, so a portal
        // at z -10 gives z -12.
        var outside = Home.currentRoom!.entryData.portal!.Position - Vector3.UnitZ * 2;
        yield return VisitorLegs.WalkUntil("out of the house", outside, static () => !Home.isInterior);
        yield return Arrived();
        foreach (var step in GreenhouseLegs.Steps())
            yield return step;

        // Both homes are the same level, so At alone could pass before the visitor has left. A
        // different controller object shows that the home has changed.
        var mine = Home;
        yield return Step.Do("the way to the neighbour", () => SanctuaryXtHandler.GoToSanctuary(neighbour).FireAndForget());
        yield return new("the neighbour's home", () => SanctuaryManager.sanctuaryHasLoaded && !ReferenceEquals(Home, mine), 60);
        yield return At("the neighbour's garden", LevelDefDefines.SANCTUARY);
        yield return Step.Frames(20);
        yield return Step.Picture("home-neighbour");
        yield return VisitorLegs.WalkTo("the gate", _gateFront, Key.LeftShift);
        // Either sign ends the walk, so the visitor does not walk on while the level changes.
        yield return VisitorLegs.WalkUntil("through the gate", _gate, static () => !SanctuaryManager.inSanctuary
            || !RoomManager.instance!.IsLevelFinishedLoading);
        yield return At("the island", LevelDefDefines.CITYULMORA);
    }

    internal static Step Arrived() => new("the picture after the door", static () => !CoreWindowManager.GetWindow<UI_Window_Blackout>().Exists());

    /// <summary>
    /// A missing room manager or avatar fails its pattern, so the step waits through the change of
    /// level instead of throwing.
    /// </summary>
    internal static Step At(string what, string level) => new(what, () =>
        RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == level
        && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
}
