// The body parts of a creature, see ActorBodyParts.
public partial class ActorBase
{
    private readonly ActorBodyParts _bodyParts;

    /// <inheritdoc cref="ActorBodyParts.All"/>
    public IReadOnlyList<ActorBodyPart> AttachedBodyParts => _bodyParts.All;

    /// <inheritdoc cref="ActorBodyParts.Materials"/>
    public List<Material> AllBodyPartMaterials => _bodyParts.Materials;

    public ActorBodyPart? GetAttachedBodyPartOfType(string nodeDefID) => _bodyParts.OnNode(nodeDefID);

    [NotYetUsed("The game asks by the node's id.")]
    public ActorBodyPart? GetAttachedBodyPartOfType(ActorBodyPartNodeDefComponent? node) => node is null ? null : _bodyParts.OnNode(node.defID);

    public ActorBodyPart? HeadBodyPart => _bodyParts.OnNode(ActorBodyPartNodeDefDefines.HEAD);
    public ActorBodyPart? BodyBodyPart => _bodyParts.OnNode(ActorBodyPartNodeDefDefines.BODY);

    /// <inheritdoc cref="ActorBodyParts.Refresh"/>
    internal IEnumerator RefreshBodyParts() => _bodyParts.Refresh();

    /// <summary>
    /// Called when a part has a new model. Attaches it to the skeleton. In the first build of a creature, the rest is done for all
    /// parts together.
    /// </summary>
    internal void OnModelChanged(ActorBodyPart part)
    {
        InitJointMatching();
        if (BuildState != ActorBuildState.Built)
            return;
        InitAnimation();
        AdvanceAnimators();
        ResetSprings();
        ClearCachedChildRenderers();
        _bodyParts.SetDetailLevels();
        // The old model is gone. Show the new one at once, since the rest of the update can take longer.
        part.instanceTransform.OrNull()?.SetLayer(GetLayer.Actor());
    }

    internal void ResetSprings()
    {
        foreach (var spring in SceneObject.GetAllInChildren<SpringJoint>())
            spring.ResetToRest();
    }

    public void ApplyMaterialBodyPartColors() => _bodyParts.ApplyColors();
    public void ClearBodyParts() => _bodyParts.Clear();
    public void DestroyBodyParts() => _bodyParts.Destroy();
}
