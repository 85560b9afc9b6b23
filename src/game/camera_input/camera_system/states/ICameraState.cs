namespace Ardmoth;

/// <summary>Calculates the position and rotation of the camera in each frame.</summary>
public interface ICameraState
{
    ICameraStateSettings? StateSettings { get; }
    Vector3 Position { get; set; }
    Quaternion Rotation { get; set; }
    CameraSystem.CameraStateEnum StateType { get; }
    bool AllowsModifiers { get; }

    void UpdateCamera(float deltaTime);

    /// <summary>Called when another state becomes active, and before the state is created again.</summary>
    void Cleanup();
}

public interface ICameraStateSettings
{
    CameraSystem.CameraStateEnum StateType { get; }
    bool UseCameraCollision { get; }
}

/// <summary>Base of the general camera states.</summary>
public abstract class CameraState<TSettings>(ICameraStateSettings settings) : ICameraState where TSettings : class, ICameraStateSettings
{
    protected readonly TSettings? _stateSettings = settings as TSettings;

    public ICameraStateSettings? StateSettings => _stateSettings;
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; } = Quaternion.Identity;
    public abstract CameraSystem.CameraStateEnum StateType { get; }
    public bool AllowsModifiers => true;

    public abstract void UpdateCamera(float deltaTime);
    public virtual void Cleanup() { }
}
