/*
 * Builds the furniture models and checks that their parts form one connected piece. FormsOf splits
 * a model into forms, which are groups of triangles that share corners. The test then starts at
 * the lowest forms and spreads from holder to neighbour through a queue until nothing new is
 * reached; a form that is still not held fails. Touches decides about neighbours, with cheap
 * comparisons of bounds before the exact test of edges against triangles.
 */
using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder.Tests;

/// <summary>Players turn furniture around and look at it closely. A leg or a handle that hovers beside its piece is seen at once.</summary>
public class FurnitureTests
{
    /// <summary>Parts that are less than this apart count as joined, because nobody sees the gap. In metres.</summary>
    private const float Gap = 0.004f;

    /// <summary>Lights that float in a jar.</summary>
    private const string Floating = "cosy/star-jar/Model.model";

    /// <summary>
    /// A connected group of triangles. FormsOf fills Triangles first and Bounds only after merging
    /// is done, and the test alone sets IsHeld.
    /// </summary>
    private sealed class Form
    {
        internal readonly List<Vector3[]> Triangles = [];
        internal Bounds Bounds = Bounds.Empty;
        internal bool IsHeld;
    }

    [Fact]
    public void All_parts_hold_together()
    {
        string folder = Path.Combine(LandTests.FindAssets(), "sanctuary", "furniture");
        Assert.All(Directory.GetFiles(folder, "*.model", SearchOption.AllDirectories), file =>
        {
            if (file.Replace('\\', '/').EndsWith(Floating, StringComparison.Ordinal))
                return;
            var forms = FormsOf(file);
            // What stands on the floor or hangs on the wall holds what touches it, and so on.
            float floor = forms.Min(static form => form.Bounds.Min.Y) + Gap;
            // The lowest forms count as held without proof. A piece for the wall starts in the
            // same way, from its own lowest part.
            var holding = new Queue<Form>(forms.Where(form => form.Bounds.Min.Y <= floor));
            foreach (var form in holding)
                form.IsHeld = true;
            while (holding.TryDequeue(out var holder))
            {
                foreach (var form in forms.Where(form => !form.IsHeld && Touches(form, holder)))
                {
                    // Marked before it is queued, so a form enters the queue at most once and the
                    // loop ends.
                    form.IsHeld = true;
                    holding.Enqueue(form);
                }
            }
            Assert.All(forms, form => Assert.True(form.IsHeld, $"{file}: nothing holds the part at {form.Bounds.Center}, {form.Bounds.Size} large"));
        });
    }

    /// <summary>The forms of a model. Triangles of a form share their corners.</summary>
    private static List<Form> FormsOf(string file)
    {
        var forms = new List<Form>();
        var recipe = XElement.Load(file);
        recipe.SetAttributeValue("shade", "none");
        // The names of other recipes are relative to the folder of this model, which the two dots
        // reach from the file's path.
        foreach (var (_, solid) in ModelRecipe.Build(recipe, name => XElement.Load(Path.Combine(file, "..", name))).Solids)
        {
            // Made anew for each solid, so corners are never joined across solids. Whether two
            // solids hold together is left to Touches.
            var formAt = new Dictionary<Vector3, Form>();
            foreach (int[] corners in solid.Triangles.Chunk(3))
            {
                Vector3[] triangle = [.. corners.Select(corner => solid.Corners[corner].Position)];
                // A triangle may meet up to three forms that were separate until now. They are
                // merged into the first one.
                var known = triangle.Select(corner => formAt.GetValueOrDefault(Cell(corner))).OfType<Form>().Distinct().ToList();
                var form = known.FirstOrDefault() ?? new Form();
                foreach (var other in known.Skip(1))
                {
                    form.Triangles.AddRange(other.Triangles);
                    // Corners of the absorbed form must point to the surviving one. Otherwise the
                    // old form would stay among the values and be returned as a second part.
                    foreach (var corner in other.Triangles.SelectMany(static it => it))
                        formAt[Cell(corner)] = form;
                }
                form.Triangles.Add(triangle);
                foreach (var corner in triangle)
                    formAt[Cell(corner)] = form;
            }
            // A form is stored once for each of its corners, hence Distinct.
            forms.AddRange(formAt.Values.Distinct());
        }
        foreach (var form in forms)
        {
            foreach (var corner in form.Triangles.SelectMany(static it => it))
                form.Bounds.Add(corner);
        }
        return forms;

        // Corners are matched on a grid of 0.2 mm, so that rounding doesn't split a form: 0.10001
        // and 0.10003 both give 500.
        static Vector3 Cell(Vector3 corner) => new(MathF.Round(corner.X * 5000), MathF.Round(corner.Y * 5000), MathF.Round(corner.Z * 5000));
    }

    /// <summary>
    /// Both directions are tried, because an edge of one triangle can pierce the other while no
    /// edge of the other pierces the first.
    /// </summary>
    private static bool Touches(Form one, Form other) => IsNear(one.Bounds, other.Bounds)
        && one.Triangles.Exists(a => IsNear(BoundsOf(a), other.Bounds)
            && other.Triangles.Exists(b => IsNear(BoundsOf(a), BoundsOf(b)) && (Touches(a, b) || Touches(b, a))));

    /// <summary>Whether an edge of the first triangle crosses the second one, or a corner is very near to it.</summary>
    private static bool Touches(Vector3[] one, Vector3[] other)
    {
        var away = Vector3.Cross(other[1] - other[0], other[2] - other[0]).Normalized() * Gap;
        for (int i = 0; i < 3; i++)
        {
            // The second test runs a short line through the corner, 4 mm to either side along the
            // other triangle's normal. It finds parts that lie flat against each other, whose
            // edges cross nothing.
            if (Crosses(one[i], one[(i + 1) % 3], other) || Crosses(one[i] - away, one[i] + away, other))
                return true;
        }
        return false;
    }

    /// <summary>
    /// Solves for the point where the line from one end to the other meets the plane of the
    /// triangle.
    /// </summary>
    private static bool Crosses(Vector3 from, Vector3 to, Vector3[] triangle)
    {
        Vector3 way = to - from, first = triangle[1] - triangle[0], second = triangle[2] - triangle[0], side = Vector3.Cross(way, second);
        float volume = Vector3.Dot(first, side);
        // The line is parallel to the triangle, or the triangle has no area. Dividing would give
        // no usable number.
        if (volume == 0)
            return false;
        var start = from - triangle[0];
        float u = Vector3.Dot(start, side) / volume, v = Vector3.Dot(way, Vector3.Cross(start, first)) / volume;
        // u and v are the shares along the two sides, and the last value is the share along the
        // line. For the triangle 0 0 0, 1 0 0, 0 1 0 and a line from 0.2 0.2 1 to 0.2 0.2 -1,
        // volume is 2, u and v are 0.2 and the last share is 0.5, so it crosses.
        return u >= 0 && v >= 0 && u + v <= 1 && Vector3.Dot(second, Vector3.Cross(start, first)) / volume is >= 0 and <= 1;
    }

    private static Bounds BoundsOf(Vector3[] triangle)
    {
        var bounds = Bounds.Empty;
        foreach (var corner in triangle)
            bounds.Add(corner);
        return bounds;
    }

    private static bool IsNear(in Bounds one, in Bounds other)
    {
        // Positive on an axis where the boxes are apart, negative where they overlap. The largest
        // one decides: 3 mm apart on X and overlapping on Y and Z is still near.
        var gap = Vector3.Max(one.Min - other.Max, other.Min - one.Max);
        return MathF.Max(gap.X, MathF.Max(gap.Y, gap.Z)) <= Gap;
    }
}
