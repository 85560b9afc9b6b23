using System.Reflection;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>The definitions of one source file. They are stored between builds.</summary>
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

    /// <summary>The class of its chart. One element can stand for definitions in several charts, such as an item with its name.</summary>
    public string chart = "";

    /// <summary>The row that the game reads, with all columns of the chart.</summary>
    public string data = "";

    /// <summary>The file in which it is written, or its id if it comes from a database.</summary>
    public string source = "";
    public int line;

    /// <summary>For a text: the languages that have no translation, such as "fr".</summary>
    public List<string> missingLanguages = [];
    public List<ChartReference> references = [];

    /// <summary>Bundles that the definition names, and scenes with "scene:" before their names.</summary>
    public List<string> assets = [];
}

/// <summary>A definition that another one names.</summary>
[Authored]
internal sealed class ChartReference
{
    /// <summary>The chart's name without "Chart".</summary>
    public string chart = "";
    public string id = "";

    /// <summary>See <see cref="ChartDefAttribute.Needs"/>.</summary>
    public string needs = "";

    /// <summary>See <see cref="ChartDefAttribute.TargetChartTemplates"/>.</summary>
    public List<string> templates = [];
    public int line;
}

/// <summary>The chart classes of the game.</summary>
internal static class ChartClasses
{
    private const string Suffix = "ChartData";

    /// <summary>The classes by the names of their charts, such as "Localization".</summary>
    internal static IReadOnlyDictionary<string, Type> ByName { get; } = TypeRegistry.All
        .Where(type => type.IsSubclassOf(typeof(ChartDataObject)) && !type.IsAbstract)
        .ToDictionary(type => type.Name.Replace(Suffix, ""));

    internal static IReadOnlyList<ChartColumnAttribute> ColumnsOf(Type chart) => [.. chart.GetCustomAttributes<ChartColumnAttribute>(false)];
}
