/// <summary>One body part of a look.</summary>
[Authored]
public class ActorInfoBodyPart : IFieldHooks
{
    [ChartDef("CraftableItem")] public string bodyPartDefID = "";

    /// <summary>The creature wears it now.</summary>
    public bool attached;

    /// <summary>In the order in which they are drawn, the lowest first.</summary>
    [Authored] private List<ActorInfoDecalEntry> _decalEntries = [];

    public List<ActorInfoDecalEntry> DecalEntries => _decalEntries;

    private readonly List<ActorInfoDecalEntry> _tempDecalEntries = [];
    private ActorBodyPartDefComponent? _bodyPartDefComponent;

    public ActorBodyPartDefComponent? BodyPartDefComponent => ActorInfo.DefOf(ref _bodyPartDefComponent, bodyPartDefID);
    public BaseDef? BodyPartDef => BaseDef.GetDef(bodyPartDefID, true);

    /// <summary>Where on the body it sits; empty for a part that no definition knows.</summary>
    public string NodeDefID => BodyPartDefComponent?.bodyPartNodeDefID ?? "";

    /// <summary>Without those that come with the part. The list is used again by the next call.</summary>
    public List<ActorInfoDecalEntry> DecalEntriesWithoutDefaults
    {
        get
        {
            _tempDecalEntries.Clear();
            foreach (var entry in _decalEntries)
            {
                if (!entry.isDefault)
                    _tempDecalEntries.Add(entry);
            }
            return _tempDecalEntries;
        }
    }

    /// <summary>They belong to the definition: all creatures with this part share them.</summary>
    public List<ActorInfoDecalEntry> EyeDecalEntries => BodyPartDefComponent?.eyeDecals ?? [];

    public void ResetCaches() => _bodyPartDefComponent = null;

    void IFieldHooks.BeforeWrite() { }
    void IFieldHooks.AfterRead() => ResetCaches();
}
