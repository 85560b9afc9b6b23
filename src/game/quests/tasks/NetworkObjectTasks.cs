// Steps of the game server that work on an object of the level. The client passes them at once.

/// <summary>Changes the state of one or several objects.</summary>
public sealed class NetworkObjectSetState : NetworkActionTask<NetworkedObjectInfo>
{
    public enum ESetType { equalTo = 0, add_1 = 1, subtract_1 = 2 }

    public enum EActionObjects { single = 0, multiple = 1 }

    public ESetType setType;
    /// <summary>
    /// Counts only for equalTo. The steps by one neither send it nor show it in Info.
    /// </summary>
    public GraphValue<int> setValue = 0;
    public EActionObjects actionObjects;

    /// <summary>Further objects that change in the same way. Only for <see cref="EActionObjects.multiple"/>.</summary>
    public List<GraphValue<NetworkedObjectInfo>> networkedObjectInfos = [];

    /// <summary>
    /// Each result is a command and one argument. The steps by one fill the argument with "0", so
    /// add_1 with a setValue of 5 still sends AddOne and "0".
    /// </summary>
    public override string[]? ToServer(ServerValues values) => setType switch
    {
        ESetType.equalTo => [QuestScriptCommands.SetState, values.Text(setValue)],
        ESetType.add_1 => [QuestScriptCommands.AddOne, "0"],
        _ => [QuestScriptCommands.SubtractOne, "0"],
    };

    public override string Info
    {
        get
        {
            // Must come first, because the texts below read the agent's name.
            if (Agent.OrNull() is not { } agent)
                return "Sets a network object state - !NEEDS A QUESTACTOR!";
            string change = $"State {setType}{(setType == ESetType.equalTo ? $" {setValue}" : "")}";
            string text = $"Server script - {agent.Name} {change}";
            // With multiple, each entry of the list adds a line of its own, and an entry without
            // an object adds the marker instead. An empty list gives the same text as single.
            return actionObjects == EActionObjects.single ? text : text + string.Concat(networkedObjectInfos.Select(other =>
                other.Value.OrNull() is { } known ? $"\nServer script - {known.Name} {change}" : "\n - !NEEDS A QUESTACTOR!"));
        }
    }
}

/// <summary>Starts or stops a timer. For other objects, runs the steps of their current state.</summary>
public sealed class NetworkObjectStartStop : NetworkActionTask<NetworkedObjectInfo>
{
    public enum EAction { start = 0, stop = 1 }

    public EAction action;

    public override string[]? ToServer(ServerValues values) =>
        [action == EAction.start ? QuestScriptCommands.Start : QuestScriptCommands.Stop, "0"];

    /// <summary>
    /// The agent is tested first because the second test reads its actorType. Start is accepted for
    /// every type, stop only for a timer. This shapes the text alone: ToServer doesn't look at the
    /// type.
    /// </summary>
    public override string Info => Agent.OrNull() is not { } agent ? "Error! NetworkObjectStart needs a quest actor info!"
        : action == EAction.stop && agent.actorType != NetworkedObjectInfo.EActorType.timer ? "Error! Cannot call stop on anything other than a time"
        : $"Server script - Call {action} on {agent.Name}";
}

/// <summary>Runs one of several steps by chance: those of the <see cref="ChanceNode"/> with a tag.</summary>
public sealed class NetworkObjectMake : NetworkActionTask<NetworkedObjectInfo>
{
    /// <summary>
    /// Within this class only Info reads the tag; it isn't among the arguments of Draw.
    /// </summary>
    public GraphValue<string> makeNodeTag = "";

    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.Draw, "1"];

    public override string Info => $"Server script - Probability Selector: {makeNodeTag}";
}

/// <summary>Gives experience.</summary>
public sealed class NetworkObjectGiveXP : NetworkActionTask<NetworkedObjectInfo>
{
    public GraphValue<QuestManager.EGiveXpParamAction> action = QuestManager.EGiveXpParamAction.QuestStep;

    /// <summary>
    /// The cast sends the number of the enum value; without it the text would be its name.
    /// </summary>
    public override string[]? ToServer(ServerValues values) =>
        [QuestScriptCommands.GiveExperience, $"{(int)values.Read(action)}"];

    public override string Info => $"Gives the player XP for the {action} action";
}

/// <summary>
/// Needs no component of its object, hence the base without a type argument. All that it sends
/// besides the command is the number of messageType.
/// </summary>
[NotYetUsed("For quests that tell the server something. The quests so far use the other steps in this file.")]
public sealed class NetworkObjectPostURI : NetworkActionTask
{
    /// <summary>
    /// These numbers go to the server, so renumbering a member changes the message:
    /// TUTORIAL_COMPLETE is sent as "3".
    /// </summary>
    public enum EURIMessageType
    {
        QUEST_START = 0,
        TUTORIAL_INTRO_CINEMATIC_COMPLETE = 1,
        TUTORIAL_CUSTOMIZATION_COMPLETE = 2,
        TUTORIAL_COMPLETE = 3,
    }

    public EURIMessageType messageType;

    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.PostMessage, $"{(int)messageType}"];

    public override string Info => $"Server script - Post a {messageType} URI message on the server";
}

[NotYetUsed("For quests that tell the server something. The quests so far use the other steps in this file.")]
public sealed class NetworkActionNotify : NetworkActionTask
{
    /// <summary>
    /// The most characters of the text that Info shows.
    /// </summary>
    private const int Shown = 15;

    public Statement statement = new("This is a dialogue text...");

    /// <summary>
    /// The server gets the id of the statement, not its text. An empty id becomes "0", so the
    /// command keeps its argument.
    /// </summary>
    public override string[]? ToServer(ServerValues values) =>
        [QuestScriptCommands.Notify, statement.defId.Length > 0 ? statement.defId : "0"];

    /// <summary>
    /// Math.Min keeps the cut within short texts: 4 characters stay 4, while "This is a dialogue
    /// text..." becomes "This is a dialo". A null or empty text gives the other message.
    /// </summary>
    public override string Info => statement.text is { Length: > 0 } text
        ? $"Server script - Notify: {text[..Math.Min(text.Length, Shown)]}"
        : $"NetworkActionNotify is missing it's refID in {Owner.Name}";
}

/// <summary>Compares the state of an object. Works on the client too.</summary>
public sealed class NetworkObjectCheckState : NetworkConditionTask<NetworkedObjectInfo>
{
    /// <summary>
    /// Shared with NetworkObjectCheckChart, which accepts the same three comparisons.
    /// </summary>
    internal const string Unsupported =
        "Checks a questActors state - !unsupported check type - only 'EqualTo', 'GreaterOrEqualTo' and 'LessOrEqualTo' are supported on the server!";
    internal const string NoAgent = "Checks a questActors state - !NEEDS NetworkedObjectsInfo object!";

    public Comparison checkType;
    public GraphValue<int> checkValue = 0;

    /// <summary>
    /// GreaterThan and LessThan have no command and end in Refuse. For whole numbers, "greater than
    /// 3" can be written as GreaterOrEqualTo with 4.
    /// </summary>
    public override string[]? ToServer(ServerValues values) => checkType switch
    {
        Comparison.EqualTo => [QuestScriptCommands.IsEqual, values.Text(checkValue)],
        Comparison.GreaterOrEqualTo => [QuestScriptCommands.IsAtLeast, values.Text(checkValue)],
        Comparison.LessOrEqualTo => [QuestScriptCommands.IsAtMost, values.Text(checkValue)],
        _ => values.Refuse(checkType),
    };

    /// <summary>
    /// The comparison is tested before the agent, so an unsupported one is reported even if the
    /// agent is missing too.
    /// </summary>
    public override string Info => checkType is Comparison.GreaterThan or Comparison.LessThan ? Unsupported
        : Agent.OrNull() is { } agent ? $"{agent.Name} state {checkType} {checkValue}?" : NoAgent;

    /// <summary>
    /// Replaces the base's client behaviour, where the condition simply holds. The state is the
    /// left side and checkValue the right one; without an agent the result is false.
    /// </summary>
    protected override bool OnCheck() => Agent.OrNull() is { } agent && checkType.Holds(agent.State, checkValue.Value);
}

/// <summary>Compares the state of an object with a global value.</summary>
public sealed class NetworkObjectCheckChart : NetworkConditionTask<NetworkedObjectInfo>
{
    public Comparison compareMethod;
    /// <summary>
    /// Only a label for Info. The server gets chartDefID, so change both together.
    /// </summary>
    public string chartDefName = "";
    [ChartDef("Global")] public string chartDefID = "";

    /// <summary>
    /// One command serves all three comparisons, and its first argument tells them apart:
    /// LessOrEqualTo sends "3", then the id of the global value.
    /// </summary>
    public override string[]? ToServer(ServerValues values) => compareMethod switch
    {
        Comparison.EqualTo => [QuestScriptCommands.CheckGlobal, "1", chartDefID],
        Comparison.GreaterOrEqualTo => [QuestScriptCommands.CheckGlobal, "2", chartDefID],
        Comparison.LessOrEqualTo => [QuestScriptCommands.CheckGlobal, "3", chartDefID],
        _ => values.Refuse(compareMethod),
    };

    /// <summary>
    /// Shows the first problem found, in the order comparison, agent, chart entry.
    /// </summary>
    public override string Info => compareMethod is Comparison.GreaterThan or Comparison.LessThan ? NetworkObjectCheckState.Unsupported
        : Agent.OrNull() is not { } agent ? NetworkObjectCheckState.NoAgent
        : chartDefName.Length == 0 ? "Checks a questActors state - !NEEDS Chart entry selected!"
        : $"{agent.Name} state {compareMethod} {chartDefName}?";
}

/// <summary>Checks whether something of a kind can still be picked up.</summary>
public sealed class NetworkObjectIsOwned : NetworkConditionTask<NetworkedObjectInfo>
{
    public Interactable.EItemType itemType = Interactable.EItemType.SocialExpanseChest;

    /// <summary>
    /// The object's id comes from values, not from Agent, and follows the number of the item type.
    /// </summary>
    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.IsOwned, $"{(int)itemType}", values.AgentId];

    public override string Info => Agent.OrNull() is { } agent
        ? $"Server script - Is {agent.Name} ({itemType}) owned / available to pick up?"
        : "Server script - Check if a networked object is owned - !NEEDS NetworkedObjectsInfo object!";
}

/// <summary>Answers a question of the game server, for example from a dialogue.</summary>
public sealed class NetworkObjectAskReponse : ActionTask<NetworkedObjectInfo>
{
    /// <summary>
    /// These numbers are not what is sent: yes is 0 here but goes out as "1", and no goes out as
    /// "0". Don't replace the mapping in OnExecute with a cast.
    /// </summary>
    public enum EAskResponse { yes = 0, no = 1 }

    public EAskResponse askResponse;

    public override string Info => Agent.OrNull() is { } agent
        ? $"Sends a {askResponse} 'oaskr' message for {agent.Name}"
        : "Sends a 'qaskr' message. MISSING AGENT";

    protected override void OnExecute()
    {
        // Without an agent or a uuid, the answer goes out with an empty id. The step then ends
        // without waiting for a reply.
        QuestManager.NetworkObjectAskResponse(Agent.OrNull()?.uuid ?? "", askResponse == EAskResponse.yes ? "1" : "0");
        EndAction();
    }
}

/// <summary>Tells the game server that the player has used an object, or has entered a trigger.</summary>
public sealed class NetworkObjectTriggered : ActionTask<NetworkedObjectInfo>
{
    public override string Info => Agent.OrNull() is { } agent ? $"Sends a 'oaf' message for {agent.Name}" : "Sends a 'oaf' message. MISSING AGENT";

    protected override void OnExecute()
    {
        // Ends the step before anything can return early, so a missing uuid is logged but doesn't
        // hold up the tree.
        EndAction();
        // The pattern fails for a missing agent, a null uuid and an empty one alike.
        if (Agent.OrNull() is not { uuid.Length: > 0 } agent)
        {
            Dbg.LogError($"------------- {AgentObject.Name} has no uuid. Not sending.");
            return;
        }
        // The lambda captures this string rather than the agent, so the request keeps the present
        // uuid whenever Send runs it.
        string uuid = agent.uuid;
        WorldReport.Send(() => WorldXtHandler.RequestWorldObjectInteractionFinish(uuid));
        // Passes the state that the object already has, so no new state is chosen here.
        agent.UpdateState(agent.State);
    }
}
