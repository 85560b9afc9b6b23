/// <summary>Switches objects off that are only there for those who build the scene.</summary>
public class ChangeOnPlay : ManagedBehaviour
{
    public SceneObject?[] objectDisable = [];

    protected override void MStart()
    {
        base.MStart();
        CoreSharedUtils.SetActiveUIGroup(objectDisable, false);
    }
}
