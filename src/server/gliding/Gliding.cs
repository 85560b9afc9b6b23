using Server;

namespace Tamsel.Server;

/// <summary>Lets players glide, and counts the players in each updraft.</summary>
[ServerPart]
internal sealed class Gliding
{
    [Command(XtCmd.WorldObjectGlide)]
    public void Glide(Player player, WorldObjectRequest updraft) => player.Send(XtCmd.WorldObjectGlide, new WorldObjectGlideMessage(player.IsReady));

    [Command(XtCmd.WorldObjectGlideEnterExit)]
    public void EnterUpdraft(Player player, GlideEnterExitRequest request)
    {
        string id = request.UpdraftUUID;
        if (player.Room is not { } room || !room.Things.Exists(thing => thing.Id == id))
            return;
        player.Updraft = request.IsEntering ? id : player.Updraft == id ? null : player.Updraft;
        room.Tell(XtCmd.WorldObjectGlideEnterExit, new WorldObjectGlideEnterExitMessage(id, room.Players.Count(other => other.Updraft == id)));
    }
}
