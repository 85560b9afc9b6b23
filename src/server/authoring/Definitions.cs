using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Tamsel.Protocol;

namespace Tamsel.Server;

internal enum DefinitionState
{
    Changed = 0,
    Removed = 1,

    /// <summary>The definition no longer differs from the built content, so changes by later builds take effect again.</summary>
    AsBuilt = 2,
}

/// <summary>A definition that was changed with the authoring tool.</summary>
/// <param name="Changed">See <see cref="Definitions.StampOf"/>.</param>
/// <param name="Session">The tool that has changed it last.</param>
internal sealed record StoredDefinition(AuthoredDefinition Definition, DefinitionState State, long Changed, string Author, string Session);

/// <summary>
/// The definitions as developers see them: those of the built content, with the changes that were made with the authoring tool. Only the
/// changes are stored, so everything else follows when the content is built again.
/// </summary>
[ServerPart]
internal sealed class Definitions(ServerOptions options, Store store, TimeProvider time)
{
    /// <summary>Charts in which the tool keeps notes. The game doesn't get them.</summary>
    internal const string Locks = "PropertyEditorLocked", Formats = "PropertyEditorFormat";

    /// <summary>The first and last id of definitions that the tool makes. The sources in "assets" use lower ones.</summary>
    private const int FirstId = 900_000, LastId = 999_999;

    private const string NextId = "next definition id";
    private const string Columns = "chart, id, name, data, columns, state, changed, author, session";

    private static readonly BuiltChart[] _notes =
    [
        new(Formats, "Property Editor Format", new Dictionary<string, char>(), []),
        new(Locks, "Property Editor Locked", new Dictionary<string, char>(), []),
    ];

    private readonly Lock _gate = new();
    private Dictionary<string, BuiltChart> _charts = [];
    private Dictionary<string, AuthoredDefinition> _built = [];
    private long _builtStamp = -1;

    /// <summary>The charts, by their names. Reads the content if it was built since the last call, which takes a second: not for turns.</summary>
    public IReadOnlyDictionary<string, BuiltChart> Charts
    {
        get
        {
            lock (_gate)
            {
                long stamp = StampOfContent;
                if (stamp == _builtStamp || options.DefinitionFiles is null)
                    return _charts;
                var charts = options.DefinitionFiles().Read(options.ContentFolder);
                _charts = charts.Concat(_notes).ToDictionary(static chart => chart.Name);
                _built = charts.SelectMany(static chart => chart.Definitions).ToDictionary(static definition => definition.Id);
                _builtStamp = stamp;
                return _charts;
            }
        }
    }

    private long StampOfContent => new DateTimeOffset(WorldFacts.BuildTimeOf(options.ContentFolder)).ToUnixTimeMilliseconds();

    public static bool IsNote(string chart) => chart is Locks or Formats;

    /// <summary>Rises whenever something in the chart changes. The changes of all charts have different stamps.</summary>
    public long StampOf(string chart) => IsNote(chart) ? LastChange(chart) : Math.Max(_builtStamp, LastChange(chart));

    private long LastChange(string chart) =>
        store.First("SELECT coalesce(max(changed), 0) FROM definitions WHERE chart = ?", static row => row.GetInt64(0), chart);

    public StoredDefinition? FindChange(string id) => store.First($"SELECT {Columns} FROM definitions WHERE id = ?", Read, id);

    /// <summary>A definition as it is now. Null if there is none.</summary>
    public AuthoredDefinition? Find(string id) => FindChange(id) is { State: not DefinitionState.AsBuilt } change
        ? change.State == DefinitionState.Removed ? null : change.Definition
        : _built.GetValueOrDefault(id);

    public IEnumerable<AuthoredDefinition> In(string chart)
    {
        var changes = store.List($"SELECT {Columns} FROM definitions WHERE chart = ? AND state <> ?", Read, chart, (int)DefinitionState.AsBuilt)
            .ToDictionary(static change => change.Definition.Id);
        foreach (var built in _charts[chart].Definitions)
        {
            if (!changes.Remove(built.Id, out var change))
                yield return built;
            else if (change.State == DefinitionState.Changed)
                yield return change.Definition;
        }
        foreach (var added in changes.Values.Where(static change => change.State == DefinitionState.Changed))
            yield return added.Definition;
    }

    /// <summary>All changes that the game has to get.</summary>
    public List<AuthoredDefinition> Changes() =>
        [.. store.List($"SELECT {Columns} FROM definitions WHERE state <> ?", Read, (int)DefinitionState.AsBuilt)
            .Select(static change => change.Definition).Where(static definition => !IsNote(definition.Chart))];

    private static StoredDefinition Read(SqliteDataReader row)
    {
        var state = (DefinitionState)row.GetInt32(5);
        var definition = new AuthoredDefinition(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3),
            JsonNode.Parse(row.GetString(4))!.AsObject(), state == DefinitionState.Removed);
        return new StoredDefinition(definition, state, row.GetInt64(6), row.GetString(7), row.GetString(8));
    }

    /// <summary>The first of some new ids. Null if there are not enough left.</summary>
    public int? TakeIds(int count)
    {
        int first = store.First("SELECT CAST(value AS INTEGER) FROM settings WHERE name = ?", static row => row.GetInt32(0), NextId);
        first = Math.Max(first, FirstId);
        while (first + count <= LastId && Enumerable.Range(first, count).Any(id => Find($"{id}") is not null))
            first++;
        if (first + count > LastId)
            return null;
        store.Run("INSERT OR REPLACE INTO settings (name, value) VALUES (?, ?)", NextId, $"{first + count}");
        return first;
    }

    /// <summary>Stores a definition, and notes the change in the history.</summary>
    public void Save(AuthoredDefinition definition, Author author, string comment)
    {
        var before = Find(definition.Id);
        var built = _built.GetValueOrDefault(definition.Id);
        bool isAsBuilt = built?.Name == definition.Name && built.Data == definition.Data && JsonNode.DeepEquals(built.Columns, definition.Columns);
        var state = definition.IsRemoved ? DefinitionState.Removed : isAsBuilt ? DefinitionState.AsBuilt : DefinitionState.Changed;
        long now = time.GetUtcNow().ToUnixTimeMilliseconds();
        // The built content can be newer than the server's clock. The change must still count as newer than the content.
        long last = Math.Max(_builtStamp, store.First("SELECT coalesce(max(changed), 0) FROM definitions", static row => row.GetInt64(0)));
        long stamp = Math.Max(now, last + 1);
        store.Run($"INSERT OR REPLACE INTO definitions ({Columns}) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?)", definition.Chart, definition.Id,
            definition.Name, definition.Data, definition.Columns.ToJsonString(), (int)state, stamp, author.Name, author.Session);
        if (IsNote(definition.Chart))
            return;
        store.Run("INSERT INTO definition_history (chart, def, author, command, comment, made, before, after) VALUES (?, ?, ?, ?, ?, ?, ?, ?)",
            definition.Chart, definition.Id, author.Name, definition.IsRemoved ? "remove" : before is null ? "add" : "change", comment, now,
            Describe(before), Describe(definition.IsRemoved ? null : definition));

        string Describe(AuthoredDefinition? version) => version is null ? "{}" : new JsonObject
        {
            ["_id"] = int.Parse(version.Id), ["DefName"] = version.Name, ["DataJSON"] = version.Data, ["modified"] = now,
        }.ToJsonString();
    }

    /// <param name="chart">Null for all charts.</param>
    /// <param name="ids">Null for all definitions.</param>
    /// <returns>The changes since a time, the oldest first.</returns>
    public List<JsonObject> History(string? chart, IReadOnlyCollection<string>? ids, long since) => [.. store.List("""
        SELECT author, made, command, comment, before, after, def FROM definition_history WHERE made >= ? AND (? IS NULL OR chart = ?) ORDER BY number
        """, static row => (Def: row.GetString(6), Entry: new JsonObject
        {
            ["user"] = row.GetString(0), ["dtStamp"] = row.GetInt64(1), ["command"] = row.GetString(2), ["comment"] = row.GetString(3),
            ["data"] = JsonNode.Parse(row.GetString(row.GetString(2) == "remove" ? 4 : 5)),
            ["original"] = JsonNode.Parse(row.GetString(4)), ["newData"] = JsonNode.Parse(row.GetString(5)),
        }), since, chart, chart).Where(change => ids?.Contains(change.Def) != false).Select(static change => change.Entry)];
}
