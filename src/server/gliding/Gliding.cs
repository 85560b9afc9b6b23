/*
 * Takes each count afresh from the updraft id that every player in the room holds, with no stored
 * tally, so a player's id must change before the room is told.
 */
using Server;

namespace Tamsel.Server;

/// <summary>Lets players glide, and counts the players in each updraft.</summary>
[ServerPart]
internal sealed class Gliding
{
    public Gliding(Rooms rooms)
    {
        rooms.Entered += static (player, room) =>
        {
            // OfType drops the null of players outside any updraft, so an empty updraft brings no
            // message here.
            foreach (string updraft in room.Players.Select(static other => other.Updraft).OfType<string>().Distinct())
                player.Send(XtCmd.WorldObjectGlideEnterExit, Count(room, updraft));
        };
        rooms.Left += static room =>
        {
            // The event names only the room, so each updraft is counted again, even when its count
            // is 0.
            foreach (var updraft in room.Things.Where(static thing => thing.CountsPlayers))
                room.Tell(XtCmd.WorldObjectGlideEnterExit, Count(room, updraft.Id));
        };
    }

    [Command(XtCmd.WorldObjectGlide)]
    public void Glide(Player player, WorldObjectRequest updraft) => player.Send(XtCmd.WorldObjectGlide, new WorldObjectGlideMessage(player.IsReady));

    [Command(XtCmd.WorldObjectGlideEnterExit)]
    public void EnterUpdraft(Player player, GlideEnterExitRequest request)
    {
        string id = request.UpdraftUUID;
        if (player.Room is not { } room || !room.Things.Exists(thing => thing.Id == id))
            return;
        // An exit clears only its own updraft: if entering B arrives before leaving A, the player
        // stays in B.
        player.Updraft = request.IsEntering ? id : player.Updraft == id ? null : player.Updraft;
        room.Tell(XtCmd.WorldObjectGlideEnterExit, Count(room, id));
    }

    private static WorldObjectGlideEnterExitMessage Count(Room room, string updraft) =>
        new(updraft, room.Players.Count(other => other.Updraft == updraft));
}
