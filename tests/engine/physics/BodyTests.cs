/*
 * Checks rigid bodies by running a small scene for a while and comparing places, velocities and
 * spins with values worked out by hand. The tests build scenery and crates with helpers such as
 * Box, Ground and Crate, act on a body through impulses, forces, joints or its Transform, and then
 * let time pass through Run or Frames. Tests of ordinary motion use 50 frames a second, while
 * those about drawing and code-placed bodies use 144, so that frames and physics steps do not
 * coincide.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class BodyTests : PhysicsTest
{
    private const float Second = 1;

    /// <summary>
    /// Rounds instead of truncating, so that a product just below a whole number does not lose a
    /// frame. Run(Second / 10) is 5 frames and Run(Second / 2) is 25.
    /// </summary>
    private void Run(float seconds) => Frames((int)MathF.Round(seconds * 50), 0.02f);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void APileOfCratesComesToRestAndTopplesWhenItsFloorGoes(bool onMesh)
    {
        // The box is 1 thick with its middle at -0.5, so its top lies at height 0.
        Collider floor = onMesh ? Ground() : Box(new Vector3(0, -0.5f, 0), new Vector3(40, 1, 40));
        var crates = new List<RigidBody>();
        for (int row = 0; row < 4; row++)
        {
            // Rows of 4, 3, 2 and 1 make ten crates of side 1. The shift of 0.52 per row puts each
            // upper crate over the gap between two lower ones. Each layer starts 0.02 above the
            // one below, so the top crate sinks about 0.08 while the pile settles, which the limit
            // of 0.15 allows.
            for (int i = 0; i < 4 - row; i++)
                crates.Add(Crate(new Vector3(i * 1.05f + row * 0.52f, 0.52f + row * 1.02f, 0.3f)));
        }
        var places = crates.ConvertAll(crate => crate.Transform.Position);
        Run(4 * Second);
        for (int i = 0; i < crates.Count; i++)
        {
            Assert.True(Vector3.Distance(crates[i].Transform.Position, places[i]) < 0.15f,
                $"crate {i} wandered from {places[i]} to {crates[i].Transform.Position}");
            Assert.True(crates[i].Velocity.Length() <= 0.1f, $"crate {i} still moves at {crates[i].Velocity}");
        }
        // The crates are at rest here, so losing the floor must set them moving again. The top one
        // starts near 3.5 and falls about 4.9 in a second, which brings it just below the limit of
        // -1.
        floor.SceneObject.DestroyNow();
        Run(Second);
        Assert.All(crates, crate => Assert.True(crate.Transform.Position.Y < -1, $"{crate.Transform.Position}"));
    }

    [Fact]
    public void ForcesFollowTheLawsOfMechanics()
    {
        var body = Crate(Vector3.Zero);
        body.UseGravity = false;
        body.SpinDrag = 0;
        body.Mass = 2;
        body.Transform.Angles = new Vector3(0, 90, 0);

        // The quarter turn about Y makes the body's own Z axis point along world X. An impulse of
        // 4 on mass 2 gives a speed of 2, hence the place (2, 0, 0) after a second.
        body.Kick(new Vector3(0, 0, 4), Axes.Own);
        Run(Second);
        Assert.True(Vector3.Distance(body.Pose.Position, new Vector3(2, 0, 0)) < 0.05f, $"{body.Pose.Position}");

        body.Halt();
        for (int i = 0; i < 50; i++)
        {
            // A push acts for a single step, so it is repeated in each of the 50 frames. Force 6
            // on mass 2 for one second gives a speed of 3.
            body.Push(new Vector3(0, 6, 0));
            Frames(1, 0.02f);
        }
        Assert.Equal(3, body.Velocity.Y, 0.01f);

        // A cube of side 1 and mass 2 has an inertia of 1/3.
        body.Halt();
        body.KickSpin(new Vector3(0, 1, 0));
        Frames(1, 0.02f);
        Assert.Equal(3, body.Spin.Y, 0.01f);
        // Unlike the impulse before it, a torque is multiplied by the time step: 10 * 0.02 / (1/3)
        // adds 0.6 to the spin of 3.
        body.Twist(new Vector3(0, 10, 0));
        Frames(1, 0.02f);
        Assert.Equal(3.6f, body.Spin.Y, 0.01f);

        body.Halt();
        // The impulse moves the body at 2 / 2 = 1. Its lever of 0.5 along X also gives an angular
        // impulse of -1 about Y, which the inertia of 1/3 turns into a spin of -3.
        body.KickAt(new Vector3(0, 0, 2), body.Pose.Position + new Vector3(0.5f, 0, 0));
        Frames(1, 0.02f);
        Assert.Equal(1, body.Velocity.Z, 0.01f);
        Assert.Equal(-3, body.Spin.Y, 0.01f);

        body.Frozen = Frozen.Rotation | Frozen.MoveX;
        body.Halt();
        // The same off-centre blow now also has an X part. Frozen directions must stay at exactly
        // 0, so the comparison has no tolerance.
        body.KickAt(new Vector3(2, 0, 2), body.Pose.Position + new Vector3(0.5f, 0, 0));
        Frames(1, 0.02f);
        Assert.Equal((0, 0), (body.Velocity.X, body.Spin.Length()));

        body.Frozen = Frozen.None;
        body.Drag = 1;
        body.Velocity = new Vector3(0, 0, 10);
        Run(Second);
        // Drag 1 leaves a share of 1/e after a second, about 3.68. The tolerance covers the
        // difference between a continuous decay and one in 50 steps.
        Assert.Equal(10 * MathF.Exp(-1), body.Velocity.Z, 0.2f);
    }

    [Fact]
    public void ABodyTurnsAboutTheMiddleOfItsMassNotItsOrigin()
    {
        // The crate's origin is at its bottom, not in its middle.
        var it = new SceneObject("Crate");
        it.Add<BoxCollider>(box => (box.Center, box.Size) = (new Vector3(0, 1, 0), new Vector3(1, 2, 1)));
        var body = it.Add<RigidBody>(b => b.UseGravity = false);
        body.KickSpin(new Vector3(1, 0, 0));
        Run(Second);
        // The box reaches from 0 to 2, so its middle (0, 1, 0) must keep its world place while the
        // origin circles it.
        Assert.True(Vector3.Distance(it.Transform.ToWorld(new Vector3(0, 1, 0)), new Vector3(0, 1, 0)) < 0.01f, "the middle stays");
        Assert.True(it.Transform.Position.Length() > 0.1f, "the foot swings");
    }

    [Fact]
    public void TheObjectIsDrawnBetweenTwoStepsAndCodeMayStillPutItAnywhere()
    {
        var body = Crate(Vector3.Zero);
        body.UseGravity = false;
        body.Velocity = new Vector3(1, 0, 0);
        float last = 0;
        for (int i = 0; i < 200; i++)
        {
            Frames(1, 1 / 144f);
            float x = body.Transform.Position.X;
            // The first frames are left out, because the drawn movement needs a few of them to
            // become even.
            if (i > 5)
                Assert.Equal(1 / 144f, x - last, 1e-4f);
            last = x;
        }
        body.Transform.Position = new Vector3(0, 5, 0);
        // No frame has run since the move, so the ray only hits if the collider follows the
        // Transform at once.
        Assert.True(Physics.Cast(new Ray(new Vector3(0, 5, -9), Vector3.UnitZ), out _));
        body.Halt();
        Run(Second);
        // An exact comparison: blending between steps must not draw the body back towards where it
        // was.
        Assert.Equal(new Vector3(0, 5, 0), body.Transform.Position);

        var parent = new SceneObject("Parent");
        parent.Transform.Position = new Vector3(7, 0, 300);
        parent.Transform.Angles = new Vector3(10, 20, 30);
        body.Velocity = new Vector3(0, 0, 1);
        Run(Second / 2);
        // The parent is far away and turned, yet the body must keep its world place and velocity:
        // half a unit before and half a unit after make Z = 1.
        body.SceneObject.SetParent(parent);
        Run(Second / 2);
        Assert.True(Vector3.Distance(body.Transform.Position, new Vector3(0, 5, 1)) < 0.05f, $"{body.Transform.Position}");
    }

    [Fact]
    public void AKinematicBodyCarriesAndPushesWhatItMeets()
    {
        var lift = Box(new Vector3(0, -0.5f, 0), new Vector3(4, 1, 4)).SceneObject.Add<RigidBody>(b => b.IsKinematic = true);
        var crate = Crate(new Vector3(0, 0.5f, 0));
        Run(Second);
        for (int i = 0; i < 120; i++)
        {
            // 120 moves add up to (2.4, 1.2, 0), so a crate that rides along goes from height 0.5
            // to 1.7.
            lift.Transform.Position += new Vector3(0.02f, 0.01f, 0);
            Frames(1, 0.02f);
        }
        Assert.True(Vector3.Distance(crate.Transform.Position, new Vector3(2.4f, 1.7f, 0)) < 0.15f, $"carried to {crate.Transform.Position}");

        lift.MoveTo(new Vector3(2.4f, 3, 0));
        Frames(3, 0.02f);
        Assert.Equal(3, lift.Transform.Position.Y, 0.001f);
    }

    [Fact]
    public void AFastBodyStaysInFrontOfThinThings()
    {
        Box(new Vector3(0, 0, 10), new Vector3(10, 10, 0.02f));
        var wall = Ground();
        wall.Transform.Position = new Vector3(100, 0, 0);
        foreach (var (from, way) in new[] { (Vector3.Zero, Vector3.UnitZ), (new Vector3(100, 10, 0), -Vector3.UnitY) })
        {
            var ball = new SceneObject("Ball");
            ball.Transform.Position = from;
            ball.Add<SphereCollider>(s => s.Radius = 0.1f);
            var body = ball.Add<RigidBody>(b => (b.UseGravity, b.IsFast) = (false, true));
            // At 200 units a second the ball covers 4 units in a frame of 0.02 seconds, far more
            // than the wall's thickness of 0.02. Both obstacles are 10 units from the start.
            body.Velocity = way * 200;
            Run(Second / 2);
            Assert.True(Vector3.Dot(body.Pose.Position - from, way) < 10.05f, $"went through, to {body.Pose.Position}");
        }
    }

    /// <summary>A sled can have a tree between its runners. Its speed must not grow while the tree holds it.</summary>
    [Fact]
    public void AFastBodyThatOnlyItsMiddleHoldsStandsStill()
    {
        Ground(side: 4, cells: 8, height: static (x, _) => MathF.Abs(x) < 0.1f ? 1 : 0);
        var sled = new SceneObject("Sled");
        sled.Transform.Position = new Vector3(0.05f, 2, 0.1f);
        foreach (float side in new[] { -0.8f, 0.8f })
            new SceneObject("Runner", sled) { Transform = { LocalPosition = new Vector3(side, 0, 0) } }.Add<SphereCollider>(s => s.Radius = 0.2f);
        var body = sled.Add<RigidBody>(b => b.IsFast = true);
        Run(3 * Second);
        // With its runners on the ground the sled would be at about 0.2, so a height above 0.5
        // shows that the ridge holds it. Gravity that kept adding up would give a speed of about
        // 29 after three seconds.
        Assert.True(body.Pose.Position.Y > 0.5f && body.Velocity.Length() < 1, $"{body.Pose.Position} {body.Velocity}");
    }

    /// <summary>With many frames a second, some have no physics step.</summary>
    [Fact]
    public void AMovingBodyStaysWhereCodePutsItAlsoInAFrameWithoutAStep()
    {
        var body = Crate(Vector3.Zero);
        body.UseGravity = false;
        body.Velocity = new Vector3(1, 0, 0);
        for (int height = 0; height < 10; height++)
        {
            Frames(5, 1 / 144f);
            body.Transform.Position = new Vector3(0, height, 0);
            Frames(1, 1 / 144f);
            Assert.Equal(height, body.Transform.Position.Y, 1e-4f);
        }
    }

    /// <summary>With many frames a second, code can move a body and let it go before the next physics step.</summary>
    [Fact]
    public void AFastBodyStaysWhereCodeHasPutItJustBeforeItsStart()
    {
        Ground();
        var ball = new SceneObject("Ball");
        ball.Transform.Position = new Vector3(0.1f, 5, 0.3f);
        ball.Add<SphereCollider>(s => s.Radius = 0.1f);
        var body = ball.Add<RigidBody>(b => (b.UseGravity, b.IsFast, b.IsKinematic) = (false, true, true));
        Run(Second / 10);
        ball.Transform.Position = new Vector3(0.1f, -5, 0.3f);
        Assert.Equal(-5, body.Pose.Position.Y);
        // The ball was moved from above the ground to below it. A sweep from the old place would
        // now stop it at the ground, so the sweep has to start from the new one.
        body.IsKinematic = false;
        Run(Second / 10);
        Assert.Equal(-5, body.Pose.Position.Y);
    }

    [Theory]
    [InlineData(32.475086f)]
    [InlineData(57.454983f)]
    [InlineData(57.904274f)]
    [InlineData(62.991516f)]
    public void ABallThatStaysInAPlaneComesToRestBetweenTwoWalls(float angle)
    {
        // The slabs cross at right angles, and the ball comes to rest in the groove on top.
        // Touching needs 0.5 + 0.33 = 0.83 between its middle and a slab's axis, but at these
        // angles one distance is smaller: 1.5 * cos(62.99°) is 0.68. So the ball starts slightly
        // inside one slab.
        foreach (float turn in new[] { angle, angle - 90 })
            Box(Vector3.Zero, new Vector3(8, 1, 1.4f)).Transform.Angles = new Vector3(0, 0, turn);
        var ball = new SceneObject("Ball");
        ball.Transform.Position = new Vector3(0, 1.5f, 0);
        ball.Add<SphereCollider>(s => s.Radius = 0.33f);
        var body = ball.Add<RigidBody>(b => (b.Drag, b.SpinDrag, b.Frozen) = (0.5f, 5, Frozen.MoveZ | Frozen.TurnX | Frozen.TurnY));
        Run(Second);
        Assert.True(body.Velocity.Length() < 0.1f, $"{body.Pose.Position} {body.Velocity}");
    }

    [Fact]
    public void AFixedJointHoldsAndPullsToItsMovedAnchor()
    {
        var wheel = Box(Vector3.Zero, Vector3.One).SceneObject.Add<RigidBody>(b => b.IsKinematic = true);
        var held = Crate(new Vector3(3, 0, 0), 0.5f);
        var joint = held.SceneObject.Add<FixedJoint>(j => j.Other = wheel);
        Run(Second);
        Assert.True(Vector3.Distance(held.Pose.Position, new Vector3(3, 0, 0)) < 0.05f, $"{held.Pose.Position}");
        for (int i = 0; i < 90; i++)
        {
            // After 90 turns of one degree, the point (3, 0, 0) of the wheel lies at (0, 0, -3) in
            // the world.
            wheel.Transform.Angles = new Vector3(0, i + 1, 0);
            Frames(1, 0.02f);
        }
        Run(Second / 2);
        Assert.True(Vector3.Distance(held.Pose.Position, new Vector3(0, 0, -3)) < 0.1f, $"turned along to {held.Pose.Position}");
        // The anchor is in the turned wheel's own space, so (2, 0, 0) means (0, 0, -2) in the
        // world.
        joint.OtherAnchor = new Vector3(2, 0, 0);
        Run(Second);
        Assert.True(Vector3.Distance(held.Pose.Position, new Vector3(0, 0, -2)) < 0.1f, $"pulled to {held.Pose.Position}");
        joint.DestroyNow();
        Run(Second);
        Assert.True(held.Pose.Position.Y < -2);
    }
}
