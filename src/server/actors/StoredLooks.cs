using System.Text.Json.Nodes;

namespace Tamsel.Server;

/// <summary>
/// Brings the looks that a player has saved in line with the content. If an author has removed a head, for example, its owners get the usual one
/// of their creature.
/// </summary>
[ServerPart]
internal sealed class StoredLooks(Items items, WorldFacts facts)
{
    public void FollowContent(string owner)
    {
        if (facts.BodyPartPlaces.Count == 0)
            return;
        foreach (var item in items.Of(owner, ItemType.AvatarLook))
        {
            if (item.Components["AvatarLook"]?["info"] is not JsonObject { Count: > 0 } look)
                continue;
            string before = look.ToJsonString();
            LeaveOutMissing(look);
            Complete(look, facts.Look((string?)look["actorClassDefID"] ?? ""));
            if (look.ToJsonString() != before)
                items.Save(item);
        }
    }

    private void LeaveOutMissing(JsonObject look)
    {
        var parts = ListIn(look, "bodyParts");
        parts.RemoveAll(part => PlaceOf(part) is null);
        foreach (var part in parts)
            ListIn(part, "_decalEntries").RemoveAll(decal => !facts.IsPartOfLook(decal!["defID"], ItemType.Decal));
        ListIn(look, "clothingItems").RemoveAll(worn => !facts.Things.ContainsKey((string?)worn!["clothingItemDefID"] ?? ""));
    }

    private void Complete(JsonObject look, JsonObject usual)
    {
        var parts = ListIn(look, "bodyParts");
        var filled = parts.Where(static part => (bool?)part!["attached"] == true).Select(PlaceOf).ToHashSet();
        foreach (var part in ListIn(usual, "bodyParts").Where(part => !filled.Contains(PlaceOf(part))))
            parts.Add(part!.DeepClone());
        foreach (string eye in new[] { "eyeShapeDefID", "eyePupilDefID" })
        {
            if (!facts.IsPartOfLook(look[eye], ItemType.Eye))
                look[eye] = usual[eye]?.DeepClone();
        }
    }

    private string? PlaceOf(JsonNode? part) => facts.BodyPartPlaces.GetValueOrDefault((string?)part!["bodyPartDefID"] ?? "");

    private static JsonArray ListIn(JsonNode? look, string name) => look![name] as JsonArray ?? [];
}
