using System.Text.Json.Nodes;

namespace Tamsel.Protocol;

/// <summary>A definition as the authoring tool stores it.</summary>
/// <param name="Chart">The chart's name, such as "CraftableItem".</param>
/// <param name="Id">A decimal number.</param>
/// <param name="Data">The components as JSON, with the hash of their format. Empty if the definition only has columns.</param>
/// <param name="Columns">Further columns of the chart, by their names. Columns that are missing here keep their value.</param>
/// <param name="IsRemoved">The definition was deleted.</param>
public sealed record AuthoredDefinition(string Chart, string Id, string Name, string Data, JsonObject Columns, bool IsRemoved = false)
{
    public bool IsSameAs(AuthoredDefinition other) => this with { Columns = other.Columns } == other && JsonNode.DeepEquals(Columns, other.Columns);
}

/// <summary>A chart with the definitions that the asset builder has made.</summary>
/// <param name="Label">The name that people read, such as "Craftable Item".</param>
/// <param name="Columns">Its further columns, with the character between the values of a list; '\0' for columns that hold one value.</param>
public sealed record BuiltChart(string Name, string Label, IReadOnlyDictionary<string, char> Columns, IReadOnlyList<AuthoredDefinition> Definitions);
