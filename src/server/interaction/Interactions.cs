using Server;

namespace Tamsel.Server;

/// <summary>Lets players use the things in a room. A player starts, is busy for some seconds and then finishes or cancels.</summary>
[ServerPart]
internal sealed class Interactions(Goods goods, Moves moves, ExclusiveAreas areas, OwnFinds finds, QuestScripts scripts, Experience experience,
    Season season, TimeProvider time)
{
    /// <summary>Type of objects that are no things of the level, such as those that clients make themselves.</summary>
    private const int OtherObject = 1;

    /// <summary>The definition of the game in which players pick locks. Nobody wins it in less than this many seconds.</summary>
    private const string LockGame = "43684";
    private const double ShortestLock = 1;

    /// <summary>Clients count the seconds in frames, so they may be a little early.</summary>
    private const double MinShareOfTime = 0.8;

    [Command(XtCmd.WorldObjectActionStart)]
    public void Start(Player player, WorldObjectRequest request)
    {
        if (player.Room is not { } room)
            return;
        player.Interaction = (request.ObjectId, time.GetTimestamp());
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
        if (player.Room is not { } room)
            return;
        if (scripts.Report(player, room, request.ObjectId))
            return;
        var thing = room.Things.Find(thing => thing.Id == request.ObjectId);
        if (thing is null or { IsDailyQuest: true } or { IsAway: true } || !MayFinish(player, thing) || !scripts.MayUse(player, room, thing.Id)
            || !(thing.IsForEachPlayer ? finds.TryEmpty(player.Uuid, thing.Id) : thing.Use(player.Uuid)))
        {
            player.Interaction = null;
            if (thing is { IsDigSpot: true })
            {
                // Any other answer would tell the client that the player has dug something up.
                player.Send(XtCmd.WorldObjectActionCancel, new WorldObjectActionCancelMessage(request.ObjectId));
                return;
            }
            // The client waits for an answer. With this one, its player can try again.
            player.Send(XtCmd.WorldObjectActionFinish,
                new WorldObjectActionFinishMessage(request.ObjectId, thing?.Type ?? OtherObject, InteractableState.Active));
            return;
        }
        player.Interaction = null;
        var gathered = thing.Find(Random.Shared).ToList();
        Item[] found = [.. gathered.SelectMany(find => goods.GiveFound(player.Uuid, find.What.Item, find.Count))];
        // The items go first: the client shows what comes in while the player is still busy.
        if (found.Length > 0)
        {
            Items.Tell(player, found);
            int count = gathered.Sum(static find => find.Count);
            experience.Reward(player, AchievementActionType.GainItem, count, found[0].DefId,
                thing.IsDigSpot ? AchievementTag.Dig : AchievementTag.Harvest);
            season.CountSketches(player, found);
            if (!thing.IsDigSpot && found.Any(static item => item.Type == ItemType.Ingredient))
                season.Count(player, AchievementActionType.GainItem, count, tags: AchievementTag.Harvest);
            foreach (var item in found)
                scripts.Get(player, item.DefId);
        }
        scripts.Use(player, room, thing.Id);
        if (thing.IsDigSpot)
        {
            season.Count(player, AchievementActionType.DigAction);
            // The creature stops digging first. Then the spot disappears for this player.
            player.Send(XtCmd.WorldObjectActionFinish, new WorldObjectActionFinishMessage(request.ObjectId, thing.Type, InteractableState.Active));
            player.Send(XtCmd.WorldObjectInfo, thing.Describe(finds.SecondsLeft(player.Uuid, thing.Id)));
            return;
        }
        var message = new WorldObjectActionFinishMessage(request.ObjectId, thing.Type, InteractableState.Snooze);
        if (thing.CanBeUsedUp && thing.IsShared)
            room.Tell(XtCmd.WorldObjectActionFinish, message);
        else
            player.Send(XtCmd.WorldObjectActionFinish, message);
    }

    private bool MayFinish(Player player, Thing thing) => player.Interaction is { } begun && begun.Id == thing.Id
        && time.GetElapsedTime(begun.Start).TotalSeconds >= thing.Seconds * MinShareOfTime
        && thing.IsInRange(player.Place) && moves.HasArrived(player) && (!thing.HasLock || HasPickedLock(player, begun.Start))
        && !(player.Room?.Script is { } script && areas.IsShutOut(player, script));

    /// <summary>Whether the player has played the game of the lock since they have begun to open the chest.</summary>
    private bool HasPickedLock(Player player, long since) => player.Game is { Id: LockGame } game && game.Start >= since
        && time.GetElapsedTime(game.Start).TotalSeconds >= ShortestLock;
}
