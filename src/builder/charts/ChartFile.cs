using System.Reflection;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>The defs of one source file, as they are kept between builds.</summary>
[Authored]
internal sealed class ChartFile
{
    /// <summary>The class of the chart.</summary>
    public string chart = "";
    public List<ChartDefRow> defs = [];
}

[Authored]
internal sealed class ChartDefRow
{
    public string id = "";
    public string name = "";
    public string template = "";

    /// <summary>The class of its chart. A definition's name and picture stand in other charts than itself.</summary>
    public string chart = "";

    /// <summary>What the game reads, with all columns of the chart.</summary>
    public string data = "";
    public string source = "";
    public int line;

    /// <summary>For a text: the languages in which it says nothing, such as "fr".</summary>
    public List<string> missingLanguages = [];
    public List<ChartReference> references = [];

    /// <summary>Bundles that it names, and scenes with "scene:" before their names.</summary>
    public List<string> assets = [];
}

/// <summary>A def that another one names.</summary>
[Authored]
internal sealed class ChartReference
{
    /// <summary>The chart's name without "Chart".</summary>
    public string chart = "";
    public string id = "";
    public int line;
}

/// <summary>The chart classes of the game.</summary>
internal static class ChartClasses
{
    private const string Suffix = "ChartData";

    /// <summary>"Localization" to its class.</summary>
    internal static IReadOnlyDictionary<string, Type> ByName { get; } = TypeRegistry.All
        .Where(type => type.IsSubclassOf(typeof(ChartDataObject)) && !type.IsAbstract)
        .ToDictionary(type => type.Name.Replace(Suffix, ""));

    internal static IReadOnlyList<ChartColumnAttribute> ColumnsOf(Type chart) => [.. chart.GetCustomAttributes<ChartColumnAttribute>(false)];
}
