using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using System.Xml.Linq;

namespace Tamsel.Builder;

/// <summary>
/// Fills in heights of the ground. In the position <c>3 ~ -8</c> the "~" stands for the height of the land at that place, and
/// <c>3 ~0.5 -8</c> is half a metre above it. So objects stay on the ground when the land changes. A sled run has its own way to name
/// places, and directions such as <c>~90</c>; see <see cref="RunRecipe"/>.
/// </summary>
internal static partial class GroundText
{
    /// <summary>Writes the heights into the elements of a scene.</summary>
    internal static void Fill(XElement scene, ImportFile file)
    {
        IGround? land = null;
        foreach (var rotation in scene.Descendants().Attributes("rotation").Where(static rotation => rotation.Value.StartsWith('~')).ToList())
        {
            land ??= file.GroundOf(scene);
            if (land is not null && Place().Match(rotation.Parent!.Attribute("position")?.Value ?? "") is { Success: true } place
                && float.TryParse(rotation.Value.Length == 1 ? "0" : rotation.Value[1..], CultureInfo.InvariantCulture, out float turn))
                rotation.Value = FormattableString.Invariant($"0 {land.DirectionAt(At(place)) + turn:0.##} 0");
            else
                file.Report("\"~\" as a rotation stands for the direction of the run, and needs a position with a \"~\".", XmlFile.LineOf(rotation));
        }
        foreach (var attribute in scene.Descendants().Attributes().Where(attribute => attribute.Value.Contains('~')).ToList())
        {
            // "~" in a text has no meaning. It counts only between two numbers.
            if (!Place().IsMatch(attribute.Value))
                continue;
            land ??= file.GroundOf(scene);
            var surrounding = land is null ? null : OriginOf(attribute);
            if (surrounding is { } origin)
                attribute.Value = Place().Replace(attribute.Value, match => OnGround(match, land!, origin));
            else
                file.Report(land is null ? "\"~\" stands for the height of the land, and this scene uses none."
                    : "\"~\" needs objects above it that are neither turned nor scaled.", XmlFile.LineOf(attribute));
        }
    }

    private static string OnGround(Match match, IGround land, Vector3 origin)
    {
        var point = land.PointAt(At(match), origin);
        point.Y += match.Groups[2].Length > 0 ? Number(match.Groups[2]) : 0;
        return FormattableString.Invariant($"{point.X:0.###} {point.Y:0.###} {point.Z:0.###}");
    }

    private static Vector2 At(Match match) => new(Number(match.Groups[1]), Number(match.Groups[3]));

    private static float Number(Group group) => float.Parse(group.Value, CultureInfo.InvariantCulture);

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
