/*
 * Measures running and waiting graphs in two ways. RunningGraphs gives one graph to 200 owners and
 * reports the median time of a whole frame in milliseconds. WaitingGraph ticks two owners by hand,
 * one with 10,000 steps and one with a single step, and leaves the timing and the ratio to its
 * base class.
 */
using System.Diagnostics;
using System.Numerics;

namespace Tamsel.Benchmarks;

/// <summary>A frame in which 200 graphs look around and wait in turn, as characters do who watch for players.</summary>
internal sealed class RunningGraphs : Row
{
    private const int Graphs = 200, Frames = 2000;

    private sealed class IsNear : ConditionTask
    {
        protected override bool OnCheck() => OwnObject.Transform.Position.Length() < 5;
    }

    internal override string What => "milliseconds a frame for 200 running graphs";
    internal override double Aim => 0.5;

    internal override (double Result, string Details) Measure()
    {
        var graph = new Graph
        {
            Root = new ParallelNode
            {
                Steps =
                [
                    new RepeatNode { Step = new IfNode { Condition = new IsNear(), Yes = new WaitNode { Seconds = 0.1f }, No = new WaitNode() } },
                    new RepeatNode { Step = new SelectorNode { Steps = [new NotNode { Step = new WaitNode { Seconds = 0.05f } }, new WaitNode()] } }
                ]
            }
        };
        // Positions run from 0 to 9 along one axis. IsNear accepts 0 to 4, so half of the watchers
        // take each branch.
        for (int i = 0; i < Graphs; i++)
            new SceneObject("Watcher").Add<GraphOwner>(owner => owner.Graph = graph).Transform.Position = Vector3.UnitX * (i % 10);
        var times = new double[Frames];
        for (int i = 0; i < Frames; i++)
        {
            long start = Stopwatch.GetTimestamp();
            GameLoop.Frame(0.02f);
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        // After sorting, the middle entry is the median, so slow first frames and single
        // interruptions hardly move the result.
        Array.Sort(times);
        return (times[Frames / 2], "the whole frame; there is nothing else in it");
    }
}

/// <summary>Steps that don't run must cost nothing, however long a graph is.</summary>
internal sealed class WaitingGraph : Ratio
{
    private const int Steps = 10_000, Ticks = 1000;

    private GraphOwner _long = null!, _short = null!;

    internal override string What => "a graph with 10,000 steps while it waits";
    internal override string Against => "a graph with one step";
    internal override double Aim => 1.2;

    protected override void SetUp() => (_long, _short) = (Wait(Steps), Wait(1));

    /// <summary>Starts a graph that then waits in the middle of its steps.</summary>
    private static GraphOwner Wait(int steps)
    {
        var row = new SequenceNode();
        // Only the middle step waits practically forever; the others last 0 seconds. Of 10,000
        // steps that is index 5,000, and with one step 1 / 2 gives 0, so the only step waits.
        for (int i = 0; i < steps; i++)
            row.Steps.Add(new WaitNode { Seconds = i == steps / 2 ? float.MaxValue : 0 });
        var owner = new SceneObject("Waiting").Add<GraphOwner>(owner => (owner.Pace, owner.Steps) = (GraphPace.ByHand, row));
        owner.StartGraph();
        return owner;
    }

    protected override void Run() => Tick(_long);

    protected override void RunReference() => Tick(_short);

    /// <summary>One tick is too short for the clock.</summary>
    private static void Tick(GraphOwner graph)
    {
        // Both sides make the same 1,000 ticks per call, so the ratio is unaffected, but the
        // printed microseconds are for 1,000 ticks.
        for (int i = 0; i < Ticks; i++)
            graph.Tick();
    }
}
