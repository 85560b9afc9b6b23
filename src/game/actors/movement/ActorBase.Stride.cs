// Moves the visible body after the creature. The creature itself moves unevenly: it climbs a step in one frame, or follows the
// moves that the server sends. The body follows smoothly, and its legs move as fast as it really does.
public partial class ActorBase
{
    /// <summary>Parameters that only some animators have.</summary>
    private const string PaceParameter = "Pace", LeanParameter = "Lean";

    /// <summary>The number of seconds over which the moves of other players are smoothed.</summary>
    private const float FollowTime = 0.15f;

    /// <summary>Smoothing rates: after a second, the share e^-rate of the difference is left.</summary>
    private const float StepRate = 14, BuoyancyRate = 7, LeadRate = 12;

    /// <summary>Longer distances within one frame are teleports. The body doesn't glide there.</summary>
    private const float LongestStride = 6;

    /// <summary>The speed of a turn, in degrees per second, at which the creature leans to the side as far as it can.</summary>
    private const float FullLean = 220;

    /// <summary>How far the body can lag behind when the creature walks off an edge, because falling starts at full speed.</summary>
    private const float LongestDrop = 1.2f;

    /// <summary>Whether the creature has walked off an edge. False if it jumped.</summary>
    private bool _dropsOffEdge;

    /// <summary>The creature's position in the last frame. Null if the body must start at the creature's position.</summary>
    private Vector3? _strideFrom;
    private Vector3 _strideBody, _strideVelocity, _strideLead;
    private float _strideYaw, _stepOffset, _waterOffset, _pace, _lean;

    /// <summary>Puts the body at the creature's position, without gliding there.</summary>
    private void ResetStride()
    {
        _strideFrom = null;
        _strideVelocity = _strideLead = Vector3.Zero;
        _stepOffset = _waterOffset = _pace = _lean = 0;
    }

    /// <summary>
    /// Called while nobody sees the creature, since its body doesn't follow then. Measurements between two frames start again when the
    /// creature is visible.
    /// </summary>
    private void ForgetStride()
    {
        _strideFrom = _moverLastPosition = null;
        _strideVelocity = _strideLead = Vector3.Zero;
    }

    /// <summary>Raises or lowers the body in water. This happens slowly, except in the body's first frame.</summary>
    private void FloatTowards(float offset) => _waterOffset = _strideFrom is null ? offset : Smooth(_waterOffset, offset, BuoyancyRate);

    /// <summary>Moves a value towards another one. The rate is one of the constants above.</summary>
    private float Smooth(float from, float to, float rate) => Maths.Lerp(to, from, MathF.Exp(-rate * _deltaTime));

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
            AbsorbStep(place - from);
            _strideBody = place;
        }
        else
        {
            // Smoothing delays the body by FollowTime. Moving the target ahead by the same time makes up for it.
            _strideLead = Maths.Lerp(NavVelocity * FollowTime, _strideLead, MathF.Exp(-LeadRate * _deltaTime));
            _strideBody = Maths.SmoothDamp(_strideBody, place + _strideLead, ref _strideVelocity, FollowTime, _deltaTime);
            if (IsNetworkAvatar)
                StepAside(place);
        }
        OffsetTransformYOffset = _waterOffset + _stepOffset;
        OffsetTransform.Transform.LocalPosition = transform.DirectionToLocal(_strideBody - place) + Vector3.UnitY * OffsetTransformYOffset;
        AnimateStride((_strideBody - before) / _deltaTime);
        if (Grounder.Exists())
            Grounder.IsStanding = _moverIsGrounded && !_moverWaterSwimming && !AnimationInJumping && !AnimationInFalling && !AnimationInDiving;
    }

    /// <summary>Climbing a step changes the creature's height in one frame. This gives the body a moment to follow.</summary>
    private void AbsorbStep(Vector3 way)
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
        _stepOffset = Smooth(_stepOffset, 0, StepRate);
    }

    /// <summary>Tells the animators how fast the body moves and turns. The speed is relative to the size of the body.</summary>
    private void AnimateStride(Vector3 velocity)
    {
        float scale = MathF.Max(0.01f, BodyTransform.Transform.LocalScale.Y);
        var ahead = OffsetTransform.Transform.Forward;
        float speed = (velocity with { Y = 0 }).Length() / scale * (Vector3.Dot(velocity, ahead) < 0 ? -1 : 1);
        _pace = Smooth(_pace, speed, 16);
        float yaw = OffsetTransform.Transform.Angles.Y;
        float turn = Maths.DeltaAngle(_strideYaw, yaw) / _deltaTime / FullLean;
        _strideYaw = yaw;
        _lean = Smooth(_lean, Math.Clamp(turn, -1, 1), 9);
        foreach (var animator in Animators)
        {
            animator.SetFloat(PaceParameter, MathF.Abs(_pace) < 0.02f ? 0 : _pace);
            animator.SetFloat(LeanParameter, _lean);
        }
    }
}
