// Replaces damaged parts of a look by those of the class's first look, so that no creature is without a body or eyes.
public partial class ActorBase
{
    private ActorClassDefComponent? _substituteClass;

    /// <summary>The class of the creature. A default class replaces one that has no definition.</summary>
    public ActorClassDefComponent? ClassDef => _substituteClass ?? Info?.ClassDefComponent;

    private void FindClass()
    {
        _substituteClass = null;
        if (Info is not { ClassDefComponent: null } info)
            return;
        _substituteClass = BaseDef.GetDefComponent<ActorClassDefComponent>(CraftableItemDefDefines.CLASS00_REDFOX, true);
        LogError($"The look has the class \"{info.actorClassDefID}\", which has no definition. It is shown as {_substituteClass?.defName}.");
    }

    /// <summary>The look with which creatures of this class begin.</summary>
    internal ActorInfo? FirstLook => ClassDef?.GetComponent<ActorInfoDefComponent>()?.serializedActorInfo;

    /// <summary>Finds the body part for each node. If the look has several for one node, the last one counts.</summary>
    private Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart> FindWorn(ActorInfo info)
    {
        var worn = new Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart>();
        foreach (var entry in _substituteClass is null ? info.AttachedBodyParts : [])
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is { } node)
                worn[node] = entry;
            else
                LogError($"The look has a body part \"{entry.bodyPartDefID}\" without a definition or a node. It is left out.");
        }
        foreach (var entry in FirstLook?.AttachedBodyParts ?? [])
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is not { } node || GetAttachedBodyPartOfType(node) is not null
                || !worn.TryAdd(node, entry))
            {
                continue;
            }
            if (_substituteClass is null)
                Log.Warning($"#Actor {Name}#: The look has nothing for {node.defName}. It gets {entry.BodyPartDefComponent.defName}.", this);
        }
        return worn;
    }

    /// <summary>Finds a replacement for a body part whose model can't be loaded.</summary>
    private ActorInfoBodyPart? FindSubstitute(ActorBodyPart part)
    {
        if (part.instanceRenderer.Exists() || part.bodyPartInfo.BodyPartDefComponent is not { blank: false } missing)
            return null;
        var first = FirstLook?.GetAttachedBodyPartForNode(part.bodyPartNode.defID);
        if (first is null || first.bodyPartDefID == part.bodyPartInfo.bodyPartDefID)
            return null;
        LogError($"Body part {missing.defName} can't be shown. {first.BodyPartDefComponent?.defName} takes its place.");
        return first;
    }
}
