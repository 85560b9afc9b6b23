// Lets the bodies of other players' creatures step aside, so that no two bodies stand in the same spot. Creatures themselves can
// walk through each other, so that nobody can block a door.
public partial class ActorBase
{
    /// <summary>The smallest distance between the middles of two bodies.</summary>
    private const float BodyDistance = 0.75f;

    /// <summary>How far beside another creature a guest appears.</summary>
    private const float GuestDistance = 1.1f;

    /// <summary>Degrees from the direction of the other creature, the best place first.</summary>
    private static readonly float[] _guestSides = [60, -60, 110, -110, 180, 0];

    /// <summary>Bodies with a larger difference in height are on different floors, and don't step aside.</summary>
    private const float BodyHeight = 1;

    /// <summary>A place for a guest, one step beside another creature and facing it. Where there is no room, the creature's own place.</summary>
    protected static Pose PlaceBeside(Transform other)
    {
        var chest = other.Position + Vector3.UnitY * BodyHeight / 2;
        foreach (float side in _guestSides)
        {
            var way = Vector3.Transform(other.Forward with { Y = 0 }, Rotations.FromAngles(0, side, 0)).Normalized();
            bool isFree = !Physics.Cast(new Ray(chest, way), out _, GuestDistance + BodyDistance / 2, COLLISION_LAYER_MASK, TriggerRule.Ignore);
            if (isFree && GroundBelow(other.Position + way * GuestDistance, out var ground)
                && MathF.Abs(ground.Y - other.Position.Y) < BodyHeight / 2)
                return new Pose(ground, Rotations.Look(-way));
        }
        return new Pose(other.Position, other.Rotation);
    }

    /// <param name="place">The real position of the creature. The body returns there when the space is free.</param>
    private void StepAside(Vector3 place)
    {
        var free = _strideBody;
        // The player's own body never steps aside, because the player controls it. Two other bodies share the distance.
        if (Avatar_Local.instance.OrNull() is { MeshesAreVisible: true } player)
            KeepDistance(player.transform.Position, place, 1);
        foreach (var other in _registeredNetworkAvatars)
        {
            if (!ReferenceEquals(other, this) && other._strideFrom is not null)
                KeepDistance(other._strideBody, place, 0.5f);
        }
        // The ground may be higher or lower beside the creature's position.
        float climb = free != _strideBody && _moverIsGrounded && GroundBelow(_strideBody, out var ground) ? ground.Y - _strideBody.Y : 0;
        _stepOffset = Smooth(_stepOffset, Math.Clamp(climb, -BodyHeight, BodyHeight), StepRate);
    }

    /// <param name="other">The position of the other body.</param>
    /// <param name="place">The real position of this creature.</param>
    /// <param name="share">The share of the missing distance by which this body moves.</param>
    private void KeepDistance(Vector3 other, Vector3 place, float share)
    {
        var away = _strideBody - other;
        if (MathF.Abs(away.Y) > BodyHeight)
            return;
        away.Y = 0;
        float distance = away.Length();
        if (distance >= BodyDistance)
            return;
        away = distance > 0.001f ? away / distance : transform.Right;
        // If the other creature stands exactly in the way, walk around it.
        float beyond = Maths.Clamp01(-Vector3.Dot(place - other, away) / BodyDistance);
        var around = Vector3.Cross(Vector3.UnitY, away) * beyond;
        _strideBody += (away + around) * (BodyDistance - distance) * share;
        _strideVelocity -= away * MathF.Min(0, Vector3.Dot(_strideVelocity, away)) * share;
    }
}
