/*
 * Steers the creature with held keys, a gamepad stick or teleports, steps the game frame by frame,
 * and compares its positions and flags with expected ranges. A test has to enter a level first,
 * because Avatar is null until Enter or EnterLevel has set it. Stand then puts the creature at a
 * start point and lets half a second pass. Go runs frames of 1/60 second and calls back after each
 * one, so that a test can catch what lasts for a single frame. Speeds come from the distance
 * covered in the time stepped.
 */
namespace Tamsel.Actors.Tests;

public sealed class WalkingTests : WalkTest
{
    /// <summary>
    /// The hands count as feet here, so all four joints have to pass the test for sliding.
    /// </summary>
    private static readonly string[] _feet = ["hand_l", "hand_r", "foot_l", "foot_r"];

    [Fact]
    public void Keys_walk_run_and_stroll_at_their_speeds_and_feet_do_not_slide()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        // Keys, speed, and the share of the way during which each foot stands still on the ground. Fast steps have less.
        foreach (var (keys, speed, stands) in new (Key[], float, float)[] { ([Key.W], 3.2f, 0.12f), ([Key.W, Key.LeftShift], 6.4f, 0.03f),
            ([Key.W, Key.LeftControl], 1.6f, 0.25f) })
        {
            // These 0.6 seconds keep the start out of the measurement: the creature gets up to
            // speed before its position is noted. Go lets the keys go at its end, and the next
            // call holds them again without a frame in between.
            Go(0.6f, keys);
            var from = Place.Position;
            var ways = Array.ConvertAll(_feet, static _ => new List<Vector3>());
            // Two seconds are 120 frames, so each joint gets 120 positions, which make 119 pairs
            // of neighbours below.
            Go(2, keys, () =>
            {
                for (int i = 0; i < _feet.Length; i++)
                    ways[i].Add(Joint(_feet[i]).Position);
            });
            Assert.Equal(speed * 2, Vector3.Distance(from, Place.Position), 0.2f);
            foreach (var way in ways)
            {
                // The distance between two frames times 60 is the joint's speed per second. Below
                // 15 % of the walking speed it counts as still: at 3.2 that is less than 0.48 per
                // second, or 0.008 per frame. The average of the ones and zeros is the share of
                // still frames, so a limit of 0.12 needs at least 15 of the 119 pairs.
                float still = way.Zip(way.Skip(1), (a, b) => Vector3.Distance(a, b) * 60 < speed * 0.15f ? 1f : 0f).Average();
                Assert.True(still > stands, $"at {speed} a foot stands still for {still:0.00} of the way");
            }
            // A second without keys lets the creature come to rest before it is put back for the
            // next keys.
            Go(1);
            Stand(new Vector3(0, 0.1f, -20));
        }
    }

    [Fact]
    public void The_head_stays_out_of_walls()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        var wall = new SceneObject("Wall");
        wall.Transform.Position = new Vector3(0, 1, -17);
        // With its middle at -17 and a depth of 1, the wall has its near face at z = -17.5. The
        // creature starts 2.5 units before it and needs less than a second at 3.2, so it pushes
        // against the wall for the rest of the two seconds.
        wall.Add<BoxCollider>().Size = new Vector3(6, 3, 1);
        Go(2, [Key.W]);
        Assert.InRange(Place.Position.Z, -17.9f, -17.7f);
        // The glasses may come within 0.01 of the face at -17.5 but not into it, although the
        // creature itself stops at least 0.2 before the wall.
        Assert.InRange(Joint("glasses").Position.Z, -17.8f, -17.51f);
        // The body comes back to its place as soon as there is room.
        Go(0.5f, [Key.S]);
        Go(0.5f);
        Assert.Equal(Place.Position.Z, Joint("Root").Position.Z, 0.02f);
    }

    [Fact]
    public void A_gamepad_walks_as_far_as_its_stick_is_pushed()
    {
        Enter("CourseWalk");
        Hand.Push(PadAxis.LeftY, 0);
        Press("GoOnButton"); // the game has seen that there is a gamepad now
        Run(0.5f);
        // The speed follows the push: 0.6 of 3.2 is about 1.9. The stick's own button makes it a
        // run. Nothing lets that button go after its round, so its entry has to be the last one.
        foreach (var (push, held, speed) in new[] { (1f, (PadButton?)null, 3.2f), (0.6f, null, 1.9f), (1, PadButton.LeftStick, 6.4f) })
        {
            Stand(new Vector3(0, 0.1f, -20));
            Hand.Push(PadAxis.LeftY, push);
            if (held is { } button)
                Hand.Hold(button);
            Go(0.5f);
            var from = Place.Position;
            Go(1);
            // Just one second is stepped after the start, so the way along z is the speed itself.
            // The tolerance of 0.35 is far smaller than the 1.3 between the two nearest speeds.
            Assert.Equal(speed, Place.Position.Z - from.Z, 0.35f);
            Hand.Push(PadAxis.LeftY, 0);
        }
        Hand.Hold(PadButton.South);
        // Twelve frames are enough to leave the ground and too few to be back on it.
        Go(0.2f);
        Assert.False(Avatar.IsGrounded);
    }

    [Fact]
    public void The_creature_never_falls_on_stairs_and_slopes()
    {
        Enter("CourseWalk");
        // The first way leads up the stairs, over the bridge and down the slope, the second one over the hill.
        foreach (var (from, yaw, rise) in new[] { (new Vector3(-1.5f, 0.1f, 1.5f), Key.W, 1.2f), (new Vector3(-7, 0.1f, 9), Key.S, 1.3f) })
        {
            Stand(from);
            float highest = 0;
            // The flags are tested in each frame, because a fall of one frame on the edge of a
            // step would be over by the end of the walk. At 3.2 the 1.6 seconds lead about 5 units
            // far.
            Go(1.6f, [yaw], () =>
            {
                Assert.True(Avatar.IsGrounded, $"in the air at {Place.Position}");
                Assert.False(Avatar.AnimationInFalling, $"falls at {Place.Position}");
                highest = MathF.Max(highest, Height);
            });
            // The height reached proves that the creature took the way over the top and wasn't
            // stopped at its foot.
            Assert.Equal(rise, highest, 0.1f);
        }
    }

    [Fact]
    public void A_jump_lifts_the_creature_and_ends_in_a_step()
    {
        Enter("CourseWalk");
        Stand(new Vector3(0, 0.1f, -20));
        float highest = 0;
        // On slow machines, a short press begins and ends within one frame.
        Hand.Hold(Key.Space);
        Hand.LetGo(Key.Space);
        // Six frames after the press the creature has to be in the air. The highest point is
        // collected here and in the longer stretch below, so it doesn't matter in which of them it
        // lies.
        Go(0.1f, [], () => highest = MathF.Max(highest, Height));
        Assert.False(Avatar.IsGrounded);
        Assert.True(Avatar.AnimationInJumping);
        Go(0.7f, [], () => highest = MathF.Max(highest, Height));
        Assert.InRange(highest, 1, 1.4f);
        Assert.True(Avatar.IsGrounded);
        // The creature is on the ground before its animation is done: the closing step gets
        // another 0.4 seconds.
        Go(0.4f);
        Assert.False(Avatar.AnimationInJumping || Avatar.AnimationInAction);
    }

    [Fact]
    public void Jumps_are_equally_high_on_slow_and_on_fast_machines()
    {
        Enter("CourseWalk");
        var heights = new List<float>();
        // The first rate is the measure for the others, as heights[0] is what they are compared
        // with.
        foreach (int framesPerSecond in new[] { 60, 15, 30, 240 })
        {
            Stand(new Vector3(0, 0.1f, -20));
            float highest = 0;
            Hand.Hold(Key.Space);
            Hand.LetGo(Key.Space);
            for (int i = 0; i < framesPerSecond; i++)
            {
                // Go always steps by 1/60 second, so the frames are stepped here directly. Each
                // rate gets one second in all, for example 15 frames of 1/15.
                Frame(1f / framesPerSecond);
                highest = MathF.Max(highest, Height);
            }
            heights.Add(highest);
        }
        Assert.All(heights, height => Assert.Equal(heights[0], height, 0.04f));
    }

    [Fact]
    public void The_creature_swims_and_never_leaves_the_island()
    {
        Enter("IslandSwim");
        Go(6, [Key.S]);
        Assert.True(Avatar.MoverSwimming, $"{Place.Position} {Avatar.IsGrounded}");
        Assert.True(Avatar.AnimationInSwimming);
        Assert.InRange(Joint("head").Position.Y, 0.05f, 0.5f);
        // The creature isn't put back between these legs: each one starts where the last one
        // ended, which leads it along the border in several directions.
        foreach (var keys in new Key[][] { [Key.S], [Key.S, Key.D], [Key.D], [Key.A, Key.S] })
        {
            Go(9, [.. keys, Key.LeftShift]);
            Assert.InRange(new Vector2(Place.Position.X, Place.Position.Z).Length(), 10, 54);
            Assert.InRange(Height, -0.1f, 12);
        }
    }

    [Fact]
    public void A_creature_that_is_there_before_its_ground_does_not_swim()
    {
        Enter("IslandSwim");
        Go(1);
        var controller = Avatar.MoverCharController!;
        // Without its controller, the creature stays where it is put while there is no ground
        // below it.
        controller.Enabled = false;
        Place.Position = new Vector3(0, 3, -45);
        Frames(2);
        var ground = new SceneObject("Ground");
        ground.Transform.Position = new Vector3(0, 2.5f, -45);
        // The box is 1 high around 2.5, so its top is at 3, exactly where the creature waits. It
        // has to stand there a second after the controller is back, neither fallen nor swimming.
        ground.Add<BoxCollider>(static box => box.Size = new Vector3(10, 1, 10));
        controller.Enabled = true;
        Go(1);
        Assert.Equal((3, false), (MathF.Round(Height, 1), Avatar.MoverSwimming));
    }

    [Fact]
    public void Feet_splash_in_shallow_water_only()
    {
        Enter("IslandSwim");
        bool hasWaded = false, hasSplashed = false;
        Go(6, [Key.S], () =>
        {
            hasWaded |= Avatar.MoverWading;
            // A footstep counts as a splash only while its object is active and its water level is
            // above zero.
            hasSplashed |= Objects.All<SurfaceFXFootstep>().Any(static step => step.waterLevel > 0 && step.SceneObject.Active);
            // Wading is noted first, so a splash in the very frame in which wading begins is
            // allowed, and one in an earlier frame is not.
            Assert.True(hasWaded || !hasSplashed, $"a splash on dry land at {Place.Position}");
        });
        Assert.True(hasWaded && hasSplashed);
        Assert.True(Avatar.MoverSwimming && !Avatar.MoverWading);
    }

    [Fact]
    public void The_creature_never_gets_lost_or_stumbles_on_the_island()
    {
        EnterLevel("island", new Vector3(-4, 3, -17));
        // Gates would take the creature to other lands.
        foreach (var gate in Objects.All<LevelGate>())
            gate.Destroy();
        Go(1);
        // The fixed seed gives the same legs in each run, so that a failure can be repeated.
        var random = new Random(5);
        Key[] ways = [Key.W, Key.A, Key.S, Key.D];
        int air = 0, stumbles = 0;
        for (int leg = 0; leg < 150; leg++)
        {
            // Both ways can be the same or opposite ones. Without the run key, W is held as the
            // third key and adds a pull forwards.
            Key[] keys = [ways[random.Next(4)], ways[random.Next(4)], random.Next(2) == 0 ? Key.LeftShift : Key.W];
            Go(1.5f, keys, () =>
            {
                // If the creature leaves the ground for only one or two frames, its animation jerks.
                stumbles += Avatar.IsGrounded && air is 1 or 2 ? 1 : 0;
                air = Avatar.IsGrounded ? 0 : air + 1;
                // 150 frames are 2.5 seconds: whoever is in the air for longer has fallen out of
                // the world or hangs somewhere.
                Assert.InRange(air, 0, 150);
            });
            Assert.InRange(Height, -0.3f, 14);
            Assert.InRange(new Vector2(Place.Position.X, Place.Position.Z).Length(), 0, 52);
            if (leg % 10 != 9)
                continue;
            // After each tenth leg, the creature is dropped from a height of 12 at a random place,
            // so that the walk also covers parts that the keys alone may not reach.
            Stand(new Vector3(random.Next(-28, 30), 12, random.Next(-22, 26)));
            Go(1);
            // The drop happened outside the callback above, so a count from before it would be
            // wrong for the next leg.
            air = 0;
        }
        Assert.InRange(stumbles, 0, 2);
    }

    [Fact]
    public void A_walk_allocates_nothing_but_what_its_steps_stir_up()
    {
        Enter("CourseWalk");
        int clean = 0;
        // On a busy machine, sounds and effects of the first steps may load late, and the test itself looks at threads more often. The walk's own
        // allocations would come in each frame.
        for (int lap = 0; lap < 8 && clean < 20; lap++)
        {
            Stand(new Vector3(0, 0.1f, -30));
            Go(1, [Key.W]);
            // The counter covers this thread only. The array of keys and the callback for the next
            // call are made after this reading, so they count against the first frame.
            long last = GC.GetAllocatedBytesForCurrentThread();
            clean = 0;
            Go(1, [Key.W], () =>
            {
                long now = GC.GetAllocatedBytesForCurrentThread();
                // A frame is clean if the counter hasn't moved since the frame before.
                clean += now == last ? 1 : 0;
                last = now;
            });
        }
        // A lap has 60 frames, and 20 clean ones in the last lap are enough. An allocation in each
        // frame would leave none.
        Assert.InRange(clean, 20, 60);
    }

    [Fact]
    public void Wings_carry_the_creature_until_it_folds_them_or_lands()
    {
        Enter("CourseWalk");
        Avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>("40471")!.serializedActorInfo!);
        // The new body takes a while to build, and the wings have to be there before Space can
        // open them.
        Until(() => Avatar.HasWings && Avatar.BuildState == ActorBuildState.Built);
        foreach (bool folds in new[] { false, true })
        {
            Stand(new Vector3(0, 6, -20));
            // Stand lets half a second pass, in which the creature falls. This puts it back to the
            // full height, and the next 0.1 seconds let it fall a little, so that Space is pressed
            // in the air.
            Avatar.Teleport(new Vector3(0, 6, -20), Quaternion.Identity);
            Go(0.1f);
            Go(0.05f, [Key.Space]);
            Assert.Equal(ActorBase.EGlideState.Gliding, Avatar.GlideState);
            float from = Height;
            Go(1);
            // The wings slow the fall to between 0.5 and 2 units in a second.
            Assert.InRange(from - Height, 0.5f, 2);
            Assert.True(Avatar.AnimationInGliding);
            if (folds)
            {
                Go(0.05f, [Key.Space]);
                Assert.Equal(ActorBase.EGlideState.GlideFalling, Avatar.GlideState);
            }
            // With folded wings one second is enough to reach the ground; a glide gets four.
            Go(folds ? 1 : 4);
            Assert.Equal((true, ActorBase.EGlideState.None), (Avatar.IsGrounded, Avatar.GlideState));
        }
    }

    [Fact]
    public void Lily_pads_carry_creatures()
    {
        EnterLevel("island", new Vector3(-4, 3, -17));
        Go(1);
        var pads = Objects.All<Lilypad>();
        // Without this, a level that has no pads would pass, as the loop would have nothing to
        // test.
        Assert.NotEmpty(pads);
        foreach (var pad in pads)
        {
            Stand(pad.Transform.Position + 0.3f * Vector3.UnitY);
            Assert.False(Avatar.MoverSwimming || Avatar.MoverWading, $"{pad.Transform.Position}");
        }
    }

    [Fact]
    public void Whoever_glides_into_the_sea_swims_at_once()
    {
        Enter("IslandSwim");
        Avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>("40471")!.serializedActorInfo!);
        Until(() => Avatar.HasWings && Avatar.BuildState == ActorBuildState.Built);
        Go(6, [Key.S]);
        Assert.True(Avatar.MoverSwimming);
        // The creature swims at this spot, so the place 6 units above it is surely over deep
        // water.
        Avatar.Teleport(Place.Position + Vector3.UnitY * 6, Place.Rotation);
        Go(0.1f);
        Go(0.05f, [Key.Space]);
        Assert.Equal(ActorBase.EGlideState.Gliding, Avatar.GlideState);
        Until(() => Avatar.MoverSwimming);
        Go(1);
        Assert.True(Avatar.AnimationInSwimming);
    }

    [Fact]
    public void A_glide_goes_on_after_a_gesture()
    {
        Enter("CourseWalk");
        Avatar.SetNewInfo(BaseDef.GetDefComponent<ActorInfoDefComponent>("40471")!.serializedActorInfo!);
        Until(() => Avatar.HasWings && Avatar.BuildState == ActorBuildState.Built);
        // The height has to last for the whole test: 4.65 seconds at no more than 2 units per
        // second use up less than 10 of the 25.
        Avatar.Teleport(new Vector3(0, 25, -20), Quaternion.Identity);
        Go(0.1f);
        Go(0.05f, [Key.Space]);
        Go(0.5f);
        Avatar.SetAction(ActorActionType.Yes);
        Go(4);
        // Both are tested, because the glide could go on while the animation stays with the
        // gesture.
        Assert.Equal(ActorBase.EGlideState.Gliding, Avatar.GlideState);
        Assert.True(Avatar.AnimationInGliding);
    }
}
