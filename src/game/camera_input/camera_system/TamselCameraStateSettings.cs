/*
 * Holds the authored values of the Tamsel camera and, through its properties, gives out a mix of
 * them and a second instance, StateSettingsOverride. CameraThirdPersonModifier attaches that
 * instance and sets overrideBlend from its own fade; without one, the properties return the own
 * values. Numbers and vectors go through Blend, which interpolates, while flags and modes go
 * through Choose, which switches halfway. Overwrite and KeepRest split the blended fields between
 * them, so a complete override needs both.
 */
namespace Ardmoth;

/// <summary>The settings of <see cref="TamselCamera"/>. Modifiers can blend them with other settings.</summary>
[Authored]
public class TamselCameraStateSettings : ICameraStateSettings
{
    public enum CameraModeOverride { None = 0, ThirdPerson = 1, FirstPerson = 2 }

    public enum CursorModeOverride { None = 0, HideCursor = 1, ShowCursor = 2 }

    /// <summary>
    /// Null means no blending. The properties read the private fields of this instance, not its
    /// properties, so an override set on the override itself has no effect.
    /// </summary>
    [Runtime] public TamselCameraStateSettings? StateSettingsOverride;

    /// <summary>The share of the other settings while both are blended, from 0 to 1.</summary>
    [Runtime] public float overrideBlend;

    [Authored] private float _cameraFov = 55;

    // The shortest and the longest distance that the camera draws, for each graphics quality.
    [Authored] private Vector2 _cameraClippingLowQuality = new(0.1f, 100);
    [Authored] private Vector2 _cameraClippingMediumQuality = new(0.1f, 200);
    [Authored] private Vector2 _cameraClippingHighQuality = new(0.1f, 500);

    [Authored] private CameraModeOverride _overrideCameraMode;
    [Authored] private CursorModeOverride _overrideCursorMode;

    [Authored] private bool _useRecentering;
    [Authored] private float _recenterSmoothingSpeed = 1.2f;
    [Authored] private bool _recenteringOnlyOnMove;
    [Authored] private float _recenteringAtVelocity = 0.01f;

    /// <summary>Recentering moves the camera in front of the creature instead of behind it.</summary>
    [Authored] private bool _recenterReversed;

    [Authored] private bool _allowPanning;
    [Authored] private float _panSpeed = 1;

    [Authored] private bool _useMouseOrbiting;

    /// <summary>The distance to the creature if zooming is off.</summary>
    [Authored] private float _mouseOrbitingDistance = 3;
    [Authored] private Vector2 _mouseOrbitingPitchRange = new(-90, 90);
    [Authored] private Vector2 _mouseOrbitingSensitivity = new(500, 500);
    [Authored] private bool _mouseOrbitingInvertY;
    [Authored] private float _mouseOrbitingSmoothingSpeed = 10;

    // In each pair, the first value is for the closest zoom and the second one for the widest.
    [Authored] private bool _useMouseZooming = true;
    [Authored] private float _mouseZoomingInitialPercentage = 0.5f;
    [Authored] private Vector2 _mouseZoomingDistance = new(1, 5);
    [Authored] private Vector2 _mouseZoomingPitch;
    [Authored] private Vector3 _mouseZoomingOffsetMin, _mouseZoomingOffsetMax;

    [Authored] private bool _useLookAheadPitchAdjustment = true;
    [Authored] private float _pitchAdjustmentSmoothingSpeed = 1.2f;
    [Authored] private bool _useCameraCollision = true;

    /// <summary>For rooms: the camera stays inside, however near to the creature it must go.</summary>
    [field: Authored] public bool StaysInRoom { get; private set; }

    public TamselCameraStateSettings() { }

    /// <summary>
    /// Takes only the fields that Overwrite copies; the others keep their initial values, such as a
    /// pan speed of 1, until KeepRest fills them. StateSettingsOverride stays null, so the copy
    /// starts without a blend.
    /// </summary>
    public TamselCameraStateSettings(TamselCameraStateSettings other) => Overwrite(other);

    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.Tamsel;

    // The values with the ones that a modifier blends in.

    public float CameraFov => Blend(_cameraFov, StateSettingsOverride?._cameraFov);
    public Vector2 CameraClipping => Blend(OwnClipping, StateSettingsOverride?.OwnClipping);
    /// <summary>
    /// None counts as a value here and would replace the own mode from half the blend on. KeepRest
    /// prevents that by giving the override the same mode as the settings it is attached to.
    /// </summary>
    public CameraModeOverride OverrideCameraMode => Choose(_overrideCameraMode, StateSettingsOverride?._overrideCameraMode);
    public CursorModeOverride OverrideCursorMode => Choose(_overrideCursorMode, StateSettingsOverride?._overrideCursorMode);
    public bool UseRecentering => Choose(_useRecentering, StateSettingsOverride?._useRecentering);
    public float RecenterSmoothingSpeed => Blend(_recenterSmoothingSpeed, StateSettingsOverride?._recenterSmoothingSpeed);
    public bool RecenteringOnlyOnMove => Choose(_recenteringOnlyOnMove, StateSettingsOverride?._recenteringOnlyOnMove);
    public float RecenteringAtVelocity => Blend(_recenteringAtVelocity, StateSettingsOverride?._recenteringAtVelocity);
    public bool RecenterReversed => Choose(_recenterReversed, StateSettingsOverride?._recenterReversed);
    public bool AllowPanning => Choose(_allowPanning, StateSettingsOverride?._allowPanning);
    public float PanSpeed => Blend(_panSpeed, StateSettingsOverride?._panSpeed);
    public bool UseMouseOrbiting => Choose(_useMouseOrbiting, StateSettingsOverride?._useMouseOrbiting);
    public float MouseOrbitingDistance => Blend(_mouseOrbitingDistance, StateSettingsOverride?._mouseOrbitingDistance);
    /// <summary>
    /// The two ends blend separately: (-90, 90) and (-30, 60) give (-60, 75) at a blend of 0.5.
    /// </summary>
    public Vector2 MouseOrbitingPitchRange => Blend(_mouseOrbitingPitchRange, StateSettingsOverride?._mouseOrbitingPitchRange);
    public Vector2 MouseOrbitingSensitivity => Blend(_mouseOrbitingSensitivity, StateSettingsOverride?._mouseOrbitingSensitivity);
    public bool MouseOrbitingInvertY => Choose(_mouseOrbitingInvertY, StateSettingsOverride?._mouseOrbitingInvertY);
    public float MouseOrbitingSmoothingSpeed => Blend(_mouseOrbitingSmoothingSpeed, StateSettingsOverride?._mouseOrbitingSmoothingSpeed);
    public bool UseMouseZooming => Choose(_useMouseZooming, StateSettingsOverride?._useMouseZooming);
    public float MouseZoomingInitialPercentage => Blend(_mouseZoomingInitialPercentage, StateSettingsOverride?._mouseZoomingInitialPercentage);
    public Vector2 MouseZoomingDistance => Blend(_mouseZoomingDistance, StateSettingsOverride?._mouseZoomingDistance);
    public Vector2 MouseZoomingPitch => Blend(_mouseZoomingPitch, StateSettingsOverride?._mouseZoomingPitch);
    /// <summary>
    /// Flat needs an actual vector, so a missing override is turned into null before the call. Only
    /// X and Y count; an authored Z is dropped.
    /// </summary>
    public Vector2 MouseZoomingOffsetMin =>
        Blend(Flat(_mouseZoomingOffsetMin), StateSettingsOverride is { } other ? Flat(other._mouseZoomingOffsetMin) : null);
    public Vector2 MouseZoomingOffsetMax =>
        Blend(Flat(_mouseZoomingOffsetMax), StateSettingsOverride is { } other ? Flat(other._mouseZoomingOffsetMax) : null);
    public bool UseLookAheadPitchAdjustment => Choose(_useLookAheadPitchAdjustment, StateSettingsOverride?._useLookAheadPitchAdjustment);
    public float PitchAdjustmentSmoothingSpeed => Blend(_pitchAdjustmentSmoothingSpeed, StateSettingsOverride?._pitchAdjustmentSmoothingSpeed);
    /// <summary>
    /// CameraSystem checks this after the modifiers have run and the camera is placed, so a blend
    /// that reaches 0.5 in this update already decides about the collision.
    /// </summary>
    public bool UseCameraCollision => Choose(_useCameraCollision, StateSettingsOverride?._useCameraCollision);

    /// <summary>
    /// The device's quality picks the pair for the own settings and the override alike, so both
    /// sides of a blend belong to the same level. Levels not named here get the high pair.
    /// </summary>
    private Vector2 OwnClipping => CorePlatformManager.DeviceQuality switch
    {
        DeviceQualityLevel.Lowest or DeviceQualityLevel.Low => _cameraClippingLowQuality,
        DeviceQualityLevel.Medium => _cameraClippingMediumQuality,
        _ => _cameraClippingHighQuality,
    };

    private static Vector2 Flat(Vector3 offset) => new(offset.X, offset.Y);
    /// <summary>
    /// If other is null, there is no override, and the own value returns whatever overrideBlend
    /// says. Otherwise 55 and 35 at a blend of 0.25 give 55 + (35 - 55) * 0.25 = 50.
    /// </summary>
    private float Blend(float own, float? other) => other is { } value ? Maths.Lerp(own, value, overrideBlend) : own;
    private Vector2 Blend(Vector2 own, Vector2? other) => other is { } value ? Maths.Lerp(own, value, overrideBlend) : own;
    /// <summary>
    /// Flags and modes have nothing in between: at 0.49 the own value still holds, at 0.5 the other
    /// takes over. The struct constraint makes T? a Nullable, so an override of false or None
    /// differs from a missing one.
    /// </summary>
    private T Choose<T>(T own, T? other) where T : struct => other is { } value && overrideBlend >= 0.5f ? value : own;

    /// <summary>Copies the settings that modifiers can't change, so that blending leaves them as they are.</summary>
    internal void KeepRest(TamselCameraStateSettings inSettings)
    {
        // With equal values on both sides, a blend can't move these settings. Without this copy, a
        // pan speed of 3 would drift toward the initial 1 of the new instance.
        _cameraClippingLowQuality = inSettings._cameraClippingLowQuality;
        _cameraClippingMediumQuality = inSettings._cameraClippingMediumQuality;
        _cameraClippingHighQuality = inSettings._cameraClippingHighQuality;
        _overrideCameraMode = inSettings._overrideCameraMode;
        _overrideCursorMode = inSettings._overrideCursorMode;
        _recenterReversed = inSettings._recenterReversed;
        _allowPanning = inSettings._allowPanning;
        _panSpeed = inSettings._panSpeed;
        _pitchAdjustmentSmoothingSpeed = inSettings._pitchAdjustmentSmoothingSpeed;
    }

    /// <summary>Copies the settings that modifiers can change.</summary>
    public void Overwrite(TamselCameraStateSettings inSettings)
    {
        // CameraThirdPersonModifier repeats this while it is active, so changes to its settings
        // show up even during a fade. The fields are read directly, which keeps a blend on
        // inSettings out of the copy. A new blended setting needs a line here or in KeepRest, or
        // else the override supplies its initial value.
        _cameraFov = inSettings._cameraFov;
        _useRecentering = inSettings._useRecentering;
        _recenterSmoothingSpeed = inSettings._recenterSmoothingSpeed;
        _recenteringOnlyOnMove = inSettings._recenteringOnlyOnMove;
        _recenteringAtVelocity = inSettings._recenteringAtVelocity;
        _useMouseOrbiting = inSettings._useMouseOrbiting;
        _mouseOrbitingDistance = inSettings._mouseOrbitingDistance;
        _mouseOrbitingPitchRange = inSettings._mouseOrbitingPitchRange;
        _mouseOrbitingSensitivity = inSettings._mouseOrbitingSensitivity;
        _mouseOrbitingInvertY = inSettings._mouseOrbitingInvertY;
        _mouseOrbitingSmoothingSpeed = inSettings._mouseOrbitingSmoothingSpeed;
        _useMouseZooming = inSettings._useMouseZooming;
        _mouseZoomingInitialPercentage = inSettings._mouseZoomingInitialPercentage;
        _mouseZoomingDistance = inSettings._mouseZoomingDistance;
        _mouseZoomingPitch = inSettings._mouseZoomingPitch;
        _mouseZoomingOffsetMin = inSettings._mouseZoomingOffsetMin;
        _mouseZoomingOffsetMax = inSettings._mouseZoomingOffsetMax;
        _useLookAheadPitchAdjustment = inSettings._useLookAheadPitchAdjustment;
        _useCameraCollision = inSettings._useCameraCollision;
    }
}
