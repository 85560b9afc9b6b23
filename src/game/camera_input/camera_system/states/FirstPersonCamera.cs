/*
 * Turns mouse movement into two rotations: a heading for the character and a pitch for the view.
 * UpdateCamera places the camera at the eyes, adds the mouse input to both rotations, then moves
 * the character and the view part of the way towards them. The character's rotation is therefore
 * both an input and an output of this state. If the settings, the root or the character are
 * missing, nothing changes.
 */
namespace Ardmoth;

/// <summary>Looks through the eyes of a character. The mouse turns the character.</summary>
public class FirstPersonCamera : CameraState<FirstPersonCameraStateSettings>
{
    /// <summary>
    /// The heading that the mouse has asked for. It builds up on its own after the constructor, so
    /// a character turned by other code is drawn back to it.
    /// </summary>
    private Quaternion _characterTargetRot = Quaternion.Identity;
    private Quaternion _cameraPitchRotation = Quaternion.Identity;

    public FirstPersonCamera(ICameraStateSettings settings) : base(settings)
    {
        if ((_stateSettings?.CharacterTransform).OrNull() is { } character)
            _characterTargetRot = Rotation = character.Rotation;
    }

    public override CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.FirstPerson;

    public override void UpdateCamera(float deltaTime)
    {
        if (_stateSettings is null || _stateSettings.PositionRootTransform.OrNull() is not { } root
            || _stateSettings.CharacterTransform.OrNull() is not { } character)
        {
            return;
        }
        // The offset follows the character's axes, not those of the root.
        Position = root.Position + Vector3.Transform(_stateSettings.PositionOffset, character.Rotation);
        var look = Mouse.Axes * _stateSettings.MouseLookSensitivity;
        // The share of the remaining turn made in this update: 5 * 0.02 s = 0.1. The mouse input
        // itself isn't scaled by time.
        float smoothing = _stateSettings.MouseSmoothing * deltaTime;
        _characterTargetRot *= Rotations.FromAngles(0, look.X, 0);
        _cameraPitchRotation = ClampPitch(_cameraPitchRotation * Rotations.FromAngles(-look.Y, 0, 0), _stateSettings.PitchRange);
        // Uses the heading from before the character turns below, so the order of these lines
        // matters.
        var target = character.Rotation * _cameraPitchRotation;
        character.Rotation = Rotations.Slerp(character.Rotation, _characterTargetRot, smoothing);
        Rotation = Rotations.Slerp(Rotation, target, smoothing);
    }

    private static Quaternion ClampPitch(Quaternion pitch, Vector2 range)
    {
        // A rotation about X alone has X = sin(a/2) and W = cos(a/2), so 0.707 and 0.707 give 90
        // degrees. This works only while the pitch has no other axis.
        float angle = 2 * MathF.Atan2(pitch.X, pitch.W) * Maths.ToDegrees;
        // DeltaAngle brings the angle near 0 before the limits apply, so 350 counts as -10.
        // Math.Clamp throws if range.X is greater than range.Y.
        return Rotations.FromAngles(Math.Clamp(Maths.DeltaAngle(0, angle), range.X, range.Y), 0, 0);
    }
}

[Authored]
public class FirstPersonCameraStateSettings : ICameraStateSettings
{
    [Authored] private Transform? _positionRootTransform;

    /// <summary>The object that turns when the player looks to the side.</summary>
    [Authored] private Transform? _characterTransform;

    /// <summary>The position of the eyes, relative to the character.</summary>
    [Authored] private Vector3 _positionOffset = new(0, 0, 0.1f);
    [Authored] private Vector2 _pitchRange = new(-90, 90);
    [Authored] private Vector2 _mouseLookSensitivity = new(2, 2);
    [Authored] private float _mouseSmoothing = 5;

    public FirstPersonCameraStateSettings() { }

    public FirstPersonCameraStateSettings(Transform positionRootTransform, Transform characterTransform, Vector3 positionOffset,
        Vector2 pitchRange, Vector2 mouseLookSensitivity, float mouseSmoothing)
    {
        (_positionRootTransform, _characterTransform, _positionOffset) = (positionRootTransform, characterTransform, positionOffset);
        (_pitchRange, _mouseLookSensitivity, _mouseSmoothing) = (pitchRange, mouseLookSensitivity, mouseSmoothing);
    }

    public Transform? PositionRootTransform => _positionRootTransform.OrNull();
    public Transform? CharacterTransform => _characterTransform.OrNull();
    public Vector3 PositionOffset => _positionOffset;
    public Vector2 PitchRange => _pitchRange;
    public Vector2 MouseLookSensitivity => _mouseLookSensitivity;
    public float MouseSmoothing => _mouseSmoothing;
    public bool UseCameraCollision => false;
    public CameraSystem.CameraStateEnum StateType => CameraSystem.CameraStateEnum.FirstPerson;
}
