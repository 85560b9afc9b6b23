/*
 * Turns a developer's request into stored definitions, in two passes. Save first reads the records
 * under "mod" and "remove" into complete definitions, checking each against the stored state
 * through CheckMayChange unless it is new. Only then does it hand them on, to the locks or to the
 * definitions. Whatever can't be accepted ends in a Refusal, whose text the caller can show, so
 * the helpers return only usable values.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>Stores what developers change. A request is stored as a whole or not at all, and never over somebody else's newer change.</summary>
[ServerPart]
internal sealed class DefinitionChanges(Definitions definitions, DefinitionLocks locks)
{
    private const int LongestName = 200, LongestData = 1 << 20;
    /// <summary>
    /// Members of a record with a meaning of their own. Read takes each other member for a column
    /// of the chart.
    /// </summary>
    private const string Id = "_id", IsNew = "_vxk_new", Name = "DefName", Data = "DataJSON";

    /// <summary>The request can't be stored. The message is for the developer.</summary>
    internal sealed class Refusal(string message) : Exception(message);

    /// <param name="known">The stamp of the chart as the tool knows it. Null for tools that only send single values.</param>
    /// <exception cref="Refusal">Nothing may be stored: the turn must fail.</exception>
    public void Save(JsonObject request, Author author, long? known)
    {
        // All are read before the first change, so that each is compared with what was there before the request.
        var changes = RecordsOf(request, "mod").Select(record => Read(record.Chart, record.Record as JsonObject, author, known))
            .Concat(RecordsOf(request, "remove").Select(record => ReadRemoval(record.Chart, record.Record, author, known))).ToList();
        foreach (var change in changes)
        {
            // Records of this chart are locks themselves. Their refusal may come after earlier
            // changes of the loop were saved, so the exception must reach the turn.
            if (change.Chart != Definitions.Locks)
                definitions.Save(change, author, request.Text("comment"));
            else if ((change.IsRemoved ? locks.End(change, author) : locks.Add(change, author)) is { } refusal)
                throw new Refusal(refusal);
        }
    }

    /// <summary>
    /// An unknown chart is refused even if it lists no records. A missing list yields nothing.
    /// </summary>
    private IEnumerable<(BuiltChart Chart, JsonNode? Record)> RecordsOf(JsonObject request, string member) =>
        from chart in (request[member] as JsonArray ?? []).OfType<JsonObject>()
        let name = chart.Text("defName")
        let known = definitions.Charts.GetValueOrDefault(name) ?? throw new Refusal($"There is no chart \"{name}\".")
        from record in chart["records"] as JsonArray ?? []
        select (known, record);

    /// <summary>
    /// Builds the whole definition from a partial record: a name, data or column that the record
    /// leaves out keeps its former value. A new definition has none, so it must bring a name, while
    /// its data may stay empty.
    /// </summary>
    private AuthoredDefinition Read(BuiltChart chart, JsonObject? record, Author author, long? known)
    {
        string id = ReadId(record?[Id]);
        var before = definitions.Find(id);
        // Only a JSON true counts as new; anything else must name an existing definition.
        if (record![IsNew] is JsonValue isNew && isNew.GetValueKind() == JsonValueKind.True)
        {
            if (before is not null)
                throw new Refusal($"The id {id} is taken by \"{before.Name}\".");
        }
        else
            CheckMayChange(chart, id, before, author, known);
        string name = record.ContainsKey(Name) ? record.Text(Name) : before?.Name ?? "";
        if (name.Length is 0 or > LongestName || name.Any(static letter => letter is '`' || char.IsControl(letter)))
            throw new Refusal($"\"{name}\" can't be the name of a definition.");
        string data = record.ContainsKey(Data) ? record.Text(Data) : before?.Data ?? "";
        if (data.Length > LongestData || data.Length > 0 && !IsObject(data))
            throw new Refusal($"The components of \"{name}\" are damaged.");
        // A copy, because the stored definition must stay as it is until all records have passed.
        var columns = before?.Columns.DeepClone().AsObject() ?? [];
        foreach (var (column, value) in record.Where(static member => member.Key is not (Id or IsNew or Name or Data)))
            columns[ColumnOf(chart, column)] = TextOf(value, chart.Columns[ColumnOf(chart, column)], column);
        return new AuthoredDefinition(chart.Name, id, name, data, columns);
    }

    private static bool IsObject(string json)
    {
        try
        {
            return WebRequests.ParseObject(json) is not null;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    private AuthoredDefinition ReadRemoval(BuiltChart chart, JsonNode? record, Author author, long? known)
    {
        string id = ReadId(record);
        var before = definitions.Find(id);
        CheckMayChange(chart, id, before, author, known);
        // CheckMayChange has thrown if there was none.
        return before! with { IsRemoved = true };
    }

    /// <summary>
    /// Ids arrive as whole numbers above zero and are kept as text: 12 becomes "12", while 0 or a
    /// quoted "12" is refused.
    /// </summary>
    private static string ReadId(JsonNode? id) => id is JsonValue value && value.TryGetValue(out int number) && number > 0 ? $"{number}"
        : throw new Refusal("A change names no definition.");

    private void CheckMayChange(BuiltChart chart, string id, AuthoredDefinition? before, Author author, long? known)
    {
        // Also true if nothing was found, so the code below can rely on a definition of this
        // chart.
        if (before?.Chart != chart.Name)
        {
            throw new Refusal(definitions.FindChange(id) is { State: DefinitionState.Removed } removal
                ? $"{removal.Author} has deleted \"{removal.Definition.Name}\"." : $"There is no definition {id} in \"{chart.Label}\".");
        }
        // Notes are exempt from locks and from the comparison of stamps.
        if (Definitions.IsNote(chart.Name))
            return;
        if (locks.Refusal(id, before.Name, author) is { } refusal)
            throw new Refusal(refusal);
        // With a known stamp of 500, a change at 510 from another session is refused; one at 500,
        // or from the author's own session, is not. Sessions count, not names, so a second tool of
        // the same person is refused too.
        if (known is not null && definitions.FindChange(id) is { } last && last.Changed > known && last.Session != author.Session)
            throw new Refusal($"{last.Author} has changed \"{before.Name}\" meanwhile. Your own changes stay: refresh, compare and send again.");
    }

    /// <summary>Some tools send names of columns without their blanks.</summary>
    private static string ColumnOf(BuiltChart chart, string name) =>
        chart.Columns.Keys.FirstOrDefault(column => column == name || column.Replace(" ", "") == name)
            ?? throw new Refusal($"\"{chart.Label}\" has no column \"{name}\".");

    private static string TextOf(JsonNode? value, char separator, string column)
    {
        // With the separator ';', values with the defIds 5 and 7 become "5;7". A column whose
        // separator is '\0' takes no lists, so such an object is refused below.
        if (value is JsonObject list && list["values"] is JsonArray values && separator != '\0')
            return string.Join(separator, values.Select(static item => (item as JsonObject)?["defId"]?.ToString()));
        // A JSON null arrives here as null and is refused too.
        string text = value is JsonValue ? value.ToString() : throw new Refusal($"The column \"{column}\" can't hold this value.");
        return text.Contains('`') ? throw new Refusal($"The column \"{column}\" can't hold a backtick.") : text;
    }
}
