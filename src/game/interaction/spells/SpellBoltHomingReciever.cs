/// <summary>A sphere around a bolt. The bolt turns to the first target in it.</summary>
public class SpellBoltHomingReciever : ManagedBehaviour
{
    private SphereCollider? _collider;
    private SpellBoltController? _controller;

    protected override void MStart()
    {
        base.MStart();
        (_collider, _controller) = (Get<SphereCollider>(), SceneObject.GetInParents<SpellBoltController>());
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_controller.OrNull() is not { IsLaunching: true } bolt)
            return;
        if (other.SceneObject.Get<SpellBoltTarget>().Exists())
            bolt.SetHomingTarget(other.Transform.Position);
        else
            _collider.OrNull()?.Ignore(other);
    }
}
