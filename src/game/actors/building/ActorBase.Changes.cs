// The parts of the look that have changed since the creature was last updated. See ActorRefresh.
public partial class ActorBase
{
    private readonly ActorRefresh _refresh;

    public static IReadOnlyList<ActorInfoDirtyType> DirtyEnumTypes => ActorRefresh.Types;

    public bool IsAnyDirty => _refresh.HasAny;
    public List<ActorInfoDirtyType> AllDirty => _refresh.All;

    public bool IsDirty(ActorInfoDirtyType inType) => _refresh.Has(inType);
    public void SetDirty(ActorInfoDirtyType inType, bool inValue) => _refresh.Set(inType, inValue);
    public void SetAllDirty(bool inValue) => _refresh.SetAll(inValue);

    /// <inheritdoc cref="ActorRefresh.Start"/>
    public void InitRefreshDirtyUpdateCheck() => _refresh.Start();

    /// <inheritdoc cref="ActorRefresh.Update"/>
    [NotYetUsed("The creature updates itself after changes.")]
    public IEnumerator RefreshDirtyRoutine() => _refresh.Update();
}
