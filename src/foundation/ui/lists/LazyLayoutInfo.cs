/// <summary>The sizes that an entry of a long list asks for. Negative values mean "no wish".</summary>
public class LazyLayoutInfo
{
    /// <summary>Whether the layout ignores the entry.</summary>
    public bool ignoreLayout;
    public float minWidth = -1;
    public float minHeight = -1;
    public float preferredWidth = -1;
    public float preferredHeight = -1;

    // The entry's share of the free space, relative to the other entries.
    public float flexibleWidth;
    public float flexibleHeight;
    public int layoutPriority = 1;
}

/// <summary>Reads the sizes that an entry asks for. Axis 0 is the width, axis 1 the height.</summary>
public static class LazyLayoutUtility
{
    private const string Reason = "The lists so far only ask for the preferred size.";

    public static float GetMinSize(LazyLayoutElement element, int axis) => axis == 0 ? element.layoutInfo.minWidth : element.layoutInfo.minHeight;

    /// <summary>The preferred size, but at least the minimum size.</summary>
    public static float GetPreferredSize(LazyLayoutElement element, int axis) =>
        Math.Max(GetMinSize(element, axis), axis == 0 ? element.layoutInfo.preferredWidth : element.layoutInfo.preferredHeight);

    public static float GetFlexibleSize(LazyLayoutElement element, int axis) =>
        axis == 0 ? element.layoutInfo.flexibleWidth : element.layoutInfo.flexibleHeight;

    [NotYetUsed(Reason)]
    public static float GetMinWidth(LazyLayoutElement element) => GetMinSize(element, 0);
    [NotYetUsed(Reason)]
    public static float GetMinHeight(LazyLayoutElement element) => GetMinSize(element, 1);
    public static float GetPreferredWidth(LazyLayoutElement element) => GetPreferredSize(element, 0);
    public static float GetPreferredHeight(LazyLayoutElement element) => GetPreferredSize(element, 1);
    [NotYetUsed(Reason)]
    public static float GetFlexibleWidth(LazyLayoutElement element) => GetFlexibleSize(element, 0);
    [NotYetUsed(Reason)]
    public static float GetFlexibleHeight(LazyLayoutElement element) => GetFlexibleSize(element, 1);
}
