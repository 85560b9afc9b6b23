// Creatures don't stop each other: nobody can block a door. Instead, the visible bodies of other players' creatures step aside, so
// that no two bodies stand in the same spot.
public partial class ActorBase
{
    /// <summary>The least distance between the middles of two bodies.</summary>
    private const float BodyDistance = 0.75f;

    /// <summary>Bodies on different floors are not in each other's way.</summary>
    private const float BodyHeight = 1;

    /// <param name="place">Where the creature really is. The body returns there when the way is free.</param>
    private void StepAside(Vector3 place)
    {
        var free = _strideBody;
        // The player's own body never gives way, because the player steers it. Two others share the way.
        if (Avatar_Local.instance.OrNull() is { MeshesAreVisible: true } player)
            KeepAway(player.transform.Position, place, 1);
        foreach (var other in _registeredNetworkAvatars)
        {
            if (!ReferenceEquals(other, this) && other._strideFrom is not null)
                KeepAway(other._strideBody, place, 0.5f);
        }
        // The ground beside the place may be higher or lower.
        float climb = free != _strideBody && _moverIsGrounded && GroundBelow(_strideBody, out var ground) ? ground.Y - _strideBody.Y : 0;
        _stepOffset = Follow(_stepOffset, Math.Clamp(climb, -BodyHeight, BodyHeight), StepRate);
    }

    /// <param name="share">How much of the overlap this body makes up for.</param>
    private void KeepAway(Vector3 other, Vector3 place, float share)
    {
        var away = _strideBody - other;
        if (MathF.Abs(away.Y) > BodyHeight)
            return;
        away.Y = 0;
        float distance = away.Length();
        if (distance >= BodyDistance)
            return;
        away = distance > 0.001f ? away / distance : transform.Right;
        // A creature whose way leads straight through the other one walks around it.
        float beyond = Maths.Clamp01(-Vector3.Dot(place - other, away) / BodyDistance);
        var around = Vector3.Cross(Vector3.UnitY, away) * beyond;
        _strideBody += (away + around) * (BodyDistance - distance) * share;
        _strideVelocity -= away * MathF.Min(0, Vector3.Dot(_strideVelocity, away)) * share;
    }
}
