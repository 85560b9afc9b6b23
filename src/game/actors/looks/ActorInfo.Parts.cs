// The class, the body parts and the proportions of a look.
public partial class ActorInfo
{
    private ActorClassDefComponent? _classDefComponent;
    private List<ActorInfoBodyPart>? _attachedBodyParts;

    public event Action<ActorInfoBodyPart>? OnBodyPartSet;

    public ActorClassDefComponent? ClassDefComponent => DefOf(ref _classDefComponent, actorClassDefID);

    /// <summary>Returns the component of a definition. Keeps it in a field until the id changes.</summary>
    internal static T? DefOf<T>(ref T? known, string id) where T : DefComponent =>
        known is not null && known.defID == id ? known : known = BaseDef.GetDefComponent<T>(id, true);

    public override void ResetCaches()
    {
        _classDefComponent = null;
        RefreshAttachedBodyParts();
    }

    /// <summary>
    /// The body parts that the creature has now. A node can have two. Reading this property removes further ones from the creature.
    /// </summary>
    public List<ActorInfoBodyPart> AttachedBodyParts => _attachedBodyParts ??= FindAttached();

    public void RefreshAttachedBodyParts() => _attachedBodyParts = null;

    private List<ActorInfoBodyPart> FindAttached()
    {
        var found = new List<ActorInfoBodyPart>();
        var further = new Dictionary<string, int>();
        foreach (var part in bodyParts)
        {
            if (!part.attached)
                continue;
            string node = part.NodeDefID;
            if (!further.TryGetValue(node, out int count))
                further.Add(node, 0);
            else if (count == 0)
                further[node] = 1;
            else
            {
                part.attached = false;
                continue;
            }
            found.Add(part);
        }
        return found;
    }

    /// <summary>Gives the creature a body part. The previous one for the same node stays in <see cref="bodyParts"/>.</summary>
    public void SetBodyPart(ActorBodyPartDefComponent? inPartDefComponent)
    {
        if (inPartDefComponent is null)
            return;
        var entry = bodyParts.Find(part => part.bodyPartDefID == inPartDefComponent.defID);
        if (entry is null)
            bodyParts.Add(entry = NewBodyPart(inPartDefComponent.defID));
        if (entry.attached)
            return;
        if (GetAttachedBodyPartForNode(inPartDefComponent.bodyPartNodeDefID) is { } old)
            old.attached = false;
        entry.attached = true;
        RefreshAttachedBodyParts();
        SetDirty(ActorInfoDirtyType.BodyBodyParts, true);
        OnBodyPartSet?.Invoke(entry);
    }

    /// <summary>The first look of the species has the patterns that its parts come with, also of those that it doesn't wear.</summary>
    private ActorInfoBodyPart NewBodyPart(string id)
    {
        var part = new ActorInfoBodyPart { bodyPartDefID = id };
        var first = ClassDefComponent?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo.bodyParts.Find(known => known.bodyPartDefID == id);
        part.DecalEntries.AddRange((first?.DecalEntries ?? []).Select(CopyOf));
        return part;
    }

    public ActorInfoBodyPart? GetAttachedBodyPartForNode(string inNodeDefID) => AttachedBodyParts.Find(part => part.NodeDefID == inNodeDefID);

    [NotYetUsed("The game asks by the node's id.")]
    public ActorInfoBodyPart? GetAttachedBodyPartForNode(BaseDef inNodeDef) => GetAttachedBodyPartForNode(inNodeDef.defID);

    [NotYetUsed("For species with several parts on one node. GetAttachedBodyPartForNode finds the only one.")]
    public List<ActorInfoBodyPart> GetBodyPartsForNode(string inNodeDefID) => AttachedBodyParts.FindAll(part => part.NodeDefID == inNodeDefID);

    [NotYetUsed("For species with several parts on one node. GetAttachedBodyPartForNode finds the only one.")]
    public List<ActorInfoBodyPart> GetBodyPartsForNode(BaseDef inNodeDef) => GetBodyPartsForNode(inNodeDef.defID);

    [NotYetUsed("The game compares the part on the node, from GetAttachedBodyPartForNode.")]
    public bool IsBodyPartAttached(ActorBodyPartDefComponent inDef) => AttachedBodyParts.Exists(part => part.bodyPartDefID == inDef.defID);

    public ActorInfoScaleGroup? GetScaleGroupWithDefID(string inGroupDefID) => scaleGroups.Find(group => group.scaleGroupDefID == inGroupDefID);

    /// <summary>
    /// Writes the look as JSON. If it is too long for the server, decals on body parts that the creature doesn't have now are left out. Nobody
    /// sees them, and they aren't counted while the player adds others.
    /// </summary>
    public string WriteForServer()
    {
        string text = FieldJson.Write(this);
        if (text.Length <= LookRequest.LongestLook)
            return text;
        var copy = this.Clone<ActorInfo>();
        foreach (var part in copy.bodyParts.Where(static part => !part.attached && part.DecalEntries.Count > 0).ToArray())
        {
            part.DecalEntries.Clear();
            text = FieldJson.Write(copy);
            if (text.Length <= LookRequest.LongestLook)
                break;
        }
        return text;
    }
}
