using System.Text.Json.Nodes;

/// <summary>Joins two changes of the same JSON. Components are the same if they have the same class; other lists change as a whole.</summary>
internal static class JsonMerge
{
    private const string Class = "componentClass";

    /// <param name="before">The state from which both changes began.</param>
    /// <param name="mine">Wins where both have changed the same value.</param>
    /// <param name="conflicts">Gets the names of such values, with what the others wrote.</param>
    internal static JsonNode? Merge(JsonNode? before, JsonNode? mine, JsonNode? theirs, List<string> conflicts, string name = "")
    {
        if (JsonNode.DeepEquals(mine, theirs) || JsonNode.DeepEquals(before, theirs))
            return mine?.DeepClone();
        if (JsonNode.DeepEquals(before, mine))
            return theirs?.DeepClone();
        if (mine is JsonObject myMembers && theirs is JsonObject theirMembers)
        {
            var merged = new JsonObject();
            foreach (string member in theirMembers.Union(myMembers, new ByName()).Select(static member => member.Key))
            {
                if (Merge((before as JsonObject)?[member], myMembers[member], theirMembers[member], conflicts, member) is { } value)
                    merged[member] = value;
            }
            return merged;
        }
        if (mine is JsonArray myParts && theirs is JsonArray theirParts && AreComponents(myParts) && AreComponents(theirParts))
        {
            string[] classes = [.. theirParts.Concat(myParts).Select(static part => (string)part![Class]!).Distinct()];
            return new JsonArray([.. classes
                .Select(part => Merge(Find(before as JsonArray, part), Find(myParts, part), Find(theirParts, part), conflicts, part))
                .Where(static part => part is not null)]);
        }
        conflicts.Add($"{name}: {theirs?.ToJsonString() ?? "deleted"}");
        return mine?.DeepClone();
    }

    private static bool AreComponents(JsonArray list) => list.Count > 0
        && list.All(static part => part is JsonObject component && component.ContainsKey(Class));

    private static JsonNode? Find(JsonArray? list, string component) => list?.FirstOrDefault(part => (string?)part![Class] == component);

    private sealed class ByName : IEqualityComparer<KeyValuePair<string, JsonNode?>>
    {
        public bool Equals(KeyValuePair<string, JsonNode?> a, KeyValuePair<string, JsonNode?> b) => a.Key == b.Key;
        public int GetHashCode(KeyValuePair<string, JsonNode?> member) => member.Key.GetHashCode();
    }
}
