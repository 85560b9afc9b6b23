using Ardmoth;

// Turns by itself to keep the creature in view.
public partial class TamselCamera
{
    /// <summary>Cosine of the angle by which the player may change the direction of the keys or the stick before it counts as a new one.</summary>
    private const float SameDirection = 0.87f;
    private const float ForgetSpeed = 180;

    private static Vector2 _steering;
    private static float _ownTurn;
    private static int _ownTurnFrame;

    /// <summary>
    /// Degrees that the camera has turned by itself since the player began to steer in one direction. They don't change the
    /// creature's way: a run along a wall stays straight.
    /// </summary>
    public static float OwnTurn => Clock.FrameCount - _ownTurnFrame <= 1 ? _ownTurn : 0;

    /// <returns>The pitch from which the creature is seen.</returns>
    private float ClearView(float pitch, float deltaTime)
    {
        if (CameraClearance.Instance.OrNull() is not { } clearance)
            return pitch;
        var target = _cameraLookAtTransform!.Position;
        pitch += clearance.LookOver(target, pitch, _mouseOrbitingY, _orbitDistance, deltaTime);

        var steering = (TamselInputManager.instance.OrNull()?.GetMoveVector() ?? Vector2.Zero).Normalized();
        if (Vector2.Dot(steering, _steering) < SameDirection)
            (_ownTurn, _steering) = (0, steering);
        _ownTurnFrame = Clock.FrameCount;
        if (MouseOrbitingActive || GameSettingsManager.instance.OrNull()?.CameraFollowSetting == false)
        {
            _ownTurn = Maths.MoveTowards(_ownTurn, 0, ForgetSpeed * deltaTime);
            return pitch;
        }
        float turn = clearance.TurnAside(target, pitch, _mouseOrbitingY, _orbitDistance, steering.X, deltaTime);
        _mouseOrbitingY += turn;
        _mouseOrbitingDestY += turn;
        _ownTurn += turn;
        return pitch;
    }
}
