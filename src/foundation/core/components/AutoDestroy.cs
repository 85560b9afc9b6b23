/// <summary>Destroys its object after some seconds.</summary>
public class AutoDestroy : ManagedBehaviour
{
    [Authored] private float _lifeTime = 2;

    protected override void MStart()
    {
        base.MStart();
        SceneObject.Destroy(_lifeTime);
    }
}
