using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>
/// Saves what players change in their homes. Whatever can't stay where it was put goes back to the owner's chest, and all the rest is saved.
/// </summary>
[ServerPart]
internal sealed class Decorating(Turns turns, Homes homes, HomeVisits visits, Rooms rooms, Items items, WorldFacts facts, HomeQuest quest,
    Season season)
{
    private const int MostStates = 100;

    /// <summary>The brightest light of a room.</summary>
    private const float MostLight = 2;

    /// <summary>Two of the same thing can't stand nearer to each other than this, in metres. Even candles are wider.</summary>
    private const float LeastDistance = 0.05f;

    /// <summary>Clients calculate the places of things indoors anew for each save, so they can differ a little. In metres.</summary>
    private const float SmallestMove = 0.01f;

    /// <summary>Two rotations whose dot product is at least this are the same.</summary>
    private const float SameRotation = 0.9999f;

    /// <summary>Players can save although they have just left: their client saves when it closes the home.</summary>
    [Command(XtCmd.SanctuaryStateUpdate, MaxLength = SanctuaryLimits.LongestUpdate)]
    public void Save(Player player, DenStateUpdateRequest request)
    {
        bool isSaved = false;
        turns.Attempt(() => isSaved = TrySave(player, request), () => $"Saving the home of {player.Name}");
        // Guests get the same message when their host saves. Owners who visit somebody meanwhile would take that for the missing answer.
        if (!isSaved)
            player.Send(XtCmd.SanctuaryStateUpdate, new DenStateUpdateResponse());
    }

    private bool TrySave(Player player, DenStateUpdateRequest request)
    {
        if (homes.Of(player.Uuid) is not { } home)
            return false;
        var before = home.Placements;
        var after = Change(home, before, request);
        home.Placements = after;
        items.Save(home.Look);
        Items.Tell(player, home.Look);
        if (ReadRooms(request.Rooms ?? []) is { Count: > 0 } roomData)
        {
            home.SetRooms(roomData);
            items.Save(home.House);
            Items.Tell(player, home.House);
            visits.TellGuests(player, home.House);
        }
        Tell(player, before, after, request.ItemsToUpdate);
        if (IsRearranged(before, after))
            season.Count(player, AchievementActionType.Save, tags: AchievementTag.Sanctuary);
        quest.Check(player);
        return true;
    }

    /// <summary>Whether something has come, gone, moved or turned. Switching a lamp on or off rearranges nothing.</summary>
    private static bool IsRearranged(Dictionary<string, Placement> before, Dictionary<string, Placement> after) =>
        before.Count != after.Count || after.Values.Any(now => before.GetValueOrDefault(now.ItemId) is not { } old
            || (old.GridId, old.Parent) != (now.GridId, now.Parent) || Vector3.Distance(old.Spot.Position, now.Spot.Position) > SmallestMove
            || MathF.Abs(Quaternion.Dot(old.Spot.Rotation, now.Spot.Rotation)) < SameRotation);

    /// <summary>Tells everybody in the home what has changed. The owner sees their own moves already.</summary>
    private void Tell(Player player, Dictionary<string, Placement> before, Dictionary<string, Placement> after, UpdateItem[] updates)
    {
        var room = rooms.FindHome(player.Uuid);
        var owned = visits.FurnitureOf(player.Uuid);
        var isNew = new List<string>();
        foreach (var placement in after.Values)
        {
            var old = before.GetValueOrDefault(placement.ItemId);
            if (old == placement)
                continue;
            var item = owned[placement.ItemId];
            if (old is null)
                isNew.Add(placement.ItemId);
            // A covering leaves its old room, which gets back its first one. Guests build it anew for the other room.
            else if (old.GridId != placement.GridId && facts.Furniture[placement.DefId].IsCovering)
                room?.Tell(XtCmd.WorldObjectDelete, new WorldObjectDeleteMessage(placement.ItemId), except: player);
            room?.Tell(XtCmd.WorldObjectInfo, HomeVisits.Describe(placement, item, forVisitor: true), except: player);
            if (old is null && player.IsReady && player.Room == room)
                player.Send(XtCmd.WorldObjectInfo, HomeVisits.Describe(placement, item, forVisitor: false));
        }
        // The owner must also hear of new things that could not stay.
        var answer = new DenStateUpdateResponse([.. isNew],
            [.. before.Keys.Concat(updates.Select(static update => update.denItemInvId)).Except(after.Keys)]);
        room?.Tell(XtCmd.SanctuaryStateUpdate, answer, except: player);
        player.Send(XtCmd.SanctuaryStateUpdate, answer);
        visits.TellRemoved(player.Uuid, before.Keys.Except(after.Keys));
    }

    /// <returns>All things with their new places. Those that can't be where the owner has put them are left out.</returns>
    private Dictionary<string, Placement> Change(Home home, Dictionary<string, Placement> before, DenStateUpdateRequest request)
    {
        var owned = visits.FurnitureOf(home.Owner);
        // What an author has taken out of the game keeps its place, with all that stands on it: it can come back.
        var placements = before.Where(entry => owned.ContainsKey(entry.Key) || !facts.Furniture.ContainsKey(entry.Value.DefId)).ToDictionary();
        foreach (var removed in request.ItemsToRemove)
            placements.Remove(removed.denItemInvId);
        foreach (var update in request.ItemsToUpdate)
        {
            placements.Remove(update.denItemInvId);
            if (!owned.TryGetValue(update.denItemInvId, out var item) || !IsInHome(home, update, facts.Furniture[item.DefId]))
                continue;
            var spot = new Spot(update.position, update.rotation).Normalized();
            if (facts.Furniture[item.DefId] is { IsCovering: true } covering)
                RemoveCovering(placements, covering.Category, update.gridId);
            placements[item.Id] = new Placement(item.Id, item.DefId, spot, update.gridId, update.parentItemId, update.state);
        }
        RemovePiles(placements, before);
        return Stack(placements.Values);
    }

    /// <summary>Takes out what was put into another thing of its kind. Nobody could see it there, or take hold of it.</summary>
    private void RemovePiles(Dictionary<string, Placement> placements, Dictionary<string, Placement> before)
    {
        var taken = new HashSet<(string Thing, int Surface, string Parent, int X, int Y, int Z)>();
        // What already stood there stays.
        foreach (var thing in placements.Values.OrderByDescending(HasStood).ToArray())
        {
            if (!thing.IsCovering && !taken.Add(PointOf(thing)) && !HasStood(thing))
                placements.Remove(thing.ItemId);
        }

        bool HasStood(Placement thing) => before.TryGetValue(thing.ItemId, out var old) && PointOf(old) == PointOf(thing);
    }

    private static (string Thing, int Surface, string Parent, int X, int Y, int Z) PointOf(Placement thing)
    {
        var cell = thing.Spot.Position / LeastDistance;
        return (thing.DefId, thing.GridId, thing.Parent, Round(cell.X), Round(cell.Y), Round(cell.Z));

        static int Round(float value) => (int)MathF.Round(value);
    }

    /// <summary>
    /// Orders things so that each comes after the one on which it stands: guests see it move with that one. Leaves out what stands on something
    /// that isn't there, since it would hang in the air.
    /// </summary>
    internal static Dictionary<string, Placement> Stack(IEnumerable<Placement> placements)
    {
        var above = placements.ToLookup(static thing => thing.Parent);
        var stacked = new Dictionary<string, Placement>();
        var next = new Queue<string>([""]);
        while (next.TryDequeue(out string? parent))
        {
            foreach (var thing in above[parent])
            {
                stacked.Add(thing.ItemId, thing);
                next.Enqueue(thing.ItemId);
            }
        }
        return stacked;
    }

    /// <summary>
    /// A room has one floor, one wallpaper and so on. If an author has taken a covering out of the game, nothing tells whether it was a floor or a
    /// wallpaper. So any new covering of its room replaces it.
    /// </summary>
    private void RemoveCovering(Dictionary<string, Placement> placements, int category, int room)
    {
        foreach (var other in placements.Values.ToArray())
        {
            if (other.GridId == room && (facts.Furniture.GetValueOrDefault(other.DefId)?.Category ?? category) == category)
                placements.Remove(other.ItemId);
        }
    }

    private static bool IsInHome(Home home, UpdateItem update, FurnitureFacts thing)
    {
        bool isPlace = thing.IsCovering ? update.gridId >= 0 && update.gridId <= home.Stage
            : update.gridId is SanctuaryLimits.Garden or >= SanctuaryLimits.SurfacesPerRoom && home.Has(update.gridId, update.position);
        return isPlace && float.IsFinite(update.position.Length()) && float.IsFinite(update.rotation.Length())
            && update.state is >= -1 and < MostStates;
    }

    /// <returns>The rooms with only what rooms have.</returns>
    private List<JsonObject> ReadRooms(string[] rooms)
    {
        var read = new List<JsonObject>();
        foreach (string text in rooms)
        {
            var room = JsonNode.Parse(text) as JsonObject ?? throw new FormatException("A room that is no JSON object.");
            int index = (int)room["roomIndex"]!;
            if (index is < 0 or >= SanctuaryLimits.MostRooms)
                continue;
            float rotation = (float)room["rotation"]!;
            string color = (string)room["color"]!, name = PlayerText.Clean((string)room["roomName"]!).Trim();
            read.Add(new JsonObject
            {
                ["roomIndex"] = index, ["brightness"] = Math.Clamp((float)room["brightness"]!, 0, MostLight),
                // Without a colour, the room has its first light.
                ["color"] = facts.RoomLights.Contains(color) ? color : "", ["rotation"] = float.IsFinite(rotation) ? rotation : 0,
                ["roomName"] = name.Length <= SanctuaryLimits.LongestName ? name : name[..SanctuaryLimits.LongestName],
            });
        }
        return read;
    }

    /// <summary>Takes a thing out of all looks of a player's homes, with what stands on it: the player no longer has it.</summary>
    internal void PutAway(Player player, string itemId)
    {
        string? present = homes.Of(player.Uuid)?.Look.Id;
        foreach (var look in items.Of(player.Uuid, ItemType.SanctuaryLook))
        {
            var before = Home.PlacementsOf(look);
            if (!before.Remove(itemId, out var gone))
                continue;
            var after = Stack(before.Values);
            Home.SetPlacements(look, after);
            items.Save(look);
            Items.Tell(player, look);
            if (look.Id == present)
                visits.TellRemoved(player.Uuid, [gone.ItemId, .. before.Keys.Except(after.Keys)]);
        }
    }
}
