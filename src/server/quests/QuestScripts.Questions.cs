using System.Diagnostics.CodeAnalysis;
using Step = QuestScriptCommands;

namespace Tamsel.Server;

// What the objects of a level have asked players.
internal sealed partial class QuestScripts
{
    /// <returns>False if the object hasn't asked the player anything.</returns>
    private bool TakeQuestion(RoomScript script, Player player, string id, [NotNullWhen(true)] out RoomScript.Question? question)
    {
        if (!script.Questions.Remove((player.Uuid, id), out question))
            return false;
        _questions.Forget(player.Uuid, id);
        return true;
    }

    /// <summary>
    /// Players still see what they were asked on the last server. Their things are in other states here, so the answer counts in any state.
    /// </summary>
    private void RecallQuestions(RoomScript script, Player player)
    {
        foreach (var (id, state) in _questions.Of(player))
        {
            if (state is not { } then)
                continue;
            var commands = script.CommandsOf(id, then);
            int asks = commands.FindIndex(command => command.cmd == Step.Ask && command.actor == id);
            if (asks >= 0)
            {
                script.Questions.TryAdd((player.Uuid, id),
                    new(commands[asks].branches ?? [], new RoomScript.Work(player, Backwards(commands[(asks + 1)..])), State: null));
            }
        }
    }
}
