/*
 * Plays one long walk through two levels, with pictures on the way. Walks end by distance on the
 * ground alone, so the places have height 0. What an arrival sets off, such as swimming, a
 * teleport or a new level, gets a wait of its own before the next walk.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Walks to the house, over the meadow, into the sea, and through the gate to the port.</summary>
internal sealed class WalkTour : Tour
{
    internal override int Order => 100;

    internal override IEnumerable<Step> Steps()
    {
        // The walks read the creature's position without a check for null, so it must exist first.
        yield return new("the creature", () => Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built });
        yield return VisitorLegs.WalkTo("the path", new Vector3(1, 0, -11));
        yield return VisitorLegs.WalkTo("the house", new Vector3(6, 0, -1.5f), Key.LeftShift);
        yield return Step.Picture("house");
        yield return VisitorLegs.WalkTo("the meadow", new Vector3(9, 0, -12), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the sea", new Vector3(4, 0, -32), Key.LeftShift);
        yield return new("deep water", () => Avatar_Local.instance!.MoverSwimming);
        yield return Step.Picture("sea");
        yield return VisitorLegs.WalkTo("the beach", new Vector3(2, 0, -20), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the meadow", new Vector3(1.4f, 0, -11), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the palms", new Vector3(-12, 0, -11), Key.LeftShift);
        yield return VisitorLegs.WalkTo("the mushrooms", new Vector3(-18, 0, -10.3f));
        yield return Step.Picture("ring");
        // Arriving isn't enough here: only the teleport ends this step. If it doesn't begin within
        // 3 seconds of arrival, the visitor walks back to where this step began, and tries again.
        yield return VisitorLegs.WalkUntil("in the ring", new Vector3(-22.4f, 0, -9.8f), () => Teleporter.teleporting);
        // The next way must start at the other ring, not at this one.
        yield return new("the other ring", () => !Teleporter.teleporting);
        yield return VisitorLegs.WalkTo("the stones", new Vector3(19.4f, 0, 15.6f), Key.LeftShift);
        yield return Step.Picture("gate");
        yield return VisitorLegs.WalkTo("the gate", new Vector3(21, 0, 19));
        // The room manager can be missing for a while, which counts as not there yet. The places
        // below belong to the port's level.
        yield return new("the port", static () =>
            RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.MARKETPORT }
            && !CoreLoadingManager.ProgressScreenIsVisible, 60);
        yield return VisitorLegs.WalkTo("the market", new Vector3(2, 0, 5), Key.LeftShift);
        yield return Step.Picture("port");
    }
}
