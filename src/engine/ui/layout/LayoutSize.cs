namespace Tamsel.Engine;

/// <summary>What an element asks for along one axis. A value below 0 asks for nothing and leaves the word to others.</summary>
/// <param name="Flexible">Its share of room that is left over, against its neighbours' shares.</param>
public readonly record struct LayoutSize(float Min = -1, float Preferred = -1, float Flexible = -1);

/// <summary>
/// A component that says how large its element should be. Axis 0 is the width, axis 1 the height; widths are settled before heights
/// are asked, so a height may depend on the width. The answer is kept until <see cref="Layout.Mark"/> is called for the element.
/// </summary>
public interface IMeasured : IComponent
{
    LayoutSize Measure(int axis);

    /// <summary>Of several on one object the highest decides; of equals the largest value.</summary>
    int LayoutPriority => 0;
}

/// <summary>A component that places the children of its element.</summary>
public interface IArranger : IComponent
{
    void Arrange(int axis);
}

/// <summary>A component that sizes its own element by what its contents ask for.</summary>
public interface IFitter : IComponent
{
    void Fit(int axis);
}
