/// <summary>Brings the player's creature into the picture of a camera that shows a group.</summary>
public class AddPlayerToCameraTargetGroup : BehaviourBase
{
    private const float Weight = 1, Radius = 2;

    /// <summary>None: the one beside it.</summary>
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
