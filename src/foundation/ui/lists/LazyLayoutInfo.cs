/// <summary>The room that an entry of a long list asks for; below 0 it asks for nothing.</summary>
public class LazyLayoutInfo
{
    /// <summary>The layout passes it over.</summary>
    public bool ignoreLayout;
    public float minWidth = -1;
    public float minHeight = -1;
    public float preferredWidth = -1;
    public float preferredHeight = -1;

    // Shares of the room that is left over.
    public float flexibleWidth;
    public float flexibleHeight;
    public int layoutPriority = 1;
}

/// <summary>What an entry asks for along an axis: 0 for its width, 1 for its height.</summary>
public static class LazyLayoutUtility
{
    public static float GetMinSize(LazyLayoutElement element, int axis) => axis == 0 ? element.layoutInfo.minWidth : element.layoutInfo.minHeight;

    /// <summary>Never less than it needs.</summary>
    public static float GetPreferredSize(LazyLayoutElement element, int axis) =>
        Math.Max(GetMinSize(element, axis), axis == 0 ? element.layoutInfo.preferredWidth : element.layoutInfo.preferredHeight);

    public static float GetFlexibleSize(LazyLayoutElement element, int axis) => axis == 0 ? element.layoutInfo.flexibleWidth : element.layoutInfo.flexibleHeight;

    public static float GetMinWidth(LazyLayoutElement element) => GetMinSize(element, 0);
    public static float GetMinHeight(LazyLayoutElement element) => GetMinSize(element, 1);
    public static float GetPreferredWidth(LazyLayoutElement element) => GetPreferredSize(element, 0);
    public static float GetPreferredHeight(LazyLayoutElement element) => GetPreferredSize(element, 1);
    public static float GetFlexibleWidth(LazyLayoutElement element) => GetFlexibleSize(element, 0);
    public static float GetFlexibleHeight(LazyLayoutElement element) => GetFlexibleSize(element, 1);
}
