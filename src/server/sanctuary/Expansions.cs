using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Sells homes and rooms. Workers build the rooms, and each job takes one of them some time.</summary>
[ServerPart]
internal sealed class Expansions(Homes homes, HomeVisits visits, Items items, Goods goods, WorldFacts facts, TimeProvider time,
    HomeQuest quest, Experience experience, Season season, Players players)
{
    /// <summary>Entries of a price that no player pays with things: the seconds of work, and the worker.</summary>
    private const string Seconds = CraftableItemDefDefines.COST_TIME, WorkerOfPrice = CraftableItemDefDefines.COST_WORKER;

    /// <param name="Price">The definition with the price; null if the content doesn't sell this.</param>
    /// <param name="Room">The last room that the player will have then.</param>
    /// <param name="LargeRoom">The room that becomes larger; -1 for a new room.</param>
    private sealed record Work(string? Price, int Room, int LargeRoom);

    private const string HomeOfJob = "classItemInvId", RoomOfJob = "stage", LargeRoomOfJob = "enlargedAreaIndex";

    [Command(XtCmd.SanctuaryUpgradeStart, Weight = Rooms.WeightOfJoining)]
    public void Start(Player player, SanctuaryUpgradeStartRequest request)
    {
        var home = homes.Of(player.Uuid);
        bool isPossible = home is not null && IsPossible(home, request);
        bool isHired = isPossible && WorkIn(home!, request) is { } work && Hire(player, home!, work);
        // Without a worker for the new room, the other changes must wait, too: the player has confirmed all of them together.
        bool isSwitched = isPossible && (isHired || WorkIn(home!, request) is null) && Switch(player, home!, request);
        player.Send(XtCmd.SanctuaryUpgradeStart, new HandleSanctuaryUpgradeStart(isHired || isSwitched));
        quest.Check(player);
        if (isSwitched)
            visits.Rebuild(player.Uuid);
    }

    /// <summary>Players can buy one thing at a time: the next room, or the enlargement of a room that they have.</summary>
    private static bool IsPossible(Home home, SanctuaryUpgradeStartRequest request)
    {
        int[] bought = home.BoughtLargeRooms, wanted = request.EnlargedAreas;
        if (wanted.Length != bought.Length || wanted.Any(static flag => flag is not (0 or 1))
            || request.Stage < 0 || request.Stage > home.BoughtStage + 1)
            return false;
        int purchases = wanted.Where((flag, room) => flag > bought[room]).Count() + (request.Stage > home.BoughtStage ? 1 : 0);
        return purchases <= 1 && !wanted.Where((flag, room) => flag > bought[room] && room > home.BoughtStage).Any();
    }

    /// <summary>What a worker has to do for the plan; null if it only switches rooms on and off.</summary>
    private static Work? WorkIn(Home home, SanctuaryUpgradeStartRequest request)
    {
        if (request.Stage > home.BoughtStage)
            return new Work(home.Facts.Rooms.ElementAtOrDefault(request.Stage), request.Stage, LargeRoom: -1);
        int[] bought = home.BoughtLargeRooms;
        int large = Enumerable.Range(0, bought.Length).FirstOrDefault(room => request.EnlargedAreas[room] > bought[room], -1);
        return large >= 0 ? new Work(home.Facts.Enlargements.ElementAtOrDefault(large), home.BoughtStage, large) : null;
    }

    /// <summary>
    /// Puts rooms into use, or out of use. What stands in a room that changes goes back to the player's chest.
    /// </summary>
    /// <returns>False if all rooms stay as they are.</returns>
    private bool Switch(Player player, Home home, SanctuaryUpgradeStartRequest request)
    {
        int stage = Math.Min(request.Stage, home.BoughtStage);
        int[] before = home.LargeRooms, bought = home.BoughtLargeRooms;
        int[] after = [.. request.EnlargedAreas.Select((flag, room) => flag & bought[room])];
        if (stage == home.Stage && after.SequenceEqual(before))
            return false;
        // Coverings fit rooms of any size.
        home.Placements = home.Placements.Where(entry => entry.Value is { IsCovering: var isCovering, Room: var room }
            && (isCovering || room <= stage && (room < 0 || after[room] >= before[room]))).ToDictionary();
        (home.Stage, home.LargeRooms) = (stage, after);
        homes.SwitchCoverings(home);
        items.Save(home.House);
        items.Save(home.Look);
        Items.Tell(player, home.House, home.Look);
        return true;
    }

    /// <summary>Lets a free worker begin, and takes the price.</summary>
    /// <returns>False if nobody is free, somebody does this work already, or the player has too little. Nothing has changed then.</returns>
    private bool Hire(Player player, Home home, Work work)
    {
        var details = new JsonObject { [HomeOfJob] = home.Class.Id, [RoomOfJob] = work.Room, [LargeRoomOfJob] = work.LargeRoom };
        var workers = items.Of(player.Uuid, ItemType.Vazozor);
        if (workers.Exists(other => IsSame(other.Components[Homes.Worker]!["workParams"], details))
            || facts.Things.GetValueOrDefault(work.Price ?? "") is not { } job
            || workers.Find(static worker => EndOf(worker) <= 0) is not { } worker
            || !Pay(player, job.Cost))
            return false;
        worker.Components[Homes.Worker] = Homes.Job(EndOf(job), details);
        items.Save(worker);
        Items.Tell(player, worker);
        return true;
    }

    /// <summary>When a worker is done who begins now, in milliseconds since 1970.</summary>
    private long EndOf(ThingKindFacts job) =>
        time.GetUtcNow().ToUnixTimeMilliseconds() + 1000 * job.Cost.Where(static cost => cost.Item == Seconds).Sum(static cost => (long)cost.Count);

    /// <summary>Nobody works longer than if they began now. Only a wrong date can have made them do so.</summary>
    internal void ShortenWork()
    {
        foreach (var worker in items.OfAll(ItemType.Vazozor))
        {
            if (EndOf(worker) <= 0 || worker.Components[Homes.Worker]!["workParams"] is not JsonObject details)
                continue;
            var home = facts.Homes.GetValueOrDefault(items.Find(worker.Owner, (string?)details[HomeOfJob] ?? "")?.DefId ?? "");
            int room = (int)details[RoomOfJob]!, large = (int)details[LargeRoomOfJob]!;
            string? price = large >= 0 ? home?.Enlargements.ElementAtOrDefault(large) : home?.Rooms.ElementAtOrDefault(room);
            if (facts.Things.GetValueOrDefault(price ?? "") is not { } job || EndOf(worker) <= EndOf(job))
                continue;
            worker.Components[Homes.Worker]!["endWorkTime"] = EndOf(job);
            items.Save(worker);
            if (players.Find(worker.Owner) is { IsReady: true } player)
                Items.Tell(player, worker);
        }
    }

    private static bool IsSame(JsonNode? job, JsonObject other) => job is not null && (string?)job[HomeOfJob] == (string?)other[HomeOfJob]
        && (int)job[LargeRoomOfJob]! == (int)other[LargeRoomOfJob]!
        && ((int)job[LargeRoomOfJob]! >= 0 || (int)job[RoomOfJob]! == (int)other[RoomOfJob]!);

    /// <returns>False if the player has too little. Nothing has changed then.</returns>
    private bool Pay(Player player, List<AmountFacts> price)
    {
        var things = price.FindAll(static cost => cost.Item is not (Seconds or WorkerOfPrice));
        if (!things.TrueForAll(cost => goods.CountOf(player.Uuid, cost.Item) >= cost.Count))
            return false;
        things.ForEach(cost => goods.Take(player, cost.Item, cost.Count));
        return true;
    }

    private static long EndOf(Item worker) => (long)worker.Components[Homes.Worker]!["endWorkTime"]!;

    /// <summary>The player takes over what a worker has finished.</summary>
    [Command(XtCmd.SanctuaryUpgradeComplete, Weight = Rooms.WeightOfJoining)]
    public void Complete(Player player, SanctuaryItemRequest request)
    {
        var worker = items.Find(player.Uuid, request.Id);
        string? place = (string?)worker?.Components[Homes.Worker]?["workParams"]?[HomeOfJob];
        bool isDone = worker is { Type: ItemType.Vazozor } && EndOf(worker) is > 0 and var end && end <= time.GetUtcNow().ToUnixTimeMilliseconds();
        if (isDone)
            Complete(player, worker!);
        player.Send(XtCmd.SanctuaryUpgradeComplete, new HandleSanctuaryUpgradeComplete(isDone));
        // A room of another home changes nothing here.
        if (isDone && homes.Of(player.Uuid)?.Class.Id == place)
            visits.Rebuild(player.Uuid);
    }

    private void Complete(Player player, Item worker)
    {
        var job = (JsonObject)worker.Components[Homes.Worker]!["workParams"]!;
        worker.Components[Homes.Worker] = Homes.Job(0, null);
        items.Save(worker);
        Items.Tell(player, worker);
        homes.GiveTo(player.Uuid);
        if (items.Of(player.Uuid, ItemType.SanctuaryLook).Select(look => homes.Find(player.Uuid, look.Id))
            .FirstOrDefault(home => home?.Class.Id == (string?)job[HomeOfJob]) is not { } home)
            return;
        int room = (int)job[RoomOfJob]!, large = (int)job[LargeRoomOfJob]!;
        if (large >= 0)
        {
            home.BoughtLargeRooms = With(home.BoughtLargeRooms, large);
            home.LargeRooms = With(home.LargeRooms, large);
        }
        else
        {
            // This also puts all rooms before the new one into use.
            home.BoughtStage = home.Stage = room;
            homes.SwitchCoverings(home);
        }
        var given = new List<Item> { home.House, home.Class, home.Look };
        given.ForEach(items.Save);
        homes.Cover(home, given);
        Items.Tell(player, [.. given]);
        var done = large >= 0 ? AchievementActionType.SanctuaryUpgrade : AchievementActionType.SanctuaryExpand;
        experience.Reward(player, done);
        season.Count(player, done);
    }

    private static int[] With(int[] flags, int room)
    {
        flags[room] = 1;
        return flags;
    }

    /// <summary>Sells a player another home.</summary>
    [Command(XtCmd.SanctuaryPurchase)]
    public void Buy(Player player, SanctuaryItemRequest request)
    {
        string house = facts.Homes.GetValueOrDefault(request.Id)?.House ?? request.Id;
        bool isDone = facts.Homes.Values.Any(home => home.House == house) && facts.Things.GetValueOrDefault(house) is { Cost.Count: > 0 } thing
            && items.FindByDef(player.Uuid, ItemType.House, house) is null && Pay(player, thing.Cost);
        if (isDone)
        {
            items.Add(player.Uuid, ItemType.House, house, []);
            Furnish(player);
        }
        player.Send(XtCmd.SanctuaryPurchase, new SanctuaryPurchaseResponse(isDone));
    }

    /// <summary>Gives a player the land and everything else that belongs to a new house.</summary>
    internal void Furnish(Player player) =>
        Items.Tell(player, [.. homes.GiveTo(player.Uuid), .. items.Of(player.Uuid, ItemType.House)]);
}
