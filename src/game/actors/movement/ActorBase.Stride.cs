// How the visible body follows the creature's place. The place jumps: up a step, along the moves that the server sends. The
// body glides after it, and its feet walk as fast as it really goes.
public partial class ActorBase
{
    /// <summary>Parameters of the animator beside those that every controller has.</summary>
    private const string Pace = "Pace", Lean = "Lean";

    /// <summary>Seconds by which the body of another player's creature follows its moves, which come five times a second.</summary>
    private const float FollowTime = 0.15f;

    /// <summary>Share of a step that is still to climb after a second: e to the minus this.</summary>
    private const float StepRate = 14, BuoyancyRate = 7;

    /// <summary>What moves it further than this at once is no walk.</summary>
    private const float LongestStride = 6;

    private const float FullLean = 220;

    /// <summary>Who walks off an edge drops at once with the full speed of a fall; the body takes this much of it later.</summary>
    private const float LongestDrop = 1.2f;

    /// <summary>It is in the air without a jump.</summary>
    private bool _dropsOffEdge;

    private Vector3? _strideFrom;
    private Vector3 _strideBody, _strideVelocity;
    private float _strideYaw, _stepOffset, _waterOffset, _pace, _lean;

    /// <summary>It stands somewhere else: nothing glides there.</summary>
    private void ResetStride()
    {
        _strideFrom = null;
        _strideVelocity = Vector3.Zero;
        _stepOffset = _waterOffset = _pace = _lean = 0;
    }

    /// <summary>The water lifts or lowers the body, never at once.</summary>
    private void FloatTowards(float offset) => _waterOffset = Follow(_waterOffset, offset, BuoyancyRate);

    private float Follow(float from, float to, float rate) => Maths.Lerp(to, from, MathF.Exp(-rate * _deltaTime));

    private void MUpdateMoverStride()
    {
        var place = transform.Position;
        if (_strideFrom is not { } from || Vector3.DistanceSquared(from, place) > LongestStride * LongestStride)
        {
            ResetStride();
            (_strideFrom, _strideBody, _strideYaw) = (place, place, OffsetTransform.Transform.Angles.Y);
            return;
        }
        if (_deltaTime <= 0)
            return;
        _strideFrom = place;
        var before = _strideBody;
        if (IsLocal)
        {
            KeepStep(place - from);
            _strideBody = place;
        }
        else
            _strideBody = Maths.SmoothDamp(_strideBody, place, ref _strideVelocity, FollowTime, _deltaTime);
        OffsetTransformYOffset = _waterOffset + _stepOffset;
        OffsetTransform.Transform.LocalPosition = transform.DirectionToLocal(_strideBody - place) + Vector3.UnitY * OffsetTransformYOffset;
        FeelStride((_strideBody - before) / _deltaTime);
        if (Grounder.Exists())
            Grounder.IsStanding = _moverIsGrounded && !_moverWaterSwimming && !AnimationInJumping && !AnimationInFalling && !AnimationInDiving;
    }

    /// <summary>Steps and edges move the place by much in one frame: the body needs a moment more.</summary>
    private void KeepStep(Vector3 way)
    {
        if (MoverCharController.Exists())
        {
            if (_moverIsGrounded && _moverLastIsGrounded)
            {
                var normal = MoverCharController.GroundNormal;
                float slope = normal.Y > 0.1f ? -(way.X * normal.X + way.Z * normal.Z) / normal.Y : 0;
                if (MathF.Abs(way.Y - slope) > 0.02f)
                    _stepOffset = Math.Clamp(_stepOffset - way.Y + slope, -MoverCharController.StepHeight, LongestDrop);
            }
            else if (_dropsOffEdge)
                _stepOffset = MathF.Min(_stepOffset - way.Y, LongestDrop);
        }
        _stepOffset = Follow(_stepOffset, 0, StepRate);
    }

    /// <summary>Tells the animators how fast the body goes, measured in its own size, and how hard it turns.</summary>
    private void FeelStride(Vector3 velocity)
    {
        float scale = MathF.Max(0.01f, BodyTransform.Transform.LocalScale.Y);
        var ahead = OffsetTransform.Transform.Forward;
        float speed = (velocity with { Y = 0 }).Length() / scale * (Vector3.Dot(velocity, ahead) < 0 ? -1 : 1);
        _pace = Follow(_pace, speed, 16);
        float yaw = OffsetTransform.Transform.Angles.Y;
        float turn = Maths.DeltaAngle(_strideYaw, yaw) / _deltaTime / FullLean;
        _strideYaw = yaw;
        _lean = Follow(_lean, Math.Clamp(turn, -1, 1), 9);
        foreach (var animator in Animators)
        {
            animator.SetFloat(Pace, MathF.Abs(_pace) < 0.02f ? 0 : _pace);
            animator.SetFloat(Lean, _lean);
        }
    }
}
