/// <summary>A cell of a <see cref="PooledGridLayoutGroup"/>. It shows one item after the other.</summary>
public class PooledGridLayoutElement : BehaviourBase
{
    public int elementIndex { get; private set; } = -1;

    public virtual void Setup(int inElementIndex) => elementIndex = inElementIndex;
}

/// <summary>Shows the number of its item, and a colour of the rainbow.</summary>
public class PooledLayoutElement_Colored : PooledGridLayoutElement
{
    [Authored] private Graphic _image;
    [Authored] private Label _text;
    [Authored] private PooledGridLayoutGroup? _grid;

    public override void Setup(int inElementIndex)
    {
        base.Setup(inElementIndex);
        _text.Text = $"{inElementIndex}";
        _image.Color = Rainbow((float)inElementIndex / (_grid.OrNull()?.ItemCount ?? 100));
    }

    /// <param name="progress">From 0 to 1. Both are red.</param>
    public static Color Rainbow(float progress)
    {
        float place = Maths.Clamp01(progress) * 6, rise = place % 1, fall = 1 - rise;
        return ((int)place % 6) switch
        {
            0 => new(1, rise, 0),
            1 => new(fall, 1, 0),
            2 => new(0, 1, rise),
            3 => new(0, fall, 1),
            4 => new(rise, 0, 1),
            _ => new(1, 0, fall),
        };
    }
}
