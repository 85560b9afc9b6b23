using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// Moves the camera of its object to the virtual camera with the highest priority, smoothly when another one takes over.
/// While no virtual camera is switched on, the real camera is left alone.
/// </summary>
[LateOrder(Order)]
public sealed class CameraBrain : Behaviour
{
    public const int Order = 300;
    private const float SteepDegrees = 75;

    /// <summary>Seconds for the change to another virtual camera. 0 switches at once.</summary>
    public float BlendSeconds = 1;

    /// <summary>If set, only this virtual camera is shown.</summary>
    [Runtime] public VirtualCamera? Only;

    private Camera? _camera;
    private VirtualCamera? _shown;
    private Pose _from;
    private float _fromFieldOfView;
    private float _blended = 1;
    private bool _cuts = true;

    /// <summary>The virtual camera that is shown or blended to.</summary>
    public VirtualCamera? Shown => _shown.OrNull();

    /// <summary>The first picture after switching on is shown without a blend.</summary>
    protected override void OnEnable() => _cuts = true;

    protected internal override void OnLateUpdate()
    {
        if (!_camera.Exists() && (_camera = Get<Camera>()) is null)
            return;
        var next = Choose();
        if (!next.Exists())
        {
            (_shown, _cuts) = (null, false);
            return;
        }
        if (!ReferenceEquals(next, _shown))
        {
            // If no virtual camera was shown before, the blend starts where the game has left the real camera.
            (_from, _fromFieldOfView) = (_camera.Transform.Pose, _camera.FieldOfView);
            _blended = BlendSeconds > 0 && !_cuts ? 0 : 1;
            _shown = next;
        }
        _cuts = false;
        next.Aim(_camera.Aspect);
        if (_blended < 1)
            _blended = Maths.Clamp01(_blended + Clock.DeltaTime / BlendSeconds);
        float share = Maths.SmoothStep(0, 1, _blended);
        var to = next.Transform.Pose;
        _camera.Transform.Pose = new Pose(Vector3.Lerp(_from.Position, to.Position, share), Turn(_from.Rotation, to.Rotation, share));
        _camera.FieldOfView = Maths.Lerp(_fromFieldOfView, next.FieldOfView, share);
    }

    /// <summary>Turns around and up or down separately. On the shortest way, the horizon would tilt during large turns.</summary>
    private static Quaternion Turn(Quaternion from, Quaternion to, float share)
    {
        var (start, end) = (Rotations.ToAngles(from), Rotations.ToAngles(to));
        // Straight up or down, there is no separate angle for turning around.
        if (MathF.Max(Steepness(start), Steepness(end)) > SteepDegrees)
            return Rotations.Slerp(from, to, share);
        return Rotations.FromAngles(Maths.LerpAngle(start.X, end.X, share), Maths.LerpAngle(start.Y, end.Y, share),
            Maths.LerpAngle(start.Z, end.Z, share));

        static float Steepness(Vector3 angles) => MathF.Abs(Maths.DeltaAngle(0, angles.X));
    }

    private VirtualCamera? Choose()
    {
        if (Only.Exists())
            return Only;
        VirtualCamera? first = null;
        foreach (var one in VirtualCamera.All)
        {
            if (!first.Exists() || one.Priority >= first.Priority)
                first = one;
        }
        return first;
    }
}
