/*
 * Describes one camera state in the scene: its kind, its settings, an optional camera of its own
 * and the transition into it. The camera system keeps registered definitions in a history and
 * calls InitializeState when a transition is hosted by the definition to which it leads. After
 * that it reads poses from State until the state is left and cleaned up.
 */
namespace Ardmoth;

/// <summary>Configures a state of the camera in a scene, and the transition to it.</summary>
public class CameraStateDefinition : BehaviourBase
{
    [Authored] private CameraSystem.CameraStateEnum _cameraState;
    /// <summary>
    /// Used for the way in, and sometimes for the way back. With the history A, B, C, removing C
    /// returns to B with the type and duration of C, but removing B then returns to A with those of
    /// A, because A is the last one left.
    /// </summary>
    [Authored] private CameraSystem.StateTransitionType _transitionType;
    /// <summary>
    /// In seconds of unscaled time. A value near 0 makes the transition instant, whatever its type.
    /// </summary>
    [Authored] private float _transitionDuration = 1;

    /// <summary>The camera for this state. If null, the camera system's own camera is used.</summary>
    [Authored] private Camera? _camera;

    /// <summary>
    /// InitializeState reads just the block that matches the chosen kind of state. Changes to the
    /// other blocks have no effect.
    /// </summary>
    [Authored] private FirstPersonCameraStateSettings _firstPersonStateSettings = new();
    [Authored] private IsometricCameraStateSettings _isometricStateSettings = new();
    [Authored] private SplineCameraStateSettings _splineStateSettings = new();
    [Authored] private ThirdPersonCameraStateSettings _thirdPersonStateSettings = new();
    [Authored] private TamselCameraStateSettings _tamselStateSettings = new();
    [Authored] private AnimatedCameraStateSettings _animatedCameraStateSettings = new();
    [Authored] private PivotCameraStateSettings _pivotCameraStateSettings = new();
    [Authored] private ParentedCameraStateSettings _parentedCameraStateSettings = new();

    public CameraSystem.StateTransitionType TransitionType => _transitionType;
    public float TransitionDuration => _transitionDuration;
    public Camera? Camera => _camera.OrNull();

    /// <summary>The running state. Null until the camera system first uses this definition.</summary>
    public ICameraState? State { get; private set; }

    protected override void OnStart()
    {
        if (!CameraSystem.Instance.Exists())
            Log.Error("There was no CameraMasterControl found in the scene!", this);
    }

    /// <summary>Creates the state again from the current settings.</summary>
    public void InitializeState()
    {
        // Registering a definition again creates a new state object, so the former one has to be
        // cleaned up before its reference is lost.
        State?.Cleanup();
        State = _cameraState switch
        {
            CameraSystem.CameraStateEnum.Isometric => new IsometricCamera(_isometricStateSettings),
            CameraSystem.CameraStateEnum.Spline => new SplineCamera(_splineStateSettings),
            CameraSystem.CameraStateEnum.FirstPerson => new FirstPersonCamera(_firstPersonStateSettings),
            CameraSystem.CameraStateEnum.ThirdPerson => new ThirdPersonCamera(_thirdPersonStateSettings),
            CameraSystem.CameraStateEnum.Animated => new AnimatedCamera(_animatedCameraStateSettings),
            CameraSystem.CameraStateEnum.Pivot => new PivotCamera(_pivotCameraStateSettings),
            CameraSystem.CameraStateEnum.Parented => new ParentedCamera(_parentedCameraStateSettings),
            CameraSystem.CameraStateEnum.Tamsel => new TamselCamera(_tamselStateSettings),
            _ => null,
        };
        // Without a state, the transition still finishes at once, but nothing places the camera.
        if (State is null)
            Log.Error($"No args present for CameraStateEnum {_cameraState}", this);
    }

    /// <summary>Adds a trigger that activates this state. For authoring tools; the game doesn't call this.</summary>
    [NotYetUsed("For editing tools.")]
    public void AddCameraStateTriggerChild()
    {
        var child = SceneObject.CreateChild("Camera State Trigger");
        child.Add<BoxCollider>(it => it.IsTrigger = true);
        child.Add<EditorVisibleVolume>(it => it.VolumeColor = new Color(0, 1, 0, 0.25f));
        child.Add<EnforceUnitScale>();
        // Links the trigger back to this definition, so that it activates this state.
        child.Add<CameraStateTransitionTrigger>(it => it.TargetCameraStateDefinition = this);
    }

    [NotYetUsed("For editing tools.")]
    public void AddCameraSplineChild() => SceneObject.CreateChild("Camera Spline").Add<BezierSpline>();
}
