using Jitter2;

namespace Tamsel.Engine;

/// <summary>Holds or pulls the body of its object while it is switched on.</summary>
[Requires(typeof(RigidBody))]
public abstract class Joint : Component
{
    private protected override void SwitchedOn() => Physics.WorldOf(SceneObject).Joints.Add(this);

    private protected override void SwitchedOff() => Physics.WorldOf(SceneObject).Joints.Remove(this);

    /// <summary>Runs before each physics step.</summary>
    internal abstract void Hold(World library, float seconds);
}
