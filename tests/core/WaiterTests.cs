/*
 * Checks when delayed actions run, repeat, stop and fail. Actions made by Note write a word into a
 * shared list, and TakeDone returns the words in the order they ran and empties the list. An
 * assertion therefore sees what has happened since the last one.
 */
using Kx.Waiters;

namespace Tamsel.Core.Tests;

public class WaiterTests : GameTest
{
    private readonly List<string> _done = [];

    private Action Note(string what) => () => _done.Add(what);

    private string TakeDone()
    {
        string done = string.Join(' ', _done);
        _done.Clear();
        return done;
    }

    [Fact]
    public void Actions_come_after_seconds_frames_or_a_condition()
    {
        bool ready = false;
        WaitController.DoAfterFrames(1, Note("frame"));
        WaitController.DoAfterWait(0, Note("now"));
        WaitController.DoAfterWait(0.1f, Note("seconds"));
        WaitController.DoAfter(() => ready, Note("ready"));
        // Nothing runs in the first frame, not even the wait of 0 seconds. Both actions come in
        // the second.
        Frames(1);
        Assert.Equal("", TakeDone());
        Frames(1);
        Assert.Equal("frame now", TakeDone());
        Run(0.06f);
        Assert.Equal("", TakeDone());
        ready = true;
        Run(0.04f);
        Assert.Equal("seconds ready", TakeDone());
        // Finished waiters must leave the tracked list.
        Assert.Empty(WaitController.TrackedWaiters);
    }

    [Fact]
    public void Loops_pauses_and_groups()
    {
        var group = new object();
        WaitController.DoAfterWait(0.1f, Note("three")).SetLoops(3).SetID(group);
        WaitController.DoAfterWait(0.1f, Note("real")).SetUpdateType(UpdateType.TimescaleIndependent);
        Run(0.5f);
        Assert.Equal("three real three three", TakeDone());

        Clock.TimeScale = 0;
        // Game time stands still, so this waiter stays pending. It ends in the last run, after the
        // time scale is back at 1.
        WaitController.DoAfterWait(0.1f, Note("game"));
        WaitController.DoAfterWait(0.1f, Note("real")).SetUpdateType(UpdateType.TimescaleIndependent);
        Run(0.3f);
        Assert.Equal("real", TakeDone());
        Clock.TimeScale = 1;

        // The action needs its own waiter, which is assigned after the call returns. That works
        // because the action runs in a later frame.
        Waiter? endless = null;
        endless = WaitController.DoAfterFrames(1, () =>
        {
            _done.Add("self");
            endless!.Cancel();
        }).SetLoops(-1);
        WaitController.DoAfterFrames(1, Note("grouped")).SetLoops(-1).SetID(group);
        Frames(2);
        WaitController.CancelWaitersWithID(group);
        Run(0.3f);
        Assert.Equal("self grouped game", TakeDone());
    }

    [Fact]
    public void A_failing_waiter_is_logged_and_the_others_continue()
    {
        var owner = new SceneObject("Clockwork");
        var failing = WaitController.DoAfterFrames(1, () => throw new InvalidOperationException("spring")).SetID(owner);
        WaitController.DoAfterFrames(1, Note("next"));
        Frames(2);
        // The exception stops its own waiter and not the one behind it in the same frame.
        Assert.Equal(("next", RoutineState.Failed), (TakeDone(), failing.state));
        ExpectError("spring");
    }
}
