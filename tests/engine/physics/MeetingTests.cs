/*
 * Checks which enter, exit and collision events the physics reports, in which order, and that
 * steady play allocates no memory. Most tests attach a Witness, change the scene, run a frame or
 * two and compare the text that Take returns. Take also empties the Witness, so each comparison
 * covers only what happened since the last one. Named matters because the Witness writes down the
 * name of the other side.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class MeetingTests : PhysicsTest
{
    private static CharacterController Walker(Vector3 feet)
    {
        var it = new SceneObject("Walker");
        it.Transform.Position = feet;
        return it.Add<CharacterController>();
    }

    private static Collider Named(Collider collider, string name)
    {
        collider.Name = name;
        return collider;
    }

    [Fact]
    public void EveryWayIntoATriggerAndOutOfItIsTold()
    {
        var trigger = Named(Trigger(new Vector3(0, 1, 0), new Vector3(2)), "Room");
        var witness = trigger.SceneObject.Add<Witness>();
        witness.Enabled = false; // stops only frame callbacks; events of the physics still arrive
        Box(new Vector3(0, 0, 0), new Vector3(1)); // static scenery causes no events
        var walker = Walker(new Vector3(10, 0, 0));

        // Runs one frame before it reads, so each change must be told in the very next frame, and
        // nothing else with it.
        void Expect(string heard)
        {
            Frames(1);
            Assert.Equal(heard, witness.Take());
        }

        Expect("");
        walker.Transform.Position = Vector3.Zero;
        Expect("in Walker");
        // The walker is still inside. Staying there must not be told again.
        Expect("");
        walker.Transform.Position = new Vector3(10, 0, 0);
        Expect("out Walker");
        // This time the trigger goes to the walker, which stands still. Either side's movement
        // must be noticed.
        trigger.Transform.Position = new Vector3(10, 1, 0);
        Expect("in Walker");
        ((BoxCollider)trigger).Size = new Vector3(0.1f);
        trigger.Transform.Position = new Vector3(11, 1, 0);
        Expect("out Walker");
        // The size of 0.1 times 20 makes the trigger 2 wide. Around x = 11 it reaches from 10 to
        // 12 and so meets the walker at 10 without having moved.
        trigger.Transform.LocalScale = new Vector3(20);
        Expect("in Walker");
        trigger.Enabled = false;
        Expect("out Walker");
        trigger.Enabled = true;
        Expect("in Walker");
        walker.SceneObject.SetActive(false);
        Expect("out Walker");
        walker.SceneObject.SetActive(true);
        Expect("in Walker");
        // Ignoring a pair that already overlaps ends the meeting like a real exit, and taking it
        // back starts a new one.
        walker.Ignore(trigger);
        Expect("out Walker");
        walker.Ignore(trigger, false);
        Expect("in Walker");
        // The walker is gone when the frame runs, yet the trigger must still hear its exit, with
        // the name.
        walker.SceneObject.DestroyNow();
        Expect("out Walker");
    }

    [Fact]
    public void ExitsComeBeforeEntersAndBothSidesHear()
    {
        // The walker enters the older trigger. Without the rule "exits first", its event would come first.
        var next = Named(Trigger(new Vector3(5, 1, 0), new Vector3(2)), "Next");
        var first = Named(Trigger(new Vector3(0, 1, 0), new Vector3(2)), "First");
        var walker = Walker(Vector3.Zero);
        var witness = walker.SceneObject.Add<Witness>();
        Frames(2);
        Assert.Equal("in First", witness.Take());
        walker.Transform.Position = new Vector3(5, 0, 0);
        Frames(1);
        Assert.Equal("out First, in Next", witness.Take());
        (next.Transform.Position, first.Transform.Position) = (first.Transform.Position, next.Transform.Position);
        // The triggers have just swapped places around the standing walker, so exit and entry now
        // come from their movement, and the order must be the same.
        Frames(1);
        Assert.Equal("out Next, in First", witness.Take());
    }

    [Fact]
    public void AFailingCallbackEndsItselfOnlyAndMayChangeEverything()
    {
        var walker = Walker(Vector3.Zero);
        var bomb = Trigger(new Vector3(0, 1, 0), Vector3.One).SceneObject.Add<Bomb>();
        var witness = Named(Trigger(new Vector3(0, 1, 0), Vector3.One), "Room").SceneObject.Add<Witness>();
        Frames(1);
        // The Bomb's exception must reach the error report without stopping the frame. The Witness
        // in the second trigger at the same place still hears the walker.
        ExpectError("boom");
        Assert.Equal("in Walker", witness.Take());
        Assert.False(bomb.Exists());
        walker.SceneObject.Destroy();
        // The walker's removal through Destroy gets two frames to take effect and be told.
        Frames(2);
        Assert.Equal("out Walker", witness.Take());
    }

    public sealed class Bomb : Behaviour
    {
        /// <summary>
        /// Removes its own object before it throws, so a single call tests both a scene that
        /// changes during the events and a callback that fails.
        /// </summary>
        protected internal override void OnTriggerEnter(Collider other)
        {
            SceneObject.DestroyNow();
            throw new InvalidOperationException("boom");
        }
    }

    [Fact]
    public void TriggersMeetTriggersAndAnimatedColliders()
    {
        var spear = Named(Trigger(Vector3.Zero, Vector3.One), "Spear");
        var ball = Named(Trigger(new Vector3(5, 0, 0), Vector3.One), "Ball");
        var wall = Named(Box(new Vector3(0, 5, 0), Vector3.One), "Wall");
        var witness = spear.SceneObject.Add<Witness>();
        Frames(2);
        ball.Transform.Position = new Vector3(0.5f, 0, 0);
        Frames(1);
        Assert.Equal("in Ball", witness.Take());
        spear.Transform.Position = wall.Transform.Position;
        Frames(1);
        Assert.Equal("out Ball, in Wall", witness.Take());
        spear.SceneObject.Layer = wall.SceneObject.Layer = 5;
        Layers.SetMeet(5, 5, false);
        try
        {
            // The nudge of 0.1 leaves the two overlapping, so the exit can only come from the
            // layers that no longer meet.
            spear.Transform.Position += new Vector3(0, 0.1f, 0);
            Frames(1);
            Assert.Equal("out Wall", witness.Take());
        }
        finally
        {
            // The layer table is static and outlives the test, so it is restored even when the
            // assertion fails.
            Layers.SetMeet(5, 5, true);
        }
    }

    [Fact]
    public void BlowsAreToldOnceWithTheirSpeedAndRestIsQuiet()
    {
        Named(Ground(), "Ground");
        var crate = Crate(new Vector3(0, 3, 0));
        var witness = crate.SceneObject.Add<Witness>();
        var scale = crate.SceneObject.Add<BlowMeter>();
        Frames(300);
        Assert.Equal("hit Ground", witness.Take());
        // The crate's lower side falls from 2.5 to 0, which gives sqrt(2 * 9.81 * 2.5), about 7.
        // The value is positive because the ground comes up towards the falling crate. One step of
        // 0.02 seconds changes the speed by about 0.2, within the tolerance.
        Assert.Equal(MathF.Sqrt(2 * 9.81f * 2.5f), scale.Speed.Y, 0.3f);
        Assert.Equal(1, scale.Normal.Y, 0.01f);
        // The Transform lifts the crate off the ground, and the end of that contact must be told
        // as well.
        crate.Transform.Position = new Vector3(0, 5, 0);
        Frames(1);
        Assert.Equal("left Ground", witness.Take());
    }

    public sealed class BlowMeter : Behaviour
    {
        [Runtime] public Vector3 Speed, Normal;

        /// <summary>
        /// Each blow overwrites the last, so the values belong to the first impact only as long as
        /// there is just one.
        /// </summary>
        protected internal override void OnCollisionEnter(Collision collision) => (Speed, Normal) = (collision.RelativeVelocity, collision.Normal);
    }

    [Fact]
    public void BodiesThatAreOnlyMovedStillMeet()
    {
        var log = Crate(new Vector3(0, 0, 0));
        var player = Crate(new Vector3(5, 0, 0));
        log.IsKinematic = player.IsKinematic = true;
        var witness = player.SceneObject.Add<Witness>();
        // Both bodies are kinematic, so nothing pushes them apart. At a distance of 0.5 the two
        // crates of side 1 overlap, and that alone must count as a hit.
        player.MoveTo(new Vector3(0.5f, 0, 0));
        Frames(2);
        Assert.Equal("hit Box", witness.Take());
        player.MoveTo(new Vector3(5, 0, 0));
        Frames(2);
        Assert.Equal("left Box", witness.Take());
    }

    [Fact]
    public void ASteadyFrameAllocatesNothing()
    {
        Ground();
        for (int i = 0; i < 6; i++)
            Crate(new Vector3(i * 3, 0.5f, 0)).SpinDrag = 0.1f;
        var roller = new SceneObject("Ball");
        roller.Transform.Position = new Vector3(0, 1, 5);
        roller.Add<SphereCollider>();
        var body = roller.Add<RigidBody>(b => b.SpinDrag = 0);
        var room = Trigger(new Vector3(0, 1, 0), new Vector3(30, 3, 30));
        room.SceneObject.Add<Witness>();
        var walker = Walker(new Vector3(0, 0.1f, -5));
        // The result arrays are made once, outside the measured loop, so the queries have no need
        // to create their own.
        var hits = new CastHit[8];
        var found = new Collider[8];

        // Goes through pushes, a walking character, casts, overlaps and whole frames. The counter
        // starts at 0 in each call, so every round applies the same forces and moves.
        void Live(int frames)
        {
            for (int i = 0; i < frames; i++)
            {
                body.Push(new Vector3(MathF.Sin(i * 0.05f), 0, 0) * 4);
                walker.Move(new Vector3(0.05f * MathF.Sin(i * 0.05f), -0.3f, 0));
                Physics.CastAll(new Ray(new Vector3(0, 5, 0), -Vector3.UnitY), hits);
                Physics.CastAll(Probe.Sphere(new Vector3(0, 5, 0), 0.3f), -Vector3.UnitY, hits, 20, fromStart: true);
                Physics.Overlaps(Probe.Sphere(new Vector3(0, 0, 0), 2), found);
                GameLoop.Frame(0.02f);
            }
        }

        // The first rounds may allocate, because the compiler optimises and lists grow. Later rounds must allocate nothing.
        long least = long.MaxValue;
        for (int i = 0; i < 5; i++)
        {
            // The counter covers the current thread only, so memory taken by other threads does
            // not enter the result.
            long before = GC.GetAllocatedBytesForCurrentThread();
            Live(200);
            // Keeps the smallest of five rounds, which leaves out the warm-up. Something allocated
            // in each frame would show up 200 times in every round and could not hide behind the
            // minimum.
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }
}
