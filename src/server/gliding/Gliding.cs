using Server;

namespace Tamsel.Server;

/// <summary>Lets players glide, and counts how many an updraft carries.</summary>
[ServerPart]
internal sealed class Gliding
{
    [Command(XtCmd.WorldObjectGlide)]
    public void Glide(Player player, WorldObjectRequest updraft) => player.Send(XtCmd.WorldObjectGlide, new WorldObjectGlideMessage(player.IsReady));

    [Command(XtCmd.WorldObjectGlideEnterExit)]
    public void EnterUpdraft(Player player, GlideEnterExitRequest request)
    {
        if (player.Room is not { } room)
            return;
        string updraft = request.UpdraftUUID;
        player.Updraft = request.IsEntering ? updraft : player.Updraft == updraft ? null : player.Updraft;
        room.Tell(XtCmd.WorldObjectGlideEnterExit, new WorldObjectGlideEnterExitMessage(updraft, room.Players.Count(other => other.Updraft == updraft)));
    }
}
