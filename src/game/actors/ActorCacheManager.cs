/// <summary>Keeps what creatures are built from.</summary>
public partial class ActorCacheManager : SingletonManagerBase<ActorCacheManager>
{
    public override bool HasInitRoutine() => true;

    public void ClearCache() { }
}
