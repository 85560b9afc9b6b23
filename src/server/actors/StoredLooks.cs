using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Brings the looks that a player has saved in line with the content. If an author has removed a head, for example, its owners get the usual one
/// of their creature. If the head comes back, they have it again, with all that was on it.
/// </summary>
[ServerPart]
internal sealed class StoredLooks(Items items, WorldFacts facts)
{
    /// <summary>In the item of a look: its parts that are no longer in the content. Clients don't know them.</summary>
    private const string Former = "FormerParts";

    private const string Attached = "attached", Decals = "_decalEntries";

    public void FollowContent(string owner)
    {
        if (facts.BodyPartPlaces.Count == 0)
            return;
        foreach (var item in items.Of(owner, ItemType.AvatarLook))
        {
            if (item.Components["AvatarLook"]?["info"] is not JsonObject { Count: > 0 } look)
                continue;
            string before = item.Components.ToJsonString();
            TakeBack(look, ListIn(item.Components, Former));
            if (LeaveOutMissing(look) is { Count: > 0 } former)
                item.Components[Former] = former;
            else
                item.Components.Remove(Former);
            Complete(look, facts.Look((string?)look["actorClassDefID"] ?? ""));
            if (item.Components.ToJsonString() != before)
                items.Save(item);
        }
    }

    /// <summary>Puts back what was left out. The usual parts that have taken its place make room; those that the player has chosen stay.</summary>
    private void TakeBack(JsonObject look, JsonArray former)
    {
        var parts = ListIn(look, "bodyParts");
        var usual = ListIn(facts.Look((string?)look["actorClassDefID"] ?? ""), "bodyParts").Select(IdOf).ToHashSet();
        foreach (var part in former.Select(static part => part!.DeepClone()))
        {
            if (Find(parts, IdOf(part)) is { } known)
            {
                known[Decals] ??= new JsonArray();
                foreach (var decal in ListIn(part, Decals))
                    ListIn(known, Decals).Add(decal!.DeepClone());
                continue;
            }
            if (IsAttached(part) && PlaceOf(part) is { } place
                && parts.FirstOrDefault(other => IsAttached(other) && PlaceOf(other) == place) is { } now)
                (usual.Contains(IdOf(now)) ? now : part)[Attached] = false;
            parts.Add(part);
        }
    }

    /// <returns>What was left out: whole parts, and parts with only those decals that are missing.</returns>
    private JsonArray LeaveOutMissing(JsonObject look)
    {
        var former = new JsonArray();
        var parts = ListIn(look, "bodyParts");
        foreach (var part in parts.ToArray())
        {
            if (PlaceOf(part) is null)
            {
                parts.Remove(part);
                former.Add(part);
                continue;
            }
            JsonNode?[] missing = [.. ListIn(part, Decals).Where(decal => !facts.IsPartOfLook(decal!["defID"], ItemType.Decal))];
            if (missing.Length == 0)
                continue;
            ListIn(part, Decals).RemoveAll(missing.Contains);
            former.Add((JsonNode)new JsonObject { ["bodyPartDefID"] = IdOf(part), [Decals] = new JsonArray(missing) });
        }
        ListIn(look, "clothingItems").RemoveAll(worn => !facts.Things.ContainsKey((string?)worn!["clothingItemDefID"] ?? ""));
        return former;
    }

    private void Complete(JsonObject look, JsonObject usual)
    {
        var parts = ListIn(look, "bodyParts");
        var filled = parts.Where(IsAttached).Select(PlaceOf).ToHashSet();
        foreach (var part in ListIn(usual, "bodyParts").Where(part => !filled.Contains(PlaceOf(part))))
        {
            // The player may have had it before.
            if (Find(parts, IdOf(part)) is { } known)
                known[Attached] = true;
            else
                parts.Add(part!.DeepClone());
        }
        foreach (string eye in new[] { "eyeShapeDefID", "eyePupilDefID" })
        {
            if (!facts.IsPartOfLook(look[eye], ItemType.Eye))
                look[eye] = usual[eye]?.DeepClone();
        }
    }

    private string? PlaceOf(JsonNode? part) => facts.BodyPartPlaces.GetValueOrDefault(IdOf(part));

    private static JsonNode? Find(JsonArray parts, string id) => parts.FirstOrDefault(part => IdOf(part) == id);

    private static string IdOf(JsonNode? part) => (string?)part!["bodyPartDefID"] ?? "";

    private static bool IsAttached(JsonNode? part) => (bool?)part![Attached] == true;

    private static JsonArray ListIn(JsonNode? look, string name) => look![name] as JsonArray ?? [];
}
