using System.Text.Json.Nodes;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// Lets one developer at a time change a definition. A lock is also an entry in a chart of its own, where the tools see who holds it.
/// </summary>
[ServerPart]
internal sealed class DefinitionLocks(Definitions definitions, Store store, TimeProvider time)
{
    private const string Component = "PropertyEditorLockedDefComponent";

    /// <summary>A lock ends this long after the last request of the tool that has made it, so that nobody waits for people who have left.</summary>
    private static readonly TimeSpan _longestSilence = TimeSpan.FromHours(2);

    private sealed record Holder(string Author, string Session);

    /// <summary>Why a developer can't change a definition. Null if nobody else holds its lock.</summary>
    public string? Refusal(string id, string name, Author author)
    {
        var holder = store.First("SELECT author, session FROM definition_locks WHERE def = ?",
            static row => new Holder(row.GetString(0), row.GetString(1)), id);
        return holder is null || holder.Session == author.Session ? null
            : holder.Author == author.Name ? $"You hold the lock of \"{name}\" in another window."
            : $"{holder.Author} holds the lock of \"{name}\".";
    }

    /// <summary>
    /// Keeps the locks of a developer who is at work, and ends those that were forgotten. Runs before each request, because tools that still
    /// see a forgotten lock let nobody edit the definition.
    /// </summary>
    public void Renew(Author author)
    {
        store.Run("UPDATE definition_locks SET made = ? WHERE session = ?", time.GetUtcNow().ToUnixTimeSeconds(), author.Session);
        long oldest = (time.GetUtcNow() - _longestSilence).ToUnixTimeSeconds();
        foreach (string entry in store.List("SELECT entry FROM definition_locks WHERE made < ?", static row => row.GetString(0), oldest))
            Remove(definitions.Find(entry)!, author);
    }

    /// <summary>Stores a new lock. The entry gets the name of the developer who really sent it.</summary>
    /// <returns>Why that is impossible; null after a success.</returns>
    public string? Add(AuthoredDefinition entry, Author author)
    {
        if (definitions.Find(entry.Id) is not null)
            return "Locks can't be changed, only ended.";
        var data = entry.Data.Length > 0 ? JsonNode.Parse(entry.Data) as JsonObject : null;
        var locked = (data?["components"] as JsonArray)?.OfType<JsonObject>().Where(static part => part.Text("componentClass") == Component)
            .Select(static part => part["componentJSON"]).OfType<JsonObject>().FirstOrDefault();
        string id = locked?.Text("lockedDefID") ?? "";
        if (definitions.Find(id) is not { } definition)
            return $"There is no definition \"{id}\" to lock.";
        if (Refusal(id, definition.Name, author) is { } refusal)
            return refusal;
        if (store.First("SELECT 1 FROM definition_locks WHERE def = ?", static _ => true, id))
            return null;
        locked!["userID"] = author.Name;
        definitions.Save(entry with { Data = data!.ToJsonString() }, author, "");
        store.Run("INSERT INTO definition_locks (def, entry, author, session, made) VALUES (?, ?, ?, ?, ?)",
            id, entry.Id, author.Name, author.Session, time.GetUtcNow().ToUnixTimeSeconds());
        return null;
    }

    /// <summary>Developers may end all of their own locks, also those of another window.</summary>
    public string? End(AuthoredDefinition entry, Author author)
    {
        string? holder = store.First("SELECT author FROM definition_locks WHERE entry = ?", static row => row.GetString(0), entry.Id);
        if (holder is not null && holder != author.Name)
            return $"{holder} holds the lock of \"{entry.Name}\".";
        Remove(entry, author);
        return null;
    }

    private void Remove(AuthoredDefinition entry, Author author)
    {
        store.Run("DELETE FROM definition_locks WHERE entry = ?", entry.Id);
        definitions.Save(entry with { IsRemoved = true }, author, "");
    }
}
