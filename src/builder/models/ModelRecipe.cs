using System.Numerics;
using System.Xml.Linq;
using Tamsel.Engine;

namespace Tamsel.Builder;

/// <summary>
/// Makes a model from its recipe. Box, Ball, Turned, Tube, Extruded and Blade are hard forms. The forms inside a Skin blend into
/// one soft body that follows the joints. Group, Repeat and Mirror place the elements inside them.
/// A model with a Skeleton is a body part. It uses the joints of that skeleton, which lies in another file.
/// Place is a place on a body part where clothing is attached, for clothing that sits elsewhere on each tail or ear. Its name ends
/// with "_ACC", and "on" names its joint.
/// A Skin can also contain:
/// Near, the neighbour part into which the skin blends. With loose="true" the neighbour can be exchanged, and only its shadow counts.
/// Forms, another model whose forms are copied, with marks="true" its marks too.
/// Marks, forms that only colour the skin, either with a channel or with a colour that tints it.
/// The skin of a body part can have picture="256", the width of a texture for its colours, and far="300", the number of triangles
/// of a simpler mesh for the distance. If it has a picture, shine="0.6" lets it shine by itself.
/// With far="0.2" the model has a plain form too, without bevels, without the smallest forms and with less round ones. It is shown where the
/// model is lower than this fraction of the picture. Models with a few hundred triangles that stand about in a land should have one.
/// With far="0.2 0.08" a distant form follows below the second fraction, which is simpler again.
/// Forms with the material "Shadow" are invisible. They only darken the corners of the others, like a neighbour that is another model.
/// With covered="true" the texture coordinates of hard forms are metres, for walls and floors whose material players choose.
/// Forms with the material "Furniture" have a color and, if players can dye them, a channel: the area of the thing's definition.
/// All forms have the attributes at, turn, scale, vary, material, joint, and either color (with two colours, from bottom to top) or
/// channel (1 to 4 for the creature's own colours, 0 for white). Forms without a colour take that of the Group or Model around them.
/// </summary>
internal sealed class ModelRecipe
{
    /// <summary>The height of a usual picture in pixels. Plain forms leave out what is smaller than <see cref="Smallest"/> of them.</summary>
    internal const float PictureHeight = 720;
    private const float Smallest = 2.5f;

    private readonly ModelParts _parts = new();
    private readonly Func<string, XElement> _open;
    private Random _random = new(7);

    /// <summary>For plain forms: how many pixels a metre has where they replace the detailed ones. 0 for detailed forms.</summary>
    private float _pixels;

    /// <summary>How simple the skins become: 1 for plain forms, 2 for distant ones.</summary>
    private int _detail;

    private bool IsPlain => _pixels > 0;

    private readonly record struct Place(Matrix4x4 Matrix, string Material, string Joint, bool Mirrored, string Color = "");

    /// <param name="open">Reads the recipe that a Model element names.</param>
    private ModelRecipe(Func<string, XElement> open) => _open = open;

    /// <param name="model">The recipe.</param>
    /// <param name="open">Reads the recipe that a Model element names.</param>
    /// <param name="pixels">For the form that is shown at a distance: how many pixels a metre has there.</param>
    /// <param name="detail">0 for the detailed form, 1 for the plain and 2 for the distant one.</param>
    internal static ModelParts Build(XElement model, Func<string, XElement> open, float pixels = 0, int detail = 0)
    {
        var recipe = new ModelRecipe(open) { _random = new Random(model.Whole("seed", 7)), _pixels = pixels, _detail = detail };
        recipe.ReadJoints(model, -1, false);
        recipe.ReadContent(model, new Place(Matrix4x4.Identity, model.Text("material") ?? "World", "", false));
        foreach (var (material, solid) in recipe._parts.Rigid)
            recipe._parts.Skins.Add(new ModelSkin(material, recipe._parts.ToSkin(solid)));
        if (model.Text("shade") != "none")
        {
            foreach (var (_, solid) in recipe._parts.Solids)
                Subdivision.Cut(solid, model.Number("cut", 1.3f) * (recipe.IsPlain ? 3 : 1));
            var shade = new Shade(recipe._parts.Solids.Select(static part => part.Solid));
            // Lamps shine by themselves, also in a dark corner.
            foreach (var (_, solid) in recipe._parts.Solids.Where(static part => part.Material != "Glow"))
                shade.Darken(solid);
        }
        recipe._parts.Solids.RemoveAll(static part => part.Material == "Shadow");
        if (model.Flag("covered"))
        {
            foreach (var (_, solid) in recipe._parts.Solids)
                MeasureTexture(solid);
        }
        foreach (var (material, solid) in recipe._parts.Solids)
        {
            if (material == "Grass")
                MarkForWind(solid);
        }
        return recipe._parts;
    }

    /// <summary>Projects the texture on each corner from the side that it faces, one unit a metre.</summary>
    private static void MeasureTexture(Solid solid)
    {
        for (int i = 0; i < solid.Corners.Count; i++)
        {
            var (at, facing) = (solid.Corners[i].Position, Vector3.Abs(solid.Corners[i].Normal));
            solid.Corners[i] = solid.Corners[i] with
            {
                Uv = facing.Y > MathF.Max(facing.X, facing.Z) ? new Vector2(at.X, at.Z)
                    : facing.X > facing.Z ? new Vector2(at.Z, at.Y) : new Vector2(at.X, at.Y),
            };
        }
    }

    /// <summary>Stores in alpha how far the wind bends each corner of grass. High corners move most.</summary>
    private static void MarkForWind(Solid solid)
    {
        for (int i = 0; i < solid.Corners.Count; i++)
        {
            var corner = solid.Corners[i];
            solid.Corners[i] = corner with { Paint = corner.Paint with { W = 1 - Maths.Clamp01(corner.Position.Y / 0.4f) } };
        }
    }

    internal static IReadOnlyList<ModelJoint> JointsOf(XElement model)
    {
        var recipe = new ModelRecipe(static name => throw new FormatException($"the joints of \"{name}\" are in a file of their own: name that one"));
        recipe.ReadJoints(model, -1, false);
        return recipe._parts.Joints;
    }

    private void ReadJoints(XElement from, int parent, bool mirrored)
    {
        foreach (var element in from.Elements())
        {
            if (element.Name.LocalName == "Mirror" && element.Elements("Joint").Any())
            {
                ReadJoints(element, parent, false);
                ReadJoints(element, parent, true);
            }
            else if (element.Name.LocalName == "Skeleton")
            {
                ReadJoints(OpenNamed(element), parent, mirrored);
                _parts.IsPart = true;
            }
            else if (element.Name.LocalName == "Place")
            {
                string on = element.Text("on") ?? throw new FormatException("a place needs a joint that it is on");
                int joint = _parts.Joints.FindIndex(it => it.Name == on);
                if (joint < 0)
                    throw new FormatException($"there is no joint \"{on}\"");
                string name = element.Text("name") is { } given && given.EndsWith("_ACC", StringComparison.Ordinal) ? given
                    : throw new FormatException("the name of a place ends with _ACC");
                _parts.Joints.Add(new ModelJoint(name, joint, element.Vector("at"))
                { IsPlace = true, Turn = element.Vector("turn"), Scale = element.Number("scale", 1) });
            }
            else if (element.Name.LocalName == "Joint")
            {
                string name = OtherSide(element.Text("name") ?? throw new FormatException("a joint needs a name"), mirrored);
                var at = element.Vector("at");
                _parts.Joints.Add(new ModelJoint(name, parent, mirrored ? at with { X = -at.X } : at));
                ReadJoints(element, _parts.Joints.Count - 1, mirrored);
            }
        }
    }

    /// <summary>The name of the joint on the other side of the body, for mirrored forms: "hand_l" becomes "hand_r".</summary>
    private static string OtherSide(string name, bool mirrored) =>
        !mirrored ? name
        : name.EndsWith("_l", StringComparison.Ordinal) ? name[..^2] + "_r"
        : name.StartsWith("L_", StringComparison.Ordinal) ? "R_" + name[2..]
        : name.StartsWith("FL_", StringComparison.Ordinal) || name.StartsWith("BL_", StringComparison.Ordinal) ? name[..1] + "R" + name[2..]
        : name;

    private XElement OpenNamed(XElement element) =>
        _open(element.Text("file") ?? throw new FormatException($"{element.Name.LocalName} needs a file"));

    private void ReadContent(XElement from, Place place)
    {
        foreach (var element in from.Elements())
            ReadElement(element, place);
    }

    /// <summary>Reads an element. Mistakes are reported with its line.</summary>
    private void ReadElement(XElement element, Place outer)
    {
        try
        {
            ReadElement(element, Within(element, outer), element.Name.LocalName);
        }
        catch (FormatException mistake) when (mistake is not RecipeException)
        {
            throw new RecipeException(element, mistake.Message);
        }
    }

    private void ReadElement(XElement element, Place place, string kind)
    {
        switch (kind)
        {
            case "Joint" or "Skeleton" or "Place":
                break;
            case "Group":
                ReadContent(element, place);
                break;
            case "Mirror":
                if (element.Elements("Joint").Any())
                    break;
                ReadContent(element, place);
                ReadContent(element, place with { Matrix = Matrix4x4.CreateScale(-1, 1, 1) * place.Matrix, Mirrored = !place.Mirrored });
                break;
            case "Repeat":
                var step = Matrix(element, "stepAt", "stepTurn", "stepScale");
                var moved = place.Matrix;
                for (int i = element.Whole("count", 2); i > 0; i--)
                {
                    ReadContent(element, place with { Matrix = moved });
                    moved = step * moved;
                }
                break;
            case "Model":
                ReadContent(OpenNamed(element), place);
                break;
            case "Skin":
                Skin(element, place);
                break;
            default:
                Add(Form(element, place), element, place);
                break;
        }
    }

    private static Place Within(XElement element, Place outer) => outer with
    {
        Matrix = Matrix(element, "at", "turn", "scale") * outer.Matrix,
        Material = element.Text("material") ?? outer.Material,
        Joint = element.Text("joint") ?? outer.Joint,
        Color = element.Text("color") ?? outer.Color,
    };

    private static Matrix4x4 Matrix(XElement element, string at, string turn, string scale) =>
        Matrix4x4.CreateScale(element.Vector(scale, Vector3.One))
        * Matrix4x4.CreateFromQuaternion(Rotations.FromAngles(element.Vector(turn)))
        * Matrix4x4.CreateTranslation(element.Vector(at));

    private Solid Form(XElement element, Place place) => element.Name.LocalName switch
    {
        "Box" => Forms.Box(element.Vector("size", Vector3.One), Bevel(element, 0.04f, place)),
        "Ball" => Ball(element.Vector("size", Vector3.One), element.Whole("detail", 7), place),
        "Turned" => Turned(element.FlatPoints("profile"), element.Whole("sides", 12), place),
        "Tube" => Tube(element.Points("points"), element.Numbers("radius") is { Length: > 0 } radii ? radii : [0.1f], element, place),
        "Extruded" => Forms.Extruded(element.FlatPoints("outline"), element.Number("depth", 0.1f), Bevel(element, 0.02f, place)),
        "Blade" => Forms.Blade(element.Points("points"), element.Numbers("width") is { Length: > 0 } widths ? widths : [0.1f, 0],
            Steps(element, element.Points("points"), 2, place), twoSided: place.Material != "Grass"),
        var name => throw new FormatException($"{name} is no form: there are Box, Ball, Turned, Tube, Extruded, Blade, "
            + "Skin, Group, Repeat, Mirror, Model and Joint"),
    };

    /// <summary>The size of a length in the picture, where a plain form replaces the detailed one.</summary>
    private float PixelsOf(float length, in Place place) => length * MathF.Cbrt(MathF.Abs(place.Matrix.GetDeterminant())) * _pixels;

    /// <summary>In the plain form, everything is only as round as one can see there: berries are octahedrons, but large crowns stay round.</summary>
    private Solid Ball(Vector3 size, int detail, in Place place) => !IsPlain ? Forms.Ball(size, detail)
        : Forms.Ball(size, Math.Clamp((int)(PixelsOf(size.Length() / MathF.Sqrt(3), place) / 13 + 2), 2, Math.Max(2, detail)), least: 2);

    private Solid Turned(Vector2[] profile, int sides, in Place place) =>
        Forms.Turned(profile, Sides(sides, 5, profile.Length == 0 ? 0 : profile.Max(static point => point.X), place));

    private Solid Tube(Vector3[] points, float[] radii, XElement element, in Place place) =>
        Forms.Tube(points, radii, Sides(element.Whole("sides", 7), 3, radii.Max(), place), Steps(element, points, 3, place));

    private int Sides(int count, int least, float radius, in Place place) =>
        IsPlain ? Math.Min(count, Math.Max(least, (int)(2 + PixelsOf(radius, place) / 3))) : count;

    /// <summary>The number of straight pieces between two points of a curve.</summary>
    private int Steps(XElement element, Vector3[] points, int usual, in Place place)
    {
        int count = element.Whole("steps", usual);
        if (!IsPlain || points.Length < 2)
            return count;
        float length = 0;
        for (int i = 1; i < points.Length; i++)
            length += Vector3.Distance(points[i - 1], points[i]);
        return Math.Clamp((int)(PixelsOf(length / (points.Length - 1), place) / 16), 1, Math.Max(1, count));
    }

    private float Bevel(XElement element, float usual, in Place place)
    {
        float bevel = element.Number("bevel", usual);
        return IsPlain && PixelsOf(bevel, place) < Smallest ? 0 : bevel;
    }

    private void Add(Solid form, XElement element, Place place)
    {
        // Paint takes a random number for each form. So it comes first, and the forms that are left have the same colours.
        if (element.Number("rough", 0) is > 0 and var rough)
            Roughen(form, rough, element.Number("grain", 1.6f));
        if (element.Flag("facet") || element.Text("rough") is not null && element.Text("facet") is null)
            form.Facet();
        Paint(form, element, place.Color);
        if (IsPlain && PixelsOf(Length(form), place) < Smallest)
            return;
        if (place.Joint.Length == 0)
        {
            _parts.SolidOf(place.Material).Append(form, place.Matrix);
            return;
        }
        int joint = _parts.Joints.FindIndex(j => j.Name == OtherSide(place.Joint, place.Mirrored));
        if (joint < 0)
            throw new FormatException($"there is no joint \"{place.Joint}\"");
        _parts.RigidOf(place.Material).Append(form, place.Matrix, joint);
    }

    /// <summary>The diagonal of the box around a form.</summary>
    private static float Length(Solid form)
    {
        var box = Bounds.Empty;
        foreach (var corner in form.Corners)
            box.Add(corner.Position);
        return box.IsEmpty ? 0 : box.Size.Length();
    }

    /// <summary>Moves corners in and out by smooth noise. Corners at the same place move alike, so the surface stays closed.</summary>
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

    /// <param name="color">The colour of the group, for forms without their own.</param>
    private void Paint(Solid form, XElement element, string color)
    {
        float vary = element.Number("vary", 0.04f);
        if (PaintOf(element, color) is not { } paints)
            return;
        float low = form.Corners.Count == 0 ? 0 : form.Corners.Min(corner => corner.Position.Y),
            high = form.Corners.Count == 0 ? 1 : form.Corners.Max(corner => corner.Position.Y);
        float lighter = 1 + ((float)_random.NextDouble() * 2 - 1) * vary;
        for (int i = 0; i < form.Corners.Count; i++)
        {
            var corner = form.Corners[i];
            var paint = Vector4.Lerp(paints.Low, paints.High, Maths.InverseLerp(low, high, corner.Position.Y));
            form.Corners[i] = corner with { Paint = new Vector4(paint.X * lighter, paint.Y * lighter, paint.Z * lighter, paint.W) };
        }
    }

    private static (Vector4 Low, Vector4 High)? PaintOf(XElement element, string color = "")
    {
        int channel = element.Whole("channel", 0);
        if (channel is < 0 or > 4)
            throw new FormatException("a channel is 1, 2, 3 or 4, or 0 for what stays white");
        if (element.Text("channel") is not null && element.Text("color") is null)
        {
            var mask = Vector4.Zero;
            if (channel > 0)
                mask[channel - 1] = 1;
            return (mask, mask);
        }
        string[] names = (element.Text("color") ?? color).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (names.Length == 0)
            return null;
        return (Read(names[0]), Read(names[^1]));

        // The shader for furniture finds the area in alpha.
        Vector4 Read(string name) => !Color.TryParse(name, out var paint)
            ? throw new FormatException($"\"{name}\" is no colour: write #RRGGBB or a name such as coral")
            : channel > 0 ? paint with { A = 1 - channel * 0.2f } : paint;
    }

    private void Skin(XElement skin, Place place)
    {
        var (forms, marks) = (new List<SoftForm>(), new List<SoftForm>());
        float blend = skin.Number("blend", 0.06f);
        Collect(skin, place, forms, blend);
        // Neighbours that can be exchanged do not change the skin's shape. They only cast a shadow on it.
        var exchangeable = new List<SoftForm>();
        foreach (var near in skin.Elements("Near"))
        {
            bool isExchangeable = near.Flag("loose");
            CollectNear(OpenNamed(near), isExchangeable ? exchangeable : forms, isExchangeable || near.Text("marks") == "false" ? [] : marks);
        }
        CollectMarks(skin, place, marks);
        List<SoftForm> all = [.. forms, .. exchangeable];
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
        int triangles = skin.Whole("triangles", 1200) / (_detail switch { 0 => 1, 1 => 4, _ => 12 });
        int[] wanted = _parts.IsPart && skin.Whole("far", 0) is > 0 and var far ? [triangles, far] : [triangles];
        var meshes = SkinBuilder.Build(forms, paint, joints, skin.Number("detail", 0.04f), wanted, skin.Number("bend", 0.12f));
        foreach (var mesh in meshes)
        {
            if (skin.Text("face") is not null)
                DecalPicture.OnFace(mesh, skin.Vector("face"), skin.Vector("faceSize", Vector3.One));
            else if (_parts.IsPart)
                DecalPicture.OnSides(mesh);
        }
        _parts.Skins.Add(new ModelSkin(place.Material, meshes[0])
        { Far = meshes.ElementAtOrDefault(1), Paint = paint, Picture = skin.Whole("picture", 0), Shine = skin.Number("shine", 0) });
    }

    /// <summary>Collects the forms of a neighbour part, into which the skin blends.</summary>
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

    /// <summary>
    /// Sorts forms by their own values. The result of blending depends on the order, so two parts that meet must use the same one.
    /// Otherwise their surfaces would differ there.
    /// </summary>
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
                    Collect(element, place with { Matrix = Matrix4x4.CreateScale(-1, 1, 1) * place.Matrix, Mirrored = !place.Mirrored },
                        forms, element.Number("blend", blend));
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
            form.Joint = OtherSide(place.Joint, place.Mirrored);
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
