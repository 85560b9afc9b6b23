/*
 * Checks how creatures are posed: animator states, blends and overrides, then the leg solver and
 * the planting of feet on the ground. The animator tests share one small creature whose body joint
 * rests at height 10, and clips that lift it by a fixed amount, so a height tells which clips play
 * and with what weight. Values set on the animator show in the pose after the next frame or an
 * explicit Advance. The leg tests build their joints by hand and need no animator.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class AnimatorTests : EngineTest
{
    /// <summary>
    /// Both keys have the same height, so the pose depends on the weight of the clip and not on the
    /// time within it.
    /// </summary>
    private static AnimationClip Lift(string name, float height, float length = 1, bool loops = true) => new()
    {
        Name = name, Length = length, Loops = loops,
        Tracks = { new JointTrack { Joint = "body", Moves = [new(0, height, 0), new(0, height, 0)] } },
    };

    /// <summary>
    /// Speed blends idle (lift 0) at 0 with run (lift 1) at 2. The trigger leads to the jump from a
    /// transition without a From state, and the jump returns to Move by itself once its clip has
    /// played.
    /// </summary>
    private static AnimatorController Controller() => new()
    {
        Parameters =
        {
            new() { Name = "Speed", Kind = AnimatorParameterKind.Float },
            new() { Name = "Jump", Kind = AnimatorParameterKind.Trigger },
            new() { Name = "Height", Kind = AnimatorParameterKind.Float, Default = 0.5f },
        },
        Layers =
        {
            new()
            {
                Name = "Base",
                States =
                {
                    new() { Name = "Move", Tag = "Movement", BlendX = "Speed",
                        Blend = { new() { Clip = Lift("idle", 0), X = 0 }, new() { Clip = Lift("run", 1), X = 2 } } },
                    new() { Name = "Jump", Tag = "Jumping", Clip = Lift("jump", 5, 0.4f, loops: false) },
                },
                Transitions =
                {
                    new() { To = "Jump", When = { new() { Parameter = "Jump" } }, Fade = 0.1f },
                    new() { From = "Jump", To = "Move", After = 1, Fade = 0.1f },
                },
            },
        },
        JointScales = { new() { Parameter = "Height", Joints = { "body" }, Smallest = 0.5f, Largest = 2 } },
    };

    private static (Animator Animator, Transform Body) Creature()
    {
        var root = new SceneObject("creature");
        var body = new SceneObject("body", root);
        // Lifts are added to this resting height: a jump of 5 gives 15.
        body.Transform.LocalPosition = new Vector3(0, 10, 0);
        return (root.Add<Animator>(a => a.Controller = Controller()), body.Transform);
    }

    [Fact]
    public void Blends_transitions_and_triggers_pose_the_joints()
    {
        var (animator, body) = Creature();
        animator.SetFloat("Speed", 1);
        Frames();
        // Speed 1 lies halfway between idle at 0 and run at 2, so the lift is 0.5.
        Assert.Equal(10.5f, body.LocalPosition.Y, 0.001f);

        animator.SetTrigger("Jump");
        Frames();
        Assert.True(animator.IsInTransition());
        // Starting the transition uses up the trigger; otherwise the jump could start again.
        Assert.False(animator.GetBool("Jump"));
        Assert.Equal("Jumping", animator.NextState()!.Value.Tag);
        // These 0.2 seconds outlast the fade of 0.1, but not the jump clip of 0.4.
        Frames(10);
        Assert.False(animator.IsInTransition());
        Assert.Equal(15, body.LocalPosition.Y, 0.001f);
        // By now 0.82 seconds have passed since the trigger, more than the clip of 0.4 and the
        // fade back of 0.1. After = 1 therefore counts clip lengths: one whole second would not be
        // over yet.
        Frames(30);
        Assert.Equal("Movement", animator.CurrentState().Tag);
        Assert.Equal(10.5f, body.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void A_disabled_animator_keeps_its_pose_and_takes_values()
    {
        var (animator, body) = Creature();
        Frames();
        animator.Enabled = false;
        animator.SetFloat("Speed", 2);
        Frames(5);
        Assert.Equal(10, body.LocalPosition.Y, 0.001f);
        // Advancing by no time still applies the new Speed, even while the animator is disabled:
        // full run gives 10 + 1.
        animator.Advance(0);
        Assert.Equal(11, body.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void Joints_scale_by_parameter_and_keep_their_binding_when_renamed_and_moved()
    {
        var (animator, body) = Creature();
        body.SceneObject.Name = "body_old";
        // A new object takes the name that the clips use. The pose must still go to the renamed
        // joint, so names are not looked up again after the animator was added.
        new SceneObject("body", animator.SceneObject);
        animator.SetFloat("Height", 1);
        animator.SetFloat("Speed", 2);
        Frames();
        Assert.Equal(new Vector3(2), body.LocalScale);
        Assert.Equal(11, body.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void Overrides_replace_clips_while_it_plays()
    {
        var (animator, body) = Creature();
        animator.SetFloat("Speed", 2);
        var replaced = new AnimatorOverride { Controller = animator.Controller! };
        // The key is the name of the clip to replace. At Speed 2 it has the full weight, so the
        // lift is 3 instead of 1, and null brings the old clip back.
        replaced.Set("run", Lift("sneak", 3));
        animator.Override = replaced;
        Frames();
        Assert.Equal(13, body.LocalPosition.Y, 0.001f);
        replaced.Set("run", null);
        Frames();
        Assert.Equal(11, body.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void A_leg_reaches_its_target_and_keeps_its_bend()
    {
        var hip = new SceneObject("hip").Transform;
        var knee = new SceneObject("knee", hip.SceneObject).Transform;
        var foot = new SceneObject("foot", knee.SceneObject).Transform;
        hip.Position = new Vector3(0, 2, 0);
        knee.Position = new Vector3(0, 1, 0.1f);
        foot.Position = Vector3.Zero;
        // Both bones are about 1.005 long and the target is about 1.53 from the hip, so the leg
        // can reach it only by bending.
        LegSolver.Bend(hip, knee, foot, new Vector3(0.2f, 0.5f, 0.2f));
        Assert.True(Vector3.Distance(foot.Position, new Vector3(0.2f, 0.5f, 0.2f)) < 0.01f);
        Assert.True(knee.Position.Z > 0.2f, "the knee still bends forward");
        // The target is 11 away, but the leg reaches only about 2.01. The triangle has no solution
        // then, and the result must still be a number.
        LegSolver.Bend(hip, knee, foot, new Vector3(0, -9, 0));
        Assert.False(float.IsNaN(foot.Position.X));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(20)]
    public void Feet_lie_flat_on_a_slope_also_if_the_body_is_tilted_along_it(float tilt)
    {
        var slope = Vector3.Transform(Vector3.UnitY, Rotations.FromAngles(20, 0, 0));
        var creature = new SceneObject("creature") { Transform = { Rotation = Rotations.FromAngles(tilt, 0, 0) } };
        Transform body = Joint(creature), hip = Joint(body.SceneObject), knee = Joint(hip.SceneObject), foot = Joint(knee.SceneObject);
        var leg = creature.Add<LegSolver>(it => (it.Upper, it.Lower, it.Foot) = (hip, knee, foot));
        creature.Add<GroundPlanter>(it => (it.Body, it.Legs, it.Ground) = (body, [leg], Find));
        // The pose is set anew before each frame, because the planter turns the same joints and
        // its corrections would otherwise add up. The 60 frames give it 1.2 seconds to settle.
        for (int i = 0; i < 60; i++)
        {
            // The pose that an animator would set.
            foreach (var joint in (Transform[])[hip, knee, foot])
                joint.LocalRotation = Quaternion.Identity;
            (body.LocalPosition, knee.LocalPosition, foot.LocalPosition) = (Vector3.UnitY, new Vector3(0, -0.5f, 0.1f), new Vector3(0, -0.5f, 0));
            Frames();
        }
        Assert.Equal(0, Maths.Angle(slope, foot.Up), 0.5f);

        static Transform Joint(SceneObject parent) => new SceneObject("joint", parent).Transform;

        // Stands in for a ray cast onto an endless plane through the origin. The height comes from
        // normal · point = 0, solved for Y; the length is ignored, so there is ground everywhere.
        bool Find(Vector3 above, float length, out Vector3 point, out Vector3 normal)
        {
            (point, normal) = (above with { Y = -(slope.X * above.X + slope.Z * above.Z) / slope.Y }, slope);
            return true;
        }
    }
}
