using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Passes texts on from one client to another. So far they only prepare voice calls.</summary>
[ServerPart]
internal sealed class DirectMessages(Players players, People people, Relations relations, VoiceCalls calls, ResidentCalls residents,
    ILogger<DirectMessages> log)
{
    [Command(XtCmd.DirectGenericMessage)]
    public void PassOn(Player player, DirectGenericMessageRequest request)
    {
        string to = request.ToUUID;
        if (request.Message.Length > DirectGenericMessageRequest.LongestText)
        {
            log.LogWarning("A message from {Player} to another client was dropped: it has {Length} characters", player.Name, request.Message.Length);
            return;
        }
        var step = TempChatMessage.Read(request.Message);
        // Players can call somebody whom they have blocked, and need the answer then.
        if (relations.HasBlocked(to, player.Uuid) && !calls.HasInvited(to, player.Uuid)
            || step is { Message: EChatMessage.INVITE } && !calls.MayRing(player.Uuid, to))
            return;
        if (step is not null && people.IsResident(to))
            residents.Answer(player, to, step);
        else
            players.Find(to)?.Send(XtCmd.DirectGenericMessage, new ReceivedDirectGenericMessageMessage(player.Uuid, request.Message));
    }
}
