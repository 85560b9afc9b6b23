namespace Tamsel.Engine;

/// <summary>A component beside a camera that changes its finished picture. Those that are on run in their order on the object.</summary>
public interface ICameraEffect : IComponent
{
    /// <summary>Draws the picture into its place again, changed: <c>Draw.Picture(from, into, material)</c>.</summary>
    void Change(RenderTarget from, RenderTarget into);
}

/// <summary>A component beside a camera that wants to know when it draws. Only while it is on.</summary>
public interface ICameraWatcher : IComponent
{
    void BeforePicture(Camera camera) { }
    void AfterPicture(Camera camera) { }
}
