using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Tamsel.Builder;

/// <summary>
/// Knows where definitions are named outside of charts: in scenes, windows and other assets, and in the code of the game and the server.
/// People who use the authoring tool don't have these sources.
/// </summary>
/// <param name="content">The folder with the built content.</param>
internal sealed class DefinitionUses(string content)
{
    private const string FileName = "uses.json";
    private const int MostPlaces = 5;

    private static readonly string[] _program = ["Tamsel.Protocol", "Tamsel.Foundation", "Tamsel.Game", "Tamsel.Minigames", "Tamsel.Server"];

    /// <summary>Where the code names ids. It doesn't change while the program runs.</summary>
    private static readonly Lazy<ILookup<string, string>> _code = new(static () =>
    {
        Assembly[] program = [.. AppDomain.CurrentDomain.GetAssemblies().Where(static assembly => _program.Contains(assembly.GetName().Name))];
        var constants = new DefinitionConstants(program);
        return program.SelectMany(CodeIds.In)
            .Where(use => use.IsLookUp || use.Id.Length >= DefinitionConstants.ShortestBareId || constants.Know(use.Id))
            .ToLookup(static use => use.Id, static use => use.Place);
    });

    private readonly Dictionary<string, string[]> _files =
        JsonSerializer.Deserialize<Dictionary<string, string[]>>(File.ReadAllText(Path.Combine(content, FileName)))!;

    internal static void Write(string content, IEnumerable<BuiltFile> files)
    {
        // The tool knows what definitions name, and may have changed it.
        var uses = files.Where(static file => file.importer is not (nameof(ChartImporter) or nameof(KindImporter)))
            .SelectMany(static file => file.names).GroupBy(static name => name.id, static name => name.source)
            .OrderBy(static use => use.Key, StringComparer.Ordinal)
            .Select(static use => KeyValuePair.Create(use.Key, (JsonNode?)new JsonArray([.. use.Distinct().Order(StringComparer.Ordinal)])));
        WorldFile.Write(content, new JsonObject(uses), FileName);
    }

    /// <summary>The first places that name a definition.</summary>
    internal string[] Of(string id) => [.. _files.GetValueOrDefault(id, []).Concat(_code.Value[id]).Distinct().Take(MostPlaces)];
}
