using System.Runtime.CompilerServices;

namespace Tamsel.Builder;

/// <summary>One table of a definition database.</summary>
internal sealed class ChartTable
{
    internal const string HeaderId = "-100";

    /// <summary>An object of the chart's class, used only to read the names of its table and database.</summary>
    private readonly ChartDataObject _chart;

    internal ChartTable(Type type, IReadOnlyList<ChartDefRow> defs)
    {
        _chart = (ChartDataObject)RuntimeHelpers.GetUninitializedObject(type);
        GC.SuppressFinalize(_chart);
        IsSlot = typeof(ChartDataManager).GetFields().Any(slot => slot.FieldType == type);
        string header = string.Join(',', ["DefID", "DefName", "DataJSON", .. ChartClasses.ColumnsOf(type).Select(column => column.name)]);
        Rows = [(HeaderId, "", header), .. defs.Select(def => (def.id, def.template, def.data))];
    }

    /// <summary>True if the game reads this table.</summary>
    internal bool IsSlot { get; }

    internal string Name => _chart.ChartName;

    /// <summary>The name of the database that holds the table, without extension.</summary>
    internal string File => _chart.DatabaseFilenameNoExtension;

    internal IReadOnlyList<(string Id, string Template, string Data)> Rows { get; }

    internal string Stamp => Name + string.Join('\n', Rows);
}
