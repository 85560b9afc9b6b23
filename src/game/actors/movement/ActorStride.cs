/// <summary>
/// Moves the visible body after the creature. The creature itself moves unevenly: it climbs a step in one frame, or follows the
/// moves that the server sends. The body follows smoothly, and its legs move as fast as it really does.
/// </summary>
internal sealed class ActorStride(ActorBase actor)
{
    /// <summary>Parameters that only some animators have.</summary>
    private const string PaceParameter = "Pace", LeanParameter = "Lean";

    /// <summary>The number of seconds over which the moves of other players are smoothed.</summary>
    private const float FollowTime = 0.15f;

    /// <summary>On steeper ways, the creature jumps or falls. The height that it covers in a metre.</summary>
    private const float SteepestSlope = 0.6f;

    /// <summary>Smoothing rates: after a second, the share e^-rate of the difference is left.</summary>
    private const float StepRate = 14, BuoyancyRate = 7, LeadRate = 12;

    /// <summary>Longer distances within one frame are teleports. The body doesn't glide there.</summary>
    private const float LongestStride = 6;

    /// <summary>The speed of a turn, in degrees per second, at which the creature leans to the side as far as it can.</summary>
    private const float FullLean = 220;

    /// <summary>How far the body can lag behind when the creature walks off an edge, because falling starts at full speed.</summary>
    private const float LongestDrop = 1.2f;

    /// <summary>The smallest distance between the middles of two bodies.</summary>
    internal const float BodyDistance = 0.75f;

    /// <summary>Bodies with a larger difference in height are on different floors, and don't step aside.</summary>
    internal const float BodyHeight = 1;

    /// <summary>A creature that sits higher than this above somebody has a seat, and stays on it.</summary>
    private const float SeatHeight = 0.3f;

    /// <summary>Where the creature is if stepping aside would lead over an edge, such as that of a bench. The body then stays there.</summary>
    private Vector3? _ledge;

    /// <summary>The distance from the middle of a body to its nose, and the nose's height.</summary>
    private const float NoseDistance = 0.52f, NoseHeight = 0.6f;

    /// <summary>The creature's position in the last frame. Null if the body must start at the creature's position.</summary>
    private Vector3? _from;
    private Vector3 _body, _velocity, _lead, _room, _retreat;
    private float _yaw, _stepOffset, _waterOffset, _pace, _lean;

    /// <summary>Puts the body at the creature's position, without gliding there.</summary>
    internal void Reset()
    {
        _from = null;
        _velocity = _lead = _room = _retreat = Vector3.Zero;
        _stepOffset = _waterOffset = _pace = _lean = 0;
    }

    /// <summary>
    /// Called while nobody sees the creature, since its body doesn't follow then. Measurements between two frames start again when the
    /// creature is visible.
    /// </summary>
    internal void Forget()
    {
        _from = null;
        _velocity = _lead = Vector3.Zero;
    }

    /// <summary>Lets the legs stand still until the next update.</summary>
    internal void Stop()
    {
        foreach (var animator in actor.Animators)
            animator.SetFloat(PaceParameter, 0);
    }

    /// <summary>Raises or lowers the body in water. This happens slowly, except in the body's first frame.</summary>
    internal void FloatTowards(float offset) => _waterOffset = _from is null ? offset : Smooth(_waterOffset, offset, BuoyancyRate);

    /// <summary>Moves a value towards another one. The rate is one of the constants above.</summary>
    private static float Smooth(float from, float to, float rate) => Maths.Lerp(to, from, MathF.Exp(-rate * Clock.DeltaTime));

    /// <param name="ground">The ground below the creature.</param>
    /// <param name="navVelocity">The speed with which the creature follows the moves from the server.</param>
    /// <param name="navStop">Where the creature will stop, if that is known.</param>
    internal void Update(ActorGround ground, Vector3 navVelocity, Vector3? navStop)
    {
        var place = actor.Transform.Position;
        var offset = actor.OffsetTransform.Transform;
        if (_from is { } last && Vector3.DistanceSquared(last, place) > LongestStride * LongestStride)
            Reset();
        if (_from is not { } from)
        {
            (_from, _body, _yaw) = (place, place, offset.Angles.Y);
            return;
        }
        if (Clock.DeltaTime <= 0)
            return;
        _from = place;
        var before = _body;
        if (actor.IsLocal)
        {
            AbsorbStep(place - from, ground);
            if (actor.MoverVelocityMagnitude > 0)
                _room = FindRoomForHead(place);
            else if (place != from)
                _room = Vector3.Zero;
            _retreat = Maths.Lerp(_room, _retreat, MathF.Exp(-LeadRate * Clock.DeltaTime));
            _body = place + _retreat;
        }
        else
        {
            // Smoothing delays the body by FollowTime. Moving the target ahead by the same time makes up for it.
            _lead = Maths.Lerp(LeadFor(navVelocity), _lead, MathF.Exp(-LeadRate * Clock.DeltaTime));
            if (navStop is { } stop && Vector3.Distance(place, stop) is var left && _lead.Length() > left)
                _lead = _lead.Normalized() * left;
            _body = Maths.SmoothDamp(_body, place + _lead, ref _velocity, FollowTime, Clock.DeltaTime);
            if (actor.IsNetworkAvatar)
                StepAside(place, ground);
        }
        actor.OffsetTransformYOffset = _waterOffset + _stepOffset;
        offset.LocalPosition = actor.Transform.DirectionToLocal(_body - place) + Vector3.UnitY * actor.OffsetTransformYOffset;
        // A creature that sits doesn't stand up because it makes room for somebody.
        Animate(actor.IsLocal || !actor.AnimationInAction ? (_body - before) / Clock.DeltaTime : navVelocity);
        if (actor.Grounder.Exists())
        {
            actor.Grounder.IsStanding = ground.IsGrounded && !actor.MoverSwimming && !actor.AnimationInJumping && !actor.AnimationInFalling
                && !actor.AnimationInDiving;
        }
    }

    /// <summary>
    /// How far the target is moved ahead, because the body follows it a little late. In jumps and falls only sideways: with the height, the body
    /// would sink into the ground at the landing.
    /// </summary>
    private static Vector3 LeadFor(Vector3 velocity)
    {
        var level = velocity with { Y = 0 };
        return (MathF.Abs(velocity.Y) <= SteepestSlope * level.Length() ? velocity : level) * FollowTime;
    }

    /// <summary>
    /// Creatures are longer than wide, and come as near to a wall as they are wide. So the body steps back from a wall ahead. Otherwise the
    /// head would be inside of it.
    /// </summary>
    private Vector3 FindRoomForHead(Vector3 place)
    {
        float scale = actor.BodyTransform.Transform.LocalScale.Y;
        var ahead = (actor.OffsetTransform.Transform.Forward with { Y = 0 }).Normalized();
        var eye = new Ray(place + Vector3.UnitY * NoseHeight * scale, ahead);
        if (!Physics.Cast(eye, out var wall, NoseDistance * scale, ActorBase.COLLISION_LAYER_MASK, TriggerRule.Ignore))
            return Vector3.Zero;
        var away = wall.Normal with { Y = 0 };
        return away * MathF.Max(0, -Vector3.Dot(ahead, away)) * (NoseDistance * scale - wall.Distance);
    }

    /// <summary>Climbing a step changes the creature's height in one frame. This gives the body a moment to follow.</summary>
    private void AbsorbStep(Vector3 way, ActorGround ground)
    {
        if (actor.MoverCharController is var controller && controller.Exists())
        {
            if (ground.IsGrounded && ground.WasGrounded == true)
            {
                var normal = controller.GroundNormal;
                float slope = normal.Y > 0.1f ? -(way.X * normal.X + way.Z * normal.Z) / normal.Y : 0;
                if (MathF.Abs(way.Y - slope) > 0.02f)
                    _stepOffset = Math.Clamp(_stepOffset - way.Y + slope, -controller.StepHeight, LongestDrop);
            }
            else if (ground.DropsOffEdge)
                _stepOffset = MathF.Min(_stepOffset - way.Y, LongestDrop);
        }
        _stepOffset = Smooth(_stepOffset, 0, StepRate);
    }

    /// <summary>Tells the animators how fast the body moves and turns. The speed is relative to the size of the body.</summary>
    private void Animate(Vector3 velocity)
    {
        var offset = actor.OffsetTransform.Transform;
        float scale = MathF.Max(0.01f, actor.BodyTransform.Transform.LocalScale.Y);
        float speed = (velocity with { Y = 0 }).Length() * actor.Ground.PaceFactor / scale * (Vector3.Dot(velocity, offset.Forward) < 0 ? -1 : 1);
        _pace = Smooth(_pace, speed, 16);
        float yaw = offset.Angles.Y;
        float turn = Maths.DeltaAngle(_yaw, yaw) / Clock.DeltaTime / FullLean;
        _yaw = yaw;
        _lean = Smooth(_lean, Math.Clamp(turn, -1, 1), 9);
        foreach (var animator in actor.Animators)
        {
            animator.SetFloat(PaceParameter, MathF.Abs(_pace) < 0.02f ? 0 : _pace);
            animator.SetFloat(LeanParameter, _lean);
        }
    }

    /// <summary>
    /// Lets the bodies of other players' creatures step aside, so that no two bodies stand in the same spot. Creatures themselves can
    /// walk through each other, so that nobody can block a door.
    /// </summary>
    /// <param name="place">The real position of the creature. The body returns there when the space is free.</param>
    private void StepAside(Vector3 place, ActorGround ground)
    {
        var free = _body;
        if (place != _ledge)
            KeepDistances(place);
        // The ground may be higher or lower beside the creature's position.
        float climb = free != _body && ground.IsGrounded && ActorGround.FindBelow(_body, out var below) ? below.Y - _body.Y : 0;
        if (climb < -SeatHeight)
            (_body, _ledge, climb) = (free, place, 0);
        _stepOffset = Smooth(_stepOffset, Math.Clamp(climb, -BodyHeight, BodyHeight), StepRate);
    }

    private void KeepDistances(Vector3 place)
    {
        // The player's own body never steps aside, because the player controls it. Two other bodies share the distance.
        if (Avatar_Local.instance.OrNull() is { MeshesAreVisible: true } player)
            KeepDistance(player.Transform.Position, place, 1);
        var others = ActorBase.RegisteredNetworkAvatars;
        for (int i = 0; i < others.Count; i++)
        {
            var other = others[i].Stride;
            if (other != this && other._from is not null)
                KeepDistance(other._body, place, 0.5f);
        }
    }

    /// <param name="other">The position of the other body.</param>
    /// <param name="place">The real position of this creature.</param>
    /// <param name="share">The share of the missing distance by which this body moves.</param>
    private void KeepDistance(Vector3 other, Vector3 place, float share)
    {
        var away = _body - other;
        if (MathF.Abs(away.Y) > (actor.LoopedAction == ActorActionType.None ? BodyHeight : SeatHeight))
            return;
        away.Y = 0;
        float distance = away.Length();
        if (distance >= BodyDistance)
            return;
        away = distance > 0.001f ? away / distance : actor.Transform.Right;
        // If the other creature stands exactly in the way, walk around it.
        float beyond = Maths.Clamp01(-Vector3.Dot(place - other, away) / BodyDistance);
        var around = Vector3.Cross(Vector3.UnitY, away) * beyond;
        _body += (away + around) * (BodyDistance - distance) * share;
        _velocity -= away * MathF.Min(0, Vector3.Dot(_velocity, away)) * share;
    }
}
