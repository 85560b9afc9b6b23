using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Brings the looks that a player has saved in line with the content. If an author has removed a head, for example, its owners get the usual one
/// of their creature. If the head comes back, they have it again, with all that was on it. The same goes for clothes, decals and eyes.
/// </summary>
[ServerPart]
internal sealed class StoredLooks(Items items, WorldFacts facts)
{
    /// <summary>In the item of a look: its parts that are no longer in the content. Clients don't know this component.</summary>
    private const string Former = "FormerParts";

    private const string Parts = "bodyParts", Clothes = "clothingItems", Attached = "attached", Decals = "_decalEntries";
    private const string PartId = "bodyPartDefID", ClothingId = "clothingItemDefID";
    private static readonly string[] _eyes = ["eyeShapeDefID", "eyePupilDefID"];

    /// <summary>Brings all looks of a player in line with the content.</summary>
    public void FollowContent(string owner)
    {
        foreach (var item in items.Of(owner, ItemType.AvatarLook))
        {
            if (LookIn(item) is not { } look)
                continue;
            string before = item.Components.ToJsonString();
            var former = ListIn(item.Components, Former);
            item.Components.Remove(Former);
            foreach (var part in former)
                TakeBack(owner, look, UsualFor(look), part!.DeepClone());
            SetMissingAside(item);
            foreach (var worn in ListIn(look, Clothes))
            {
                if (items.Find(owner, (string?)worn!["itemInvID"] ?? "") is { } clothing)
                    Color(worn, clothing);
            }
            if (item.Components.ToJsonString() != before)
                items.Save(item);
        }
    }

    /// <summary>Gives a worn piece of clothing the colours that the player's item has.</summary>
    internal static void Color(JsonNode worn, Item clothing)
    {
        for (int area = 0; area < Dyes.Areas; area++)
        {
            if (clothing.Components[Dyes.Component]?[Dyes.KeyOf(area)] is { } color)
                worn[$"_clothingColor{area + 1}HSV"] = color.DeepClone();
        }
    }

    /// <summary>
    /// Puts usual parts in the place of what is no longer in the content. If that comes back, the look has it again after the next login. Until
    /// then, the player's client doesn't know it: a head that the player chooses would be a second one.
    /// </summary>
    public void SetMissingAside(Item item)
    {
        if (LookIn(item) is not { } look)
            return;
        var former = LeaveOutMissing(look).Concat(ListIn(item.Components, Former)).Select(static part => part!.DeepClone()).ToArray();
        if (former.Length > 0)
            item.Components[Former] = new JsonArray(former);
        Complete(look, UsualFor(look));
    }

    private JsonObject UsualFor(JsonObject look) => facts.Look((string?)look["actorClassDefID"] ?? "");

    private JsonObject? LookIn(Item item) =>
        facts.LookPlaces.Count > 0 && item.Components["AvatarLook"]?["info"] is JsonObject { Count: > 0 } look ? look : null;

    /// <summary>Puts back what was left out. The usual parts that have taken its place make room; what the player has chosen stays.</summary>
    private void TakeBack(string owner, JsonObject look, JsonObject usual, JsonNode part)
    {
        foreach (string eye in _eyes.Where(eye => part[eye] is not null && (look[eye] is null || JsonNode.DeepEquals(look[eye], usual[eye]))))
            look[eye] = part[eye]!.DeepClone();
        if (part[ClothingId] is not null)
        {
            var clothes = ListIn(look, Clothes);
            // The player may have given it away meanwhile.
            bool isOwned = items.Find(owner, (string?)part["itemInvID"] ?? "") is not null;
            if (isOwned && (Find(clothes, IdOf(part)) ?? FindInPlaceOf(part, clothes)) is null)
                clothes.Add(part);
        }
        else if (part[PartId] is not null)
            TakeBackBodyPart(ListIn(look, Parts), ListIn(usual, Parts), part);
    }

    private void TakeBackBodyPart(JsonArray parts, JsonArray usual, JsonNode part)
    {
        if (Find(parts, IdOf(part)) is { } known)
        {
            known[Decals] ??= new JsonArray();
            // The player may have put them on again meanwhile.
            var worn = ListIn(known, Decals).Select(static decal => (string?)decal!["defID"]).ToHashSet();
            foreach (var decal in ListIn(part, Decals).Where(decal => !worn.Contains((string?)decal!["defID"])))
                ListIn(known, Decals).Add(decal!.DeepClone());
            return;
        }
        if (IsAttached(part) && FindInPlaceOf(part, parts.Where(IsAttached)) is { } now)
            (Find(usual, IdOf(now)) is null ? part : now)[Attached] = false;
        parts.Add(part);
    }

    /// <returns>What was left out. Of body parts that are still there, only the missing decals.</returns>
    private JsonArray LeaveOutMissing(JsonObject look)
    {
        var former = new JsonArray();
        foreach (var list in new[] { ListIn(look, Parts), ListIn(look, Clothes) })
        {
            foreach (var part in list.Where(part => PlaceOf(part) is null).ToArray())
            {
                list.Remove(part);
                former.Add(part);
            }
        }
        foreach (var part in ListIn(look, Parts))
        {
            JsonNode?[] missing = [.. ListIn(part, Decals).Where(decal => !facts.IsPartOfLook(decal!["defID"], ItemType.Decal))];
            if (missing.Length == 0)
                continue;
            ListIn(part, Decals).RemoveAll(missing.Contains);
            former.Add((JsonNode)new JsonObject { [PartId] = IdOf(part), [Decals] = new JsonArray(missing) });
        }
        foreach (string eye in _eyes.Where(eye => !facts.IsPartOfLook(look[eye], ItemType.Eye)))
        {
            if (look.Remove(eye, out var missing) && missing is not null)
                former.Add((JsonNode)new JsonObject { [eye] = missing });
        }
        return former;
    }

    private void Complete(JsonObject look, JsonObject usual)
    {
        var parts = ListIn(look, Parts);
        var filled = parts.Where(IsAttached).Select(PlaceOf).ToHashSet();
        foreach (var part in ListIn(usual, Parts).Where(part => PlaceOf(part) is { } place && !filled.Contains(place)))
        {
            // The player may have had it before.
            if (Find(parts, IdOf(part)) is { } known)
                known[Attached] = true;
            else
                parts.Add(part!.DeepClone());
        }
        foreach (string eye in _eyes)
            look[eye] ??= usual[eye]?.DeepClone();
    }

    /// <summary>Returns null for what is no longer in the content.</summary>
    private string? PlaceOf(JsonNode? part) => facts.LookPlaces.GetValueOrDefault(IdOf(part));

    private JsonNode? FindInPlaceOf(JsonNode part, IEnumerable<JsonNode?> others) =>
        PlaceOf(part) is { } place ? others.FirstOrDefault(other => PlaceOf(other) == place) : null;

    private static JsonNode? Find(JsonArray parts, string id) => parts.FirstOrDefault(part => IdOf(part) == id);

    private static string IdOf(JsonNode? part) => (string?)(part![PartId] ?? part[ClothingId]) ?? "";

    private static bool IsAttached(JsonNode? part) => (bool?)part![Attached] == true;

    private static JsonArray ListIn(JsonNode? look, string name) => look![name] as JsonArray ?? [];
}
