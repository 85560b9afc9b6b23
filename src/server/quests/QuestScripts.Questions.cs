using System.Diagnostics.CodeAnalysis;
using Microsoft.Extensions.Logging;
using Server;
using Step = QuestScriptCommands;

namespace Tamsel.Server;

// What the objects of a level have asked players.
internal sealed partial class QuestScripts
{
    /// <summary>Lets the object talk to the player. The script goes on with the answer.</summary>
    private void Ask(Room room, NetworkObjectCmd command, RoomScript.Work rest)
    {
        var question = new RecievedQuestCommandMessage(EQuestCMD.ASK) { ObjectId = command.actor, Value = Number(command, 0) };
        foreach (var player in command.cmd == Step.AskAll ? room.Players.Where(player => player.IsReady) : rest.Player is { } one ? [one] : [])
        {
            int? state = command.cmd == Step.Ask ? room.Script!.StateOf(command.actor) : null;
            room.Script!.Questions[(player.Uuid, command.actor)] =
                new(command.branches ?? [], new RoomScript.Work(player, player == rest.Player ? rest.Next : []), state);
            if (state is not null)
                _questions.Keep(player, command.actor, state);
            player.Send(XtCmd.QuestCommand, question);
        }
    }

    /// <summary>A player has answered a question. Only questions that the server has asked have an effect.</summary>
    [Command(XtCmd.WorldObjectAskResponse)]
    public void Answer(Player player, WorldObjectRequest request)
    {
        if (player.Room is not { Script: { } script } room)
            return;
        if (!TakeQuestion(script, player, request.ObjectId, out var question))
        {
            LogRefusal(player, room, request.ObjectId, "it has no open question for this player");
            return;
        }
        string answer = request.More is [var first, ..] ? first : "";
        // Two players may be asked about a thing that exists once. The first answer counts.
        bool isOpen = question.State is not { } state || script.StateOf(request.ObjectId) == state;
        if (!isOpen)
            LogRefusal(player, room, request.ObjectId, "it has changed since it asked");
        Run(room, new RoomScript.Work(player,
            [.. question.Then.Next, .. Backwards(isOpen ? question.Answers.Find(branch => branch.name == answer) : null)]));
    }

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

    /// <summary>Tells developers why a talk has no effect. A client can send any text as an id, so the log names only objects of the level.</summary>
    private void LogRefusal(Player player, Room room, string id, string reason) => _log.LogInformation(
        "What {Player} reports about {Object} in level {Level} has no effect: {Reason}", player.Name,
        room.Script!.Objects.ContainsKey(id) ? $"object {id}" : "an unknown object", room.LevelDefId, reason);
}
