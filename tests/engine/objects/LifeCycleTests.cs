/*
 * Checks the order and timing of what happens to scene objects: callbacks, routines, awaited
 * pauses, transforms, fixed steps and the unloading of a scene. Small behaviours inside the class
 * record calls or count steps, and the tests advance the engine with `Frames` between checks.
 * Teller and some routines write to the static `_calls`, which `Saw` compares and empties, so one
 * check covers only the calls since the previous one. Where nothing is said about the length of a
 * frame, it is 0.02 seconds.
 */
using System.Collections;
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class LifeCycleTests : EngineTest
{
    /// <summary>
    /// Static because the engine creates the behaviours through `Add`, which gives them no link to
    /// the test object.
    /// </summary>
    private static readonly List<string> _calls = [];

    /// <summary>
    /// xUnit makes a new object of this class for each test, so this empties the shared list before
    /// each of them.
    /// </summary>
    public LifeCycleTests() => _calls.Clear();

    private sealed class Teller : Behaviour
    {
        protected override void OnCreate() => _calls.Add($"create {Name}");
        protected override void OnEnable() => _calls.Add($"enable {Name}");
        protected internal override void OnStart() => _calls.Add($"start {Name}");
        protected internal override void OnUpdate() => _calls.Add($"update {Name}");
        /// <summary>
        /// Also records whether the object still counts as active during the callback.
        /// </summary>
        protected override void OnDisable() => _calls.Add($"disable {Name} {SceneObject.Active}");
        /// <summary>
        /// Also records whether the behaviour still exists while it is being destroyed.
        /// </summary>
        protected override void OnDestroy() => _calls.Add($"destroy {Name} {this.Exists()}");
    }

    private sealed class Thrower : Behaviour
    {
        protected internal override void OnUpdate() => throw new InvalidOperationException("broken on purpose");
    }

    /// <summary>
    /// Does nothing itself. It gives routines something to run on.
    /// </summary>
    private sealed class Host : Behaviour;

    private sealed class Stepper : Behaviour
    {
        internal int Steps;
        protected internal override void OnFixedUpdate() => Steps++;
    }

    /// <summary>
    /// Compares the whole list, so a missing, additional or reordered call fails.
    /// </summary>
    private static void Saw(params string[] calls)
    {
        Assert.Equal(calls, _calls);
        _calls.Clear();
    }

    [Fact]
    public void A_subtree_wakes_and_ends_as_a_whole()
    {
        var parent = new SceneObject("a");
        parent.SetActive(false);
        var child = new SceneObject("b", parent);
        parent.Add<Teller>();
        child.Add<Teller>();
        // Under an inactive parent not even OnCreate runs.
        Saw();

        parent.SetActive(true);
        // The calls come at once, without a frame. The whole subtree is created before any of it
        // is enabled, so OnEnable can rely on its neighbours being created.
        Saw("create a", "create b", "enable a", "enable b");
        Frames();
        Saw("start a", "start b", "update a", "update b");

        parent.Destroy();
        // `Destroy` only marks the object. It still gets the update of the coming frame and
        // disappears at the end of that.
        Assert.True(child.Exists());
        Frames();
        // Active is already false in OnDisable, while the behaviour still exists in OnDestroy.
        Saw("update a", "update b", "disable a False", "disable b False", "destroy a True", "destroy b True");
        Assert.False(child.Exists());
        Assert.False(parent.Exists());
        // The name can still be read from a destroyed object.
        Assert.Equal("b", child.Name);
    }

    [Fact]
    public void A_throwing_callback_ends_alone()
    {
        new SceneObject("first").Add<Teller>();
        new SceneObject("broken").Add<Thrower>();
        new SceneObject("last").Add<Teller>();
        Frames();
        ExpectError("broken on purpose");
        Assert.Contains("update first", _calls);
        Assert.Contains("update last", _calls);
    }

    [Fact]
    public void Routines_wait_by_frame_second_and_nested_and_end_with_their_object()
    {
        var host = new SceneObject("host").Add<Host>();
        int step = 0;
        bool cleaned = false;

        IEnumerator Steps()
        {
            try
            {
                step = 1;
                yield return null;
                step = 2;
                yield return Wait.Seconds(0.1f);
                step = 3;
                yield return Inner();
                step = 5;
                yield return Wait.EndOfFrame;
                step = 6;
                while (true)
                    yield return null;
            }
            finally
            {
                cleaned = true;
            }
        }

        IEnumerator Inner()
        {
            step = 4;
            yield return null;
        }

        var routine = host.StartRoutine(Steps());
        // A routine runs up to its first yield inside `StartRoutine`.
        Assert.Equal(1, step);
        Frames();
        Assert.Equal(2, step);
        // The wait began in the previous frame. Four frames make 0.08 seconds, and the fifth
        // completes the 0.1.
        Frames(4);
        Assert.Equal(2, step);
        Frames();
        // Steps 3 and 4 fall into one frame, because a nested routine starts as soon as it is
        // yielded.
        Assert.Equal(4, step);
        // Disabling the behaviour doesn't stop its routines, whereas deactivating the object below
        // does. In this frame `Inner` ends, step 5 follows, and the end of the same frame brings
        // step 6.
        host.Enabled = false;
        Frames();
        Assert.Equal(6, step);
        Assert.True(routine.IsRunning);
        host.SceneObject.SetActive(false);
        Assert.False(routine.IsRunning);
        // Stopping the routine from outside still runs its finally block.
        Assert.True(cleaned);
    }

    [Fact]
    public void Awaited_waits_go_on_in_the_main_loop()
    {
        var seen = new List<int>();
        using var gate = new ManualResetEventSlim();
        async Task Run(int id)
        {
            await Pause.Frames(2);
            seen.Add(id);
            // Blocks a pool thread until the gate opens, so the wait ends outside the main loop
            // and has to find its way back.
            await Task.Run(gate.Wait);
            seen.Add(id + 10);
        }

        _ = Run(1);
        _ = Run(2);
        Frames();
        Assert.Empty(seen);
        Frames();
        Assert.Equal([1, 2], seen);
        gate.Set();
        // The pool threads need real time, so the loop sleeps between frames. The limit of 1000
        // rounds lets a failure end instead of hanging.
        for (int i = 0; i < 1000 && seen.Count < 4; i++)
        {
            Thread.Sleep(1);
            Frames();
        }
        // The two pool threads may finish in either order, hence the sorting.
        Assert.Equal([11, 12], seen.Skip(2).Order());
    }

    [Fact]
    public void Moves_reach_children_and_survive_a_change_of_parent()
    {
        var parent = new SceneObject("parent");
        var child = new SceneObject("child", parent);
        parent.Transform.Position = new Vector3(1, 2, 3);
        parent.Transform.LocalAngles = new Vector3(0, 90, 0);
        child.Transform.LocalPosition = new Vector3(0, 0, 2);
        // A turn of 90 degrees about y takes +Z to +X, so the child's (0, 0, 2) becomes (2, 0, 0)
        // and lands at (1 + 2, 2, 3).
        Assert.True(Vector3.Distance(child.Transform.Position, new Vector3(3, 2, 3)) < 1e-5f);

        // Changing the parent keeps the place in the world, so the local values have to be worked
        // out again.
        child.SetParent(null);
        Assert.True(Vector3.Distance(child.Transform.Position, new Vector3(3, 2, 3)) < 1e-5f);
        Assert.True(Vector3.Distance(child.Transform.Forward, Vector3.UnitX) < 1e-5f);

        child.SetParent(parent);
        child.Transform.HasChanged = false;
        parent.Transform.Position = Vector3.Zero;
        Assert.True(child.Transform.HasChanged);
        // The local offset is (0, 0, 2) again after the return, which puts the child at (2, 0, 0)
        // once the parent sits at the origin.
        Assert.True(Vector3.Distance(child.Transform.Position, new Vector3(2, 0, 0)) < 1e-5f);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 200, 5)]
    [InlineData(90, 45, 0)]
    [InlineData(0, 359, 181)]
    public void Angles_read_back_as_they_were_set(float x, float y, float z)
    {
        var back = Rotations.ToAngles(Rotations.FromAngles(x, y, z));
        // Compares rotations instead of the three numbers, since different angles can describe the
        // same rotation. With x at 90, for instance, y and z turn about the same axis.
        Assert.True(Rotations.Angle(Rotations.FromAngles(back), Rotations.FromAngles(x, y, z)) < 0.1f);
        Assert.InRange(back.X, 0, 360);
        Assert.Equal(x, back.X, 0.05f);
    }

    [Fact]
    public void A_wait_that_fails_ends_only_its_routine()
    {
        IEnumerator Steps()
        {
            try
            {
                // The exception comes from the condition while the engine evaluates it, not from
                // the routine's own body.
                yield return Wait.Until(static () => throw new InvalidOperationException("nobody knows"));
            }
            finally
            {
                _calls.Add("cleaned up");
            }
        }

        var routine = new SceneObject("host").Add<Host>().StartRoutine(Steps());
        Frames(3);
        ExpectError("nobody knows");
        Assert.False(routine.IsRunning);
        Saw("cleaned up");
    }

    [Fact]
    public void Physics_keeps_its_pace_after_a_month()
    {
        var host = new SceneObject("host").Add<Stepper>();
        const double Month = 30 * 24 * 3600;
        // Both clocks are moved together. Otherwise the fixed steps would have a month to catch up
        // with.
        typeof(Clock).GetProperty(nameof(Clock.Time))!.SetValue(null, Month);
        typeof(Clock).GetProperty(nameof(Clock.FixedTime))!.SetValue(null, Month);
        // 600 frames of 1/60 second are 10 seconds, or 500 steps of 0.02. After 2,592,000 seconds
        // a float could only move in steps of 0.25, so this needs double precision.
        Frames(600, seconds: 1 / 60f);
        Assert.InRange(host.Steps, 499, 501);
    }

    [Fact]
    public void A_forgotten_reference_does_not_keep_a_whole_level()
    {
        var scene = Scenes.Create("level");
        // Built in a separate method so that no local variable here keeps `root` or `other` alive
        // during the collection.
        var (held, others) = Fill(scene);
        Scenes.Unload(scene);
        Frames(2);
        GC.Collect();
        Assert.False(held.Exists());
        Assert.Equal("leaf", held.Name);
        // `held` is still referenced and was a child of `root`. Its sibling can be collected only
        // if the unloaded object has dropped its links.
        Assert.False(others.IsAlive);

        static (SceneObject Held, WeakReference Others) Fill(Scene scene)
        {
            var root = new SceneObject("root");
            root.MoveTo(scene);
            var other = new SceneObject("other", root);
            return (new SceneObject("leaf", root), new WeakReference(other.Add<Host>()));
        }
    }
}
