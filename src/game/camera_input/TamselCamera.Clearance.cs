using Ardmoth;

// Keeps the creature in view: the camera looks over low things, and steps aside where a wall leaves it no room.
public partial class TamselCamera
{
    /// <summary>How far below the point that the camera looks at the creature must be seen: down to its legs.</summary>
    private const float SeenBelow = 0.75f;
    private const float SteepestLookOver = 32, LookOverSteps = 5;
    private const float LookOverTime = 0.2f;

    /// <summary>With less room behind the creature, the camera turns to the side, this many degrees a second at most.</summary>
    private const float NeededRoom = 1.9f, FastestTurn = 160, TurnTime = 0.15f;
    private const float SteadyPush = 30;

    private static float _lookOverPitch, _lookOverVelocity;
    private static float _sideTurn, _sideTurnVelocity;
    private static int _side;
    private static Vector2 _push;

    /// <summary>
    /// Degrees that the camera has turned by itself while the player pushes in one direction. The creature keeps its direction
    /// meanwhile: a run along a wall stays straight.
    /// </summary>
    public static float OwnTurn { get; private set; }

    /// <summary>How much steeper the camera looks down to see the creature over a hilltop or a fence.</summary>
    private float LookOverPitch(float pitch, float deltaTime)
    {
        float wanted = 0;
        if (_orbitDistance > 1 && IsHidden(pitch) && !IsHidden(pitch + SteepestLookOver))
        {
            float low = 0;
            wanted = SteepestLookOver;
            for (int i = 0; i < LookOverSteps; i++)
            {
                float middle = (low + wanted) / 2;
                if (IsHidden(pitch + middle))
                    low = middle;
                else
                    wanted = middle;
            }
        }
        // Who looks up from below wants to see the sky.
        wanted *= Maths.Clamp01(Maths.InverseLerp(-10, 2, pitch));
        return _lookOverPitch = Maths.SmoothDamp(_lookOverPitch, wanted, ref _lookOverVelocity, LookOverTime, deltaTime);
    }

    private bool IsHidden(float pitch)
    {
        if (CameraCollision.Instance.OrNull() is not { UseCameraCollision: true } collision)
            return false;
        var target = _cameraLookAtTransform!.Position;
        var eye = target - Vector3.Transform(Vector3.UnitZ, Rotations.FromAngles(pitch, _mouseOrbitingY, 0)) * _orbitDistance;
        return Physics.Line(target - Vector3.UnitY * SeenBelow, eye, out _, collision.CollisionLayerMask & ~GetLayer.Water(true), TriggerRule.Ignore);
    }

    /// <summary>Turns the camera to the side where the creature has room behind it.</summary>
    private void StepAside(float pitch, float deltaTime)
    {
        var push = TamselInputManager.instance.OrNull()?.GetMoveVector() ?? Vector2.Zero;
        if (push.Length() < LeastRotation || MathF.Abs(Maths.DeltaAngle(Heading(push), Heading(_push))) > SteadyPush)
            OwnTurn = 0;
        if (OwnTurn == 0)
            _push = push;
        float speed = 0;
        if (MouseOrbitingActive)
            OwnTurn = Maths.MoveTowards(OwnTurn, 0, FastestTurn * deltaTime);
        else if (_orbitDistance > NeededRoom && Room(pitch, 0) is var room && room < NeededRoom + 0.4f)
        {
            if (_side == 0)
                _side = FindSide(pitch, push.X);
            speed = _side * FastestTurn * Maths.Clamp01((NeededRoom + 0.4f - room) / 0.6f);
        }
        else
            _side = 0;
        _sideTurn = Maths.SmoothDamp(_sideTurn, speed, ref _sideTurnVelocity, TurnTime, deltaTime);
        float turn = _sideTurn * deltaTime;
        _mouseOrbitingY += turn;
        _mouseOrbitingDestY += turn;
        OwnTurn += turn;
    }

    private static float Heading(Vector2 push) => MathF.Atan2(push.X, push.Y) * Maths.ToDegrees;

    private int FindSide(float pitch, float motion)
    {
        int first = motion < 0 ? -1 : 1;
        for (int angle = 20; angle <= 100; angle += 20)
        {
            if (Room(pitch, first * angle) > NeededRoom)
                return first;
            if (Room(pitch, -first * angle) > NeededRoom)
                return -first;
        }
        return 0;
    }

    private float Room(float pitch, float turn) => CameraCollision.Instance.OrNull() is { UseCameraCollision: true } collision
        ? collision.FreeDistance(_cameraLookAtTransform!.Position, Vector3.Transform(-Vector3.UnitZ, Rotations.FromAngles(pitch, _mouseOrbitingY + turn, 0)), NeededRoom + 1)
        : float.MaxValue;
}
