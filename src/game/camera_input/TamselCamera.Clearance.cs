using Ardmoth;

// Turns the camera by itself, so that nothing hides the creature.
public partial class TamselCamera
{
    /// <summary>The cosine of 30 degrees. If keys or stick change their direction by more, the player steers anew.</summary>
    private const float SameDirection = 0.87f;
    private const float ForgetSpeed = 180;

    private static Vector2 _steering;
    private static float _ownTurn;
    private static int _ownTurnFrame;

    /// <summary>
    /// By how many degrees the camera has turned by itself since the player began to steer in one direction. The creature's
    /// movement ignores this turn. Otherwise, a straight run along a wall would become a curve.
    /// </summary>
    public static float OwnTurn => Clock.FrameCount - _ownTurnFrame <= 1 ? _ownTurn : 0;

    /// <returns>The pitch from which nothing hides the creature.</returns>
    private float ClearView(float pitch, float deltaTime)
    {
        if (_stateSettings is not { UseCameraCollision: true } || CameraClearance.Instance.OrNull() is not { } clearance)
            return pitch;
        var target = _cameraLookAtTransform!.Position;
        // Over the wall of a room, the camera would look from outside.
        if (!StaysInRoom)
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
