using Server;

namespace Tamsel.Server;

/// <summary>Lets players use the things in a room. A player starts, is busy for some seconds and then finishes or cancels.</summary>
[ServerPart]
internal sealed class Interactions(Turns turns, Moves moves, ExclusiveAreas areas, OwnFinds finds, QuestScripts scripts, Harvest harvest,
    Digging digging, LockPicking locks)
{
    /// <summary>Type of objects that are no things of the level, such as those that clients make themselves.</summary>
    private const int OtherObject = 1;

    /// <summary>Clients count the seconds in frames, so they may be a little early.</summary>
    private const double MinShareOfTime = 0.8;

    [Command(XtCmd.WorldObjectActionStart)]
    public void Start(Player player, WorldObjectRequest request)
    {
        if (player.Room is not { } room)
            return;
        player.Interaction = (request.ObjectId, player.Clock.Take());
        room.Tell(XtCmd.WorldObjectActionStart, new WorldObjectActionStartMessage(request.ObjectId, player.Uuid));
    }

    /// <summary>Only the player learns of it: a client that hears of a cancel stops its own player too.</summary>
    [Command(XtCmd.WorldObjectActionCancel)]
    public void Cancel(Player player, WorldObjectRequest request)
    {
        player.Interaction = null;
        player.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(request.ObjectId));
    }

    [Command(XtCmd.WorldObjectActionFinish)]
    public void Finish(Player player, WorldObjectRequest request)
    {
        var now = player.Clock.Take();
        if (player.Room is not { } room)
            return;
        if (scripts.Report(player, room, request.ObjectId))
            return;
        var thing = room.Things.Find(thing => thing.Id == request.ObjectId);
        if (thing is null or { IsDailyQuest: true } or { IsAway: true } || !MayFinish(player, thing, now)
            || QuestScripts.IsLocked(room, thing.Id) && !locks.HasPick(player)
            || (thing.IsForEachPlayer ? !finds.TryEmpty(player.Uuid, thing.Id) : thing.IsUsedUp(player.Uuid)))
        {
            player.Interaction = null;
            if (thing is { IsDigSpot: true })
            {
                Digging.Refuse(player, thing);
                return;
            }
            // The client waits for an answer. With this one, its player can try again.
            player.Send(XtCmd.WorldObjectActionFinish,
                new WorldObjectActionFinishMessage(request.ObjectId, thing?.Type ?? OtherObject, InteractableState.Active));
            return;
        }
        player.Interaction = null;
        // The items go first: the client shows what comes in while the player is still busy.
        harvest.Gather(player, thing);
        scripts.Use(player, room, thing.Id);
        // If something has failed, the player can try again.
        if (!thing.IsForEachPlayer && thing.Use(player.Uuid))
            turns.IfTakenBack(() => thing.Restore(player.Uuid));
        if (thing.IsDigSpot)
        {
            digging.Finish(player, thing);
            return;
        }
        var message = new WorldObjectActionFinishMessage(request.ObjectId, thing.Type, InteractableState.Snooze);
        if (thing.CanBeUsedUp && thing.IsShared)
            room.Tell(XtCmd.WorldObjectActionFinish, message);
        else
            player.Send(XtCmd.WorldObjectActionFinish, message);
    }

    private bool MayFinish(Player player, Thing thing, Moment now) => player.Interaction is { } begun && begun.Id == thing.Id
        && player.Clock.Measure(begun.Start, now) >= thing.Seconds * MinShareOfTime
        && thing.IsInRange(player.Place) && moves.HasArrived(player) && (!thing.HasLock || LockPicking.HasPlayed(player, begun.Start, now))
        && !(player.Room?.Script is { } script && areas.IsShutOut(player, script));
}
