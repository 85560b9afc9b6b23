using Server;

namespace Tamsel.Server;

/// <summary>What players do to the things in a room, told to everybody there.</summary>
[ServerPart]
internal sealed class Interactions(Items items)
{
    /// <summary>The type of objects that the level's scene doesn't have. Clients read no state after it.</summary>
    private const int OfNoKind = 1;

    [Command(XtCmd.WorldObjectActionStart)]
    public void Start(Player player, WorldObjectRequest request) =>
        player.Room?.Tell(XtCmd.WorldObjectActionStart, new WorldObjectActionStartMessage(request.ObjectId, player.Uuid));

    [Command(XtCmd.WorldObjectActionCancel)]
    public void Cancel(Player player, WorldObjectRequest request) =>
        player.Room?.Tell(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(request.ObjectId));

    [Command(XtCmd.WorldObjectActionFinish)]
    public void Finish(Player player, WorldObjectRequest request)
    {
        if (player.Room is not { } room)
            return;
        var thing = room.Things.Find(thing => thing.Id == request.ObjectId);
        if (thing?.Use() == false)
            return;
        // Before the answer: the client shows what comes in while it is still at the place.
        Item[] found = [.. thing?.Find(Random.Shared).Select(find => items.Give(player.Uuid, find.What.Type, find.What.Item, find.Count)) ?? []];
        if (found.Length > 0)
            Items.Tell(player, found);
        room.Tell(XtCmd.WorldObjectActionFinish, new WorldObjectActionFinishMessage(request.ObjectId, thing?.Type ?? OfNoKind, InteractableState.Snooze));
    }
}
