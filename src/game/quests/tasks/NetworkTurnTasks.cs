// Steps of the game server for things that only one player at a time can play with.

/// <summary>
/// Gives the object to the player and sets its state to 1. If another player has it, this one hears that it is taken. It is free again in
/// state 0, and when the player leaves.
/// </summary>
public sealed class NetworkObjectTakeTurn : NetworkActionTask<NetworkedObjectInfo>
{
    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.TakeTurn, "0"];

    public override string Info => $"Server script - {Agent.OrNull()?.Name ?? "!NEEDS A NetworkedObjectInfo!"} goes to the player";
}

/// <summary>Whether the object belongs to the player who has caused the steps.</summary>
public sealed class NetworkObjectHasTurn : NetworkConditionTask<NetworkedObjectInfo>
{
    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.HasTurn, "0"];

    public override string Info => $"The player has {Agent.OrNull()?.Name ?? "!NEEDS A NetworkedObjectInfo!"}";
}

/// <summary>Gives the player the prize for a puzzle, as often as the day's limit allows.</summary>
public sealed class NetworkObjectGivePrize : NetworkActionTask
{
    public override string[]? ToServer(ServerValues values) => [QuestScriptCommands.GivePrize, "0"];

    public override string Info => "Server script - Gives the prize for a puzzle";
}
