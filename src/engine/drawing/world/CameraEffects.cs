namespace Tamsel.Engine;

/// <summary>
/// Changes the finished picture of a camera. Implemented by components on the camera's object. They run in their order there.
/// </summary>
public interface ICameraEffect : IComponent
{
    /// <summary>Draws the changed picture, for example with <c>Draw.Picture(from, into, material)</c>.</summary>
    /// <param name="from">The finished picture.</param>
    /// <param name="into">
    /// Has to be covered completely, because its old content can be anything. It is not the picture itself: effects read the depth buffer,
    /// which must not belong to the target that they draw into.
    /// </param>
    void Change(RenderTarget from, RenderTarget into);
}

/// <summary>Told when a camera draws. Implemented by components on the camera's object.</summary>
public interface ICameraWatcher : IComponent
{
    void BeforePicture(Camera camera) { }
    void AfterPicture(Camera camera) { }
}
