/*
 * Turns the attributes of XML elements into typed values through extension methods. The readers
 * all go through Text, which notes the requested name in an annotation on the element itself. An
 * absent attribute gives the caller's default, null, false or an empty array, while malformed text
 * throws. RejectUnread compares the notes with the attributes present, so it must run after
 * everything has been read.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Reads attributes of recipe elements. A wrong value throws a <see cref="RecipeException"/> with the attribute's name.
/// An element remembers which attributes it was asked for, so that <see cref="RejectUnread"/> finds mistyped ones.
/// </summary>
internal static class RecipeAttributes
{
    internal static string? Text(this XElement from, string name)
    {
        // Lands are built by several threads.
        lock (from)
        {
            // The name is noted even if the attribute is absent, so that RejectUnread can suggest
            // it. The lock covers both branches, since two threads could otherwise each attach a
            // set or change one set at once.
            if (from.Annotation<HashSet<string>>() is { } asked)
                asked.Add(name);
            else
                from.AddAnnotation(new HashSet<string> { name });
        }
        return (string?)from.Attribute(name);
    }

    /// <summary>Throws if an element has an attribute that nothing has read: it is mistyped, or does nothing there.</summary>
    internal static void RejectUnread(XElement recipe)
    {
        foreach (var element in recipe.DescendantsAndSelf())
        {
            // An element that nobody asked about has no set, so its first attribute is reported.
            var asked = element.Annotation<HashSet<string>>() ?? [];
            if (element.Attributes().FirstOrDefault(attribute => !asked.Contains(attribute.Name.LocalName)) is { } unread)
            {
                // Only names that were asked for and are still missing are offered as hints.
                throw new RecipeException(element, $"{unread.Name} does nothing in this {element.Name}."
                    + Hints.For(unread.Name.LocalName, asked.Where(name => element.Attribute(name) is null), "It can have"));
            }
        }
    }

    internal static float Number(this XElement from, string name, float otherwise) =>
        from.Text(name) is { } text ? Parse(from, name, text) : otherwise;

    /// <summary>
    /// Halves round to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
    /// </summary>
    internal static int Whole(this XElement from, string name, int otherwise) => (int)MathF.Round(from.Number(name, otherwise));

    internal static bool Flag(this XElement from, string name) => from.Text(name) switch
    {
        null or "false" => false,
        "true" => true,
        var text => throw new RecipeException(from, $"{name} is true or false, not \"{text}\""),
    };

    /// <summary>
    /// Any whitespace separates numbers, including line breaks. An empty attribute gives an empty
    /// array, as an absent one does, whereas Number throws on it.
    /// </summary>
    internal static float[] Numbers(this XElement from, string name) => from.Text(name) is not { } text ? []
        : [.. text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Select(part => Parse(from, name, part))];

    /// <summary>Reads three numbers, or one number for all three axes.</summary>
    internal static Vector3 Vector(this XElement from, string name, Vector3 otherwise = default)
    {
        float[] values = from.Numbers(name);
        return values.Length switch
        {
            0 => otherwise,
            1 => new Vector3(values[0]),
            3 => new Vector3(values[0], values[1], values[2]),
            _ => throw new RecipeException(from, $"{name} takes three numbers, or one for all, not \"{from.Text(name)}\""),
        };
    }

    /// <summary>Reads a list of points, three numbers each.</summary>
    internal static Vector3[] Points(this XElement from, string name)
    {
        float[] values = from.Numbers(name);
        // Zero numbers pass and give no points; seven would leave one over and throw.
        if (values.Length % 3 != 0)
            throw new RecipeException(from, $"{name} takes three numbers a point, and {values.Length} are no whole points");
        return [.. values.Chunk(3).Select(v => new Vector3(v[0], v[1], v[2]))];
    }

    internal static Vector2[] FlatPoints(this XElement from, string name)
    {
        float[] values = from.Numbers(name);
        if (values.Length % 2 != 0)
            throw new RecipeException(from, $"{name} takes two numbers a point, and {values.Length} are no whole points");
        return [.. values.Chunk(2).Select(v => new Vector2(v[0], v[1]))];
    }

    internal static Color Color(this XElement from, string name, Color otherwise)
    {
        if (from.Text(name) is not { } text)
            return otherwise;
        // The qualifier is needed because the plain name means this method here.
        return Engine.Color.TryParse(text, out var color) ? color
            : throw new RecipeException(from, $"{name}=\"{text}\" is no colour: write #RRGGBB or a name such as coral");
    }

    /// <summary>
    /// The invariant culture reads "0.5" alike on every machine; a comma is rejected, so "1,2"
    /// throws.
    /// </summary>
    private static float Parse(XElement from, string name, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out float value) ? value
            : throw new RecipeException(from, $"{name} has \"{text}\" where a number should stand");
}
