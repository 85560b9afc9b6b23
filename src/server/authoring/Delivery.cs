using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Logging;
using Tamsel.Protocol;

namespace Tamsel.Server;

/// <summary>
/// Delivers changed definitions: clients download new databases, and the server sells and checks by new facts. What was delivered stays so
/// until the next delivery, also when the content is built again.
/// </summary>
[ServerPart]
internal sealed class Delivery : IDisposable
{
    private const string StampFile = "built-from.txt";

    private readonly ServerOptions _options;
    private readonly Turns _turns;
    private readonly Store _store;
    private readonly Definitions _definitions;
    private readonly DeliveredFiles _files;
    private readonly WorldFacts _facts;
    private readonly ILogger _log;

    /// <summary>Only one delivery at a time.</summary>
    private readonly SemaphoreSlim _gate = new(1);

    public Delivery(ServerOptions options, Turns turns, Store store, Definitions definitions, DeliveredFiles files, WorldFacts facts,
        ILogger<Delivery> log)
    {
        (_options, _turns, _store, _definitions, _files, _facts, _log) = (options, turns, store, definitions, files, facts, log);
        var delivered = turns.Take(ReadDelivered);
        if (options.DefinitionFiles is null || delivered.Count == 0)
            return;
        string folder = Directory.Exists(Root) ? Directory.GetDirectories(Root).Order(StringComparer.Ordinal).LastOrDefault("") : "";
        string stamp = Path.Combine(folder, StampFile);
        if (folder.Length > 0 && File.Exists(stamp) && File.ReadAllText(stamp) == StampOfContent)
        {
            Use(folder);
            return;
        }
        var problems = Write(delivered);
        if (problems.Count > 0 && delivered.RemoveAll(static change => change.IsRemoved) > 0)
        {
            log.LogWarning("Deleted definitions are back, because the new content may need them: {Problems}", string.Join(' ', problems));
            problems = Write(delivered);
        }
        if (problems.Count > 0)
        {
            log.LogWarning("The delivered definitions don't fit the new content, so players get the built ones: {Problems}",
                string.Join(' ', problems));
        }
    }

    private string Root => Path.Combine(_options.DataFolder, "definitions");

    private string StampOfContent => $"{WorldFacts.BuildTimeOf(_options.ContentFolder).Ticks}";

    private List<AuthoredDefinition> ReadDelivered() => _store.List("SELECT chart, id, name, data, columns, state FROM delivered_definitions",
        static row => new AuthoredDefinition(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3),
            JsonNode.Parse(row.GetString(4))!.AsObject(), row.GetInt32(5) == (int)DefinitionState.Removed));

    /// <param name="isNew">False only builds again what was delivered last.</param>
    /// <returns>Why nothing was delivered; empty after a success.</returns>
    public async Task<IReadOnlyList<string>> Deliver(bool isNew)
    {
        await _gate.WaitAsync();
        try
        {
            var changes = await _turns.TakeForWeb(() => isNew ? _definitions.Changes() : ReadDelivered());
            var problems = await Task.Run(() => Write(changes));
            if (problems.Count == 0 && isNew)
                await _turns.TakeForWeb(() => Remember(changes));
            return problems;
        }
        finally
        {
            _gate.Release();
        }
    }

    private void Remember(List<AuthoredDefinition> changes)
    {
        _store.Run("DELETE FROM delivered_definitions");
        foreach (var change in changes)
        {
            _store.Run("INSERT INTO delivered_definitions (chart, id, name, data, columns, state) VALUES (?, ?, ?, ?, ?, ?)", change.Chart, change.Id,
                change.Name, change.Data, change.Columns.ToJsonString(), (int)(change.IsRemoved ? DefinitionState.Removed : DefinitionState.Changed));
        }
    }

    private IReadOnlyList<string> Write(List<AuthoredDefinition> changes)
    {
        if (_options.DefinitionFiles is null)
            return ["This server can't build definitions."];
        string stamp = StampOfContent;
        // Names grow with time, so the last folder is the newest.
        string folder = Path.Combine(Root, $"{DateTime.UtcNow.Ticks:D20}");
        try
        {
            PrivateFiles.MakeFolder(folder);
            var problems = _options.DefinitionFiles().Write(_options.ContentFolder, folder, changes);
            if (problems.Count > 0)
            {
                Directory.Delete(folder, recursive: true);
                return problems;
            }
            File.WriteAllText(Path.Combine(folder, StampFile), stamp);
            Use(folder);
            return [];
        }
        catch (Exception problem) when (problem is IOException or UnauthorizedAccessException or SqliteException)
        {
            _log.LogError(problem, "The definitions could not be written into \"{Folder}\"", folder);
            // The next start would take the unfinished folder for the last delivery.
            if (_files.Folder != folder && Directory.Exists(folder))
                Directory.Delete(folder, recursive: true);
            return ["The server could not write the definitions: its log says why."];
        }
    }

    private void Use(string folder)
    {
        _turns.Take(() => _facts.Read(WorldFacts.FileIn(folder)));
        _files.Folder = folder;
        foreach (string old in Directory.GetDirectories(Root).Where(old => old != folder))
            Directory.Delete(old, recursive: true);
    }

    public void Dispose() => _gate.Dispose();
}
