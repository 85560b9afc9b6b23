using System.Numerics;

namespace Tamsel.Engine;

/// <summary>The position and size of an interface element, relative to its parent's rectangle.</summary>
/// <param name="AnchorMin">The lower left anchor, as shares of the parent's rectangle.</param>
/// <param name="AnchorMax">The upper right anchor, as shares of the parent's rectangle.</param>
/// <param name="Pivot">The element's origin, as shares of its own rectangle.</param>
/// <param name="AnchoredPosition">The distance from the anchors to the pivot.</param>
/// <param name="SizeOffset">The element's size minus the distance between its anchors.</param>
public readonly record struct RectPlace(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 AnchoredPosition, Vector2 SizeOffset)
{
    /// <summary>Covers the whole parent.</summary>
    public static RectPlace Fill => new(Vector2.Zero, Vector2.One, new(0.5f), Vector2.Zero, Vector2.Zero);
}
