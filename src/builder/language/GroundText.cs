using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>
/// Fills in heights of the ground. In the position <c>3 ~ -8</c> the "~" stands for the height of the land at that place, and
/// <c>3 ~0.5 -8</c> is half a metre above it. So objects stay on the ground when the land changes.
/// </summary>
internal static partial class GroundText
{
    /// <summary>Writes the heights into the elements of a scene.</summary>
    internal static void Fill(XElement scene, ImportFile file)
    {
        LandShape? land = null;
        foreach (var attribute in scene.Descendants().Attributes().Where(attribute => attribute.Value.Contains('~')).ToList())
        {
            // "~" in a text has no meaning. It counts only between two numbers.
            if (!Place().IsMatch(attribute.Value))
                continue;
            land ??= file.LandOf(scene);
            var surrounding = land is null ? null : OriginOf(attribute);
            if (surrounding is { } origin)
                attribute.Value = Place().Replace(attribute.Value, match => OnGround(match, land!, origin));
            else
                file.Report(land is null ? "\"~\" stands for the height of the land, and this scene uses none."
                    : "\"~\" needs objects above it that are neither turned nor scaled.", XmlFile.LineOf(attribute));
        }
    }

    private static string OnGround(Match match, LandShape land, Vector3 origin)
    {
        var at = new Vector2(Number(match.Groups[1]), Number(match.Groups[3]));
        float height = land.Height(at + new Vector2(origin.X, origin.Z)) - origin.Y + (match.Groups[2].Length > 0 ? Number(match.Groups[2]) : 0);
        return FormattableString.Invariant($"{match.Groups[1].Value} {height:0.###} {match.Groups[3].Value}");

        static float Number(Group group) => float.Parse(group.Value, CultureInfo.InvariantCulture);
    }

    /// <summary>The position of the surrounding objects. Null if one of them is rotated or scaled.</summary>
    private static Vector3? OriginOf(XAttribute attribute)
    {
        var sum = Vector3.Zero;
        // The position of an object is relative to its parent. Other attributes are relative to the object itself.
        var inner = attribute.Name.LocalName == "position" ? attribute.Parent!.Parent : attribute.Parent!;
        for (var element = inner; element is not null; element = element.Parent)
        {
            if (element.Name.LocalName is not ("Object" or "Use"))
                continue;
            if (element.Attribute("rotation") is not null || element.Attribute("scale") is not null)
                return null;
            if (element.Attribute("position") is { } position && ObjectAttributes.Read(position.Value, out Vector3 place) is null)
                sum += place;
        }
        return sum;
    }

    [GeneratedRegex(@"(?<![^\s|])(-?\d+(?:\.\d+)?) ~(-?\d+(?:\.\d+)?)? (-?\d+(?:\.\d+)?)(?![^\s|])")]
    private static partial Regex Place();
}
