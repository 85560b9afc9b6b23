using Ardmoth;

// Turns the camera by itself, so that nothing hides the creature.
public partial class TamselCamera
{
    /// <summary>The cosine of 30 degrees. If keys or stick change their direction by more, the player steers anew.</summary>
    private const float SameDirection = 0.87f;
    private const float ForgetSpeed = 180;

    /// <summary>How many seconds held keys can need to arrive again after the creature got none.</summary>
    private const double LongestGap = 0.2;

    private static Vector2 _steering;
    private static float _ownTurn;
    private static int _ownTurnFrame;
    private static double _deafAt = double.NegativeInfinity;

    /// <summary>
    /// By how many degrees the camera has turned by itself since the player began to steer in one direction. The creature's
    /// movement ignores this turn. Otherwise, a straight run along a wall would become a curve.
    /// </summary>
    public static float OwnTurn => Clock.FrameCount - _ownTurnFrame <= 1 ? _ownTurn : 0;

    /// <summary>
    /// Keys that are held while the camera snaps behind the creature lead on in the creature's direction. Otherwise, players who run towards
    /// the camera through a door would run straight back.
    /// </summary>
    private void KeepWay() => _ownTurn = _steering == Vector2.Zero ? 0
        : Maths.DeltaAngle(_cameraLookAtTransform!.Angles.Y,
            _mouseOrbitingY + Rotations.ToAngles(Rotations.Look(new Vector3(_steering.X, 0, _steering.Y))).Y);

    /// <summary>
    /// Notes when the player steers anew. On the way through a door, the creature gets no keys for a moment. Those that are held then still
    /// count as the same press.
    /// </summary>
    private static void FollowSteering(Vector2 steering)
    {
        if (steering == Vector2.Zero && TamselInputManager.instance.OrNull() is { HearsMoves: false })
            _deafAt = Clock.Time;
        bool isGap = steering == Vector2.Zero && Clock.Time - _deafAt is >= 0 and < LongestGap;
        if (!isGap && Vector2.Dot(steering, _steering) < SameDirection)
            (_ownTurn, _steering) = (0, steering);
    }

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
        FollowSteering(steering);
        _ownTurnFrame = Clock.FrameCount;
        if (MouseOrbitingActive)
            _ownTurn = Maths.MoveTowards(_ownTurn, 0, ForgetSpeed * deltaTime);
        if (MouseOrbitingActive || GameSettingsManager.instance.OrNull()?.CameraFollowSetting == false)
            return pitch;
        float turn = clearance.TurnAside(target, pitch, _mouseOrbitingY, _orbitDistance, steering.X, deltaTime);
        _mouseOrbitingY += turn;
        _mouseOrbitingDestY += turn;
        _ownTurn += turn;
        return pitch;
    }
}
