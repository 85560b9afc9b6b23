/*
 * Checks the shape of lands and what stands on them. Some tests build a small island from inline
 * XML and measure heights, paint and meshes; others load the game's own lands and models. For the
 * latter, Feet finds the lowest corners of a model, Placed moves them to where the land's XML puts
 * a copy, and StandsOn compares them with the ground or the sea, whose surface is at height 0.
 * Corners supplies the built geometry for the checks of feet, falling water and undersides. The
 * remaining tests look at the order of profile points and at ground that would hide a vein.
 */
using System.Globalization;
using System.Numerics;
using System.Xml.Linq;

namespace Tamsel.Builder.Tests;

public class LandTests
{
    /// <summary>In metres. Players hardly notice a gap of this height between a large thing and the ground.</summary>
    private const float UsualGap = 0.2f;

    private static readonly string _assets = FindAssets();
    /// <summary>
    /// Returned for whatever file a test recipe asks for. One blade with one step has four corners
    /// and two triangles, which the count in the patch test relies on.
    /// </summary>
    private static readonly XElement _tuft = XElement.Parse("""
        <Model material="Grass" shade="none"><Blade points="0 0 0  0 0.3 0" width="0.1" steps="1" /></Model>
        """);

    /// <summary>A flat round island, with more content.</summary>
    private static XElement Land(string content) => XElement.Parse($"""
        <Land size="60" cells="40" tiles="2" ground="-4"><Hill at="0 0" radius="26" height="7" flat="0.6" uneven="0" />{content}</Land>
        """);

    [Fact]
    public void A_stream_is_under_water_from_bank_to_bank_and_leaves_the_rest_alone()
    {
        // The same island without the stream, to compare with where the stream must change
        // nothing.
        var dry = new LandShape(Land(""));
        var wet = new LandShape(Land("""<Stream points="-12 0  0 0  12 0" width="4" depth="1" bank="2" />"""));
        // Stops 2 m before both ends of the stream, where its form would differ.
        for (float x = -10; x <= 10; x += 2.5f)
        {
            Assert.Equal(-1, wet.Height(new Vector2(x, 0)), 0.01f);
            // With a width of 4, the water's edge is 2 m from the middle: 1.8 is under water and
            // 2.2 is dry. The bank takes 2 m more, so at 4.1 the ground must be as before.
            Assert.True(wet.Height(new Vector2(x, 1.8f)) < 0);
            Assert.True(wet.Height(new Vector2(x, 2.2f)) > 0);
            Assert.Equal(dry.Height(new Vector2(x, 4.1f)), wet.Height(new Vector2(x, 4.1f)), 0.001f);
        }
    }

    [Fact]
    public void Grass_ends_at_paths_and_at_the_beach()
    {
        var land = new LandShape(Land("""<Path points="0 -20  0 0  0 20" width="3" color="#ff0000" />"""));
        // Edge is the distance to where grass ends, negative where none grows. The path is 3 m
        // wide, so its middle gives -1.5, and a point 3 m away gives 3 - 1.5 = 1.5.
        Assert.Equal(-1.5f, Paint(0, 0).Edge, 0.01f);
        Assert.Equal(1.5f, Paint(3, 0).Edge, 0.01f);
        // The path is pure red, so green and blue of the bare ground must be 0.
        Assert.Equal(new Vector2(0, 0), new Vector2(Paint(0, 0).Bare.Y, Paint(0, 0).Bare.Z));
        // Just inside the island's radius of 26, where the beach has no grass.
        Assert.True(Paint(25, 0).Edge < 0);

        GroundPaint Paint(float x, float z)
        {
            var at = new Vector2(x, z);
            return land.Paint(at, land.Height(at), land.Normal(at));
        }
    }

    [Fact]
    public void Blades_of_a_patch_have_one_side_and_stand_on_the_grass_around_their_place()
    {
        // The first place is 2 m from the middle of the path, so its radius of 3 reaches across
        // it. The second has a bare spot at its centre. Both patches would therefore put blades on
        // forbidden ground if places weren't checked one by one.
        var recipe = Land("""
            <Path points="6 -20  6 20" width="2" />
            <Patch file="tuft" places="4 8  -10 -6" radius="3" count="60" />
            <Bare at="-10 -6" radius="1" />
            """);
        var blades = LandRecipe.Build(recipe, _ => _tuft).Where(piece => piece.Material == "Grass").Select(piece => piece.Mesh).ToList();
        Assert.NotEmpty(blades);
        foreach (var blade in blades)
        {
            // Four corners use six indices, which is two triangles. Blades with a back side would
            // need twelve.
            Assert.Equal(blade.Positions.Length / 4 * 6, blade.Indices.Length);
            foreach (var corner in blade.Positions)
            {
                var at = new Vector2(corner.X, corner.Z);
                // The roots are within 3 m, and the rest is room for the width of a blade. The
                // bare spot is tested with 0.9 instead of 1 for the same reason.
                Assert.True(Vector2.Distance(at, new(4, 8)) < 3.2f || Vector2.Distance(at, new(-10, -6)) < 3.2f);
                Assert.False(MathF.Abs(at.X - 6) < 1 || Vector2.Distance(at, new(-10, -6)) < 0.9f);
            }
        }
    }

    [Fact]
    public void Even_ground_has_larger_squares_and_no_gaps()
    {
        var recipe = Land("""<Path points="-20 4  20 -6" width="2" />""");
        // Counted before the attribute is set. Ground builds from the recipe as it is at the time
        // of the call, so the order of these lines matters.
        int small = Ground().Sum(static mesh => mesh.Indices.Length);
        recipe.SetAttributeValue("even", 0.04f);
        var ground = Ground();
        // Merging must save at least 5 % of the indices, but a result below 20 % would mean that
        // the shape of the hill is lost.
        Assert.InRange(ground.Sum(static mesh => mesh.Indices.Length), small * 0.2, small * 0.95);

        // Each edge belongs to two triangles, which use it in opposite directions. Only the rim of the land is open.
        var edges = new HashSet<(Vector3, Vector3)>();
        foreach (var mesh in ground)
        {
            // The third corner leads back to the first: index 5 is followed by 3. Add returns
            // false if two triangles use an edge in the same direction, as when one is turned over
            // or doubled.
            for (int i = 0; i < mesh.Indices.Length; i++)
                Assert.True(edges.Add((mesh.Positions[mesh.Indices[i]], mesh.Positions[mesh.Indices[i % 3 == 2 ? i - 2 : i + 1]])));
        }
        // An edge without its opposite is open. Where a large square meets small ones without
        // sharing their corners, such edges would appear in the middle of the land, above -1.
        // Positions are compared exactly, even between meshes.
        Assert.All(edges.Where(edge => !edges.Contains((edge.Item2, edge.Item1))), static edge => Assert.True(edge.Item1.Y < -1));

        // Builds the land anew at each call and keeps only the ground.
        List<MeshData> Ground() =>
            [.. LandRecipe.Build(recipe, _ => _tuft).Where(static piece => piece.Material == "Ground").Select(static piece => piece.Mesh)];
    }

    [Fact]
    public void A_vein_lies_on_the_ground_and_is_lightest_in_the_middle()
    {
        var recipe = Land("""<Vein points="-8 -14  2 0  14 10" width="1" color="#000000 #ffffff" />""");
        var land = new LandShape(recipe);
        var vein = Assert.Single(LandRecipe.Build(recipe, _ => _tuft), piece => piece.Material == "Vein").Mesh;
        // At least 1 cm above the ground, so that the vein isn't hidden in it, and at most 15 cm,
        // so that it doesn't seem to float.
        Assert.All(vein.Positions, corner => Assert.InRange(corner.Y - land.Height(new Vector2(corner.X, corner.Z)), 0.01f, 0.15f));
        // The first corner lies on the edge and has the first colour of the recipe. The third is
        // in the middle and has the second one. The last two digits are the opacity.
        Assert.Equal(0x000000FFu, vein.Colors[0]);
        Assert.Equal(0xFFFFFFFFu, vein.Colors[2]);
    }

    /// <summary>On these lands, the sea is 2.2 m below the garden. Boats and rocks may lie in it.</summary>
    [Theory, InlineData("meadow"), InlineData("cove")]
    public void Plants_and_greenhouses_of_homes_stand_on_the_ground(string name)
    {
        string folder = Path.Combine(_assets, "sanctuary", "lands", name);
        var land = new LandShape(XElement.Load(Path.Combine(folder, "land.model")));
        // A lookup gives an empty sequence for a missing name, so a land without plants has
        // nothing to check here.
        var objects = XElement.Load(Path.Combine(folder, "Model.xml")).Descendants("Object").ToLookup(static it => (string?)it.Attribute("name"));
        foreach (var thing in objects["Plants"].Elements("Use"))
        {
            // Positions count from the garden and land heights from the sea, so 2.2 is added. A
            // plant at -1.7 on ground of height 0.4 is 0.1 above it, which is allowed. Over water,
            // the surface counts as the ground.
            var at = thing.Vector("position");
            // The model of a palm reaches deeper into the ground than others.
            float above = at.Y + 2.2f - MathF.Max(land.Height(new Vector2(at.X, at.Z)), 0);
            Assert.True(above > -0.6f && above < (thing.Attribute("template")!.Value == "world/island/palm" ? 0.4f : 0.15f), $"{thing}");
            // Boats on deep water rock.
            Assert.False(thing.Attribute("template")!.Value == "world/island/boat" && land.Height(new Vector2(at.X, at.Z)) < -0.7f, $"{thing}");
        }

        var greenhouse = objects["GH_Placement"].Single();
        // The four corners of the greenhouse's floor, 12.2 by 6.6 m. The ground must be within 10
        // cm of each, above or below, so it has to be level under the whole house.
        foreach (var corner in (Vector3[])[new(-6.1f, 0, -3.3f), new(-6.1f, 0, 3.3f), new(6.1f, 0, -3.3f), new(6.1f, 0, 3.3f)])
        {
            var at = greenhouse.Vector("position") + Vector3.Transform(corner, Rotations.FromAngles(greenhouse.Vector("rotation")));
            Assert.Equal(at.Y + 2.2f, land.Height(new Vector2(at.X, at.Z)), 0.1f);
        }
    }

    /// <summary>
    /// The template is what the land's XML places, and the model is the file whose feet are
    /// measured, which may be just one part of the template. A larger reach suits models whose
    /// lower ends differ in height. A smaller gap suits small things, under which a gap is seen
    /// sooner.
    /// </summary>
    [Theory]
    [InlineData("island", "world/island/fence", "world/island/fence")]
    [InlineData("island", "./hut", "world/island/hut")]
    [InlineData("port", "world/island/garden", "world/island/garden")]
    [InlineData("fernhollow", "./Edge", "world/fernhollow/edgenear")]
    [InlineData("embercoast", "./basalt", "world/embercoast/basalt")]
    [InlineData("embercoast", "./basaltgroup", "world/embercoast/basaltgroup")]
    [InlineData("embercoast", "./crystal", "world/embercoast/crystal", 0.25f)]
    [InlineData("island", "quests/sights/Scales", "quests/sights/scalefoot", 0.01f, 0.05f)]
    [InlineData("island", "world/island/bench", "world/island/bench", 0.01f, 0.05f)]
    [InlineData("island", "quests/lighthouse/sides/Bell", "quests/lighthouse/sides/bellpost", 0.01f, 0.05f)]
    [InlineData("port", "world/gates/StoneGate", "world/island/stones", 0.2f, 0.05f)]
    [InlineData("port", "items/uncrafting/machine/Machine", "items/uncrafting/machine/frame", 0.01f, 0.05f)]
    [InlineData("port", "./row/dice", "world/port/row/awning", 0.01f, 0.05f)]
    [InlineData("port", "./row/balls", "world/port/row/awning", 0.01f, 0.05f)]
    public void Nothing_hovers_over_a_slope(string name, string template, string model, float reach = 0.01f, float gap = UsualGap)
    {
        // The feet are measured once, in the model's own space, and then placed for each copy.
        var land = World(name);
        var feet = Feet(model, reach);
        foreach (var thing in Copies(name, template))
            StandsOn(land, Placed(land, thing, feet), thing, gap);
    }

    /// <summary>The places of a template in a land. There is at least one.</summary>
    private static List<XElement> Copies(string land, string template)
    {
        var found = XElement.Load(Path.Combine(_assets, "world", land, land + ".xml")).Descendants("Use")
            .Where(thing => thing.Attribute("template")?.Value == template).ToList();
        // Without this, a renamed template would leave nothing to check and the test would pass.
        Assert.NotEmpty(found);
        return found;
    }

    [Fact]
    public void Roots_of_oaks_end_in_the_ground()
    {
        var land = World("fernhollow");
        // The tips of the roots end at different heights, so corners up to 35 cm above the lowest
        // one count, too.
        var ends = Feet("world/fernhollow/oaknear", 0.35f);
        foreach (var thing in Copies("fernhollow", "./Oak"))
            StandsOn(land, Placed(land, thing, ends), thing);
    }

    /// <summary>Oaks lean to one side. Squirrels that climb the opposite side would hang in the air beside the trunk.</summary>
    [Fact]
    public void Squirrels_climb_the_side_to_which_their_oak_leans()
    {
        string folder = Path.Combine(_assets, "world", "fernhollow");
        // The third point of the first tube, without its height, is the direction in which the
        // trunk leans. The trunk must therefore stay the first tube in the model.
        var lean = XElement.Load(Path.Combine(folder, "oaknear.model")).Elements("Tube").First().Points("points")[2] with { Y = 0 };
        foreach (var tree in XElement.Load(Path.Combine(folder, "fernhollow.xml")).Descendants("TerrainTree"))
        {
            // Kind 0 has only a bird. On kind 2, the squirrel sits beside the bird, as OakLife.xml says.
            string kind = tree.Attribute("kind")!.Value;
            // On kind 2, the squirrel is 55 degrees further around the trunk than the parent's
            // rotation says.
            var turn = Rotations.FromAngles(tree.Parent!.Vector("rotation") + new Vector3(0, kind == "2" ? 55 : 0, 0));
            // A positive product means less than 90 degrees between the squirrel's side and the
            // lean.
            Assert.True(kind == "0" || Vector3.Dot(lean, Vector3.Transform(Vector3.UnitZ, turn)) > 0, $"{tree.Parent!.Parent}");
        }
    }

    [Fact]
    public void The_raised_bed_of_the_farm_leaves_the_path_free()
    {
        var land = World("fernhollow");
        var bed = XElement.Load(Path.Combine(_assets, "world", "fernhollow", "fernhollow.xml")).Descendants("Use")
            .Single(static thing => thing.Attribute("template")?.Value == "world/island/garden");
        // Tests the lowest corners of the bed where the land puts it, not only its centre, since
        // the bed could reach into the path from beside it.
        Assert.All(Placed(land, bed, Feet("world/island/garden")), foot => Assert.False(land.IsKeptClear(new Vector2(foot.X, foot.Z)), $"{foot}"));
    }

    [Fact]
    public void Golden_water_ends_on_the_shore()
    {
        var land = World("embercoast");
        // Where the terraces stand in the land. Treasure.xml and falls.model count from there. The
        // test of the front pools uses the same numbers, so both must change together.
        var terraces = new Vector3(-16, 0, 29);
        foreach (var thing in XElement.Load(Path.Combine(_assets, "minigames", "puzzles", "terrace", "Treasure.xml")).Descendants("Use"))
        {
            if (thing.Attribute("template")?.Value is "./chest" or "./frog")
            {
                // The range drops the leading dot and slash: ./chest becomes
                // minigames/puzzles/terrace/chest. Only the parent's position is added, no
                // rotation.
                StandsOn(land, Feet("minigames/puzzles/terrace/" + thing.Attribute("template")!.Value[2..])
                    .Select(foot => terraces + thing.Parent!.Vector("position") + foot), thing.Parent!);
            }
        }
    }

    [Fact]
    public void Water_of_the_front_pools_reaches_the_shore()
    {
        var land = World("embercoast");
        // Takes the first three blades in the order of the model, so that order decides which
        // falls are tested.
        foreach (var fall in XElement.Load(Path.Combine(_assets, "world", "embercoast", "falls.model")).Descendants("Blade").Take(3))
        {
            // The last point of a blade is where the water lands. It is turned first and then
            // moved to the place of its parent, as the opposite order would swing it around the
            // origin.
            var foot = Vector3.Transform(fall.Points("points")[^1], Rotations.FromAngles(fall.Parent!.Vector("turn")));
            StandsOn(land, [new Vector3(-16, 0, 29) + fall.Parent!.Vector("at") + foot], fall);
        }
    }

    [Theory, InlineData("world/embercoast/falls"), InlineData("world/fernhollow/fall"), InlineData("minigames/puzzles/terrace/goldfall")]
    public void Falling_water_is_not_twisted(string model)
    {
        // The left and the right edge of the water take turns.
        var edges = Corners(model).Select(static corner => corner.Position).Chunk(2).ToList();
        // Both edges of the water must be equally high, within 5 cm.
        Assert.All(edges, static edge => Assert.InRange(edge[1].Y - edge[0].Y, -0.05f, 0.05f));
        // The line from left to right must keep its direction from one pair to the next. If the
        // edges changed sides, the product would be negative. Pairs at the border of two strips
        // are compared as well, so neighbouring strips need the same direction.
        Assert.All(edges.Zip(edges.Skip(1)), static two =>
            Assert.True(Vector3.Dot(two.First[1] - two.First[0], two.Second[1] - two.Second[0]) > 0));
    }

    private static LandShape World(string name) => new(XElement.Load(Path.Combine(_assets, "world", name, "land.model")));

    /// <param name="model">Its path below the assets.</param>
    private static IEnumerable<Corner> Corners(string model)
    {
        // A model that refers to another file ends the test with an exception that names that
        // file.
        var parts = ModelRecipe.Build(XElement.Load(Path.Combine(_assets, model + ".model")), static name => throw new FormatException(name));
        return parts.Solids.Concat(parts.Rigid).SelectMany(static part => part.Solid.Corners);
    }

    /// <summary>The lowest corners of a model.</summary>
    /// <param name="model">Its path below the assets.</param>
    /// <param name="reach">In metres. Corners that are less than this above the lowest one are returned, too.</param>
    private static List<Vector3> Feet(string model, float reach = 0.01f)
    {
        var corners = Corners(model).Select(static corner => corner.Position).ToList();
        // Measured from the lowest corner and not from 0, because models may reach below their
        // origin. With the lowest at -0.1 and a reach of 0.25, corners below 0.15 are feet.
        float lowest = corners.Min(static corner => corner.Y);
        return corners.FindAll(corner => corner.Y < lowest + reach);
    }

    /// <summary>Where the feet of a thing are in its land. Empty if its height doesn't follow the ground.</summary>
    private static IEnumerable<Vector3> Placed(LandShape land, XElement thing, List<Vector3> feet)
    {
        // Matches three values of which the second begins with a tilde, which means a height above
        // the ground. From "4 ~0.5 -7", x is 4, above is 0.5 and z is -7. A tilde alone means
        // directly on the ground.
        if (thing.Attribute("position")?.Value.Split(' ') is not [var x, ['~', .. var above], var z])
            return [];
        var at = new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(z, CultureInfo.InvariantCulture));
        // The ground is measured once, under the thing's origin. On a slope, the feet on the lower
        // side therefore end up above the ground, and StandsOn finds out by how much.
        float height = land.Height(at) + (above.Length > 0 ? float.Parse(above, CultureInfo.InvariantCulture) : 0);
        var turn = Rotations.FromAngles(thing.Vector("rotation"));
        // Scaled, then turned, then moved: the first two must happen around the model's own
        // origin.
        return feet.Select(foot => new Vector3(at.X, height, at.Y) + Vector3.Transform(foot * thing.Number("scale", 1), turn));
    }

    /// <summary>Checks that all feet are in the ground or in the sea.</summary>
    private static void StandsOn(LandShape land, IEnumerable<Vector3> feet, XElement thing, float gap = UsualGap) =>
        Assert.All(feet, foot => Assert.True(foot.Y - MathF.Max(land.Height(new Vector2(foot.X, foot.Z)), 0) < gap, $"{thing}"));

    /// <summary>
    /// Climbs from the folder of the test program until a folder has assets in it. FurnitureTests
    /// uses it, too. Above the root, GetDirectoryName returns null and Path.Combine throws, so the
    /// search ends even without a result.
    /// </summary>
    internal static string FindAssets()
    {
        string root = AppContext.BaseDirectory;
        while (!Directory.Exists(Path.Combine(root, "assets")))
            root = Path.GetDirectoryName(root)!;
        return Path.Combine(root, "assets");
    }

    /// <summary>Back faces aren't drawn. Without an underside, the sky shows through a roof, and the grass through an open lid.</summary>
    [Theory]
    [InlineData("world/island/lighthouse", 8.9f)]
    [InlineData("world/port/tower", 5.78f)]
    [InlineData("interaction/chests/tin-lid", -0.03f)]
    [InlineData("quests/lighthouse/sides/bellpost", 1.24f)]
    [InlineData("sanctuary/furniture/island/lantern/whole", 0.52f)]
    [InlineData("sanctuary/furniture/garden/garden-table/Model", 0.6f)]
    [InlineData("sanctuary/furniture/garden/bath/Model", 0.16f)]
    [InlineData("quests/lanterns/paper", -0.05f)]
    [InlineData("world/port/winter/lighttree", 2.05f)]
    [InlineData("world/embercoast/balloon/envelope", 5.9f)]
    public void Roofs_and_lids_have_an_underside(string model, float height) =>
        Assert.Contains(Corners(model), corner => MathF.Abs(corner.Position.Y - height) < 0.001f && corner.Normal.Y < -0.9f);

    /// <summary>A profile must begin with its lowest point. In the opposite order, players would see only the inside of the form.</summary>
    [Fact]
    public void Turned_forms_show_their_outside()
    {
        // Models that are meant to be seen from the inside. The list is compared in both
        // directions: a new one must be added and one that no longer applies removed. It must be
        // in ordinal order.
        string[] hollows =
        [
            "items/clothing/lampshade/Model", "minigames/code_breaker/cauldron", "minigames/parlor/room", "sanctuary/furniture/garden/parasol/Model",
        ];
        // One such form is enough to report a model. The small limit keeps rounding in flat
        // profiles from counting.
        var insideOut = Directory.EnumerateFiles(_assets, "*.model", SearchOption.AllDirectories)
            .Where(static file => XElement.Load(file).Descendants("Turned").Any(static form => Volume(form.FlatPoints("profile")) < -1e-5f))
            .Select(static file => Path.GetRelativePath(_assets, file).Replace('\\', '/')[..^".model".Length]);
        Assert.Equal(hollows, insideOut.Order(StringComparer.Ordinal));

        // Only the sign matters. It adds up twice the area between the profile and the axis,
        // positive on the way up: from 1 0 to 1 2 gives 2 * 2 = 4, and the opposite order gives
        // -4.
        static float Volume(Vector2[] profile) => profile.Zip(profile.Skip(1), static (from, to) => (from.X + to.X) * (to.Y - from.Y)).Sum();
    }

    [Fact]
    public void The_ground_does_not_cover_a_vein_at_the_foot_of_a_hill()
    {
        // The second hill ends 10 m from the centre, and the vein runs from its slope across its
        // foot. There the ground bends upwards, so a vein that follows it too coarsely would dip
        // below.
        var made = LandRecipe.Build(Land("""
            <Hill at="0 0" radius="10" height="12" uneven="0" /><Vein points="2 1  8 3  14 4" width="1" />
            """), _ => _tuft);
        // The ground as triangles of positions, so that Covers needs no mesh.
        var ground = made.Where(static piece => piece.Material == "Ground").Select(static piece => piece.Mesh)
            .SelectMany(static mesh => mesh.Indices.Chunk(3).Select(corners => Array.ConvertAll(corners, i => mesh.Positions[i]))).ToList();
        Assert.All(made.Single(static piece => piece.Material == "Vein").Mesh.Positions,
            point => Assert.DoesNotContain(ground, triangle => Covers(triangle[0], triangle[1], triangle[2], point)));

        // Whether the point is under the triangle, seen from above.
        static bool Covers(Vector3 a, Vector3 b, Vector3 c, Vector3 point)
        {
            // Shares of the way to b and to c. For a 0 0 0, b 2 1 0, c 0 0 2 and the point 1 0.4
            // 0.5, area is 4, toB 0.5 and toC 0.25. The triangle is 0.5 high there, above 0.4, so
            // it covers the point. An upright triangle has area 0; the results are then infinite
            // or NaN, and the conditions are false.
            float area = Cross(b - a, c - a), toB = Cross(point - a, c - a) / area, toC = Cross(b - a, point - a) / area;
            return toB >= 0 && toC >= 0 && toB + toC <= 1 && a.Y + toB * (b.Y - a.Y) + toC * (c.Y - a.Y) > point.Y;
        }

        // The cross product on the ground, without heights. Its sign depends on the winding, which
        // cancels out when dividing by area.
        static float Cross(Vector3 a, Vector3 b) => a.X * b.Z - a.Z * b.X;
    }
}
