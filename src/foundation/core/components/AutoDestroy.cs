/// <summary>Ends its object after a while.</summary>
public class AutoDestroy : ManagedBehaviour
{
    [Authored] private float _lifeTime = 2;

    protected override void MStart()
    {
        base.MStart();
        SceneObject.Destroy(_lifeTime);
    }
}
