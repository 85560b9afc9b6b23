/// <summary>Hides objects at the start that only help to build the scene.</summary>
[NotYetUsed("For scenes with objects that only help to build them. No scene has any.")]
public class ChangeOnPlay : ManagedBehaviour
{
    public SceneObject?[] objectDisable = [];

    protected override void MStart()
    {
        base.MStart();
        CoreSharedUtils.SetActiveUIGroup(objectDisable, false);
    }
}
