/*
 * Translates an object's graph into states with commands for the server, and reports what it can't
 * translate. StatesOf stores the object in _thing, finds the tagged SwitchNode and turns its steps
 * into states. MakeCommands goes down through sequences and conditions; at a server step,
 * CommandHelper takes the command from CommandOf and adds the branches of a draw or a dialogue,
 * whose steps go through MakeCommands again. The walk goes on after a report, so one run can show
 * several mistakes. Values are read through _thing, so it must be set before commands are made.
 */
using System.Globalization;

// Turns the graphs of objects into commands for the game server.
public sealed partial class NetworkedObjectExporter
{
    private const string StatesTag = "states", StatePath = "NetworkedObjectInfo.State";
    private const string No = "no";

    /// <summary>The object whose graph is read now.</summary>
    private NetworkedObjectInfo _thing = null!;

    /// <summary>
    /// Steps held by the owner itself win over those of its Graph; null means that there is nothing
    /// to read.
    /// </summary>
    private static GraphNode? RootOf(GraphOwner owner) => owner.Steps ?? (owner.Graph.Exists() ? owner.Graph.Root : null);

    private List<NetworkObjectState> StatesOf(NetworkedObjectInfo thing)
    {
        _thing = thing;
        var owner = thing.Get<GraphOwner>();
        if (!owner.Exists())
            return [];
        if (RootOf(owner)?.Find(StatesTag) is not SwitchNode states)
        {
            report(thing, $"Its graph needs a <SwitchNode tag=\"{StatesTag}\"> with one step for each state. It can't be in a file of its own.");
            return [];
        }
        string variable = states.Number.Variable;
        var bound = thing.Get<Blackboard>().OrNull()?.Variables.Find(known => known.Name == variable);
        // A SwitchNode without a variable name skips this test. With a name, a missing variable
        // and a wrong path are both reported, but the states are still made.
        if (variable.Length > 0 && bound is not BoundVariable { Path: StatePath })
            report(states, $"The variable \"{variable}\" must be a BoundVariable with path=\"{StatePath}\".");
        return CleanEmptyStates(GetStatesOrBranches(states));
    }

    /// <summary>
    /// Names are set before this runs, so gaps are kept: if step 1 of 0, 1 and 2 is empty, the
    /// states "0" and "2" remain.
    /// </summary>
    private static List<NetworkObjectState> CleanEmptyStates(List<NetworkObjectState> states) => [.. states.Where(state => state.cmds.Count > 0)];

    /// <summary>The commands of each step. A step's state is its place in the list, or the number in its tag.</summary>
    private List<NetworkObjectState> GetStatesOrBranches(SwitchNode node)
    {
        var states = new List<NetworkObjectState>();
        for (int i = 0; i < node.Steps.Count; i++)
        {
            var step = node.Steps[i];
            // NumberStyles.None takes digits only, so "3" passes while "-1" and "+3" are reported.
            if (step.Tag.Length > 0 && !int.TryParse(step.Tag, NumberStyles.None, CultureInfo.InvariantCulture, out _))
                report(step, $"The tag \"{step.Tag}\" is no state: write a number, or leave it out.");
            else if (step.Tag.Length > 0 && step.Tag != $"{i}" && step.All().Any(part => part is ActionTask and not NetworkActionTask))
                report(step, $"Clients run step {i} in state {i}. A step for state {step.Tag} can only have steps for the server.");
            states.Add(new NetworkObjectState { name = step.Tag.Length > 0 ? step.Tag : $"{i}", cmds = MakeCommands(step) });
        }
        return states;
    }

    private List<NetworkObjectCmd> MakeCommands(GraphNode? inTargetNode)
    {
        switch (inTargetNode)
        {
            case null:
                return [];
            case SequenceNode sequence:
                return [.. sequence.Steps.SelectMany(MakeCommands)];
            case IfNode choice:
                // "1" names the branch for yes and "0" the one for no. A missing step is null,
                // gives no commands and is dropped in Check.
                return Check(choice, choice.Condition, ("1", choice.Yes), ("0", choice.No));
            case WhileNode choice:
                return Check(choice, choice.Condition, ("1", choice.Step));
            case IServerStep:
                return CommandHelper(inTargetNode);
            default:
                // Steps that are only for clients give nothing and no report. A server step inside
                // them is reported, since its command would be lost.
                if (inTargetNode.All().Any(static part => part is IServerStep))
                {
                    report(inTargetNode,
                        $"The server can't run a {inTargetNode.GetType().Name}: use SequenceNode, IfNode, WhileNode or NetworkObjectMake.");
                }
                return [];
        }
    }

    private List<NetworkObjectCmd> Check(GraphNode node, ConditionTask condition, params ReadOnlySpan<(string Answer, GraphNode? Step)> steps)
    {
        var branches = new List<NetworkObjectState>();
        foreach (var (answer, step) in steps)
            branches.Add(new NetworkObjectState { name = answer, cmds = MakeCommands(step) });
        branches = CleanEmptyStates(branches);
        // Comes before the tests of the condition, so one that steers only client steps may be of
        // any kind.
        if (branches.Count == 0)
            return [];
        if (condition is not NetworkConditionTask)
            report(node, $"The server can't check a {condition.GetType().Name}: use one condition of the server for each step.");
        else if (condition.Not)
            report(node, "The server can't reverse a condition: exchange the steps instead.");
        else if (CommandOf(condition) is { } command)
        {
            command.branches = branches;
            CheckAsks(node, branches);
            return [command];
        }
        return [];
    }

    /// <summary>A question whose answer leads to more commands can't depend on a check: the player may answer when it no longer holds.</summary>
    private void CheckAsks(GraphNode node, List<NetworkObjectState> branches)
    {
        // One level is enough: checks and draws further down have tested their own branches when
        // they were made. An Ask without branches is allowed.
        if (branches.SelectMany(static branch => branch.cmds)
            .Any(static command => command is { cmd: QuestScriptCommands.Ask, branches.Count: > 0 }))
            report(node, "The server can't ask the player below a check or a draw: ask first.");
    }

    private List<NetworkObjectCmd> CommandHelper(GraphNode inTask)
    {
        if (CommandOf(inTask) is not { } command)
            return [];
        switch (inTask)
        {
            case NetworkObjectMake make:
                command.branches = GetMakeStatesOrBranches(make);
                CheckAsks(make, command.branches);
                break;
            case NetworkObjectShowDialog talk:
                command.branches = GetDialogStatesOrBranches(talk);
                break;
            case NetworkObjectSetState { actionObjects: NetworkObjectSetState.EActionObjects.multiple } change:
                var others = change.networkedObjectInfos.Select(other => ServerValues.Read(_thing.SceneObject, other).OrNull()?.uuid).ToList();
                if (others.Contains(null))
                    report(change, "An entry of networkedObjectInfos is no object of this level.");
                // The step's own object comes first, then each entry with the same number and
                // parameters: two entries give three commands.
                return [command, .. others.Select(other =>
                    new NetworkObjectCmd { actor = other ?? "", cmd = command.cmd, cmdParams = command.cmdParams })];
        }
        return [command];
    }

    /// <summary>The command of a single step or condition. Null if the server has nothing to do, or after a mistake.</summary>
    private NetworkObjectCmd? CommandOf(GraphNode step)
    {
        string agent = AgentOf(step).OrNull()?.uuid ?? "";
        var values = new ServerValues(_thing.SceneObject, agent, _landObjectsId, message => report(step, message));
        // The first value is the command's number and the rest are its parameters: "7", "a", "b"
        // give the cmd "7" with two parameters. An empty list gives no command.
        if (((IServerStep)step).ToServer(values) is not [var number, .. var parameters])
            return null;
        bool hasActor = step is NetworkObjectSetState or NetworkObjectStartStop or NetworkObjectMake or NetworkObjectShowDialog
            or NetworkObjectTakeTurn or NetworkConditionTask;
        if (hasActor && agent.Length == 0)
            report(step, "It must work on an object with a NetworkedObjectInfo.");
        if (parameters.Any(string.IsNullOrEmpty))
            report(step, $"A {step.GetType().Name} lacks a value.");
        return new NetworkObjectCmd { actor = hasActor ? agent : "0", cmd = number, cmdParams = [.. parameters] };
    }

    private NetworkedObjectInfo? AgentOf(GraphNode step)
    {
        var on = step switch { ActionTask task => task.On, ConditionTask task => task.On, _ => new GraphValue<SceneObject>() };
        // If no object can be read from the step, the one being exported is used. Callers must
        // expect null, for an object without a NetworkedObjectInfo.
        return (ServerValues.Read(_thing.SceneObject, on).OrNull() ?? _thing.SceneObject).Get<NetworkedObjectInfo>();
    }

    /// <summary>The steps of a draw. Their names are percentages, each added to those before it.</summary>
    private List<NetworkObjectState> GetMakeStatesOrBranches(NetworkObjectMake make)
    {
        string tag = ServerValues.Read(_thing.SceneObject, make.makeNodeTag) ?? "";
        var owner = AgentOf(make).OrNull()?.Get<GraphOwner>();
        if (tag.Length == 0 || !owner.Exists() || RootOf(owner)?.Find(tag) is not ChanceNode draw)
        {
            report(make, $"There is no <ChanceNode tag=\"{tag}\"> in the graph.");
            return [];
        }
        // A step without a weight counts 1, and a negative weight counts 0.
        float Weight(int step) => step < draw.Weights.Count ? MathF.Max(draw.Weights[step], 0) : 1;
        float sum = Enumerable.Range(0, draw.Steps.Count).Sum(Weight), total = 0;
        // With the single weight 3 for two steps, the sum is 4 and the shares 75 and 25 become the
        // names "75" and "100". The lambda adds to total, so it must run once for each step, in
        // order. Empty steps stay, because dropping one would hand its share to the next.
        return [.. draw.Steps.Select((step, i) => new NetworkObjectState
        {
            name = (total += MathF.Round(Weight(i) / sum * 100)).ToString(CultureInfo.InvariantCulture),
            cmds = MakeCommands(step),
        })];
    }

    /// <summary>Finds the steps that follow the answers of a dialogue: the step with the tag "no", and the first one with another tag.</summary>
    private List<NetworkObjectState> GetDialogStatesOrBranches(NetworkObjectShowDialog talk)
    {
        var dialogues = AgentOf(talk).OrNull()?.SceneObject.GetAllInChildren<DialogueTreeController>(inactive: true).ToList() ?? [];
        // The index counts inactive controllers too, so adding or moving one below the object can
        // change which dialogue is meant.
        int index = ServerValues.Read(_thing.SceneObject, talk.dialogIndex);
        // The cast turns a negative index into a very large number, so one comparison refuses both
        // ends of the range.
        if ((uint)index >= (uint)dialogues.Count || RootOf(dialogues[index]) is not { } root)
        {
            report(talk, "The object needs a DialogueTreeController with this index below it. The dialogue can't be in a file of its own.");
            return [];
        }
        // The key is true for "no" in upper or lower case. A lookup gives an empty sequence for a
        // key it lacks, so a missing answer becomes null, has no commands and is cleaned away.
        var answers = root.All().Where(static node => node.Tag.Length > 0)
            .ToLookup(static node => node.Tag.Equals(No, StringComparison.OrdinalIgnoreCase));
        return CleanEmptyStates(
        [
            new NetworkObjectState { name = "0", cmds = MakeCommands(answers[true].FirstOrDefault()) },
            new NetworkObjectState { name = "1", cmds = MakeCommands(answers[false].FirstOrDefault()) },
        ]);
    }

    /// <summary>A character's item for a quest can be taken once: its answer also changes its own state.</summary>
    private static void AddQuestItemCommand(NetworkedObjectInfo noi, CompileNetworkObjectInfo record)
    {
        record.type = $"{(int)NetworkedObjectInfo.EActorType.npc}";
        // Only the type changes if the first command of the first state has no branch, or if its
        // first branch already sets this character's state; a SetState from the graph is thus kept
        // and not doubled.
        if (record.states is not [{ cmds: [{ branches: [var first, ..] }, ..] }, ..]
            || first.cmds.Exists(command => command.cmd == QuestScriptCommands.SetState && command.actor == noi.uuid))
            return;
        first.cmds.Add(new NetworkObjectCmd { actor = noi.uuid, cmd = QuestScriptCommands.SetState, cmdParams = ["1"] });
    }
}
