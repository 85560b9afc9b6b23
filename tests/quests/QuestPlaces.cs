/*
 * Searches a room's script, including the commands nested in branches, for the object that moves a
 * given task on.
 */
namespace Tamsel.Quests.Tests;

/// <summary>Finds what counts for a task in the script of a level.</summary>
internal static class QuestPlaces
{
    /// <summary>
    /// Yields a command before those of its branches; null branches count as none.
    /// </summary>
    private static IEnumerable<NetworkObjectCmd> All(NetworkObjectState state) =>
        state.cmds.SelectMany(static command => (command.branches ?? []).SelectMany(All).Prepend(command));

    internal static CompileNetworkObjectInfo Of(Room room, int list, int objective, int task) =>
        room.Script!.Objects.Values.First(thing => thing.type == "1" && thing.states!.SelectMany(All).Any(command =>
            command.cmd == QuestScriptCommands.UpdateTask && command.cmdParams[..3].SequenceEqual([$"{list}", $"{objective}", $"{task}"])));
}
