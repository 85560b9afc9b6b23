using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Lets the camera of its object shake. The camera moves only while its picture is drawn, so code that follows the camera, and clicks
/// into the world, never notice.
/// </summary>
public sealed class CameraShaker : Component, ICameraWatcher
{
    private Vector3 _calm;

    void ICameraWatcher.BeforePicture(Camera camera)
    {
        _calm = camera.Transform.LocalPosition;
        var offset = CameraImpulse.OffsetFor(camera.Transform.Position);
        if (offset != Vector3.Zero)
            camera.Transform.Position += offset;
    }

    void ICameraWatcher.AfterPicture(Camera camera) => camera.Transform.LocalPosition = _calm;
}
