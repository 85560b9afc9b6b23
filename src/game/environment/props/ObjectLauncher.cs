/// <summary>Throws a copy of an object each time <see cref="Launch"/> is called.</summary>
public class ObjectLauncher : BehaviourBase
{
    private const float Spin = 5;

    public enum LaunchDirection { Forward = 0, Backward = 1, Left = 2, Right = 3, None = 4 }

    public SceneObject objectToLaunch;

    /// <summary>Where the copy begins.</summary>
    public Transform launchParent;

    /// <summary>The copy takes the material of this object.</summary>
    public SceneObject? copyMaterialFromObject;
    public LaunchDirection launchDirection;
    public Vector3 additiveLaunchDirection;
    public float launchForce;

    [Callable]
    public void Launch()
    {
        var thrown = objectToLaunch.Copy(launchParent.Position, launchParent.Rotation);
        thrown.Transform.LocalScale = Vector3.One;
        // Without such an object, or without a skin on it, the copy keeps its own material.
        var material = copyMaterialFromObject.OrNull()?.GetInChildren<SkinVisual>().OrNull()?.Material;
        if (material.Exists() && thrown.GetInChildren<MeshVisual>().OrNull() is { } visual)
            visual.Material = material;
        // A copy without a body is still made, but gets neither push nor spin.
        if (thrown.GetInChildren<RigidBody>().OrNull() is not { } body)
            return;
        // Uses the axes of the launcher itself, not those of launchParent. With None,
        // additiveLaunchDirection alone decides.
        var direction = launchDirection switch
        {
            LaunchDirection.Forward => Transform.Forward,
            LaunchDirection.Backward => -Transform.Forward,
            LaunchDirection.Left => -Transform.Right,
            LaunchDirection.Right => Transform.Right,
            _ => Vector3.Zero,
        } + additiveLaunchDirection;
        // The sum gives only the direction, and launchForce alone the strength: on a level
        // launcher, Forward plus (0, 1, 0) throws at 45 degrees upwards with the same force. If
        // both parts cancel out, there is no direction to normalise and the copy only spins.
        if (direction.LengthSquared() > 0)
            body.Kick(direction.Normalized() * launchForce);
        body.KickSpin(new Vector3(Rng.Range(-Spin, Spin), Rng.Range(-Spin, Spin), Rng.Range(-Spin, Spin)));
    }
}
