/*
 * Checks how graphs of nodes run: in what order steps start and stop, what a stop leaves behind
 * and where variables are looked up. Run builds an owner, starts its graph and logs "done" or
 * "failed" at its end. Say steps log their word when they run and the word with a slash when they
 * stop, while Listen steps wait until a test invokes Call. Steps that need no waiting have already
 * run when StartGraph returns, so some tests read the log without running a frame.
 */
namespace Tamsel.Engine.Tests;

public class GraphTests : EngineTest
{
    private static readonly List<string> _log = [];

    private sealed class Say : ActionTask
    {
        public GraphValue<string> Word = "";
        public bool Fails;

        protected override void OnExecute()
        {
            _log.Add(Word.Value!);
            EndAction(!Fails);
            EndAction(Fails); // ignored: the action has already ended
        }

        /// <summary>
        /// The slash lets tests check that a step was stopped, or filter these entries out by their
        /// first letter.
        /// </summary>
        protected override void OnStop() => _log.Add("/" + Word.Value);
    }

    /// <summary>Ends when the test invokes <see cref="Call"/>.</summary>
    private sealed class Listen : ActionTask
    {
        /// <summary>
        /// The listeners of all running Listen steps meet here, so one call ends them all, and null
        /// means that none is left.
        /// </summary>
        public static Action? Call;

        protected override void OnExecute() => Call += End;
        protected override void OnStop() => Call -= End;
        private void End() => EndAction(true);
    }

    private sealed class Throw : ActionTask
    {
        protected override void OnExecute() => throw new InvalidOperationException("bang");
    }

    public GraphTests() => _log.Clear();

    private static GraphOwner Run(GraphNode root, Action<bool>? finished = null)
    {
        var owner = new SceneObject("Owner").Add<GraphOwner>(owner =>
        {
            // The graph must wait for StartGraph below, which hands over the callback.
            owner.StartsWhen = GraphStart.Asked;
            owner.Graph = new Graph { Root = root };
        });
        owner.StartGraph(finished ?? (success => _log.Add(success ? "done" : "failed")));
        return owner;
    }

    private static SequenceNode Row(params GraphNode[] steps) => new() { Steps = [.. steps] };

    [Fact]
    public void Steps_run_in_one_frame_until_one_waits_or_fails()
    {
        // The selector goes on to "c" because "b" fails, but in a row the failure of "d" ends
        // everything, so "e" is never logged.
        Run(Row(new Say { Word = "a" }, new SelectorNode { Steps = [new Say { Word = "b", Fails = true }, new Say { Word = "c" }] },
            new WaitNode { Seconds = 0.1f }, new Say { Word = "d", Fails = true }, new Say { Word = "e" }));
        Assert.Equal(["a", "/a", "b", "/b", "c", "/c"], _log);
        Frames(10);
        Assert.Equal(["d", "/d", "failed"], _log[6..]);
    }

    [Fact]
    public void A_stopped_graph_leaves_no_listener_and_begins_anew()
    {
        var owner = Run(Row(new Say { Word = "a" }, new Listen(), new Say { Word = "b" }));
        // Switching the object off stops the graph, which removes the listener and reports failure
        // to the callback.
        owner.SceneObject.SetActive(false);
        Assert.Null(Listen.Call);
        Assert.Equal("failed", _log[^1]);

        owner.SceneObject.SetActive(true);
        _log.Clear();
        owner.StartGraph(success => _log.Add(success ? "done" : "failed"));
        Listen.Call!();
        Frames(2);
        Assert.Equal(["a", "/a", "b", "/b", "done"], _log);
    }

    [Fact]
    public void Values_follow_their_variables_and_objects_have_variables_of_their_own()
    {
        var say = new Say { Word = new GraphValue<string> { Variable = "word" } };
        // Both owners are given this one graph, but values are set on each owner's board and must
        // not reach the other.
        var graph = new Graph
        {
            Root = new RepeatNode { Step = say, Times = 2 },
            Variables = [new TextVariable { Name = "word", Value = "hello" }, new IntVariable { Name = "state" }]
        };
        var owners = new[] { "A", "B" }.Select(name => new SceneObject(name).Add<GraphOwner>(owner => owner.Graph = graph)).ToArray();
        Frames(1);
        owners[0].Board.Set("word", "bye");
        // A repeat makes one pass a frame, so "bye" shows up in the second pass of A only. With
        // Times = 2 the last frame adds nothing.
        Frames(2);
        Assert.Equal(["hello", "hello", "bye", "hello"], _log.Where(word => word[0] != '/'));

        owners[0].Board.Set("state", 2.2f);
        // An int variable keeps 2 of the 2.2, so reading it as float gives 2 and not 2.2.
        Assert.Equal((2, 2f, 0), (owners[0].Board.Get<int>("state"), owners[0].Board.Get<float>("state"), owners[1].Board.Get<int>("state")));
        Assert.Same(owners[1].SceneObject, new GraphValue<SceneObject>(owners[1].SceneObject).Value);
    }

    [Fact]
    public void A_step_that_throws_fails_alone_and_named_steps_run_beside_the_graph()
    {
        var owner =
            Run(new ParallelNode
            {
                EndsWith = ParallelEnd.FirstSuccess,
                Steps = [new Throw(), new Listen(), Row(new WaitNode { Seconds = 100 }, new Say { Word = "x", Tag = "greet" })]
            });
        Assert.True(owner.IsRunning);
        ExpectError("bang");
        // The tagged step runs at once, although its row still waits for 100 seconds, and reports
        // to a callback of its own.
        Assert.True(owner.RunNode("greet", success => _log.Add("greeted")));
        Assert.False(owner.RunNode("nobody"));
        Assert.Equal(["x", "/x", "greeted"], _log);
        Listen.Call!();
        Frames(1);
        Assert.Equal("done", _log[^1]);
        Assert.Null(Listen.Call);
    }

    [Fact]
    public void A_live_switch_follows_its_number()
    {
        var owner =
            Run(new SwitchNode
            {
                IsLive = true, Number = new GraphValue<int> { Variable = "state" },
                Steps = [new Listen(), Row(new Say { Word = "one" }, new Listen())]
            });
        owner.Board.Set("state", 1);
        Frames(1);
        Assert.Equal(["one", "/one"], _log);
        // A single listener shows that the Listen of step 0 was stopped when the number changed to
        // 1.
        Assert.Single(Listen.Call!.GetInvocationList());
        owner.Board.Set("state", 7);
        Frames(1);
        Assert.Null(Listen.Call);
        // There is no step 7, so nothing runs, yet the graph goes on following the number.
        Assert.True(owner.IsRunning);
    }

    /// <summary>Holds while the variable "on" is true.</summary>
    private sealed class IsOn : ConditionTask
    {
        /// <summary>
        /// A variable that was never set counts as false.
        /// </summary>
        protected override bool OnCheck() => Board.Get<bool>("on");
    }

    [Fact]
    public void A_step_ends_with_its_condition_and_leaves_no_listener()
    {
        var owner = Run(new RepeatNode
        {
            Until = GraphStatus.Failure,
            Step = new IfNode
            {
                Condition = new ConditionList { Conditions = [new IsOn { Not = true }, new IsOn()], Any = true },
                Yes = new WhileNode { Condition = new IsOn { Not = true }, Step = new Listen() }
            }
        });
        Frames(1);
        Assert.NotNull(Listen.Call);
        owner.Board.Set("on", true);
        Frames(1);
        Assert.Null(Listen.Call);
        // Once "on" is true the WhileNode stops its Listen and fails, which is what the repeat
        // waits for, so the graph itself succeeds.
        Assert.Equal(["done"], _log);
    }

    [Fact]
    public void A_graph_begins_at_a_named_step_and_goes_on_from_there()
    {
        var owner = Run(Row(new Say { Word = "a" }, Row(new Say { Word = "b" }, new Say { Word = "c", Tag = "question" }), new Say { Word = "d" }));
        _log.Clear();
        owner.StartGraph(null, "question");
        owner.StartGraph();
        // Starting at "question" gives "c" and then "d" from the outer row, without "a" and "b".
        // The plain start after it runs all four.
        Assert.Equal(["c", "d", "a", "b", "c", "d"], _log.Where(static word => word[0] != '/'));
        owner.StartGraph(success => _log.Add(success ? "done" : "failed"), "nowhere");
        ExpectError("nowhere");
        Assert.Equal("failed", _log[^1]);
    }

    [Fact]
    public void A_named_step_runs_on_another_object_with_its_variables()
    {
        var other = new SceneObject("Other");
        var light = other.Add<Light>(static light => light.Intensity = 3);
        // The variable stands for the property at its path: reading gives the light's 3, and
        // setting it changes the light.
        var board = other.Add<Blackboard>(static board => board.Variables = [new BoundVariable { Name = "light", Path = "Light.Intensity" }]);
        var owner = Run(Row(new Brighten { Tag = "brighten" }));
        Assert.Equal(3, board.Get<float>("light"));
        // The step works on the given object and board in place of the owner's own.
        Assert.True(owner.RunNode("brighten", on: other, board: board));
        Assert.Equal(4, light.Intensity);
    }

    private sealed class Brighten : ActionTask
    {
        protected override void OnExecute()
        {
            // Run has already executed this step on the owner, which has no Light, so nothing may
            // be set there.
            if (AgentObject.Get<Light>() is not null)
                Board.Set("light", Board.Get<float>("light") + 1);
            // The step has to end with or without a light, or the graph would go on waiting for
            // it.
            EndAction();
        }
    }
}
