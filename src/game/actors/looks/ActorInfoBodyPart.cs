/// <summary>A body part in a look.</summary>
[Authored]
public class ActorInfoBodyPart : IFieldHooks
{
    [ChartDef("CraftableItem")] public string bodyPartDefID = "";

    /// <summary>Whether the creature has the part now.</summary>
    public bool attached;

    /// <summary>The decals, the lowest first.</summary>
    [Authored] private List<ActorInfoDecalEntry> _decalEntries = [];

    public List<ActorInfoDecalEntry> DecalEntries => _decalEntries;

    private readonly List<ActorInfoDecalEntry> _tempDecalEntries = [];
    private ActorBodyPartDefComponent? _bodyPartDefComponent;

    public ActorBodyPartDefComponent? BodyPartDefComponent => ActorInfo.DefOf(ref _bodyPartDefComponent, bodyPartDefID);
    public BaseDef? BodyPartDef => BaseDef.GetDef(bodyPartDefID, true);

    /// <summary>The node of the body to which the part belongs. Empty if the part has no definition.</summary>
    public string NodeDefID => BodyPartDefComponent?.bodyPartNodeDefID ?? "";

    /// <summary>The decals without those that the part has from the start. The next call reuses the list.</summary>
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

    /// <summary>The eyes. They belong to the definition, so all creatures with this part share them.</summary>
    public List<ActorInfoDecalEntry> EyeDecalEntries => BodyPartDefComponent?.eyeDecals ?? [];

    public void ResetCaches() => _bodyPartDefComponent = null;

    void IFieldHooks.BeforeWrite() { }
    void IFieldHooks.AfterRead() => ResetCaches();
}
