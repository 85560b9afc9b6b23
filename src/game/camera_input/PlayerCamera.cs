/// <summary>The one camera rig that shows the world to the player.</summary>
public partial class PlayerCamera : SingletonManagedBehaviour<PlayerCamera>
{
    private Camera? _cachedCamera;

    public virtual PlayerCameraMode Mode { get; set; } = PlayerCameraMode.Off;

    public Camera? CachedCamera => _cachedCamera.OrNull() ?? (_cachedCamera = GetInChildren<Camera>());
}
