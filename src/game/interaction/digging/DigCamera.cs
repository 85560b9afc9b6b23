using Ardmoth;

/// <summary>Takes the camera away from the camera system while the player digs, and gives it back.</summary>
internal sealed class DigCamera
{
    private Pose _from, _to;
    private float _elapsed, _seconds;

    internal bool IsTaken { get; private set; }

    private static CameraSystem? System => PlayerCamera.instance.OrNull()?.CachedCameraSystem;

    /// <summary>Begins the way to the side of the player's creature.</summary>
    internal bool TryTake(Vector3 spot, SocialExpanseDigSpotSettings settings)
    {
        if (System.OrNull() is not { } system || Avatar_Local.instance.OrNull()?.Transform.Position is not { } player)
            return false;
        var start = system.Transform.Position;
        var way = spot - start;
        // The camera stays on its side of the line between itself and the spot.
        float side = Vector3.Cross(way, start - player).Y > 0 ? -1 : 1;
        var end = player + Vector3.Cross(way, Vector3.UnitY).Normalized() * side * MathF.Abs(settings.cameraOffset.X)
            + way.Normalized() * settings.cameraOffset.Z + Vector3.UnitY * settings.cameraOffset.Y;
        system.Enabled = false;
        IsTaken = true;
        Begin(system, new Pose(end, Rotations.Look(player - end)), settings);
        return true;
    }

    /// <summary>Begins the way back to where the camera system would put the camera now.</summary>
    internal bool TryTurnBack(SocialExpanseDigSpotSettings settings)
    {
        if (!IsTaken || System.OrNull() is not { } system)
            return false;
        Begin(system, Follow(system), settings);
        return true;
    }

    private static Pose Follow(CameraSystem system)
    {
        if (system.CurrentCameraStateDefinition.OrNull()?.State is not { } state)
            return system.Transform.Pose;
        state.UpdateCamera(Clock.DeltaTime);
        return new Pose(state.Position, state.Rotation);
    }

    private void Begin(CameraSystem system, Pose to, SocialExpanseDigSpotSettings settings)
    {
        (_from, _to, _elapsed) = (system.Transform.Pose, to, 0);
        _seconds = settings.camMoveSpeed * Vector3.Distance(_from.Position, to.Position);
    }

    /// <returns>True once the camera has arrived.</returns>
    internal bool Advance()
    {
        if (System.OrNull() is not { } system)
            return true;
        float share = _elapsed >= _seconds ? 1 : _elapsed / _seconds;
        system.Transform.Pose = new Pose(Vector3.Lerp(_from.Position, _to.Position, share), Quaternion.Slerp(_from.Rotation, _to.Rotation, share));
        _elapsed += Clock.DeltaTime;
        return share >= 1;
    }

    internal void GiveBack()
    {
        IsTaken = false;
        if (System.OrNull() is not { } system)
            return;
        system.Transform.Pose = Follow(system);
        PlayerCamera.instance.OrNull()?.UpdateTargetPlayerTransform();
        system.Enabled = true;
    }
}
