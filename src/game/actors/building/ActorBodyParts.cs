/// <summary>Builds the body parts of a creature. There is one for each place of the body, which is called a node.</summary>
internal sealed class ActorBodyParts(ActorBase actor)
{
    /// <summary>Creatures that are smaller on the screen use simpler models. This is a share of the screen's height.</summary>
    private const float SimpleModelHeight = 0.16f;

    private readonly List<ActorBodyPart> _parts = [];
    private readonly Dictionary<string, ActorBodyPart> _byNode = [];
    private readonly List<Material> _materials = [];

    /// <summary>The body parts in the order in which they were first built.</summary>
    internal List<ActorBodyPart> All => _parts;

    internal ActorBodyPart? OnNode(string nodeDefID) => _byNode.GetValueOrDefault(nodeDefID);

    /// <summary>The materials of all body parts. The next call reuses the list.</summary>
    internal List<Material> Materials
    {
        get
        {
            _materials.Clear();
            foreach (var part in _parts)
                _materials.AddRange(part.instanceMaterials);
            return _materials;
        }
    }

    internal IEnumerator Build()
    {
        if (actor.Info is not { } info)
            yield break;
        info.RefreshAttachedBodyParts();
        // The mark for changed parts is cleared before they load. If the player chooses another one meanwhile, it is set again.
        actor.SetDirty(ActorInfoDirtyType.BodyBodyParts, false);
        yield return Refresh();
    }

    /// <summary>Builds the body parts that have changed, all at the same time. Nodes that are not in the look stay as they are.</summary>
    internal IEnumerator Refresh()
    {
        if (actor.Info is not { } info)
            yield break;
        var builds = new QRoutineCollection();
        foreach (var (node, entry) in FindWorn(info))
        {
            if (OnNode(node.defID)?.bodyPartInfo.bodyPartDefID != entry.bodyPartDefID)
                builds.Add(actor.BodyQRoutineGroup.StartQRoutine(Set(entry, node)));
        }
        yield return builds.WaitForQRoutines();
    }

    private IEnumerator Set(ActorInfoBodyPart entry, ActorBodyPartNodeDefComponent node)
    {
        if (!_byNode.TryGetValue(node.defID, out var part))
        {
            _byNode.Add(node.defID, part = new ActorBodyPart(actor, entry, node));
            _parts.Add(part);
        }
        part.bodyPartInfo = entry;
        part.IsBuilding = true;
        yield return part.InstantiateRoutine();
        if (!actor.IsDead && FindSubstitute(part) is { } other)
        {
            part.bodyPartInfo = other;
            yield return part.InstantiateRoutine();
        }
        part.IsBuilding = false;
    }

    /// <summary>Finds the body part for each node. If the look has several for one node, the last one counts.</summary>
    private Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart> FindWorn(ActorInfo info)
    {
        var worn = new Dictionary<ActorBodyPartNodeDefComponent, ActorInfoBodyPart>();
        foreach (var entry in actor.Species.IsSubstitute ? [] : info.AttachedBodyParts)
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is { } node)
                worn[node] = entry;
            else
                actor.LogError($"The look has a body part \"{entry.bodyPartDefID}\" without a definition or a node. It is left out.");
        }
        foreach (var entry in actor.Species.FirstLook?.AttachedBodyParts ?? [])
        {
            if (entry.BodyPartDefComponent?.BodyPartNode is not { } node || OnNode(node.defID) is not null || !worn.TryAdd(node, entry))
                continue;
            if (!actor.Species.IsSubstitute)
                Log.Warning($"#Actor {actor.Name}#: The look has nothing for {node.defName}. It gets {entry.BodyPartDefComponent.defName}.", actor);
        }
        return worn;
    }

    /// <summary>Finds a replacement for a body part whose model can't be loaded.</summary>
    private ActorInfoBodyPart? FindSubstitute(ActorBodyPart part)
    {
        if (part.instanceRenderer.Exists() || part.bodyPartInfo.BodyPartDefComponent is not { blank: false } missing)
            return null;
        var first = actor.Species.FirstLook?.GetAttachedBodyPartForNode(part.bodyPartNode.defID);
        if (first is null || first.bodyPartDefID == part.bodyPartInfo.bodyPartDefID)
            return null;
        actor.LogError($"Body part {missing.defName} can't be shown. {first.BodyPartDefComponent?.defName} takes its place.");
        return first;
    }

    /// <summary>Makes all body parts change to their simpler models at the same distance.</summary>
    internal void SetDetailLevels()
    {
        var (near, far) = (new DetailLevel { Height = SimpleModelHeight }, new DetailLevel { Height = 0 });
        foreach (var part in _parts)
        {
            if (part.instanceRenderer.OrNull() is not { } skin)
                continue;
            near.Visuals.Add(skin);
            far.Visuals.Add(part.farRenderer.OrNull() ?? skin);
        }
        actor.BodyTransform.GetOrAdd<DetailGroup>().SetLevels([near, far]);
    }

    internal void Update(float seconds)
    {
        foreach (var part in _parts)
            part.MUpdate(seconds);
    }

    internal void ApplyColors()
    {
        foreach (var part in _parts)
            part.ApplyColorsFromParentInfo();
    }

    internal void Clear()
    {
        _parts.Clear();
        _byNode.Clear();
    }

    internal void Destroy()
    {
        foreach (var part in _parts)
            part.Destroy();
        Clear();
    }
}
