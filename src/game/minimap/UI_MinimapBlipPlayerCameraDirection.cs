/// <summary>Turns around the player's mark on a map, to show where the camera looks.</summary>
public class UI_MinimapBlipPlayerCameraDirection : BehaviourBase
{
    private float _startOffset;

    protected override void OnStart() => _startOffset = Transform.LocalAngles.Z;

    protected override void OnUpdate()
    {
        if (PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is { } camera && Avatar_Local.instance.OrNull() is { } player)
            Transform.LocalRotation = Rotations.FromAngles(0, 0, player.Transform.Angles.Y - camera.Transform.Angles.Y + _startOffset);
    }
}
