namespace Tamsel.Engine;

/// <summary>Draws the caret, the selection and the underlines of an input field, in the space of its label.</summary>
internal sealed class InputMarks : Graphic
{
    private readonly List<(Area Place, uint Color)> _marks = [];

    internal static InputMarks Over(Label label)
    {
        var known = label.GetInChildren<InputMarks>(inactive: true);
        if (known is not null)
            return known;
        var rect = (Rect)new SceneObject("Marks", label.SceneObject, rect: true).Transform;
        rect.Pivot = label.Rect.Pivot;
        rect.Fill();
        var marks = rect.SceneObject.Add<InputMarks>();
        marks.TakesPointer = false;
        return marks;
    }

    internal InputMarks Begin()
    {
        _marks.Clear();
        MarkMesh();
        return this;
    }

    /// <summary>Adds a mark. Marks that touch are merged, so that they don't overlap between letters.</summary>
    internal void Add(Area place, Color color)
    {
        if (_marks.Count > 0 && _marks[^1] is var (last, lastColor) && lastColor == color.Packed
            && last.Bottom == place.Bottom && last.Height == place.Height && last.Right == place.Left)
            _marks[^1] = (last.Join(place), lastColor);
        else
            _marks.Add((place, color.Packed));
    }

    protected internal override bool SnapsToPixels => true;

    protected override void Build(MeshWriter mesh)
    {
        float pixel = 1 / PixelScale;
        foreach (var (place, color) in _marks)
        {
            // Marks without a width are carets. They get a width of whole pixels, about a fifteenth of their height.
            float width = place.Width > 0 ? place.Width : MathF.Max(1, MathF.Round(place.Height / 15 / pixel)) * pixel;
            float left = MathF.Round(place.Left / pixel) * pixel;
            mesh.Quad(new Area(left, place.Bottom, width, place.Height), color);
        }
    }
}
