/*
 * Travels to Fernhollow, walks the avatar along fixed points, and lets Avatar_AutoMovement do one
 * stretch by itself. It then follows the character's x position until he is round the tree, walks
 * up to him and leaves the talk to VisitorTalk.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Watches a character on his way around a tree, and talks to him.</summary>
internal sealed class CharactersTour : Tour
{
    private const string Name = "Barley";

    internal override int Order => 120;

    /// <summary>
    /// Searches by name at each read, so the waits below see him move. It fails when no such object
    /// exists.
    /// </summary>
    private static Vector3 Place => Objects.Find(Name)!.Transform.Position;

    private static Avatar_AutoMovement Legs => VideoRecorderManager.instance!.Get<Avatar_AutoMovement>()!;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Do("the way to Fernhollow", static () => RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW));
        yield return new("Fernhollow", static () =>
            RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: LevelDefDefines.FERNHOLLOW }
            && !CoreLoadingManager.ProgressScreenIsVisible && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60);
        // The points are walked in this order, given as x and z with the height left at 0.
        foreach (var (x, z) in new[] { (1.5f, -44f), (-2.5f, -35), (2, -25), (14, -25), (24, -27), (34, -23) })
            yield return VisitorLegs.WalkTo("the meadow", new Vector3(x, 0, z), Key.LeftShift);
        // The goal takes the avatar's own height, so that only x and z differ from where it
        // stands.
        yield return Step.Do("a walk that nobody steers", static () =>
            Legs.MoveToPoint(new Vector3(38, Avatar_Local.instance!.Transform.Position.Y, -15)));
        yield return new("its end", static () => !Legs.IsMoving, 30);
        // First he must be between 33 and 41, then below 28.5. At 35 the first wait ends, and the
        // second lasts until he has moved on to, say, 28.
        yield return new("a character on his way", static () => Place.X is > 33 and < 41, 60);
        yield return Step.Picture("character");
        yield return new("the other side of the tree", static () => Place.X < 28.5f, 60);
        // Walks until an Interaction is the primary interactable; a QuickGameStand doesn't end the
        // walk.
        yield return VisitorLegs.WalkUntil("the character", new Vector3(27.8f, 0, -8.4f), static () =>
            InteractionManager.instance!.PrimaryInteractable is Interaction and not QuickGameStand);
        foreach (var step in VisitorTalk.TalkToTheEnd())
            yield return step;
    }
}
