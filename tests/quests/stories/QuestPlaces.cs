namespace Tamsel.Stories.Tests;

/// <summary>Finds what counts for a task in the script of a level.</summary>
internal static class QuestPlaces
{
    private static IEnumerable<NetworkObjectCmd> All(NetworkObjectState state) =>
        state.cmds.SelectMany(static command => (command.branches ?? []).SelectMany(All).Prepend(command));

    /// <summary>All that counts for tasks in the script of a level: the task, and the thing. The thing is empty if it may count again.</summary>
    internal static IEnumerable<(string Task, string Thing)> CountsOf(string script) =>
        QuestExportObject.FromJson(QuestExportObject.Unpack(script)).actors.SelectMany(static thing => thing.states ?? []).SelectMany(All)
            .Where(static command => command.cmd == QuestScriptCommands.UpdateTask && command.cmdParams.Count > 3)
            .Select(static command => (string.Join(' ', command.cmdParams[3], string.Join(' ', command.cmdParams[..3])),
                command.cmdParams.ElementAtOrDefault(4) ?? ""));

    /// <param name="quest">The definition of the quest. Null for any.</param>
    internal static CompileNetworkObjectInfo Of(Room room, int list, int objective, int task, string? quest = null) =>
        AllOf(room, list, objective, task, quest).First();

    internal static IEnumerable<CompileNetworkObjectInfo> AllOf(Room room, int list, int objective, int task, string? quest) =>
        room.Script!.Objects.Values.Where(thing => thing.type == "1" && thing.states!.SelectMany(All).Any(command =>
            command.cmd == QuestScriptCommands.UpdateTask && command.cmdParams[..3].SequenceEqual([$"{list}", $"{objective}", $"{task}"])
            && (quest is null || command.cmdParams[3] == quest)));
}
