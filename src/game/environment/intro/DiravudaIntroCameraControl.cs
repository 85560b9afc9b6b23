/// <summary>Moves a camera a little to the side while the player drags or steers, so that near things move in front of far ones.</summary>
public class DiravudaIntroCameraControl : BehaviourBase
{
    private const float PerAxis = 0.00003f, Near = 0.01f;

    public Transform cameraTarget;
    public Vector2 offsetMultiplier = Vector2.One;
    public Vector2 maxOffset = Vector2.One;
    public float smoothTime = 0.5f;

    private bool previousRotating;
    private Vector2 startRotateVector, previousRotateVector;
    private Vector3 currentVelocity;

    protected override void OnUpdate()
    {
        if (TamselInputManager.instance.OrNull() is not { } input || !ActionInput.IsReady)
            return;
        var rotation = input.GetRotationVector() * PerAxis;
        var at = rotation.LengthSquared() < 1e-10f ? previousRotateVector : Vector2.One - rotation;
        bool rotating = TamselInputManager.InputPlayer.IsHeld(InputMapConsts.CameraOrbit);
        if (rotating && !previousRotating)
            startRotateVector = at;
        (previousRotating, previousRotateVector) = (rotating, at);

        var drag = rotating ? at - startRotateVector : Vector2.Zero;
        var move = input.GetMoveVector();
        var goal = Vector2.Clamp(new Vector2(drag.X - move.X, drag.Y + move.Y) * offsetMultiplier, -maxOffset, maxOffset);
        var place = cameraTarget.LocalPosition;
        var next = Maths.SmoothDamp(place, new Vector3(goal, place.Z), ref currentVelocity, smoothTime, Clock.DeltaTime);
        cameraTarget.LocalPosition = new Vector3(Snap(next.X, goal.X), Snap(next.Y, goal.Y), place.Z);
    }

    /// <summary>Ends the way at the goal. Only there: the first steps away from the middle are as small as the last ones.</summary>
    private static float Snap(float value, float goal) => MathF.Abs(value - goal) < Near ? goal : value;
}
