namespace Tamsel.Engine;

/// <summary>The size that an element requests along one axis. Values below 0 request nothing.</summary>
/// <param name="Flexible">The element's share of spare room, relative to the shares of its neighbours.</param>
public readonly record struct LayoutSize(float Min = -1, float Preferred = -1, float Flexible = -1);

/// <summary>
/// A component that requests a size for its element. Axis 0 is the width, axis 1 the height. Heights are measured after widths
/// are set, so a height may depend on the width. The result is kept until <see cref="Layout.Mark"/> is called for the element.
/// </summary>
public interface IMeasured : IComponent
{
    LayoutSize Measure(int axis);

    /// <summary>
    /// If several components of an object request a size, the one with the highest priority decides. With equal priority, the
    /// largest size is used.
    /// </summary>
    int LayoutPriority => 0;
}

/// <summary>A component that places the children of its element.</summary>
public interface IArranger : IComponent
{
    void Arrange(int axis);
}

/// <summary>A component that sets the size of its own element, depending on the element's contents.</summary>
public interface IFitter : IComponent
{
    void Fit(int axis);
}
