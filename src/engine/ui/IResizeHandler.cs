namespace Tamsel.Engine;

/// <summary>Called after the element's size or pivot has changed, before the frame is drawn.</summary>
public interface IResizeHandler : IComponent
{
    void OnResized();
}
