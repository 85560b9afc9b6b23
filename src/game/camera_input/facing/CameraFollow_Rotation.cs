/// <summary>Turns an object towards the player, as long as the player is in the area that the object faced at first.</summary>
public class CameraFollow_Rotation : ManagedBehaviour
{
    /// <summary>Half of the area's width, in degrees.</summary>
    public float viewAngle = 90;

    // The position is read once per frame for all objects.
    private static int _lastFramePlayerPositionUpdated;
    private static bool _playerIsNull = true;
    private static Vector3 _playerPosition;

    private Vector3 _forward;

    protected override void MStart()
    {
        base.MStart();
        _forward = transform.Forward;
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        FindPlayer();
        var way = _playerPosition - transform.Position;
        if (!_playerIsNull && Maths.Angle(_forward, way) < viewAngle)
            transform.Rotation = Rotations.Look(way);
    }

    private static void FindPlayer()
    {
        if (_lastFramePlayerPositionUpdated == Clock.FrameCount)
            return;
        _lastFramePlayerPositionUpdated = Clock.FrameCount;
        _playerIsNull = !Avatar_Local.instance.Exists();
        if (!_playerIsNull)
            _playerPosition = Avatar_Local.instance!.Transform.Position;
    }
}
