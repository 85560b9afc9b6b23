/// <summary>Lets the game server begin the dialogue of an object with the player.</summary>
public sealed class NetworkObjectShowDialog : NetworkActionTask<NetworkedObjectInfo>
{
    public enum EDialogType { Ask = 0, AskAll = 1 }

    /// <summary>
    /// Only picks the command in ToServer; Info shows the same text for both types.
    /// </summary>
    public EDialogType dialogType;
    public GraphValue<int> dialogIndex = 0;

    /// <summary>
    /// The command alone carries the dialog type, so the index is the one argument. An index
    /// without a matching dialogue shows in Info as a blank name before the number.
    /// </summary>
    public override string[]? ToServer(ServerValues values) =>
        [dialogType == EDialogType.Ask ? QuestScriptCommands.Ask : QuestScriptCommands.AskAll, values.Text(dialogIndex)];

    public override string Info => Agent.OrNull() is { } speaker
        ? $"Server script - Show dialogTree: {speaker.FindDialogue(dialogIndex.Value).OrNull()?.Name} ({dialogIndex.Value}) on {speaker.Name}"
        : "must have a NetworkedObjectInfo component on the same Game Objects as this behavior tree to use this.";
}
