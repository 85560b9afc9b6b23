/// <summary>An entry of a <see cref="PooledVerticalLayoutGroup"/>. It jumps to its place, and needs no element of the interface.</summary>
public sealed class PooledLayoutElement : LazyLayoutElement
{
    public PooledLayoutElement() => allowAnimation = false;

    public PooledLayoutElement(Rect inTransform) : base(inTransform) => allowAnimation = false;

    public Vector2 actualPos => targetPos;
    public Vector2 actualSize => targetSize;
}

/// <summary>An earlier kind of column: all entries shrink and grow with the room that there is. Only the gallery still shows it.</summary>
public sealed class PooledVerticalLayoutGroup : VerticalLazyLayoutGroup
{
    protected override bool Stretches(int axis) => true;
}
