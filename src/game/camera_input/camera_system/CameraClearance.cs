namespace Ardmoth;

/// <summary>
/// Finds a view of the target that nothing hides: steeper, to look over hilltops and fences, or from the side, where a wall
/// leaves no room behind the target.
/// </summary>
public class CameraClearance : SceneSingleton<CameraClearance>
{
    private const int PitchSteps = 5;
    private const int SideStep = 20, FarthestSide = 100;
    private const float SteepestPitch = 85;

    /// <summary>Players who look up from below want to see the sky: between these pitches, the help fades in.</summary>
    private const float LookUpPitch = -10, LevelPitch = 2;

    /// <summary>The turn ends softly over this much more room than is needed.</summary>
    private const float SoftRoom = 0.4f;

    /// <summary>Longer moves of the target in one frame are teleports.</summary>
    private const float LongestStep = 2;

    /// <summary>With shorter ones, it stands.</summary>
    private const float StandingStep = 0.005f;

    /// <summary>How far below the target the camera must see. A creature's legs are below the point that the camera looks at.</summary>
    [Authored] private float _seenBelow = 0.7f;

    /// <summary>Degrees that the camera looks down more steeply, at most, to see over something.</summary>
    [Authored] private float _steepestLookOver = 40;
    [Authored] private float _lookOverTime = 0.2f;

    /// <summary>The distance at which the target must be seen from behind. Otherwise, the camera turns to the side.</summary>
    [Authored] private float _neededRoom = 2.4f;

    /// <summary>Degrees a second.</summary>
    [Authored] private float _turnSpeed = 200;
    [Authored] private float _turnTime = 0.15f;

    /// <summary>While the target moves, the camera turns for the place that it reaches after this many seconds.</summary>
    [Authored] private float _lookAheadTime = 0.3f;

    private float _lookOver, _lookOverVelocity;
    private float _turn, _turnVelocity;
    private int _side;
    private bool _isChosen;
    private Vector3? _lastTarget;

    /// <summary>The camera or its target was put somewhere else: the next view is found at once.</summary>
    public void Forget()
    {
        _lastTarget = null;
        _lookOverVelocity = _turn = _turnVelocity = 0;
        _side = 0;
        _isChosen = false;
    }

    /// <summary>The player turns the camera: it keeps that side until the target moves.</summary>
    public void KeepSide()
    {
        _turn = _turnVelocity = 0;
        _side = 0;
        _isChosen = true;
    }

    /// <returns>Degrees to add to the pitch.</returns>
    public float LookOver(Vector3 target, float pitch, float yaw, float distance, float deltaTime)
    {
        float wanted = FindPitch(target, pitch, yaw, distance) * HelpAt(pitch);
        return _lookOver = _lastTarget is null ? wanted : Maths.SmoothDamp(_lookOver, wanted, ref _lookOverVelocity, _lookOverTime, deltaTime);
    }

    private static float HelpAt(float pitch) => Maths.Clamp01(Maths.InverseLerp(LookUpPitch, LevelPitch, pitch));

    private float FindPitch(Vector3 target, float pitch, float yaw, float distance)
    {
        float high = MathF.Min(_steepestLookOver, SteepestPitch - pitch), low = 0;
        if (high <= 0 || !IsHidden(target, pitch, yaw, distance) || IsHidden(target, pitch + high, yaw, distance))
            return 0;
        for (int i = 0; i < PitchSteps; i++)
        {
            float middle = (low + high) / 2;
            if (IsHidden(target, pitch + middle, yaw, distance))
                low = middle;
            else
                high = middle;
        }
        return high;
    }

    /// <returns>Degrees to add to the yaw in this frame.</returns>
    /// <param name="motion">Positive while the target runs to the right in the picture: the camera prefers to follow it from the left.</param>
    public float TurnAside(Vector3 target, float pitch, float yaw, float distance, float motion, float deltaTime)
    {
        var step = target - (_lastTarget ?? target);
        _lastTarget = target;
        _isChosen &= step.Length() < StandingStep;
        if (deltaTime > 0 && step.Length() < LongestStep)
            target += (step with { Y = 0 }) * (_lookAheadTime / deltaTime);
        bool helps = !_isChosen && distance > _neededRoom && pitch > LookUpPitch;
        float missing = helps ? (_neededRoom + SoftRoom - Room(target, pitch, yaw, distance)) * HelpAt(pitch) : 0;
        if (missing <= 0)
            _side = 0;
        else if (_side == 0)
            _side = FindSide(target, pitch, yaw, distance, motion < 0 ? -1 : 1);
        _turn = Maths.SmoothDamp(_turn, _side * _turnSpeed * Maths.Clamp01(missing / SoftRoom), ref _turnVelocity, _turnTime, deltaTime);
        return _turn * deltaTime;
    }

    /// <returns>1 to turn right, -1 to turn left, 0 if there is no room anywhere.</returns>
    private int FindSide(Vector3 target, float pitch, float yaw, float distance, int first)
    {
        for (int angle = SideStep; angle <= FarthestSide; angle += SideStep)
        {
            if (Room(target, pitch, yaw + first * angle, distance) > _neededRoom)
                return first;
            if (Room(target, pitch, yaw - first * angle, distance) > _neededRoom)
                return -first;
        }
        return 0;
    }

    private static float Room(Vector3 target, float pitch, float yaw, float distance) => CameraCollision.Instance.OrNull() is { UseCameraCollision: true } collision
        ? collision.FreeDistance(target, Behind(pitch, yaw), distance)
        : float.PositiveInfinity;

    private bool IsHidden(Vector3 target, float pitch, float yaw, float distance) =>
        CameraCollision.Instance.OrNull() is { UseCameraCollision: true } collision
        && Physics.Line(target - Vector3.UnitY * _seenBelow, target + Behind(pitch, yaw) * distance, out _,
            collision.CollisionLayerMask & ~GetLayer.Water(true), TriggerRule.Ignore);

    private static Vector3 Behind(float pitch, float yaw) => Vector3.Transform(-Vector3.UnitZ, Rotations.FromAngles(pitch, yaw, 0));
}
