/// <summary>Walks the player's own creature to places, as if the player steered it. Cutscenes use this.</summary>
public class Avatar_AutoMovement : BehaviourBase
{
    private const float CameraPitch = 10, WarpHeight = 0.1f, WaitAfterWarp = 60;
    private const float DetourLength = 25;

    // A creature is stuck if it has covered less than this in each of the last steps, on average. The steps have a fixed length, so
    // that the test doesn't depend on the frame rate.
    private const int StepsToStall = 30;
    private const float StepSeconds = 0.05f, ShortestStep = 0.05f;

    private Routine? _move;

    /// <summary>True during a move.</summary>
    public bool IsMoving { get; private set; }

    public Avatar_Local? Avatar => Avatar_Local.instance;

    [NotYetUsed("Use IsMoving.")]
    public bool GetIsMoving() => IsMoving;

    public void MoveToPoint(Vector3 point) => MoveToPoint(point, new AvatarAutoMovementOptions(), null);

    public void MoveToPoint(Vector3 point, AvatarAutoMovementOptions options) => MoveToPoint(point, options, null);

    [NotYetUsed("Use the overload with options and a callback.")]
    public void MoveToPoint(Vector3 point, Action? finishedCallback) => MoveToPoint(point, new AvatarAutoMovementOptions(), finishedCallback);

    public void MoveToPoint(Vector3 point, AvatarAutoMovementOptions options, Action? finishedCallback)
    {
        if (IsMoving)
            throw new ArgumentException("Cannot call MoveToPoint because the avatar is already moving to a point");
        _move = StartRoutine(MoveToPointCoroutine(point, options, finishedCallback));
    }

    /// <summary>Ends the current move. The creature stays where it is.</summary>
    public void Stop()
    {
        _move?.Stop();
        if (IsMoving)
            LetGo();
    }

    /// <summary>A routine that ends when the creature has arrived.</summary>
    public IEnumerator MoveToPointCoroutine(Vector3 point, AvatarAutoMovementOptions options, Action? finishedCallback)
    {
        IsMoving = true;
        options.SpeedPercent = Maths.Clamp01(options.SpeedPercent);
        yield return Walk(point, options, isDetour: false);
        LetGo();
        finishedCallback?.Invoke();
    }

    /// <summary>A routine that goes from point to point. The callback is called at each point, and once more at the end.</summary>
    [NotYetUsed("For ways with corners.")]
    public IEnumerator MovePlayerThroughPoints(List<Vector3> points, AvatarAutoMovementOptions options, Action? finishedCallback)
    {
        foreach (var point in points)
            yield return MoveToPointCoroutine(point, options, finishedCallback);
        finishedCallback?.Invoke();
    }

    /// <summary>A routine that goes from point to point. The callback is called at the end.</summary>
    [NotYetUsed("For ways with corners.")]
    public IEnumerator MovePlayerThroughPoints(List<(Vector3 Point, AvatarAutoMovementOptions Options)> targets, Action? finishedCallback)
    {
        foreach (var (point, options) in targets)
            yield return MoveToPointCoroutine(point, options, null);
        finishedCallback?.Invoke();
    }

    /// <inheritdoc cref="MovePlayerThroughPoints(List{ValueTuple{Vector3, AvatarAutoMovementOptions}}, Action?)"/>
    [NotYetUsed("For ways with corners.")]
    public IEnumerator MovePlayerThroughPoints(List<(Vector3 Point, AvatarAutoMovementOptions Options, Action? Callback)> targets,
        Action? finalFinishedCallback)
    {
        foreach (var (point, options, callback) in targets)
            yield return MoveToPointCoroutine(point, options, callback);
        finalFinishedCallback?.Invoke();
    }

    /// <param name="isDetour">Whether the creature only tries to get free. Then it gives up when it is stuck once more.</param>
    private IEnumerator Walk(Vector3 point, AvatarAutoMovementOptions options, bool isDetour)
    {
        var distances = new List<float>();
        Vector3? previous = null;
        double nextStep = 0;
        bool walksAround = false;
        while (true)
        {
            if (Avatar.OrNull() is not { } avatar)
            {
                Dbg.LogError("The player's creature can't walk on, because it is gone", this);
                yield break;
            }
            Steer(avatar, point);
            if (options.PointCameraAtTarget)
                CameraStartLookAt(point);
            if (Clock.Time >= nextStep)
            {
                nextStep = Clock.Time + StepSeconds;
                bool isStuck = IsStalled(previous, avatar.Transform.Position, distances);
                previous = avatar.Transform.Position;
                if (isStuck && isDetour)
                    yield break;
                if (isStuck && options.WarpOnStall)
                {
                    avatar.Transform.Position = point + Vector3.UnitY * WarpHeight;
                    TamselInputManager.instance.OrFail().MoveVectorOverride = null;
                    yield return Wait.Seconds(WaitAfterWarp);
                }
                else if (isStuck)
                {
                    distances.Clear();
                    walksAround = !walksAround;
                    if (walksAround)
                        yield return WalkAround(options.SpeedPercent);
                    else
                        avatar.ManuallyTriggerJump();
                }
            }
            if (avatar.Exists() && Vector3.Distance(point, avatar.Transform.Position) <= options.TargetEpsilon)
                yield break;
            yield return null;
        }
    }

    private static void Steer(Avatar_Local avatar, Vector3 point)
    {
        var way = Vector3.Transform(point - avatar.Transform.Position, Quaternion.Inverse(PlayerSteering.CameraYaw));
        TamselInputManager.instance.OrFail().MoveVectorOverride = new Vector2(way.X, way.Z).Normalized();
    }

    /// <summary>Adds a step to the list of the last ones, and tells whether the creature is stuck.</summary>
    public static bool IsStalled(Vector3? previousPosition, Vector3 position, List<float> distances)
    {
        if (previousPosition is not { } previous)
            return false;
        while (distances.Count >= StepsToStall)
            distances.RemoveAt(0);
        distances.Add(Vector3.Distance(previous, position));
        return distances.Count == StepsToStall && distances.Average() < ShortestStep;
    }

    /// <summary>A routine that goes to one side and back to the other, to get around an obstacle.</summary>
    public IEnumerator WalkAround(float speedPercent)
    {
        foreach (var side in new[] { Vector3.UnitX, -Vector3.UnitX })
        {
            if (Avatar.OrNull() is { } avatar)
            {
                yield return Walk(avatar.Transform.Position + side * DetourLength,
                    new AvatarAutoMovementOptions { SpeedPercent = speedPercent, PointCameraAtTarget = false }, isDetour: true);
            }
        }
    }

    /// <param name="angles">Pitch and yaw in degrees.</param>
    public void SetCameraRotationOverride(Vector2 angles) => TamselCamera.MouseOrbitingOverride = angles;
    public void DisableCameraRotationOverride() => TamselCamera.MouseOrbitingOverride = null;

    public void CameraStartLookAt(Vector3 point)
    {
        if (Avatar.OrNull() is not { } avatar)
            return;
        var way = (point - avatar.Transform.Position) with { Y = 0 };
        SetCameraRotationOverride(new Vector2(CameraPitch, Rotations.ToAngles(Rotations.Look(way)).Y));
    }

    public void CameraStopLookAt() => DisableCameraRotationOverride();

    /// <summary>Gives the creature and the camera back to the player.</summary>
    private void LetGo()
    {
        TamselInputManager.instance.OrNull()?.MoveVectorOverride = null;
        CameraStopLookAt();
        IsMoving = false;
    }

    /// <summary>Switching the component off also ends the current move.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        Stop();
    }
}
