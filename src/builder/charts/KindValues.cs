using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>Puts the attributes of an element into the components of its kind, in the places of "$color" and the like.</summary>
/// <param name="written">The element, such as <c>&lt;Dye color="…"&gt;</c>.</param>
/// <param name="fail">Reports a mistake.</param>
internal sealed class KindValues(XElement written, Action<XObject, string> fail)
{
    /// <summary>Attributes that every definition has.</summary>
    private static readonly string[] _common = ["id", "name", "template"];

    private readonly Dictionary<string, string> _values = written.Attributes()
        .ToDictionary(attribute => attribute.Name.LocalName, attribute => attribute.Value);
    private readonly HashSet<string> _unused = [.. written.Attributes().Select(attribute => attribute.Name.LocalName).Except(_common)];

    internal void Add(string name, string value) => _values[name] = value;

    /// <summary>
    /// A copy of a component with the values in their places. "$color" must be given and "$rarity?Common" has a default. An
    /// attribute with "$icon?" is left out if there is no icon, and with it a component that says nothing else.
    /// </summary>
    internal XElement? Fill(XElement component)
    {
        var copy = XmlFile.Place(new XElement(component), written);
        bool lacksOne = false;
        foreach (var attribute in copy.DescendantsAndSelf().Attributes().Where(attribute => attribute.Value.StartsWith('$')).ToList())
        {
            var (name, standard) = Split(attribute.Value);
            _unused.Remove(name);
            if (_values.TryGetValue(name, out string? value))
                attribute.Value = value;
            else if (standard is null)
                fail(written, $"A <{written.Name.LocalName}> needs {(char.IsUpper(name[0]) ? $"<{name} en=\"…\" />" : $"{name}=\"…\"")}.");
            else if (standard.Length > 0)
                attribute.Value = standard;
            else
            {
                attribute.Remove();
                lacksOne = true;
            }
        }
        return lacksOne && !copy.HasAttributes && !copy.HasElements ? null : copy;
    }

    /// <summary>Reports attributes that no component of the kind takes.</summary>
    internal void ReportUnused(IEnumerable<XElement> parts)
    {
        if (_unused.Count == 0)
            return;
        var known = parts.DescendantsAndSelf().Attributes().Where(attribute => attribute.Value.StartsWith('$'))
            .Select(attribute => Split(attribute.Value).Name).Where(name => char.IsLower(name[0])).ToList();
        foreach (string name in _unused)
            fail(written.Attribute(name)!, $"<{written.Name.LocalName}> has no \"{name}\".{Hints.For(name, known, "It has:")}");
    }

    private static (string Name, string? Standard) Split(string wish) =>
        wish[1..].Split('?', 2) is [var name, var standard] ? (name, standard) : (wish[1..], null);
}
