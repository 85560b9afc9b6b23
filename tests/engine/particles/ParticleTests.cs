/*
 * Runs particle effects for exact stretches of time and compares the number, place and state of
 * their particles with values worked out by hand. `Make` builds an effect that emits nothing until
 * a test sets it up, and `Seconds` advances the engine in frames of 1/60 second. Counts follow
 * from rate times time plus bursts, so the length and order of the steps decide the expected
 * numbers. The last test measures allocations instead.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class ParticleTests : EngineTest
{
    /// <summary>
    /// The quiet defaults are set before `setUp` runs, so a test can override them.
    /// </summary>
    private static ParticleEffect Make(Action<ParticleEffect> setUp, SceneObject? parent = null) =>
        new SceneObject("Effect", parent).Add<ParticleEffect>(effect =>
    {
        (effect.Rate, effect.Shape.Kind) = (0, ParticleShapeKind.Point);
        setUp(effect);
    });

    /// <summary>
    /// Rounds to whole frames, so 0.25 gives 15 and 0.52 gives 31. Without rounding, a product just
    /// below a whole number would lose a frame.
    /// </summary>
    private void Seconds(float seconds) => Frames((int)MathF.Round(seconds * 60), 1 / 60f);

    [Fact]
    public void ARateAndBurstsFillTheRunAndALoopRepeatsIt()
    {
        var effect = Make(e =>
        {
            (e.Rate, e.Duration, e.Lifetime) = (20, 2, 100);
            e.Bursts.Add(new ParticleBurst { Time = 0.5f, Least = 3, Most = 3, Cycles = 2, Interval = 0.5f });
            e.Bursts.Add(new ParticleBurst { Least = 5, Most = 5 });
        });
        Seconds(0.25f);
        // 20 a second for 0.25 seconds gives 5, and the burst at time 0 adds 5.
        Assert.Equal(5 + 5, effect.Count);
        Seconds(1.75f);
        // A full run of 2 seconds gives 40 by rate, 5 from the burst at the start, and 3 each at
        // 0.5 and 1 second.
        Assert.Equal(40 + 5 + 6, effect.Count);
        Seconds(2);
        Assert.Equal(2 * 51, effect.Count);
        Seconds(1);
        // Looping ends in the middle of the third run. That run still finishes, which makes three
        // times 51.
        effect.IsLooping = false;
        Seconds(2);
        Assert.Equal(3 * 51, effect.Count);
        Assert.False(effect.IsPlaying);
        // The effect no longer emits, but its particles live for 100 seconds.
        Assert.True(effect.IsAlive);
    }

    [Fact]
    public void ParticlesThatNobodySeesMoveLessOftenAndCatchUp()
    {
        var eye = new SceneObject("Eye").Add<Camera>();
        var effect = Make(e => (e.Rate, e.Lifetime, e.Speed) = (60, 100, 0));
        // Behind the camera, so the effect isn't seen until the camera turns to it.
        effect.Transform.Position = new Vector3(0, 0, -5);
        Seconds(1);
        int changes = 0;
        for (int i = 0; i < 36; i++)
        {
            int before = effect.Count;
            Frames(1, 1 / 60f);
            // At 60 a second a visible effect would gain a particle in each frame, so the frames
            // in which the count changes show how often it is updated.
            changes += effect.Count == before ? 0 : 1;
        }
        Assert.InRange(changes, 2, 3);
        eye.Transform.LookAt(effect.Transform.Position);
        Seconds(0.4f);
        // 60 + 36 + 24 frames make 120 particles, so the time spent unseen is made up in full.
        Assert.InRange(effect.Count, 119, 121);
    }

    [Fact]
    public void AnEffectThatIsPutSomewhereElseLeavesNoParticlesBehind()
    {
        var effect = Make(e => (e.Rate, e.Duration, e.Lifetime, e.Speed, e.IsWarm) = (10, 2, 100, 0, true));
        effect.Transform.Position = new Vector3(0, -20000, 0);
        Seconds(0.5f);
        effect.Transform.Position = new Vector3(3, 0, 0);
        Seconds(0.1f);
        // A warm start fills in a whole run, 10 * 2 = 20, and 0.1 seconds add one. Had the half
        // second at the old place been kept, there would be 5 more.
        Assert.InRange(effect.Count, 20, 22);
        Assert.All(effect.Live.ToArray(), static particle => Assert.Equal(new Vector3(3, 0, 0), particle.Position));
    }

    [Fact]
    public void ParticlesObeyGravityWindAndTheirOwnTime()
    {
        var effect = Make(e => (e.Speed, e.Lifetime, e.Gravity) = (10, 2, 1));
        effect.Transform.LocalAngles = new Vector3(270, 0, 0); // upwards
        effect.Emit(1);
        Seconds(1);
        // Thrown upwards at 10, after one second: 10 - 9.81 / 2 = 5.095. The tolerance allows for
        // moving in frames.
        Assert.Equal(10 - 9.81f / 2, effect.Live[0].Position.Y, 0.15f);
        Assert.Equal(0.5f, effect.Live[0].Share, 0.01f);
        // Writes into the live particle itself, and the colour must survive the following updates.
        effect.Live[0].Color = Color.Red;
        Seconds(0.5f);
        Assert.Equal(Color.Red, effect.Live[0].Color);
        // Brings the total to 121 frames, just past the lifetime of 2 seconds.
        Seconds(0.52f);
        Assert.Equal(0, effect.Count);
        effect.Emit(1, new Vector3(7, 8, 9));
        Assert.Equal(new Vector3(7, 8, 9), effect.Live[0].Position);
    }

    [Fact]
    public void PlayStopPauseAndActivationDoWhatTheySay()
    {
        var root = Make(e => e.Rate = 10);
        var child = Make(e => (e.Rate, e.Lifetime) = (10, 0.5f), root.SceneObject);
        Seconds(1);
        Assert.True(root.Count > 0 && child.Count > 0);

        root.Pause();
        var places = root.Live.ToArray();
        Seconds(1);
        Assert.Equal(places, root.Live.ToArray());
        root.Play();
        // Only the root stops emitting. Its particles live on, and the child keeps playing.
        root.Stop(withBelow: false);
        Assert.Equal((false, true, true), (root.IsPlaying, root.IsAlive, child.IsPlaying));
        root.Stop();
        // Longer than the child's lifetime of 0.5 seconds, so its last particles are gone.
        Seconds(0.6f);
        Assert.False(child.IsAlive);
        root.Play();
        Seconds(0.2f);
        // 10 a second for 0.2 seconds. Only the child is counted, since the root may still have
        // older particles.
        Assert.Equal(2, child.Count);
        root.Stop(withBelow: true, clear: true);
        Assert.False(root.IsAlive || child.IsAlive);

        root.SceneObject.SetActive(false);
        root.SceneObject.SetActive(true);
        Seconds(0.2f);
        // Switching the object off and on starts both effects again from nothing.
        Assert.Equal((2, 2), (root.Count, child.Count));
        root.Enabled = false;
        Seconds(1);
        root.Enabled = true;
        // Disabling only freezes the effect: the second spent disabled adds and removes nothing.
        Assert.Equal(2, root.Count);

        root.Rewind();
        Assert.Equal((0, 0, true), (root.Count, root.Time, root.IsPlaying));
        root.Emits = false;
        // Moves the effect on by itself, without a frame of the engine.
        root.Advance(1);
        Assert.Equal((0, false), (root.Count, root.IsEmitting));
        Clock.TimeScale = 0;
        root.Emits = true;
        Seconds(1);
        Assert.Equal(0, root.Count);
        // The time scale is global and would hold up whatever runs afterwards.
        Clock.TimeScale = 1;
    }

    [Fact]
    public void DropsSplashWhereTheyHitAndLeaveTrails()
    {
        new SceneObject("Ground").Add<BoxCollider>(box => box.Size = new Vector3(20, 1, 20));
        var splash = Make(e => (e.StartsItself, e.Lifetime) = (false, 5));
        var hits = new List<string>();
        var rain = Make(e =>
        {
            (e.Gravity, e.Lifetime, e.Obstacles, e.Bounce, e.Speed) = (1, 10, LayerMask.All, -1, 0);
            e.Trail = new ParticleTrail();
            e.Followers.Add(new ParticleFollower { Effect = splash, Count = 3 });
        });
        rain.Hit += collider => hits.Add(collider.Name);
        rain.Transform.Position = new Vector3(0, 5, 0);
        rain.Emit(4);
        Seconds(2);
        // The drops end where they hit, long before their 10 seconds are over, and each of the 4
        // starts 3 splash particles.
        Assert.Equal((0, 12), (rain.Count, splash.Count));
        Assert.Equal(["Ground", "Ground", "Ground", "Ground"], hits);
        // The box is 1 high around the origin, so its top is at 0.5.
        Assert.Equal(0.5f, splash.Live[0].Position.Y, 0.02f);
    }

    [Fact]
    public void BoundsHoldEverythingAndAMovedEffectLeavesAnEvenRow()
    {
        var effect = Make(e => (e.RatePerUnit, e.Speed, e.Lifetime) = (4, 0, 10));
        effect.Transform.Angles = new Vector3(20, 30, 40);
        // Lets the effect take note of its starting place, from which the distance is counted.
        Frames(1);
        for (int i = 0; i < 10; i++)
        {
            effect.Transform.Position += new Vector3(1, 0, 0);
            Frames(1);
        }
        // 10 moves of one unit at 4 particles a unit. They must be spread along the way, 0.25
        // apart, and not piled up where each frame ends.
        Assert.Equal(40, effect.Count);
        float[] row = [.. effect.Live.ToArray().Select(particle => particle.Position.X).Order()];
        for (int i = 1; i < row.Length; i++)
            Assert.Equal(0.25f, row[i] - row[i - 1], 0.01f);
        foreach (var particle in effect.Live)
            Assert.True(effect.Bounds.Contains(particle.Position), $"{particle.Position} outside of {effect.Bounds}");

        var carried = Make(e => (e.CarriesAlong, e.Speed, e.Lifetime) = (true, 0, 10));
        carried.Emit(1);
        // The particle was emitted at the origin and is carried along, so the bounds have to
        // follow it.
        carried.Transform.Position = new Vector3(0, 3, 0);
        Frames(1);
        Assert.True(carried.Bounds.Contains(new Vector3(0, 3, 0)));
    }

    [Fact]
    public void ASteadyFountainAllocatesNothing()
    {
        var splash = Make(e => (e.StartsItself, e.Lifetime) = (false, 0.5f));
        Make(e =>
        {
            (e.Rate, e.Lifetime, e.Gravity, e.Eddies) = (300, new ValueRange(0.5f, 1), 1, 1);
            e.Trail = new ParticleTrail { Ratio = 0.5f };
            e.Bursts.Add(new ParticleBurst { Cycles = 0, Interval = 0.2f });
            e.Followers.Add(new ParticleFollower { Effect = splash });
        });
        // Much longer than the longest lifetime of 1 second, so the number of particles has
        // settled and the buffers have grown.
        Seconds(12);
        // The least of five measurements counts: a stray allocation by the runtime spoils one of
        // them, while a steady one shows up in all five.
        long least = long.MaxValue;
        for (int i = 0; i < 5; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int frame = 0; frame < 100; frame++)
                GameLoop.Frame(1 / 60f);
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }
}
