using System.Globalization;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>
/// A short way to write definitions: <c>&lt;Dye name="…" color="…"&gt;</c>. The kind "Dye" says which components such an element
/// becomes, and which companions come with it. Companions are further definitions, such as the texts and the picture of the dye.
/// </summary>
internal sealed class DefinitionKind(XmlFile file, XElement element)
{
    /// <summary>Ids written by hand have at most this many digits. Ids of companions are longer, so the two never meet.</summary>
    internal const int LongestId = 6;

    private const string Companion = "Also", Text = "Text", TextChart = "Localization";

    /// <summary>Attributes that describe the kind itself. All other attributes are copied to its definitions.</summary>
    private static readonly string[] _own = ["name", "base", "chart"];

    internal string Source => file.Source;

    internal XElement Element => element;

    /// <summary>The definitions that an element stands for, each with its chart. The first one is the element's own.</summary>
    /// <param name="chart">The chart of the file in which the element stands.</param>
    /// <param name="fail">Reports a mistake.</param>
    internal List<(string Chart, XElement Element)> Expand(string chart, XElement written, DefinitionNames names, Action<XObject, string> fail)
    {
        var lineage = Lineage(names);
        var parts = lineage.SelectMany(kind => kind.Elements()).ToList();
        var values = new KindValues(written, fail);

        // Companions come first: the definition itself refers to them.
        var companions = new List<(string, XElement)>();
        foreach (var part in parts.Where(IsCompanion))
        {
            if ((part.Name.LocalName == Text ? MakeText(part, written) : MakeCompanion(part, written, values)) is not { } made)
                continue;
            companions.Add((ChartOf(part) ?? chart, made));
            values.Add(RoleOf(part), made.Attribute("id")!.Value);
        }

        var def = MakeDef(written.Attribute("id")?.Value ?? "", written.Attribute("name")?.Value ?? "", written);
        foreach (var attribute in lineage.SelectMany(kind => kind.Attributes()).Where(attribute => !_own.Contains(attribute.Name.LocalName)))
            def.SetAttributeValue(attribute.Name, attribute.Value);
        if (written.Attribute("template") is { } template)
            def.SetAttributeValue(template.Name, template.Value);
        foreach (var part in parts.Where(part => !IsCompanion(part)))
        {
            if (values.Fill(part) is { } component)
                Merge(def, component);
        }
        var texts = parts.Where(part => part.Name.LocalName == Text).Select(RoleOf).ToHashSet();
        foreach (var extra in written.Elements().Where(extra => !texts.Contains(extra.Name.LocalName)))
            Merge(def, extra);
        values.ReportUnused(parts);
        return [(ChartOf(names) ?? chart, def), .. companions];
    }

    /// <summary>The chart of the kind's definitions. Null for the chart of the file in which they stand.</summary>
    internal string? ChartOf(DefinitionNames names) => Lineage(names).Select(kind => kind.Attribute("chart")?.Value)
        .LastOrDefault(chart => chart is not null);

    /// <summary>Chart, name and id of the companions that an element may have. Other content refers to them by these names.</summary>
    internal IEnumerable<(string Chart, string Name, string Id)> CompanionsOf(XElement written, string chart, DefinitionNames names)
    {
        foreach (var part in Lineage(names).SelectMany(kind => kind.Elements()).Where(IsCompanion))
        {
            if (part.Name.LocalName != Text)
                yield return (ChartOf(part) ?? chart, NameOf(part, written), IdOf(part, written));
            else if (written.Element(RoleOf(part)) is { } text)
                yield return (TextChart, text.Attribute("name")?.Value ?? NameOf(part, written), text.Attribute("id")?.Value ?? IdOf(part, written));
        }
    }

    /// <summary>Reports companions without a number and companions that share one: their ids would not be unique.</summary>
    internal void Check(DefinitionNames names, Action<XObject, string> fail)
    {
        if (element.Attribute("base") is { } general && names.Kind(general.Value) is null)
            fail(general, $"There is no kind \"{general.Value}\".{Hints.For(general.Value, names.Kinds, "There are:")}");
        var taken = new Dictionary<int, string>();
        foreach (var part in Lineage(names).SelectMany(kind => kind.Elements()).Where(IsCompanion))
        {
            string role = part.Attribute("name")?.Value ?? "";
            if (role.Length == 0)
                fail(part, $"<{part.Name.LocalName}> needs a name=\"…\".");
            else if (!int.TryParse(part.Attribute("number")?.Value, NumberStyles.None, CultureInfo.InvariantCulture, out int number)
                || number is < 1 or > 99)
                fail(part, $"\"{role}\" needs number=\"…\", from 1 to 99 and never changed later: its definitions get their ids from it.");
            else if (!taken.TryAdd(number, role))
                fail(part, $"The number {number} belongs to \"{taken[number]}\" already. The next free one is {taken.Keys.Max() + 1}.");
        }
    }

    private static bool IsCompanion(XElement part) => part.Name.LocalName is Text or Companion;

    private static string RoleOf(XElement companion) => companion.Attribute("name")?.Value ?? "";

    private static string? ChartOf(XElement companion) => companion.Name.LocalName == Text ? TextChart : companion.Attribute("chart")?.Value;

    private static string NameOf(XElement companion, XElement written) => $"{written.Attribute("name")?.Value}_{RoleOf(companion)}";

    /// <summary>The number of the companion, then the id of its owner in six digits: "1042151".</summary>
    private static string IdOf(XElement companion, XElement written) =>
        companion.Attribute("number")?.Value + (written.Attribute("id")?.Value ?? "").PadLeft(LongestId, '0');

    /// <summary>The kind and the kinds on which it is based, the most general one first.</summary>
    private List<XElement> Lineage(DefinitionNames names)
    {
        var line = new List<XElement>();
        for (XElement? at = element; at is not null && !line.Contains(at); at = BaseOf(at))
            line.Insert(0, at);
        return line;

        XElement? BaseOf(XElement kind) => kind.Attribute("base") is { } general ? names.Kind(general.Value)?.Element : null;
    }

    private static XElement MakeDef(string id, string name, XElement written) =>
        XmlFile.Place(new XElement("Def", new XAttribute("id", id), new XAttribute("name", name)), written);

    /// <summary>The text definition of an element such as <c>&lt;Name en="…"&gt;</c>. Null if it was not written.</summary>
    private static XElement? MakeText(XElement part, XElement written)
    {
        if (written.Element(RoleOf(part)) is not { } text)
            return null;
        var made = XmlFile.Place(new XElement(Text, new XAttribute("id", IdOf(part, written)), new XAttribute("name", NameOf(part, written))), text);
        foreach (var attribute in text.Attributes())
            made.SetAttributeValue(attribute.Name, attribute.Value);
        return made;
    }

    /// <summary>A companion that is no text. Null if the element lacks a value that one of the companion's components needs.</summary>
    private static XElement? MakeCompanion(XElement part, XElement written, KindValues values)
    {
        var made = MakeDef(IdOf(part, written), NameOf(part, written), written);
        if (part.Attribute("template") is { } template)
            made.SetAttributeValue(template.Name, template.Value);
        foreach (var component in part.Elements())
        {
            if (values.Fill(component) is not { } filled)
                return null;
            Merge(made, filled);
        }
        return made;
    }

    /// <summary>Adds a component to a definition, or changes the one of the same class.</summary>
    private static void Merge(XElement def, XElement component)
    {
        if (def.Element(component.Name) is not { } present)
        {
            def.Add(XmlFile.Place(new XElement(component), component));
            return;
        }
        foreach (var attribute in component.Attributes())
            present.SetAttributeValue(attribute.Name, attribute.Value);
        // A list takes the place of another list, but a record keeps the values that are not written again.
        foreach (var inner in component.Elements())
        {
            if (present.Element(inner.Name) is { HasElements: true } list)
                list.Remove();
            Merge(present, inner);
        }
    }
}
