using System.Globalization;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>
/// A way to write definitions as one short element: <c>&lt;Dye name="…" color="…"&gt;</c>. The kind says which components such an
/// element becomes, and which further definitions come with it, such as its name and picture.
/// </summary>
internal sealed class DefinitionKind(XmlFile file, XElement element)
{
    /// <summary>Authored ids have at most this many digits. Longer ones belong to definitions that come with others.</summary>
    internal const int LongestId = 6;

    private const string Companion = "Also", Text = "Text", TextChart = "Localization";

    /// <summary>Attributes of the kind that its definitions get as they are.</summary>
    private static readonly string[] _own = ["name", "base", "chart"];

    internal string Source => file.Source;

    /// <summary>The definitions that an element stands for, each with its chart. The first one is the element's own.</summary>
    /// <param name="chart">The chart of the file in which the element stands.</param>
    /// <param name="fail">Reports a mistake.</param>
    internal List<(string Chart, XElement Element)> Expand(string chart, XElement written, DefinitionNames names, Action<XObject, string> fail)
    {
        var lineage = Lineage(names).ToList();
        string name = written.Attribute("name")?.Value ?? "", id = written.Attribute("id")?.Value ?? "";
        var values = new Dictionary<string, string>();
        foreach (var attribute in written.Attributes())
            values[attribute.Name.LocalName] = attribute.Value;

        var unused = values.Keys.Except(["id", "name", "template"]).ToHashSet();
        var found = new List<(string, XElement)>();
        var companions = new List<(string Chart, XElement Element)>();
        var parts = lineage.SelectMany(kind => kind.Elements()).ToList();
        int slot = 0;
        foreach (var part in parts.Where(part => part.Name.LocalName is Text or Companion))
        {
            slot++;
            string role = part.Attribute("name")!.Value;
            string companionId = string.Create(CultureInfo.InvariantCulture, $"{slot}{id.PadLeft(LongestId, '0')}");
            if (part.Name.LocalName == Text)
            {
                if (written.Element(role) is not { } text)
                    continue;
                var copy = new XElement(Text, new XAttribute("id", companionId), new XAttribute("name", $"{name}_{role}"));
                foreach (var attribute in text.Attributes())
                    copy.SetAttributeValue(attribute.Name, attribute.Value);
                companions.Add((TextChart, XmlFile.Place(copy, text)));
                values[role] = copy.Attribute("id")!.Value;
            }
            else
            {
                var copy = new XElement("Def", new XAttribute("id", companionId), new XAttribute("name", $"{name}_{role}"));
                if (part.Attribute("template") is { } template)
                    copy.SetAttributeValue("template", template.Value);
                if (!part.Elements().Select(component => Fill(component, values, unused, written, fail)).All(component => Add(copy, component)))
                    continue;
                companions.Add((part.Attribute("chart")?.Value ?? chart, XmlFile.Place(copy, written)));
                values[role] = companionId;
            }
        }

        var def = new XElement("Def", new XAttribute("id", id), new XAttribute("name", name));
        foreach (var attribute in lineage.SelectMany(kind => kind.Attributes()).Where(attribute => !_own.Contains(attribute.Name.LocalName)))
            def.SetAttributeValue(attribute.Name, attribute.Value);
        if (written.Attribute("template") is { } ownTemplate)
            def.SetAttributeValue("template", ownTemplate.Value);
        foreach (var part in parts.Where(part => part.Name.LocalName is not (Text or Companion)))
            Add(def, Fill(part, values, unused, written, fail));
        var roles = parts.Where(part => part.Name.LocalName == Text).Select(part => part.Attribute("name")!.Value).ToHashSet();
        foreach (var extra in written.Elements().Where(extra => !roles.Contains(extra.Name.LocalName)))
            Merge(def, extra);
        foreach (string attribute in unused)
        {
            var known = parts.DescendantsAndSelf().Attributes().Where(value => value.Value.StartsWith('$')).Select(value => value.Value[1..].Split('?')[0]);
            fail(written.Attribute(attribute)!, $"<{written.Name.LocalName}> has no \"{attribute}\".{Hints.For(attribute, known.Except(roles), "It has:")}");
        }
        found.Add((ChartOf(names) ?? chart, XmlFile.Place(def, written)));
        found.AddRange(companions);
        return found;
    }

    /// <summary>The chart of its definitions; null for that of the file in which they stand.</summary>
    internal string? ChartOf(DefinitionNames names) => Lineage(names).Select(kind => kind.Attribute("chart")?.Value).LastOrDefault(chart => chart is not null);

    /// <summary>The kind and all that it builds on, the most general first.</summary>
    private IEnumerable<XElement> Lineage(DefinitionNames names)
    {
        var line = new List<XElement>();
        for (XElement? at = element; at is not null && !line.Contains(at); at = at.Attribute("base") is { } general ? names.Kind(general.Value)?.Element : null)
            line.Insert(0, at);
        return line;
    }

    private XElement Element => element;

    /// <returns>Whether there is something to add.</returns>
    private static bool Add(XElement def, XElement? component)
    {
        if (component is not null)
            Merge(def, component);
        return component is not null;
    }

    /// <summary>Adds a component, or changes the one of the same class.</summary>
    private static void Merge(XElement def, XElement component)
    {
        if (def.Element(component.Name) is not { } present)
        {
            def.Add(XmlFile.Place(new XElement(component), component));
            return;
        }
        foreach (var attribute in component.Attributes())
            present.SetAttributeValue(attribute.Name, attribute.Value);
        foreach (var inner in component.Elements())
        {
            present.Element(inner.Name)?.Remove();
            present.Add(new XElement(inner));
        }
    }

    /// <summary>
    /// A copy with values in place of "$color". "$price?" leaves the component out if there is no price, "$rarity?Common" has a
    /// default, and a plain "$color" must be given.
    /// </summary>
    private static XElement? Fill(XElement component, Dictionary<string, string> values, HashSet<string> unused, XElement written, Action<XObject, string> fail)
    {
        var copy = XmlFile.Place(new XElement(component), written);
        foreach (var attribute in copy.DescendantsAndSelf().Attributes().Where(attribute => attribute.Value.StartsWith('$')).ToList())
        {
            string[] wish = attribute.Value[1..].Split('?', 2);
            unused.Remove(wish[0]);
            if (values.TryGetValue(wish[0], out string? value))
                attribute.Value = value;
            else if (wish.Length == 1)
                fail(written, $"A <{written.Name.LocalName}> needs {(char.IsUpper(wish[0][0]) ? $"<{wish[0]} en=\"…\" />" : $"{wish[0]}=\"…\"")}.");
            else if (wish[1].Length > 0)
                attribute.Value = wish[1];
            else
                return null;
        }
        return copy;
    }
}
