namespace Tamsel.Engine;

/// <summary>Told once the element's rectangle has a new size or pivot, before the frame is drawn.</summary>
public interface IResizeHandler : IComponent
{
    void OnResized();
}

public sealed partial class Rect
{
    private void ReportSize()
    {
    }

    private protected override void LocalChanged()
    {
    }

    internal override void ParentChanged()
    {
        Resized();
        base.ParentChanged();
    }

    internal override void OrderChanged()
    {
    }
}
