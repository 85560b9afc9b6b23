/// <summary>Switches off objects that only serve those who build a scene.</summary>
public class ActiveOnDebugOnly : ManagedBehaviour
{
    [Authored] private SceneObject[] _references = [];

    protected override void MStart()
    {
        base.MStart();
        foreach (var reference in _references)
            CoreSharedUtils.SetActive(reference, false);
    }
}
