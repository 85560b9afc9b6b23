/// <summary>Hides objects at the start that only help to build the scene.</summary>
public class ChangeOnPlay : ManagedBehaviour
{
    public SceneObject?[] objectDisable = [];

    protected override void MStart()
    {
        base.MStart();
        CoreSharedUtils.SetActiveUIGroup(objectDisable, false);
    }
}
