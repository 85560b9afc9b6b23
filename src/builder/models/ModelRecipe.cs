using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes a model from its recipe. Hard forms (Box, Ball, Turned, Tube, Extruded, Blade) stand for themselves; the forms of a
/// Skin melt into one soft body that follows the joints. Group, Repeat and Mirror place what they hold.
/// A model with a Skeleton is a part that hangs on that skeleton's joints; Near, in a Skin, melts it with a neighbour part,
/// or with loose="true" only lets one that may be exchanged throw its shade.
/// Forms, in a Skin, takes the forms of another model's skin over, with marks="true" its marks too.
/// Marks, in a Skin, hold forms that only paint it: with a channel, or a colour that shades. A part's skin may have a picture
/// (so many pixels wide) for its paint, and a plainer mesh with so many triangles for when it is far.
/// Attributes of all of them: at, turn, scale; color (two colours run from bottom to top) or channel (1 to 4, tinted by the
/// creature; 0 stays white); vary, material, joint.
/// </summary>
internal sealed class ModelRecipe
{
    private readonly ModelParts _parts = new();
    private readonly Func<string, XElement> _open;
    private Random _random = new(7);

    private readonly record struct Place(Matrix4x4 Matrix, string Material, string Joint, bool Mirrored);

    /// <param name="open">Reads the recipe that a Model element names.</param>
    private ModelRecipe(Func<string, XElement> open) => _open = open;

    internal static ModelParts Build(XElement model, Func<string, XElement> open)
    {
        var recipe = new ModelRecipe(open) { _random = new Random(model.Whole("seed", 7)) };
        recipe.Joints(model, -1, false);
        recipe.Content(model, new Place(Matrix4x4.Identity, model.Text("material") ?? "World", "", false));
        foreach (var (material, solid) in recipe._parts.Rigid)
            recipe._parts.Skins.Add(new ModelSkin(material, recipe._parts.ToSkin(solid)));
        if (model.Text("shade") != "none")
        {
            foreach (var (_, solid) in recipe._parts.Solids)
                Subdivision.Cut(solid, model.Number("cut", 1.3f));
            foreach (var (_, solid) in recipe._parts.Solids)
                Shade.Corners(solid, recipe._parts.Solids.Select(part => part.Solid));
        }
        foreach (var (material, solid) in recipe._parts.Solids)
        {
            if (material == "Grass")
                Loosen(solid);
        }
        return recipe._parts;
    }

    /// <summary>The higher a corner of grass, the farther the wind bends it: its shader reads that from alpha.</summary>
    private static void Loosen(Solid solid)
    {
        for (int i = 0; i < solid.Corners.Count; i++)
        {
            var corner = solid.Corners[i];
            solid.Corners[i] = corner with { Paint = corner.Paint with { W = 1 - Maths.Clamp01(corner.Position.Y / 0.4f) } };
        }
    }

    // --- Joints -------------------------------------------------------------------------------------------------

    internal static IReadOnlyList<ModelJoint> JointsOf(XElement model)
    {
        var recipe = new ModelRecipe(static name => throw new FormatException($"the joints of \"{name}\" are in a file of their own: name that one"));
        recipe.Joints(model, -1, false);
        return recipe._parts.Joints;
    }

    private void Joints(XElement from, int parent, bool mirrored)
    {
        foreach (var element in from.Elements())
        {
            if (element.Name.LocalName == "Mirror" && element.Elements("Joint").Any())
            {
                Joints(element, parent, false);
                Joints(element, parent, true);
            }
            else if (element.Name.LocalName == "Skeleton")
            {
                Joints(OpenNamed(element), parent, mirrored);
                _parts.IsPart = true;
            }
            else if (element.Name.LocalName == "Joint")
            {
                string name = Side(element.Text("name") ?? throw new FormatException("a joint needs a name"), mirrored);
                var at = element.Vector("at");
                _parts.Joints.Add(new ModelJoint(name, parent, mirrored ? at with { X = -at.X } : at));
                Joints(element, _parts.Joints.Count - 1, mirrored);
            }
        }
    }

    /// <summary>What is left here is right in the mirror.</summary>
    private static string Side(string name, bool mirrored) =>
        !mirrored ? name
        : name.EndsWith("_l", StringComparison.Ordinal) ? name[..^2] + "_r"
        : name.StartsWith("L_", StringComparison.Ordinal) ? "R_" + name[2..]
        : name.StartsWith("FL_", StringComparison.Ordinal) || name.StartsWith("BL_", StringComparison.Ordinal) ? name[..1] + "R" + name[2..]
        : name;

    private XElement OpenNamed(XElement element) => _open(element.Text("file") ?? throw new FormatException($"{element.Name.LocalName} needs a file"));

    // --- Forms --------------------------------------------------------------------------------------------------

    private void Content(XElement from, Place place)
    {
        foreach (var element in from.Elements())
            Element(element, place);
    }

    private void Element(XElement element, Place outer)
    {
        var place = Within(element, outer);
        switch (element.Name.LocalName)
        {
            case "Joint" or "Skeleton":
                break;
            case "Group":
                Content(element, place);
                break;
            case "Mirror":
                if (element.Elements("Joint").Any())
                    break;
                Content(element, place);
                Content(element, place with { Matrix = Matrix4x4.CreateScale(-1, 1, 1) * place.Matrix, Mirrored = !place.Mirrored });
                break;
            case "Repeat":
                var step = Matrix(element, "stepAt", "stepTurn", "stepScale");
                var moved = place.Matrix;
                for (int i = element.Whole("count", 2); i > 0; i--)
                {
                    Content(element, place with { Matrix = moved });
                    moved = step * moved;
                }
                break;
            case "Model":
                Content(OpenNamed(element), place);
                break;
            case "Skin":
                Skin(element, place);
                break;
            default:
                Add(Form(element), element, place);
                break;
        }
    }

    private static Place Within(XElement element, Place outer) => outer with
    {
        Matrix = Matrix(element, "at", "turn", "scale") * outer.Matrix,
        Material = element.Text("material") ?? outer.Material,
        Joint = element.Text("joint") ?? outer.Joint,
    };

    private static Matrix4x4 Matrix(XElement element, string at, string turn, string scale) =>
        Matrix4x4.CreateScale(element.Vector(scale, Vector3.One))
        * Matrix4x4.CreateFromQuaternion(Rotations.FromAngles(element.Vector(turn)))
        * Matrix4x4.CreateTranslation(element.Vector(at));

    private static Solid Form(XElement element) => element.Name.LocalName switch
    {
        "Box" => Forms.Box(element.Vector("size", Vector3.One), element.Number("bevel", 0.04f)),
        "Ball" => Forms.Ball(element.Vector("size", Vector3.One), element.Whole("detail", 7)),
        "Turned" => Forms.Turned(element.FlatPoints("profile"), element.Whole("sides", 12)),
        "Tube" => Forms.Tube(element.Points("points"), element.Numbers("radius") is { Length: > 0 } radii ? radii : [0.1f], element.Whole("sides", 7), element.Whole("steps", 3)),
        "Extruded" => Forms.Extruded(element.FlatPoints("outline"), element.Number("depth", 0.1f), element.Number("bevel", 0.02f)),
        "Blade" => Forms.Blade(element.Points("points"), element.Numbers("width") is { Length: > 0 } widths ? widths : [0.1f, 0], element.Whole("steps", 2)),
        var name => throw new FormatException($"{name} is no form: there are Box, Ball, Turned, Tube, Extruded, Blade, Skin, Group, Repeat, Mirror, Model and Joint"),
    };

    private void Add(Solid form, XElement element, Place place)
    {
        if (element.Number("rough", 0) is > 0 and var rough)
            Roughen(form, rough, element.Number("grain", 1.6f));
        if (element.Flag("facet") || element.Text("rough") is not null && element.Text("facet") is null)
            form.Facet();
        Paint(form, element);
        if (place.Joint.Length == 0)
        {
            _parts.SolidOf(place.Material).Append(form, place.Matrix);
            return;
        }
        int joint = _parts.Joints.FindIndex(j => j.Name == Side(place.Joint, place.Mirrored));
        if (joint < 0)
            throw new FormatException($"there is no joint \"{place.Joint}\"");
        _parts.RigidOf(place.Material).Append(form, place.Matrix, joint);
    }

    /// <summary>Pushes corners in and out by soft noise; corners at one place stay together.</summary>
    private void Roughen(Solid form, float amount, float grain)
    {
        var shift = new Vector3(_random.Next(1000), _random.Next(1000), _random.Next(1000));
        for (int i = 0; i < form.Corners.Count; i++)
        {
            var corner = form.Corners[i];
            var away = corner.Position.Normalized();
            float wave = Noise.Value(corner.Position * grain + shift) * 2 - 1;
            form.Corners[i] = corner with { Position = corner.Position + away * wave * amount };
        }
    }

    private void Paint(Solid form, XElement element)
    {
        if (PaintOf(element) is not { } paints)
            return;
        float low = form.Corners.Count == 0 ? 0 : form.Corners.Min(corner => corner.Position.Y), high = form.Corners.Count == 0 ? 1 : form.Corners.Max(corner => corner.Position.Y);
        float vary = element.Number("vary", 0.04f);
        float lighter = 1 + ((float)_random.NextDouble() * 2 - 1) * vary;
        for (int i = 0; i < form.Corners.Count; i++)
        {
            var corner = form.Corners[i];
            var paint = Vector4.Lerp(paints.Low, paints.High, Maths.InverseLerp(low, high, corner.Position.Y));
            form.Corners[i] = corner with { Paint = new Vector4(paint.X * lighter, paint.Y * lighter, paint.Z * lighter, paint.W) };
        }
    }

    private static (Vector4 Low, Vector4 High)? PaintOf(XElement element)
    {
        if (element.Text("channel") is not null)
        {
            var mask = Vector4.Zero;
            int channel = element.Whole("channel", 1);
            if (channel is < 0 or > 4)
                throw new FormatException("a channel is 1, 2, 3 or 4, or 0 for what stays white");
            if (channel > 0)
                mask[channel - 1] = 1;
            return (mask, mask);
        }
        string[] names = (element.Text("color") ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (names.Length == 0)
            return null;
        return (Read(names[0]), Read(names[^1]));

        static Vector4 Read(string name) => Color.TryParse(name, out var color) ? color : throw new FormatException($"\"{name}\" is no colour: write #RRGGBB or a name such as coral");
    }

    // --- Soft bodies --------------------------------------------------------------------------------------------

    private void Skin(XElement skin, Place place)
    {
        var (forms, marks) = (new List<SoftForm>(), new List<SoftForm>());
        float blend = skin.Number("blend", 0.06f);
        Collect(skin, place, forms, blend);
        // What can be exchanged gives the skin no shape, only shade.
        var loose = new List<SoftForm>();
        foreach (var near in skin.Elements("Near"))
        {
            bool isLoose = near.Flag("loose");
            CollectNear(OpenNamed(near), isLoose ? loose : forms, isLoose || near.Text("marks") == "false" ? [] : marks);
        }
        CollectMarks(skin, place, marks);
        List<SoftForm> all = [.. forms, .. loose];
        if (all.Exists(form => form.IsNear))
        {
            SortLikeNeighbours(forms);
            SortLikeNeighbours(all);
        }
        if (forms.Count == 0)
            throw new FormatException("a skin needs at least one form");
        var joints = _parts.Joints;
        foreach (var form in forms)
        {
            if (form.Joint.Length > 0 && joints.TrueForAll(joint => joint.Name != form.Joint))
                throw new FormatException($"there is no joint \"{form.Joint}\"");
        }
        var paint = new SoftPaint(all, marks, skin.Number("edge", 0.015f), skin.Number("shadow", 0.25f));
        int triangles = skin.Whole("triangles", 1200);
        int[] wanted = _parts.IsPart && skin.Whole("far", 0) is > 0 and var far ? [triangles, far] : [triangles];
        var meshes = SkinBuilder.Build(forms, paint, joints, skin.Number("detail", 0.04f), wanted, skin.Number("bend", 0.12f));
        foreach (var mesh in meshes)
        {
            if (skin.Text("face") is not null)
                DecalPicture.OnFace(mesh, skin.Vector("face"), skin.Vector("faceSize", Vector3.One));
            else if (_parts.IsPart)
                DecalPicture.OnSides(mesh);
        }
        _parts.Skins.Add(new ModelSkin(place.Material, meshes[0]) { Far = meshes.ElementAtOrDefault(1), Paint = paint, Picture = skin.Whole("picture", 0) });
    }

    /// <summary>The skin melts with these too, but they are another model's.</summary>
    private void CollectNear(XElement model, List<SoftForm> forms, List<SoftForm> marks)
    {
        int own = forms.Count;
        var place = new Place(Matrix4x4.Identity, "", "", false);
        foreach (var skin in model.Elements("Skin"))
        {
            Collect(skin, place, forms, skin.Number("blend", 0.06f));
            CollectMarks(skin, place, marks);
        }
        for (int i = own; i < forms.Count; i++)
            forms[i].IsNear = true;
    }

    /// <summary>How forms melt depends on their order: parts that meet must have the same one, or their skins would differ.</summary>
    private static void SortLikeNeighbours(List<SoftForm> forms)
    {
        var away = new Vector3(0.83f, 1.91f, 2.37f);
        var sorted = forms.OrderBy(form => form.Cuts).ThenByDescending(form => form.Blend).ThenBy(form => form.Distance(away)).ToList();
        forms.Clear();
        forms.AddRange(sorted);
    }

    private void CollectMarks(XElement skin, Place place, List<SoftForm> marks)
    {
        foreach (var element in skin.Elements("Forms"))
        {
            if (!element.Flag("marks"))
                continue;
            foreach (var other in OpenNamed(element).Elements("Skin"))
                CollectMarks(other, Within(element, place), marks);
        }
        foreach (var element in skin.Elements("Marks"))
            Collect(element, Within(element, place), marks, 0);
    }

    private void Collect(XElement from, Place outer, List<SoftForm> forms, float blend)
    {
        foreach (var element in from.Elements())
        {
            var place = Within(element, outer);
            switch (element.Name.LocalName)
            {
                case "Near" or "Marks":
                    continue;
                case "Forms":
                    foreach (var skin in OpenNamed(element).Elements("Skin"))
                        Collect(skin, place, forms, skin.Number("blend", blend));
                    continue;
                case "Group":
                    Collect(element, place, forms, element.Number("blend", blend));
                    continue;
                case "Mirror":
                    Collect(element, place, forms, element.Number("blend", blend));
                    Collect(element, place with { Matrix = Matrix4x4.CreateScale(-1, 1, 1) * place.Matrix, Mirrored = !place.Mirrored }, forms, element.Number("blend", blend));
                    continue;
            }
            SoftForm form = element.Name.LocalName switch
            {
                "Ball" => new SoftBall(element.Vector("size", Vector3.One) / 2),
                "Box" => new SoftBox(element.Vector("size", Vector3.One) / 2, element.Number("round", 0.05f)),
                "Limb" => Limb(element),
                var name => throw new FormatException($"a skin melts Ball, Box and Limb, not {name}"),
            };
            Matrix4x4.Invert(place.Matrix, out form.Inverse);
            form.Scale = MathF.Cbrt(MathF.Abs(place.Matrix.GetDeterminant()));
            form.Joint = Side(place.Joint, place.Mirrored);
            form.Paint = PaintOf(element)?.Low ?? Vector4.One;
            form.Blend = element.Number("blend", blend);
            form.Cuts = element.Flag("cut");
            form.Shades = element.Text("channel") is null;
            form.Edge = element.Number("edge", 0.008f);
            form.Strength = element.Number("strength", 1);
            forms.Add(form);
        }
    }

    private static SoftLimb Limb(XElement element)
    {
        var radii = element.Numbers("radius") is { Length: > 0 } given ? given : [0.1f];
        return new SoftLimb(element.Vector("from"), element.Vector("to"), radii[0], radii[^1]);
    }
}
