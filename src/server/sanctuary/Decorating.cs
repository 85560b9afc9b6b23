using System.Numerics;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Saves what players change in their homes. A save that breaks one rule changes nothing.</summary>
[ServerPart]
internal sealed class Decorating(Homes homes, HomeVisits visits, Rooms rooms, Items items, WorldFacts facts, HomeQuest quest, Season season)
{
    private const int MostStates = 100;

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
        if (homes.Of(player.Uuid) is not { } home || Change(home, request) is not { } after
            || ReadRooms(home, request.Rooms ?? []) is not { } roomData)
        {
            player.Send(XtCmd.SanctuaryStateUpdate, new DenStateUpdateResponse());
            return;
        }
        var before = home.Placements;
        home.Placements = after;
        items.Save(home.Look);
        Items.Tell(player, home.Look);
        if (roomData.Count > 0)
        {
            home.SetRooms(roomData);
            items.Save(home.House);
            Items.Tell(player, home.House);
            visits.TellGuests(player, home.House);
        }
        Tell(player, before, after);
        if (IsRearranged(before, after))
            season.Count(player, AchievementActionType.Save, tags: AchievementTag.Sanctuary);
        quest.Check(player);
    }

    /// <summary>Whether something has come, gone, moved or turned. Switching a lamp on or off rearranges nothing.</summary>
    private static bool IsRearranged(Dictionary<string, Placement> before, Dictionary<string, Placement> after) =>
        before.Count != after.Count || after.Values.Any(now => before.GetValueOrDefault(now.ItemId) is not { } old
            || (old.GridId, old.Parent) != (now.GridId, now.Parent) || Vector3.Distance(old.Spot.Position, now.Spot.Position) > SmallestMove
            || MathF.Abs(Quaternion.Dot(old.Spot.Rotation, now.Spot.Rotation)) < SameRotation);

    /// <summary>Tells everybody in the home what has changed. The owner sees their own moves already.</summary>
    private void Tell(Player player, Dictionary<string, Placement> before, Dictionary<string, Placement> after)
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
        string[] gone = [.. before.Keys.Except(after.Keys)];
        var answer = new DenStateUpdateResponse([.. isNew], gone);
        room?.Tell(XtCmd.SanctuaryStateUpdate, answer, except: player);
        player.Send(XtCmd.SanctuaryStateUpdate, answer);
        visits.TellRemoved(player.Uuid, gone);
    }

    /// <returns>All things with their new places; null if the request breaks a rule.</returns>
    private Dictionary<string, Placement>? Change(Home home, DenStateUpdateRequest request)
    {
        var owned = visits.FurnitureOf(home.Owner);
        var placements = home.Placements.Where(entry => owned.ContainsKey(entry.Key)).ToDictionary();
        foreach (var removed in request.ItemsToRemove)
            placements.Remove(removed.denItemInvId);
        foreach (var update in request.ItemsToUpdate)
        {
            if (!owned.TryGetValue(update.denItemInvId, out var item) || !IsInHome(home, update, facts.Furniture[item.DefId]))
                return null;
            var spot = new Spot(update.position, update.rotation).Normalized();
            if (facts.Furniture[item.DefId] is { IsCovering: true } covering)
                RemoveCovering(placements, covering.Category, update.gridId);
            placements[item.Id] = new Placement(item.Id, item.DefId, spot, update.gridId, update.parentItemId, update.state);
        }
        RemoveOrphans(placements, request.ItemsToUpdate);
        if (placements.Values.Any(placement => CountBelow(placement, placements) > placements.Count)
            || HasPile(placements.Values, request.ItemsToUpdate))
            return null;
        // Guests see things move with what they stand on. So they must hear of the lower one first.
        return placements.OrderBy(entry => CountBelow(entry.Value, placements)).ToDictionary();
    }

    /// <summary>
    /// Whether a thing has been put into another one of its kind. The game itself refuses all furniture that overlaps; only a changed one
    /// can ask for this.
    /// </summary>
    private bool HasPile(IEnumerable<Placement> placements, UpdateItem[] updates)
    {
        var moved = updates.Select(static update => update.denItemInvId).ToHashSet();
        var places = new Dictionary<(string Thing, int Surface, string Parent, int X, int Y, int Z), bool>();
        foreach (var placement in placements)
        {
            if (facts.Furniture[placement.DefId].IsCovering)
                continue;
            var cell = placement.Spot.Position / LeastDistance;
            var place = (placement.DefId, placement.GridId, placement.Parent, Round(cell.X), Round(cell.Y), Round(cell.Z));
            bool isMoved = moved.Contains(placement.ItemId);
            if (places.TryGetValue(place, out bool isOtherMoved) && (isMoved || isOtherMoved))
                return true;
            places[place] = isMoved;
        }
        return false;

        static int Round(float value) => (int)MathF.Round(value);
    }

    /// <summary>A room has one floor, one wallpaper and so on.</summary>
    private void RemoveCovering(Dictionary<string, Placement> placements, int category, int room)
    {
        foreach (var other in placements.Values.ToArray())
        {
            if (other.GridId == room && facts.Furniture[other.DefId] is { IsCovering: true } covering && covering.Category == category)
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

    /// <summary>What stood on a thing goes with it, unless it has got another place.</summary>
    internal static void RemoveOrphans(Dictionary<string, Placement> placements, UpdateItem[] updates)
    {
        var placedNow = updates.Select(static update => update.denItemInvId).ToHashSet();
        for (bool hasChanged = true; hasChanged;)
        {
            hasChanged = false;
            foreach (var orphan in placements.Values.Where(thing => thing.Parent.Length > 0 && !placements.ContainsKey(thing.Parent)).ToArray())
            {
                if (placedNow.Contains(orphan.ItemId))
                    placements[orphan.ItemId] = orphan with { Parent = "" };
                else
                    placements.Remove(orphan.ItemId);
                hasChanged = true;
            }
        }
    }

    /// <summary>How many things are below one. More than there are if they stand on each other in a circle, which could never be built.</summary>
    private static int CountBelow(Placement placement, Dictionary<string, Placement> placements)
    {
        int height = 0;
        for (string parent = placement.Parent; parent.Length > 0 && height <= placements.Count; parent = placements[parent].Parent)
            height++;
        return height;
    }

    /// <returns>The rooms with only what rooms have; null if one of them breaks a rule.</returns>
    private List<JsonObject>? ReadRooms(Home home, string[] rooms)
    {
        var read = new List<JsonObject>();
        foreach (string text in rooms)
        {
            var room = JsonNode.Parse(text) as JsonObject ?? throw new FormatException("A room that is no JSON object.");
            int index = (int)room["roomIndex"]!;
            float brightness = (float)room["brightness"]!, rotation = (float)room["rotation"]!;
            string color = (string)room["color"]!, name = PlayerText.Clean((string)room["roomName"]!).Trim();
            if (index < 0 || index >= home.Facts.Enlargements.Count || !float.IsFinite(rotation) || brightness is not (>= 0 and <= 2)
                || color.Length > 0 && !facts.RoomLights.Contains(color))
                return null;
            read.Add(new JsonObject
            {
                ["roomIndex"] = index, ["brightness"] = brightness, ["color"] = color, ["rotation"] = rotation,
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
            var after = before.Where(entry => entry.Key != itemId).ToDictionary();
            if (after.Count == before.Count)
                continue;
            RemoveOrphans(after, []);
            Home.SetPlacements(look, after);
            items.Save(look);
            Items.Tell(player, look);
            if (look.Id == present)
                visits.TellRemoved(player.Uuid, before.Keys.Except(after.Keys));
        }
    }
}
