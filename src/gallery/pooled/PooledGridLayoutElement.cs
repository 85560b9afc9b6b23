using System.Globalization;

/// <summary>A cell of a <see cref="PooledGridLayoutGroup"/>.</summary>
public class PooledGridLayoutElement : BehaviourBase
{
    /// <summary>The number of the item that the cell shows; -1 before it shows any.</summary>
    public int elementIndex { get; private set; } = -1;

    public virtual void Setup(int inElementIndex) => elementIndex = inElementIndex;
}

/// <summary>Shows its number, in a colour of the rainbow.</summary>
public sealed class PooledLayoutElement_Colored : PooledGridLayoutElement
{
    private const int ItemsWithoutGrid = 100, Segments = 6;

    [Authored] private Graphic _image;
    [Authored] private Label _text;

    public override void Setup(int inElementIndex)
    {
        base.Setup(inElementIndex);
        _text.Text = inElementIndex.ToString(CultureInfo.InvariantCulture);
        int count = this.GetInParents<PooledGridLayoutGroup>() is { ItemCount: > 0 } grid ? grid.ItemCount : ItemsWithoutGrid;
        _image.Color = Rainbow((float)inElementIndex / count);
    }

    /// <summary>Red at 0, then yellow, green, cyan, blue and pink, and red again at 1.</summary>
    public static Color Rainbow(float progress)
    {
        float place = Maths.Clamp01(progress) * Segments;
        float share = place - MathF.Floor(place);
        return ((int)place % Segments) switch
        {
            0 => new Color(1, share, 0),
            1 => new Color(1 - share, 1, 0),
            2 => new Color(0, 1, share),
            3 => new Color(0, 1 - share, 1),
            4 => new Color(share, 0, 1),
            _ => new Color(1, 0, 1 - share),
        };
    }
}
