/// <summary>Adds the player's creature to the objects that a group camera shows.</summary>
public class AddPlayerToCameraTargetGroup : BehaviourBase
{
    private const float Weight = 1, Radius = 2;

    /// <summary>The group. If null, the one on the same object is used.</summary>
    public TargetGroup? targetGroup;

    protected override void OnStart() => StartRoutine(Add());

    private IEnumerator Add()
    {
        targetGroup = targetGroup.OrNull() ?? Get<TargetGroup>();
        while (!Avatar_Local.instance.Exists())
            yield return null;
        targetGroup.OrNull()?.Add(Avatar_Local.instance.Transform, Weight, Radius);
    }
}
