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
        try
        {
            if (folder.Length > 0 && File.Exists(stamp) && File.ReadAllText(stamp) == Stamp)
            {
                Use(folder);
                return;
            }
        }
        catch (Exception problem) when (problem is OutdatedContentException or IOException)
        {
            log.LogWarning("The delivered definitions in \"{Folder}\" are damaged, so the server writes them again.", folder);
        }
        Write(delivered);
    }

    private string Root => Path.Combine(_options.DataFolder, "definitions");

    private string Stamp => $"{WorldFacts.BuildTimeOf(_options.ContentFolder).Ticks} {_options.DefinitionFiles!().Version}";

    private List<AuthoredDefinition> ReadDelivered()
    {
        var delivered = new List<AuthoredDefinition>();
        var rows = _store.List("SELECT chart, id, name, data, columns, state FROM delivered_definitions", static row => (Columns: row.GetString(4),
            Definition: new AuthoredDefinition(row.GetString(0), row.GetString(1), row.GetString(2), row.GetString(3), [],
                row.GetInt32(5) == (int)DefinitionState.Removed)));
        // A damaged row must not keep the server from starting.
        _turns.ForEach(rows, row => delivered.Add(row.Definition with { Columns = JsonNode.Parse(row.Columns)!.AsObject() }),
            static row => $"Reading the delivered definition {row.Definition.Id}");
        return delivered;
    }

    /// <param name="isNew">False only builds again what was delivered last.</param>
    /// <returns>Why nothing was delivered; empty after a success.</returns>
    public async Task<IReadOnlyList<string>> Deliver(bool isNew)
    {
        await _gate.WaitAsync();
        try
        {
            var accepted = await _turns.TakeForWeb(ReadDelivered);
            if (!isNew)
                return await Task.Run(() => Write(accepted));
            var changes = await _turns.TakeForWeb(_definitions.Changes);
            var problems = await Task.Run(() => FindRefusals(changes, accepted) is { Count: > 0 } refusals ? refusals : Write(changes));
            if (problems.Count == 0)
                await _turns.TakeForWeb(() => Remember(changes));
            return problems;
        }
        finally
        {
            _gate.Release();
        }
    }

    /// <summary>
    /// Only new mistakes are refused. What was accepted once stays accepted, also if the checks have become stricter or the content has changed
    /// since. Otherwise, an old definition of one author would keep all others from delivering theirs.
    /// </summary>
    private List<string> FindRefusals(List<AuthoredDefinition> changes, List<AuthoredDefinition> accepted)
    {
        var files = _options.DefinitionFiles!();
        var problems = files.Check(_options.ContentFolder, changes);
        if (problems.Count == 0)
            return [];
        var known = files.Check(_options.ContentFolder, accepted);
        var leftOut = known.Where(static problem => problem.IsLeftOut).Select(static problem => problem.Id).ToHashSet();
        // An author who has changed a definition expects that players get it.
        leftOut.ExceptWith(changes.Where(change => !accepted.Exists(change.IsSameAs)).Select(static change => change.Id));
        return [.. problems.Where(problem => problem.IsLeftOut ? !leftOut.Contains(problem.Id) : !known.Contains(problem))
            .Select(static problem => problem.Message)];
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

    /// <returns>Why nothing was written; empty after a success.</returns>
    private List<string> Write(List<AuthoredDefinition> changes)
    {
        string stamp = Stamp;
        // Names grow with time, so the last folder is the newest.
        string folder = Path.Combine(Root, $"{DateTime.UtcNow.Ticks:D20}");
        try
        {
            PrivateFiles.MakeFolder(folder);
            var problems = _options.DefinitionFiles!().Write(_options.ContentFolder, folder, changes);
            foreach (var problem in problems)
            {
                _log.LogWarning("{Outcome} Correct it with the authoring tool: {Problem}", problem.IsLeftOut
                    ? "Players don't get a definition that was delivered." : "A delivered definition breaks a rule, but stays.", problem.Message);
            }
            File.WriteAllText(Path.Combine(folder, StampFile), stamp);
            Use(folder);
            return [];
        }
        catch (Exception problem)
        {
            _log.LogError(problem, "The definitions could not be written into \"{Folder}\"", folder);
            // The next start would take the folder for the last delivery, although it is unfinished, or the server can't read it.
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
