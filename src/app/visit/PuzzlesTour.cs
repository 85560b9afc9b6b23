/*
 * Visits Fernhollow and then the Ember Coast, and plays the legs of PuzzleLegs there. For each
 * land it loads the level, waits until the visitor is there, and sets the visitor down before each
 * puzzle with GoTo, because the legs expect somebody who stands in the right place. When the tour
 * doesn't run alone, it ends after the small statue in the sunken hall.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Plays the puzzles and the games that stand in the lands. Together with other tours, only the shortest.</summary>
internal sealed class PuzzlesTour : Tour
{
    internal override int Order => 113;

    internal override IEnumerable<Step> Steps()
    {
        // Both lands are lazy iterators, so the Ember Coast is loaded only after the last step of
        // Fernhollow has been handed out and the next is asked for.
        foreach (var step in Fernhollow().Concat(IsAlone ? EmberCoast() : []))
            yield return step;
    }

    private static IEnumerable<Step> Fernhollow()
    {
        yield return Step.Do("the way", static () => RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW));
        yield return LandsTour.At("the land", LevelDefDefines.FERNHOLLOW);
        yield return GoTo("the sunken hall", -29.2f, 11.6f);
        yield return Step.Frames(50);
        yield return Step.Picture("sunken-hall");
        foreach (var step in PuzzleLegs.TurnTotem())
            yield return step;
        if (!IsAlone)
            yield break;
        yield return GoTo("the table", 41, -18.9f);
        yield return Step.Frames(40);
        yield return Step.Picture("farm-table");
        // Past the break above the tour is alone, so the rules are read here.
        foreach (var step in PuzzleLegs.PlantFarm(14, readsRules: IsAlone))
            yield return step;
        // The matches are only created here. Their bodies start in the inner loop, after the
        // visitor has been put back at the rope, and look for their game then.
        foreach (var match in (IEnumerable<Step>[])[PuzzleLegs.PullFast(), PuzzleLegs.PullCalmly()])
        {
            yield return GoTo("the rope", 38, -1.6f);
            yield return Step.Frames(40);
            yield return Step.Picture("tug");
            foreach (var step in match)
                yield return step;
        }
    }

    private static IEnumerable<Step> EmberCoast()
    {
        yield return Step.Do("the way", static () => RoomManager.instance!.LoadLevel(LevelDefDefines.EMBERCOAST));
        yield return LandsTour.At("the land", LevelDefDefines.EMBERCOAST);
        yield return GoTo("the statue", -21.6f, -49.7f);
        yield return Step.Frames(60);
        yield return Step.Picture("ring-head");
        foreach (var step in PuzzleLegs.TurnStatue())
            yield return step;
        yield return GoTo("the forge", 14.2f, 15.2f);
        yield return Step.Frames(50);
        yield return Step.Picture("forge");
        foreach (var step in PuzzleLegs.VisitForge())
            yield return step;
        yield return GoTo("the terraces", -12.6f, 14);
        yield return Step.Frames(50);
        yield return Step.Picture("golden-spring");
        foreach (var step in PuzzleLegs.LeadWater())
            yield return step;
    }

    /// <summary>The way would take too long.</summary>
    internal static Step GoTo(string what, float x, float z) => Step.Do($"the way to {what}", () =>
    {
        var place = new Vector3(x, 60, z);
        // Looks for the ground from a height of 60 down to -40 and ignores triggers, which aren't
        // ground. Ground at a height of 5 puts the visitor at 5.1, just above it.
        Physics.Cast(new Ray(place, -Vector3.UnitY), out var ground, 100, LayerMask.All, TriggerRule.Ignore);
        // The visitor always faces the same way after this, so x and z must be chosen with the
        // puzzle in front.
        Avatar_Local.instance!.Teleport(ground.Point + 0.1f * Vector3.UnitY, Quaternion.Identity);
        TamselCamera.ForceSnapRecenter();
    });
}
