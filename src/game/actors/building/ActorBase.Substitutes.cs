// What a creature shows where its look is damaged: nobody may be without a body, or without eyes.
public partial class ActorBase
{
    private ActorClassDefComponent? _substituteClass;

    /// <summary>The class of its look; the first one there is if no definition knows that.</summary>
    public ActorClassDefComponent? ClassDef => _substituteClass ?? Info?.ClassDefComponent;

    private void FindClass()
    {
        _substituteClass = null;
        if (Info is not { ClassDefComponent: null } info)
            return;
        _substituteClass = BaseDef.GetDefComponent<ActorClassDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true);
        LogError($"The look is of class \"{info.actorClassDefID}\", which no definition knows: it is shown as {_substituteClass?.defName}");
    }

    /// <summary>The look that creatures of this class begin with.</summary>
    internal ActorInfo? FirstLook => ClassDef?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo;

    /// <summary>What is to be worn on each place of the body. Of two parts for one place the last counts.</summary>
    private Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart> FindWorn(ActorInfo info)
    {
        var worn = new Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart>();
        foreach (var entry in _substituteClass is null ? info.AttachedBodyParts : [])
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is { } node)
                worn[node] = entry;
            else
                LogError($"The look has a body part \"{entry.bodyPartDefID}\" that no definition, or no place of the body, knows: it is left out");
        }
        foreach (var entry in FirstLook?.AttachedBodyParts ?? [])
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is not { } node || GetAttachedBodyPartOfType(node) is not null || !worn.TryAdd(node, entry))
                continue;
            if (_substituteClass is null)
                Log.Warning($"#Actor {Name}#: The look has nothing for {node.defName}: it gets {entry.BodyPartDefComponent.defName}", this);
        }
        return worn;
    }

    /// <summary>What a place of the body shows when its own part can't be loaded.</summary>
    private ActorInfoBodyPart? FindSubstitute(ActorBodyPart part)
    {
        if (part.instanceRenderer.Exists() || part.bodyPartInfo.BodyPartDefComponent is not { blank: false } missing)
            return null;
        var first = FirstLook?.GetAttachedBodyPartForNode(part.bodyPartNode.defID);
        if (first is null || first.bodyPartDefID == part.bodyPartInfo.bodyPartDefID)
            return null;
        LogError($"Body part {missing.defName} can't be shown: {first.BodyPartDefComponent?.defName} takes its place");
        return first;
    }
}
