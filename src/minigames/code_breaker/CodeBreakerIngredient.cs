/// <summary>An ingredient of one colour. It lies on the wheel, is carried by a beetle, and ends in the cauldron.</summary>
[Requires(typeof(RigidBody))]
public class CodeBreakerIngredient : BehaviourBase
{
    public const float kDestroyFallHeight = -20;

    private const float SlowestSound = 1;

    public CodeColor color;

    public RigidBody? RigidBody { get; private set; }
    public Collider? Collider { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        (RigidBody, Collider) = (Get<RigidBody>(), Get<Collider>());
    }

    protected override void OnUpdate()
    {
        if (Transform.Position.Y <= kDestroyFallHeight)
            SceneObject.Destroy();
    }

    protected override void OnCollisionEnter(Collision collision)
    {
        if (RigidBody.OrNull() is { } body && body.Velocity.Length() >= SlowestSound)
            CodeBreakerAudio.PlayIngredientTypeCollide(color);
    }

    public void SetPhysics(bool kinematic, bool colliderEnabled)
    {
        RigidBody.OrNull()?.IsKinematic = kinematic;
        Collider.OrNull()?.Enabled = colliderEnabled;
    }

    public void Push(Vector3 force) => RigidBody.OrNull()?.Kick(force);

    /// <summary>Moves a kinematic ingredient or beetle in the physics steps, so that it pushes others aside.</summary>
    internal static Tween<Vector3> MoveBody(RigidBody body, Vector3 to, float seconds) =>
        Tweens.To(body, static moved => moved.Pose.Position, static (moved, place) => moved.MoveTo(place), to, seconds).On(TweenTime.Fixed);
}
