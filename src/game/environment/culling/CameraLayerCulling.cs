/// <summary>Sets how far away a camera draws the things of each layer. 0 is as far as the camera sees.</summary>
public class CameraLayerCulling : BehaviourBase
{
    public float[] layerDistances = new float[32];
    private Camera? _camera;

    protected override void OnUpdate()
    {
        if (!_camera.Exists())
            _camera = Get<Camera>();
        if (_camera.Exists())
            _camera.SetLayerDistances(layerDistances);
        else
            Dbg.Log("No camera found for camera layer culling");
    }
}
