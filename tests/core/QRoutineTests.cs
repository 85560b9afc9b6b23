/*
 * Tests the game's own coroutines: the order and limits of groups, waiting and nesting, failures,
 * and the bond to a scene object. Steps writes one numbered event per frame, and the Start helper
 * adds "!" when a routine finishes or "x" when it is cancelled, so a string such as "i1 a1 L1"
 * shows what ran in one frame and in what order. The constructor resets the static QRoutineMaster,
 * which the tests of the class share.
 */
using System.Collections;

namespace Tamsel.Core.Tests;

public class QRoutineTests : GameTest
{
    private readonly List<string> _events = [];

    public QRoutineTests() => QRoutineMaster.CoreReset();

    private string TakeEvents()
    {
        string events = string.Join(' ', _events);
        _events.Clear();
        return events;
    }

    /// <summary>
    /// Needs one frame more than its count: after the last yield another step is needed to find the
    /// end, so a count of 1 gives "L1" in one frame and "L!" in the next.
    /// </summary>
    private IEnumerator Steps(string name, int count)
    {
        for (int i = 1; i <= count; i++)
        {
            _events.Add(name + i);
            yield return null;
        }
    }

    private QRoutine Start(QRoutineGroup group, string name, int steps) =>
        group.StartQRoutine(Steps(name, steps), _ => _events.Add(name + "!"), _ => _events.Add(name + "x"));

    /// <summary>
    /// Hangs the group directly below the master group. A lower priority number runs earlier.
    /// </summary>
    private static QRoutineGroup Top(string name, int cap = -1, int priority = 1000)
    {
        var group = new QRoutineGroup(name, null, cap) { Priority = priority };
        QRoutineMaster.MasterGroup.AddSubGroup(group);
        return group;
    }

    [Fact]
    public void Groups_go_by_priority_and_a_cap_counts_what_runs_in_the_whole_tree()
    {
        Start(Top("later"), "L", 1);
        var capped = Top("capped", cap: 2, priority: 5);
        // The inner group would allow five routines, but its outer group allows two for the whole
        // tree. "i" takes one place and "a" the other, so "b" and "c" wait.
        var inner = new QRoutineGroup("inner", null, 5);
        capped.AddSubGroup(inner);
        for (int i = 0; i < 3; i++)
            Start(capped, "abc"[i].ToString(), 2);
        Start(inner, "i", 2);
        Frames();
        // "later" was added first but has priority 1000 against 5, so it comes last. The inner
        // group runs before the routines of its parent.
        Assert.Equal("i1 a1 L1", TakeEvents());
        Frames();
        Assert.Equal("i2 a2 L!", TakeEvents());
        Frames();
        // Routines that wait for a place start one frame after another routine has ended.
        Assert.Equal("i! a!", TakeEvents());
        Frames();
        Assert.Equal("b1 c1", TakeEvents());
        Assert.Equal(2, capped.CurrentRunningRoutineCount);
        Assert.Equal("Master/capped/inner", inner.FullPathName);
    }

    [Fact]
    public void Places_in_the_queue()
    {
        // A cap of 0 lets nothing start, so the queue can be looked at in peace.
        var closed = Top("closed", cap: 0);
        foreach (var (name, priority) in new[] { ("A", QRoutineAddPriority.Later), ("B", QRoutineAddPriority.Later), ("X", QRoutineAddPriority.Now),
            ("Y", QRoutineAddPriority.Next) })
            closed.StartQRoutine(new StartQRoutineOptions { name = name, addPriority = priority, routine = Steps(name, 1) });
        Frames(3);
        // After "A B", Now puts "X" at the front, and Next puts "Y" behind "X" but still before
        // the routines added with Later.
        Assert.Equal("X Y A B", string.Join(' ', closed.RoutineQueue.Select(routine => routine.Name)));
        Assert.Equal("", TakeEvents());
    }

    /// <summary>
    /// Yields one of each thing a routine can wait for here: a nested enumerator, no wait at all, a
    /// time, and another routine. The last yield hands over the result.
    /// </summary>
    private IEnumerator Nesting()
    {
        yield return Steps("n", 1);
        _events.Add("between");
        yield return QRoutine.NoYield();
        _events.Add("at once");
        yield return QRoutine.WaitForSeconds(0.1f);
        _events.Add("seconds");
        yield return QRoutine.StartQRoutine(Steps("o", 2));
        _events.Add("other");
        yield return QRoutine.Result(7);
    }

    [Fact]
    public void Routines_wait_nest_and_give_results()
    {
        var routine = QRoutine.StartQRoutine<int>(Nesting());
        var task = QRoutine.StartQRoutineAsync<int>(Nesting());
        Frames(3);
        // The name has something in front of the class name, so the comparison starts at the last
        // place where the class is mentioned.
        Assert.Equal("QRoutineTests.Nesting()", routine.Name[(routine.Name.LastIndexOf("QRoutineTests", StringComparison.Ordinal))..]);
        Run(0.5f);
        Assert.Equal((7, QRoutineState.Finished), (routine.Result, routine.state));
        Assert.True(task.IsCompletedSuccessfully);
        // Two runs of Nesting write to the same list, and Distinct folds their doubles into one
        // sequence.
        Assert.Equal(["n1", "between", "at once", "seconds", "o1", "o2", "other"], _events.Distinct());
    }

    private static IEnumerator Breaks()
    {
        yield return null;
        throw new InvalidOperationException("torn");
    }

    [Fact]
    public void A_failing_routine_does_not_stop_the_others()
    {
        var early = Top("early", priority: 1);
        // Both the body and the finish callback throw, and the routine must still count as
        // finished.
        var broken = early.StartQRoutine(Breaks(), _ => throw new InvalidOperationException("end"));
        early.StartQRoutine(Waits(), _ => _events.Add("waited"));
        early.StartQAction(_ => throw new InvalidOperationException("action"));
        Start(Top("late"), "L", 3);
        Frames(4);
        // The throwing condition ends its wait, so "waited" comes in the second frame, before "L2"
        // because of the priority.
        Assert.Equal(("L1 waited L2 L3 L!", true), (TakeEvents(), broken.Finished));
        // Every call uses up one logged error, so the text that occurs twice in the log is listed
        // twice.
        foreach (string what in new[] { "torn", "end", "action", "A callback of", "A callback of", "condition" })
            ExpectError(what);

        static IEnumerator Waits()
        {
            yield return QRoutine.WaitForTrue(() => throw new InvalidOperationException("condition"));
        }
    }

    [Fact]
    public void Routines_end_with_the_object_they_are_bound_to()
    {
        var lamp = new SceneObject("Lamp");
        var running = lamp.StartQRoutine(Steps("r", 9)).OnCancel(_ => _events.Add("x")).OnFinish(_ => _events.Add("!"));
        var made = new SceneObject("Made");
        // An asset tracked by the group is destroyed together with it, which made.Exists() checks
        // below.
        running.parentGroup.TrackAsset(made);
        Frames(1);
        var queued = lamp.StartQRoutine(Steps("q", 1)).OnCancel(_ => _events.Add("never"));
        Assert.Same(running.parentGroup, queued.parentGroup);
        // Switching the object off is enough to end its group. The running routine gets its cancel
        // callback, while the one that has not started is cancelled silently.
        lamp.SetActive(false);
        Frames(2);
        Assert.Equal(("r1 x", true, true, false), (TakeEvents(), running.Canceled, queued.Canceled, made.Exists()));

        // Routines started in a destroyed group run in another one.
        var saved = running.parentGroup.StartQRoutine(Steps("s", 1));
        ExpectError("started on invalid/dead group Lamp");
        Frames(3);
        Assert.True(saved.Finished);
    }

    [Fact]
    public void A_collection_ends_after_the_last_of_its_routines()
    {
        var collection = new QRoutineCollection();
        collection.Add(QRoutine.StartQRoutine(Steps("a", 1)));
        collection.Add(QRoutine.StartQRoutine(Steps("b", 3)));
        var all = QRoutine.StartQRoutine(collection.WaitForQRoutines());
        // "b" makes its third step in this frame and ends in the next, so the collection must
        // still be waiting although "a" is done.
        Frames(3);
        Assert.True(all.Running);
        Frames(3);
        // Waiting also empties the collection.
        Assert.True(all.Finished && !collection.HasQRoutines);
    }
}
