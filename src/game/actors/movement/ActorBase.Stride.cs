// How the visible body follows the creature's place. The place moves unevenly: up a step at once, or along the moves that the
// server sends. The body follows smoothly, and its legs move as fast as it really goes.
public partial class ActorBase
{
    /// <summary>Parameters of the animator beside those that every controller has.</summary>
    private const string Pace = "Pace", Lean = "Lean";

    /// <summary>Seconds over which the unevenness between two moves of another player is smoothed away.</summary>
    private const float FollowTime = 0.15f;

    /// <summary>Smoothing rates: after a second, the share e^-rate of the difference is left.</summary>
    private const float StepRate = 14, BuoyancyRate = 7, LeadRate = 12;

    /// <summary>Longer ways within one frame are teleports. The body does not glide there.</summary>
    private const float LongestStride = 6;

    /// <summary>Degrees a second at which a creature leans into a turn as far as it can.</summary>
    private const float FullLean = 220;

    /// <summary>A creature that walks off an edge drops at once with full speed. The body lags behind by this much at most.</summary>
    private const float LongestDrop = 1.2f;

    /// <summary>True while the creature is in the air without a jump.</summary>
    private bool _dropsOffEdge;

    /// <summary>The place in the last frame; null if the body must begin anew at its place.</summary>
    private Vector3? _strideFrom;
    private Vector3 _strideBody, _strideVelocity, _strideLead;
    private float _strideYaw, _stepOffset, _waterOffset, _pace, _lean;

    /// <summary>The creature stands somewhere else now: the body appears there instead of gliding.</summary>
    private void ResetStride()
    {
        _strideFrom = null;
        _strideVelocity = _strideLead = Vector3.Zero;
        _stepOffset = _waterOffset = _pace = _lean = 0;
    }

    /// <summary>
    /// While nobody sees the creature, its place moves on without the body. All measurements between two frames begin anew when
    /// it is seen again.
    /// </summary>
    private void ForgetStride()
    {
        _strideFrom = _moverLastPosition = null;
        _strideVelocity = _strideLead = Vector3.Zero;
    }

    /// <summary>The water lifts or lowers the body slowly, but not while the body appears.</summary>
    private void FloatTowards(float offset) => _waterOffset = _strideFrom is null ? offset : Follow(_waterOffset, offset, BuoyancyRate);

    private float Follow(float from, float to, float rate) => Maths.Lerp(to, from, MathF.Exp(-rate * _deltaTime));

    private void MUpdateMoverStride()
    {
        var place = transform.Position;
        if (_strideFrom is { } last && Vector3.DistanceSquared(last, place) > LongestStride * LongestStride)
            ResetStride();
        if (_strideFrom is not { } from)
        {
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
        {
            // Smoothing delays the body by FollowTime. Aiming ahead by the same time makes up for it.
            _strideLead = Maths.Lerp(NavVelocity * FollowTime, _strideLead, MathF.Exp(-LeadRate * _deltaTime));
            _strideBody = Maths.SmoothDamp(_strideBody, place + _strideLead, ref _strideVelocity, FollowTime, _deltaTime);
            if (IsNetworkAvatar)
                StepAside(place);
        }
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
            if (_moverIsGrounded && _moverLastIsGrounded == true)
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
