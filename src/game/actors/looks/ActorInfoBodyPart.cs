/// <summary>One body part of a look.</summary>
[Authored]
public partial class ActorInfoBodyPart
{
    public string bodyPartDefID = "";

    /// <summary>The creature wears it now.</summary>
    public bool attached;

    /// <summary>In the order in which they are drawn, the lowest first.</summary>
    [Authored] private List<ActorInfoDecalEntry> _decalEntries = [];

    public List<ActorInfoDecalEntry> DecalEntries => _decalEntries;
}
