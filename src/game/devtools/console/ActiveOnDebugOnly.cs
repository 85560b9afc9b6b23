/// <summary>Switches off objects that only serve those who build a scene.</summary>
[NotYetUsed("For developers who build a scene.")]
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
