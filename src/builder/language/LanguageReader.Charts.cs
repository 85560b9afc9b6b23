/*
 * Turns the elements of a chart file into rows of a ChartFile. ReadChart picks the chart by the
 * root's name and sends each element to ReadDefinition, after expanding those that are the short
 * form of a kind. ReadDefinition gathers components and cells, lets ReadHead check id, name and
 * template, and then packs them into one line of row data. Most mistakes are reported without
 * stopping, so that one pass over the file finds many.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Reads definitions: <c>&lt;Def id="…" name="…"&gt;</c> with components inside, or the short form of a
/// <see cref="DefinitionKind"/>.
/// </summary>
internal sealed partial class LanguageReader
{
    /// <summary>
    /// Cell cuts this ending off, so "ColorChart" and "Color" name the same table.
    /// </summary>
    private const string TableSuffix = "Chart";

    /// <summary>A place for a value, such as {0}, or a single brace.</summary>
    [GeneratedRegex(@"\{[^{}]*\}?|\}")] private static partial Regex ValuePlace { get; }

    /// <summary>
    /// ReadHead reads these. ReadEntry has to skip them, because it takes other attributes for
    /// fields of the component.
    /// </summary>
    private static readonly string[] _headAttributes = ["id", "name", "template"];

    /// <summary>True if the file holds definitions. Each definition then stores its references itself.</summary>
    private bool _isChart;

    /// <summary>
    /// Returns null if the root names no known chart. After other reported mistakes the result
    /// still comes back, perhaps with fewer rows.
    /// </summary>
    internal ChartFile? ReadChart()
    {
        _isChart = true;
        var root = file.Xml.Root;
        var scope = new Scope(file.Xml);
        CheckAttributes(root, scope, ["name"]);
        string name = root.Attribute("name")?.Value ?? "";
        if (!ChartClasses.ByName.TryGetValue(name, out var chart))
        {
            Error(root, scope, $"There is no chart \"{name}\".{Hints.For(name, ChartClasses.ByName.Keys, "There are:")}");
            return null;
        }
        var result = new ChartFile { chart = chart.FullName! };
        foreach (var element in Elements(root, scope))
        {
            // "Def" and the chart's own entry element win over a kind of the same name. KindOf
            // comes last because finding a kind makes the file depend on the kind sources.
            if (element.Name.LocalName != "Def" && element.Name.LocalName != EntryOf(chart)?.element
                && file.KindOf(element.Name.LocalName) is { } kind)
            {
                // One element can expand into definitions for several charts. They share one
                // result, which is why each row carries its own chart.
                foreach (var (place, made) in kind.Expand(name, element, file.Definitions, (at, message) => Error(at, scope, message)))
                {
                    if (ChartClasses.ByName.TryGetValue(place, out var other))
                        ReadDefinition(made, other, result, scope);
                    else
                        Error(element, scope, $"There is no chart \"{place}\".{Hints.For(place, ChartClasses.ByName.Keys, "There are:")}");
                }
            }
            else
                ReadDefinition(element, chart, result, scope);
        }
        // These two wait until the loop has read all elements.
        Run();
        CheckReferences(null);
        return result;
    }

    /// <summary>
    /// Null for a chart without the attribute, which then accepts Def and kinds only.
    /// </summary>
    private static ChartEntryAttribute? EntryOf(Type chart) => chart.GetCustomAttribute<ChartEntryAttribute>();

    /// <summary>
    /// Adds one row, or none if the element can't stand here or its head is faulty.
    /// </summary>
    private void ReadDefinition(XElement element, Type chart, ChartFile result, Scope scope)
    {
        file.Classes.Add(chart);
        var columns = ChartClasses.ColumnsOf(chart);
        var entry = EntryOf(chart);
        var row = new ChartDefRow { source = file.Source, line = XmlFile.LineOf(element), chart = chart.FullName! };
        var components = new List<DefComponent>();
        var cells = new List<string>();
        if (entry is not null && element.Name.LocalName == entry.element)
        {
            // Set before ReadHead, which keeps it unless the element has a template attribute of
            // its own.
            row.template = entry.template;
            components.Add(ReadEntry(element, entry.component, scope));
            // The short form has no cells, so each column gets the "-1" that Cell gives for a
            // missing attribute. Both forms thus write one cell per column.
            cells.AddRange(columns.Select(_ => "-1"));
        }
        else if (element.Name.LocalName == "Def")
        {
            CheckAttributes(element, scope, [.. _headAttributes, .. columns.Select(column => column.name)]);
            // ReadComponent gives null for a class it can't find. OfType drops it, and the other
            // components are still read.
            components.AddRange(Elements(element, scope).Select(inner => ReadComponent(inner, scope)).OfType<DefComponent>());
            cells.AddRange(columns.Select(column => Cell(element, column, scope)));
        }
        else
        {
            Error(element, scope,
                $"<{element.Name.LocalName}> cannot stand here."
                    + Hints.For(element.Name.LocalName, ["Def", entry?.element ?? "", .. file.Definitions.Kinds], "There are:"));
            return;
        }
        if (!ReadHead(element, row, scope))
            return;
        // Compares exact classes: a component and one of a derived class don't count as the same.
        foreach (var same in components.GroupBy(static component => component.GetType()).Where(static same => same.Count() > 1))
            Error(element, scope, $"\"{row.name}\" has {same.Count()} components {same.Key.Name}, but the game reads only one.");
        components.ForEach(component => ChartReferences.Find(component, row, type => file.Classes.Add(type)));
        // Looks at the first component only; a text further down leaves the list of missing
        // languages alone.
        if (components is [LocalizationDefComponent text, ..])
            row.missingLanguages = MissingLanguages(text);
        row.data = ChartRow.Write([row.id, row.name, DefJson.Write(row.template, components).Replace("`", @"\u0060"), .. cells]);
        result.defs.Add(row);
    }

    /// <summary>
    /// Fills the row first, then reports the first mistake only. Without a name the id serves as
    /// one.
    /// </summary>
    private bool ReadHead(XElement element, ChartDefRow row, Scope scope)
    {
        row.id = element.Attribute("id")?.Value ?? "";
        row.name = element.Attribute("name")?.Value ?? row.id;
        row.template = element.Attribute("template")?.Value ?? row.template;
        // ASCII digits only: "40001" passes, while "", "-5" and "4a" fail.
        if (row.id.Length == 0 || row.id.Any(c => !char.IsAsciiDigit(c)))
            Error(element, scope, $"\"{row.id}\" is no id: each def has a number of its own, such as id=\"40001\".");
        else if (row.template.Length > 0 && TypeRegistry.Find<ChartTemplateBase>(row.template) is null)
            Error(element, scope,
                $"There is no template \"{row.template}\"."
                    + Hints.For(row.template, PropertyEditor.ChartTemplates().Select(template => template.templateType.Name)));
        else if (row.name.Contains('`'))
            Error(element, scope, "The name holds a backtick, which charts use for themselves: take another mark.");
        else
            return true;
        return false;
    }

    private string Cell(XElement element, ChartColumnAttribute column, Scope scope)
    {
        // A missing attribute and a written "-1" mean the same, and neither is split or looked up.
        string text = element.Attribute(column.name)?.Value ?? "-1";
        if (column.separator == '\0' || text == "-1")
            return text;
        // A bar allows spaces inside a part: "Sand | Dark Moss" gives "Sand" and "Dark Moss",
        // while "Sand Moss" without one is split at the space. Empty parts survive between bars
        // but not between spaces.
        string[] parts = text.Contains('|') ? text.Split('|', StringSplitOptions.TrimEntries)
            : text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
        if (column.listsDefs && parts.Length > 0)
        {
            // The first word is the table of the definitions: "ColorChart Sand Moss".
            string chart = parts[0].EndsWith(TableSuffix, StringComparison.Ordinal) ? parts[0][..^TableSuffix.Length] : parts[0];
            // Starts at 1, so the table name stays in front as it was written. A failed lookup
            // leaves an empty part, which keeps the others in their positions.
            for (int i = 1; i < parts.Length; i++)
                parts[i] = ReadDefinition(parts[i], chart, element.Attribute(column.name)!, scope) ?? "";
        }
        return string.Join(column.separator, parts);
    }

    /// <summary>
    /// Null if no class fits the element.
    /// </summary>
    private DefComponent? ReadComponent(XElement element, Scope scope)
    {
        if (FindClass(element, typeof(DefComponent), scope, " Components of defs are asked for.") is not { } type)
            return null;
        return FillRecord(Make(type, element, scope), type, element, scope) as DefComponent;
    }

    /// <summary>Reads a definition with one component, such as a text. Its id and name stand among the component's fields.</summary>
    private DefComponent ReadEntry(XElement element, Type type, Scope scope)
    {
        var component = (DefComponent)FieldTable.Of(type).Create();
        var table = FieldTable.Of(type);
        foreach (var attribute in element.Attributes().Where(attribute => !_headAttributes.Contains(attribute.Name.LocalName)))
        {
            if (table.FindLoosely(attribute.Name.LocalName) is { } field)
                Assign(component, field, attribute.Value, attribute, scope);
            else
                Error(attribute, scope, NoFieldMessage(type, attribute.Name.LocalName));
        }
        // A field may also be written as a child element; these are assigned after the attributes.
        foreach (var child in Elements(element, scope))
        {
            if (table.FindLoosely(child.Name.LocalName) is { } field)
                Assign(component, field, child, scope);
            else
                Error(child, scope, NoFieldMessage(type, child.Name.LocalName));
        }
        // Runs once all fields are filled, since the checks compare the languages with each other.
        if (component is LocalizationDefComponent text)
        {
            // French books print this apostrophe, but keyboards have only the other one.
            text.fr = text.fr.Replace('\'', '’');
            // A missing translation only sets this mark, while a wrong value below is an error.
            text.needsTranslation = MissingLanguages(text).Count > 0;
            foreach (string mistake in FindWrongValues(text))
                Error(element, scope, mistake);
        }
        return component;
    }

    /// <summary>A translation can leave out values of the English text. The game can't show one that has others.</summary>
    internal static IEnumerable<string> FindWrongValues(LocalizationDefComponent text)
    {
        // Places are compared as whole texts: with "{0} of {1}" in English, a translation may use
        // "{1}" alone, but "{2}" or "{0:N0}" is reported. An unclosed "{0" matches too, and so is
        // caught unless the English text has the same. Each language yields its first wrong place
        // only, and an empty translation yields none.
        var known = ValuePlace.Matches(text.en).Select(static place => place.Value).ToHashSet();
        foreach (var (language, code) in TextLanguages.Codes)
        {
            string translation = text.GetLocalizedStringWithLanguage(LanguageIDUtil.LanguageIdToSystemLanguage((int)language));
            if (ValuePlace.Matches(translation).FirstOrDefault(place => !known.Contains(place.Value)) is { } wrong)
                yield return $"\"{wrong.Value}\" stands in {code}=\"…\", but not in the English text.";
        }
    }

    /// <summary>
    /// Gives the codes of the languages, not their ids. Only an empty text counts as missing; a
    /// single space would pass as a translation.
    /// </summary>
    private static List<string> MissingLanguages(LocalizationDefComponent text) =>
        [.. TextLanguages.Codes.Where(language =>
            text.GetLocalizedStringWithLanguage(LanguageIDUtil.LanguageIdToSystemLanguage((int)language.Key)).Length == 0)
            .Select(static language => language.Value)];
}
