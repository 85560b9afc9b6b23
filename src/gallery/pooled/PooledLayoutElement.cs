/// <summary>An entry of a <see cref="PooledVerticalLayoutGroup"/>. Its element, if it has one, is always at its place at once.</summary>
public class PooledLayoutElement : LazyLayoutElement
{
    public PooledLayoutElement() => allowAnimation = false;

    /// <summary>Creates an entry that keeps the present size of an element.</summary>
    /// <param name="isBound">Whether the element also moves to the entry's place.</param>
    public PooledLayoutElement(Rect size, bool isBound) : this()
    {
        layoutInfo.minWidth = layoutInfo.preferredWidth = size.Width;
        layoutInfo.minHeight = layoutInfo.preferredHeight = size.Height;
        if (isBound)
            SetTransform(size);
    }

    public Vector2 actualPos => targetPos;
    public Vector2 actualSize => targetSize;
}
