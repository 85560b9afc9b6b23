namespace Tamsel.Engine;

/// <summary>
/// Settles sizes and places before each picture: widths are measured, then placed, then heights. Only what was marked, and what
/// depends on it, is looked at.
/// </summary>
public static class Layout
{
    /// <summary>True while elements are being measured and placed.</summary>
    public static bool IsRunning { get; private set; }

    /// <summary>The element asks for another size than before, or holds other children: it and all who depend on it are laid out before the next picture.</summary>
    public static void Mark(Rect element) => throw new NotImplementedException();

    /// <summary>Lays out the element and everything below it at once.</summary>
    public static void RebuildNow(Rect element) => throw new NotImplementedException();

    /// <summary>What an element asks for, all its components heard; never negative.</summary>
    public static LayoutSize SizeOf(Rect element, int axis) => throw new NotImplementedException();
}
