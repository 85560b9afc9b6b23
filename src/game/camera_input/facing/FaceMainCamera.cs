/// <summary>Gives an object the rotation of the main camera, so that its front is always visible.</summary>
public class FaceMainCamera : ManagedBehaviour
{
    protected override void MOnEnable()
    {
        base.MOnEnable();
        FaceMainCameraController.Register(this);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        FaceMainCameraController.Unregister(this);
    }
}

/// <summary>Rotates all <see cref="FaceMainCamera"/> objects in one routine.</summary>
public static class FaceMainCameraController
{
    private static readonly List<FaceMainCamera> _faceMainCameraList = [];
    private static Routine? _updateRoutine;
    private static Camera? _cachedCamera;

    public static void Register(FaceMainCamera one)
    {
        _faceMainCameraList.AddIfAbsent(one);
        if (_updateRoutine is not { IsRunning: true })
            _updateRoutine = GCR.instance.OrNull()?.StartRoutine(TurnThem());
    }

    public static void Unregister(FaceMainCamera one)
    {
        _faceMainCameraList.Remove(one);
        if (_faceMainCameraList.Count > 0)
            return;
        _updateRoutine?.Stop();
        _updateRoutine = null;
    }

    private static IEnumerator TurnThem()
    {
        while (true)
        {
            // The main camera changes when the player enters the world.
            if (_cachedCamera.OrNull() is not { IsOn: true })
                _cachedCamera = Camera.Main;
            if (_cachedCamera.Exists())
            {
                var (ahead, up) = (_cachedCamera.Transform.Forward, _cachedCamera.Transform.Up);
                foreach (var one in _faceMainCameraList)
                    one.Transform.LookAt(one.Transform.Position + ahead, up);
            }
            yield return null;
        }
    }
}
