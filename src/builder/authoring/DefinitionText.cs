using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Changes the components of a definition from the form in the databases into that of the authoring tool, and back. The tool shows all
/// components that a template names, but content leaves out those that a definition doesn't need.
/// </summary>
internal static class DefinitionText
{
    /// <exception cref="FormatException">The text is damaged, or names a class that is no component.</exception>
    internal static (string Template, List<DefComponent> Components) Read(string json) => Read(json, out _);

    /// <param name="json">The definition.</param>
    /// <param name="added">The classes of the components that somebody has added to those of the template.</param>
    private static (string Template, List<DefComponent> Components) Read(string json, out HashSet<Type> added)
    {
        try
        {
            var data = JsonNode.Parse(json)!;
            var parts = (data["components"]?.AsArray() ?? [])
                .Select(static part => (Component: Read(part!), IsAdded: (bool?)part!["componentIsCustom"] == true)).ToList();
            added = [.. parts.Where(static part => part.IsAdded).Select(static part => part.Component.GetType())];
            return ((string?)data["templateClass"] ?? "", [.. parts.Select(static part => part.Component)]);
        }
        catch (Exception problem) when (problem is JsonException or InvalidOperationException)
        {
            throw new FormatException($"its components are no valid JSON: {problem.Message}", problem);
        }
    }

    private static DefComponent Read(JsonNode component)
    {
        string name = (string?)component["componentClass"] ?? "";
        return TypeRegistry.Find<DefComponent>(name) is { IsAbstract: false } type
            ? (DefComponent)FieldJson.Read(type, component["componentJSON"]?.ToJsonString() ?? "{}")
            : throw new FormatException($"There is no component \"{name}\".");
    }

    internal static string ToTool(string json)
    {
        var (template, components) = Read(json);
        var known = PropertyEditor.GetChartTemplate(template);
        // Components of the template come first, in its order.
        var parts = known.defComponentTypes.Select(type => (Part: components.Find(component => component.GetType() == type)
            ?? (DefComponent)Activator.CreateInstance(type, nonPublic: true)!, IsCustom: false)).ToList();
        parts.AddRange(components.Where(component => !parts.Exists(part => ReferenceEquals(part.Part, component)))
            .Select(static component => (component, true)));
        var text = new StringBuilder();
        DefEntryText.Write(text, known.templateType.Name, known.templateInstance.LocalFormatHash,
            [.. parts.Select(static part => (part.Part.GetType().Name, part.IsCustom, FieldJson.Write(part.Part, pretty: true)))]);
        return text.ToString();
    }

    /// <param name="built">The components of the definition in the built database; empty if it is new.</param>
    /// <exception cref="FormatException">The text is damaged, or names a class that is no component.</exception>
    internal static (string Template, List<DefComponent> Components) ForGame(string json, string built, bool isNew)
    {
        var (template, components) = Read(json, out var added);
        var before = built.Length > 0 ? Read(built).Components : [];
        components.RemoveAll(component => IsUnchanged(component)
            && (component.GetType().IsDefined(typeof(ChartOptionalAttribute), false)
                || !isNew && !added.Contains(component.GetType()) && !before.Exists(other => other.GetType() == component.GetType())));
        return (template == nameof(NoTemplate) ? "" : template, components);
    }

    private static bool IsUnchanged(DefComponent component) =>
        FieldJson.Write(component) == FieldJson.Write(Activator.CreateInstance(component.GetType(), nonPublic: true)!);
}
