namespace Tamsel.Stories.Tests;

/// <summary>Finds what counts for a task in the script of a level.</summary>
internal static class QuestPlaces
{
    private static IEnumerable<NetworkObjectCmd> All(NetworkObjectState state) =>
        state.cmds.SelectMany(static command => (command.branches ?? []).SelectMany(All).Prepend(command));

    /// <param name="quest">The definition of the quest. Null for any.</param>
    internal static CompileNetworkObjectInfo Of(Room room, int list, int objective, int task, string? quest = null) =>
        AllOf(room, list, objective, task, quest).First();

    internal static IEnumerable<CompileNetworkObjectInfo> AllOf(Room room, int list, int objective, int task, string? quest) =>
        room.Script!.Objects.Values.Where(thing => thing.type == "1" && thing.states!.SelectMany(All).Any(command =>
            command.cmd == QuestScriptCommands.UpdateTask && command.cmdParams[..3].SequenceEqual([$"{list}", $"{objective}", $"{task}"])
            && (quest is null || command.cmdParams[3] == quest)));
}
