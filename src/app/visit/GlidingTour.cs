/*
 * Puts wings on in the customization window, walks to the meadow to spread them on the ground,
 * then jumps in the rising air, glides up and lands in the meadow. The waits between the presses
 * check the window, the avatar or the gliding manager, so that later steps can rely on what they
 * found. Creature is read without a null check, and only after the wait that finds a built avatar
 * with wings. The keys held for the jump and the glide are let go by steps of their own.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Puts wings on, and lets rising air carry the creature up.</summary>
internal sealed class GlidingTour : Tour
{
    private const string Window = nameof(UI_Window_CreatureCustomization);
    private const float Height = 5;

    /// <summary>
    /// The press tries these names in order and stops at the first one that Hand.Press accepts.
    /// </summary>
    private static readonly string[] _wings = ["Class00_RedFox_Wings_Butterfly", "Class01_Cat_Wings_Feather"];
    private static readonly Vector3 _updraft = new(-17, 0, -7.5f), _meadow = new(-7, 0, -10);

    /// <summary>This tour comes before the walk, which leaves the island.</summary>
    internal override int Order => 90;

    private static Avatar_Local Creature => Avatar_Local.instance!;

    internal override IEnumerable<Step> Steps()
    {
        yield return Step.Press($"{nameof(UI_Window_HUD)}/CustomizeButton");
        // A missing stage gives null here, which counts as no look yet, so the step keeps waiting
        // instead of failing.
        yield return new("the creature on its stage", static () => UI_Stage_Avatar.instance.OrNull()?.CurrentLook is not null
            && CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Press($"{Window}/ToPageWings");
        yield return Step.Frames(25);
        // The second player of a machine is a cat.
        yield return new("wings to press", static () => _wings.Any(static wings => Hand.Press($"{Window}/{wings}")));
        yield return Step.Frames(30);
        yield return Step.Press($"{Window}/BackButton");
        yield return Step.Frames(20);
        yield return Step.Press($"{Window}/DoneButton");
        yield return new("a creature with wings", static () => !CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().Exists()
            && Avatar_Local.instance.OrNull() is { HasWings: true, BuildState: ActorBuildState.Built });

        yield return VisitorLegs.WalkTo("the meadow", _meadow);
        yield return Step.Frames(30);
        yield return VisitorLegs.Tap(Key.F);
        yield return new("the wings on the ground", static () => Creature.AnimationInGliding);
        yield return Step.Frames(40);
        yield return Step.Picture("wings-spread");

        // Shared by the two lambdas below. It is measured before the jump, so the jump itself does
        // not raise the mark: from ground at 2, the creature must get above 7.
        float ground = 0;
        yield return VisitorLegs.WalkTo("the rising air", _updraft);
        yield return new("the rising air", static () => GlidingManager.instance!.IsInUpdraft);
        yield return Step.Do("the ground's height", () => ground = Creature.Transform.Position.Y);
        // The second press spreads the wings.
        yield return Step.Do("the key to jump", static () => Hand.Hold(Key.Space));
        yield return new("a jump", static () => !Creature.IsGrounded);
        // Without letting go, the next hold would not be a second press.
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return Step.Frames(4);
        yield return Step.Do("the key to glide", static () => Hand.Hold(Key.Space));
        yield return new("a glide", static () => Creature.GlideState == ActorBase.EGlideState.Gliding);
        yield return Step.Do("the key let go", static () => Hand.LetGo(Key.Space));
        yield return new("the height", () => Creature.Transform.Position.Y > ground + Height);
        yield return Step.Picture("gliding");
        // Out of the rising air, the creature sinks to the ground.
        yield return VisitorLegs.WalkTo("the meadow", _meadow);
        yield return new("the landing", static () => Creature.IsGrounded);
        yield return Step.Frames(30);
        yield return Step.Picture("landed");
    }
}
