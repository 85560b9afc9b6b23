namespace Ardmoth;

/// <summary>
/// Finds a view of the target that nothing hides. The camera looks over hilltops and fences from higher up. If a wall leaves no
/// room behind the target, the camera turns to the side.
/// </summary>
public class CameraClearance : SceneSingleton<CameraClearance>
{
    private const int PitchSteps = 5;
    private const int SideStep = 20, FarthestSide = 100, PostStep = 10;
    private const float SteepestPitch = 85;

    /// <summary>Players who look up want to see the sky. The help fades in between these two pitches.</summary>
    private const float LookUpPitch = -10, LevelPitch = 2;

    /// <summary>The turn slows down when there is enough room, and ends when there is this much more.</summary>
    private const float SoftRoom = 0.4f;

    /// <summary>Longer moves of the target in one frame are teleports.</summary>
    private const float LongestStep = 2;

    /// <summary>With shorter moves, the target counts as standing.</summary>
    private const float StandingStep = 0.005f;

    /// <summary>How far the middle of a creature's face is below the point at which the camera looks.</summary>
    private const float FaceBelow = 0.3f;

    /// <summary>How far from the middle between two who talk the picture should still be free, in metres.</summary>
    private const float BesideTalk = 1.6f;

    /// <summary>The camera must see a point this far below the target. That is where a creature's legs are.</summary>
    [Authored] private float _seenBelow = 0.7f;

    /// <summary>By how many degrees the camera may look down more steeply, and the smoothing time for that.</summary>
    [Authored] private float _steepestLookOver = 40, _lookOverTime = 0.2f;

    /// <summary>The camera turns to the side if it can't be this far away from the target.</summary>
    [Authored] private float _neededRoom = 2.4f;

    /// <summary>The speed of that turn in degrees per second, and its smoothing time.</summary>
    [Authored] private float _turnSpeed = 200, _turnTime = 0.15f;

    /// <summary>While the target moves, the camera turns for the place where the target will be after this many seconds.</summary>
    [Authored] private float _lookAheadTime = 0.3f;

    private float? _lookOver;
    private float _lookOverVelocity;
    private float _turn, _turnVelocity;

    /// <summary>1 while the camera turns right, -1 while it turns left.</summary>
    private int _side;

    /// <summary>The player has chosen the side from which the camera looks.</summary>
    private bool _isChosen;
    private Vector3? _lastTarget;

    /// <summary>Call this after a teleport. The next view is then there at once, without a smooth way to it.</summary>
    public void Forget()
    {
        _lastTarget = null;
        _lookOver = null;
        _lookOverVelocity = _turn = _turnVelocity = 0;
        _side = 0;
        _isChosen = false;
    }

    /// <summary>Call this while the player turns the camera. Afterwards, the camera keeps that side until the target moves.</summary>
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
        float pitchNow = _lookOver is { } last ? Maths.SmoothDamp(last, wanted, ref _lookOverVelocity, _lookOverTime, deltaTime) : wanted;
        _lookOver = pitchNow;
        return pitchNow;
    }

    /// <summary>How much the camera helps, from 0 to 1.</summary>
    private static float HelpAt(float pitch) => Maths.Clamp01(Maths.InverseLerp(LookUpPitch, LevelPitch, pitch));

    /// <summary>Finds the smallest change of the pitch with which the target is visible. 0 if none helps.</summary>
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

    /// <param name="motion">Positive while the target moves to the right in the picture. The camera then prefers to turn right.</param>
    /// <returns>Degrees to add to the yaw in this frame.</returns>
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

    /// <summary>Finds the side nearest to the wanted one from which nothing hides the target, not even a post.</summary>
    /// <returns>The yaw. The wanted one if something stands on all sides.</returns>
    public float FindOpenSide(Vector3 target, float pitch, float yaw, float distance)
    {
        for (int angle = 0; angle <= FarthestSide; angle += PostStep)
        {
            if (IsOpen(target, pitch, yaw + angle, distance))
                return yaw + angle;
            if (IsOpen(target, pitch, yaw - angle, distance))
                return yaw - angle;
        }
        return yaw;
    }

    private bool IsOpen(Vector3 target, float pitch, float yaw, float distance)
    {
        if (CameraCollision.Instance.OrNull() is not { UseCameraCollision: true } collision)
            return true;
        var camera = target + Behind(pitch, yaw) * distance;
        var right = Vector3.Cross(camera - target, Vector3.UnitY).Normalized() * collision.TargetRadius;
        for (int i = 0; i < 6; i++)
        {
            var seen = target + (i % 3 - 1) * right - Vector3.UnitY * (i / 3 * _seenBelow);
            if (Physics.Line(seen, camera, out _, collision.CollisionLayerMask & ~GetLayer.Water(true), TriggerRule.Ignore))
                return false;
        }
        return true;
    }

    /// <summary>
    /// Counts what a camera sees of two creatures: three points of each face, and one beside each, where a wall would stand. The face of the other
    /// counts twice: that is whom the player listens to.
    /// </summary>
    /// <param name="point">What the camera looks at, with these angles and from this distance.</param>
    public static int CountSeen(Vector3 head, Vector3 other, Vector3 point, float pitch, float yaw, float distance)
    {
        if (CameraCollision.Instance.OrNull() is not { UseCameraCollision: true } collision)
            return 0;
        var camera = point + Behind(pitch, yaw) * distance;
        var right = Vector3.Transform(Vector3.UnitX, Rotations.FromAngles(0, yaw, 0));
        int seen = 0;
        for (int i = -1; i <= 1; i++)
        {
            var part = i * collision.TargetRadius * right - FaceBelow * Vector3.UnitY;
            seen += Sees(head + part) + 2 * Sees(other + part);
        }
        return seen + Sees(point + BesideTalk * right) + Sees(point - BesideTalk * right);

        int Sees(Vector3 place) =>
            Physics.Line(place, camera, out _, collision.CollisionLayerMask & ~GetLayer.Water(true), TriggerRule.Ignore) ? 0 : 1;
    }

    /// <summary>How far away from the target the camera can be.</summary>
    private static float Room(Vector3 target, float pitch, float yaw, float distance) =>
        CameraCollision.Instance.OrNull() is { UseCameraCollision: true } collision
            ? collision.FreeDistance(target, Behind(pitch, yaw), distance)
            : float.PositiveInfinity;

    /// <summary>
    /// Whether something stands between the camera and the target. If the player has chosen the side, only the ground counts: walls are
    /// see-through there. Looking over them would make the camera hop up and down while the player turns it along a house.
    /// </summary>
    private bool IsHidden(Vector3 target, float pitch, float yaw, float distance)
    {
        if (CameraCollision.Instance.OrNull() is not { UseCameraCollision: true } collision)
            return false;
        var camera = target + Behind(pitch, yaw) * distance;
        LayerMask layers = collision.CollisionLayerMask & ~GetLayer.Water(true);
        return Physics.Line(target - Vector3.UnitY * _seenBelow, camera, out var hit, layers, TriggerRule.Ignore)
            && (!_isChosen || SurfaceProbe.TerrainOf(hit.Collider).Exists())
            // If a high wall leaves enough room, the camera comes in front of it. It needn't look over it.
            && (hit.Distance < _neededRoom || !Physics.Line(target, camera, out _, layers, TriggerRule.Ignore));
    }

    /// <summary>The direction from the target to a camera with these angles.</summary>
    private static Vector3 Behind(float pitch, float yaw) => Vector3.Transform(-Vector3.UnitZ, Rotations.FromAngles(pitch, yaw, 0));
}
