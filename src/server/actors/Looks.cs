using System.Text;
using System.Text.Json.Nodes;
using Server;

namespace Tamsel.Server;

/// <summary>Keeps the looks of players' creatures, and shows them to others.</summary>
[ServerPart]
internal sealed class Looks(Items items, Accounts accounts, Players players, People people, PlayerQuests quests, Season season, WorldFacts facts,
    StoredLooks storedLooks, Starters starters)
{
    private const string Component = "AvatarLook", CreatureClass = "actorClassDefID";

    /// <summary>A change of look is expensive, because all clients in the room build the creature again.</summary>
    private const double WeightOfChange = 20;

    /// <summary>Gives a player who has logged in their look.</summary>
    internal void Dress(Player player) => player.Look = LookOf(player.Uuid);

    /// <summary>The look that a player wears. Those who have not chosen a creature yet appear as the first one.</summary>
    private JsonObject LookOf(string uuid) =>
        accounts.ByUuid(uuid) is { } account && items.Find(uuid, account.Look) is { } item && HasCreature(item)
            ? LookOf(item) : facts.Look(Starters.Fox);

    private static JsonObject LookOf(Item item) => (item.Components[Component]?["info"] as JsonObject)?.DeepClone() as JsonObject ?? [];

    /// <summary>False for slots in which no look has been saved yet.</summary>
    private static bool HasCreature(Item look) => look.Components[Component]?["info"]?[CreatureClass] is not null;

    /// <summary>The player has shaped their first creature. A repeated request gets the same answer.</summary>
    [Command(XtCmd.TutorialComplete, Weight = WeightOfChange, MaxLength = 4 * LookRequest.LongestLook)]
    public void Complete(Player player, TutorialCompleteRequest request)
    {
        var look = ReadLook(player, request);
        string? creature = (string?)look?[CreatureClass];
        var item = look is null ? null : items.Of(player.Uuid, ItemType.AvatarLook).Find(item => (string?)LookOf(item)[CreatureClass] == creature);
        if (item is not null)
        {
            LimitDecals(look!, LookOf(item));
            Change(item, request, look!);
            accounts.AddFlags(player.Uuid, AccountPendingFlag.CustomizationCompleted);
            Wear(player, item);
            Items.Tell(player, item);
            quests.Count(player, PlayerQuests.FirstSteps, RecievedQuestCommandMessage.PrimaryKey, objective: 0, task: 0);
        }
        player.Send(XtCmd.TutorialComplete, new TutorialCompleteResponse(item?.Id));
    }

    [Command(XtCmd.AvatarLookCustomize, Weight = WeightOfChange, MaxLength = 4 * LookRequest.LongestLook)]
    public void Customize(Player player, AvatarLookCustomizeRequest request)
    {
        var item = FindLookItem(player, request.ItemId);
        if (item is not null && ReadLook(player, request) is { } look)
        {
            var before = LookOf(item);
            LimitDecals(look, before);
            Change(item, request, look);
            Items.Tell(player, item);
            foreach (string clothing in ClothesOf(look).Except(ClothesOf(before)))
                season.Count(player, AchievementActionType.Equip, thing: clothing, key: clothing, tags: AchievementTag.Clothing);
            if (accounts.ByUuid(player.Uuid)?.Look == item.Id)
                Wear(player, item);
        }
        else
            item = null;
        player.Send(XtCmd.AvatarLookCustomize, new AvatarLookCustomizeResponse(item?.Id ?? ""));
    }

    [Command(XtCmd.AvatarLookSwitch, Weight = WeightOfChange)]
    public void Switch(Player player, ItemsRequest request)
    {
        var item = FindLookItem(player, request.What) is { } wanted && HasCreature(wanted) ? wanted : null;
        // Wearing the same look again would make all clients rebuild the creature.
        if (item is not null && accounts.ByUuid(player.Uuid)?.Look != item.Id)
            Wear(player, item);
        player.Send(XtCmd.AvatarLookSwitch, new AvatarLookSwitchResponse(item?.Id ?? ""));
    }

    [Command(XtCmd.AvatarLookGet)]
    public void Get(Player player, PlayerRequest request)
    {
        string uuid = request.Player;
        var look = players.Find(uuid)?.Look.DeepClone() ?? (people.ResidentLook(uuid) is { } resident ? facts.Look(resident) : LookOf(uuid));
        player.Send(XtCmd.AvatarLookGet, new PlayerLookResponse(uuid, new JsonObject { ["info"] = look, ["gender"] = 2 }));
    }

    /// <summary>The definitions of the clothes that a creature wears.</summary>
    internal static string[] ClothesOf(JsonObject look) => [.. (look["clothingItems"] as JsonArray ?? [])
        .Select(static worn => (string?)worn?["clothingItemDefID"] ?? "")];

    private Item? FindLookItem(Player player, string id) => items.Find(player.Uuid, id) is { Type: ItemType.AvatarLook } item ? item : null;

    private void Change(Item item, LookRequest request, JsonObject look)
    {
        string name = PlayerText.Clean(request.Name);
        // The player's game may no longer know some parts of the old look, because an author has removed them. They must not get lost.
        storedLooks.SetMissingAside(item);
        item.Components[Component] = new JsonObject { ["info"] = look.DeepClone(), ["gender"] = Math.Clamp(request.Gender, 0, 2) };
        item.Components["Name"] = new JsonObject { ["name"] = name.Length <= LookRequest.LongestName ? name : name[..LookRequest.LongestName] };
        storedLooks.SetMissingAside(item);
        items.Save(item);
    }

    /// <summary>Takes a piece of clothing out of all looks of a player who no longer has it.</summary>
    internal void TakeOff(Player player, string clothingId)
    {
        foreach (var look in items.Of(player.Uuid, ItemType.AvatarLook))
        {
            if (look.Components[Component]?["info"]?["clothingItems"] is not JsonArray clothes
                || clothes.RemoveAll(worn => (string?)worn?["itemInvID"] == clothingId) == 0)
                continue;
            items.Save(look);
            if (accounts.ByUuid(player.Uuid)?.Look == look.Id)
                Wear(player, look);
        }
    }

    /// <summary>Others receive the creature's description again, and their clients change its look.</summary>
    private void Wear(Player player, Item item)
    {
        accounts.Wear(player.Uuid, item.Id);
        player.Look = LookOf(item);
        // The first wings are a gift. Players who have worn some can choose others.
        if (facts.HasWings(player.Look))
            starters.UnlockWings(player);
        if (player.IsReady)
            player.Room?.Tell(XtCmd.WorldObjectInfo, player.Describe(), except: player);
    }

    /// <summary>Returns null if the player does not own the creature, or the look is too long.</summary>
    private JsonObject? ReadLook(Player player, LookRequest request)
    {
        if (request.Look.Length > LookRequest.LongestLook)
            return null;
        var look = LookRules.Check(WebRequests.Parse(Encoding.UTF8.GetBytes(request.Look)) as JsonObject
            ?? throw new DamagedMessageException("A look that is no JSON object."));
        string creature = (string?)look[CreatureClass] ?? "";
        if (!items.Of(player.Uuid, ItemType.AvatarLook).Exists(item => item.DefId == creature))
            return null;
        CheckParts(player, look);
        look["clothingItems"] =
            new JsonArray([.. (look["clothingItems"] as JsonArray ?? []).Select(worn => FindClothing(player, worn!)).OfType<JsonObject>()]);
        return look;
    }

    /// <summary>
    /// Removes parts that are not in the content, because other clients could not show them, and parts that the player would have to buy first.
    /// </summary>
    private void CheckParts(Player player, JsonObject look)
    {
        foreach (string eye in new[] { "eyeShapeDefID", "eyePupilDefID" })
        {
            if (!facts.IsPartOfLook(look[eye], ItemType.Eye))
                look.Remove(eye);
        }
        var seen = new HashSet<string>();
        var parts = PartsOf(look);
        parts.RemoveAll(part => IdOf(part) is not { } id || !facts.IsPartOfLook(id, ItemType.BodyPart) || !seen.Add(id) || IsUnpaid(player, id));
        foreach (var part in parts)
            DecalsOf(part).RemoveAll(decal => !facts.IsPartOfLook(decal!["defID"], ItemType.Decal));
    }

    private static JsonArray PartsOf(JsonObject look) => look["bodyParts"] as JsonArray ?? [];

    private static string? IdOf(JsonNode? bodyPart) => (string?)bodyPart!["bodyPartDefID"];

    private static JsonArray DecalsOf(JsonNode? bodyPart) => bodyPart!["_decalEntries"] as JsonArray ?? [];

    /// <summary>The parts that the creature has now. Nobody sees the others.</summary>
    private static IEnumerable<JsonNode?> AttachedPartsOf(JsonObject look) => PartsOf(look).Where(static part => (bool?)part!["attached"] == true);

    /// <summary>
    /// Removes decals if there are too many. The game's editor allows no more, but wings can bring back those that they had. A look that has had
    /// more decals before may keep their number: the content may have allowed more then.
    /// </summary>
    private void LimitDecals(JsonObject look, JsonObject before)
    {
        var known = AttachedPartsOf(before).ToLookup(IdOf);
        int left = Math.Max(facts.MaxDecals, known.Sum(static parts => parts.Sum(static part => DecalsOf(part).Count)));
        foreach (var part in AttachedPartsOf(look).OrderByDescending(part => known.Contains(IdOf(part))))
        {
            var decals = DecalsOf(part);
            while (decals.Count > left)
                decals.RemoveAt(decals.Count - 1);
            left -= decals.Count;
        }
    }

    private bool IsUnpaid(Player player, string part) => facts.MustBeEarned(part)
        && items.FindByDef(player.Uuid, ItemType.BodyPart, part) is null;

    /// <summary>Returns the piece of clothing in the colours that the player's item has; null if they own no such item.</summary>
    private JsonObject? FindClothing(Player player, JsonNode worn)
    {
        if (items.Find(player.Uuid, (string?)worn["itemInvID"] ?? "") is not { Type: ItemType.Clothing } item)
            return null;
        var clothing = (JsonObject)worn.DeepClone();
        clothing["clothingItemDefID"] = item.DefId;
        StoredLooks.Color(clothing, item);
        return clothing;
    }
}
