// Builds the body parts of a creature. There is one for each place of the body, which is called a node.
public partial class ActorBase
{
    private const string DecalMaterialID = "ActorDecals/SharedMaterial";
    private const string EyeShapeMaterialID = "ActorDecals/SharedEyeShapeMaterial";
    private const string EyePupilMaterialID = "ActorDecals/SharedEyePupilMaterial";

    private static Material? _decalSharedMaterial, _eyeShapeSharedMaterial, _eyePupilSharedMaterial;

    private readonly List<ActorBodyPart> _attachedBodyParts = [];
    private readonly Dictionary<string, ActorBodyPart> _attachedNodeToBodyPartDict = [];
    private readonly List<Material> _allBodyPartMaterials = [];
    private ActorBodyPart? _headBodyPart, _bodyBodyPart;

    /// <summary>The body parts in the order in which they were first built.</summary>
    public IReadOnlyList<ActorBodyPart> AttachedBodyParts => _attachedBodyParts;

    public ActorBodyPart? GetAttachedBodyPartOfType(string nodeDefID) => _attachedNodeToBodyPartDict.GetValueOrDefault(nodeDefID);
    public ActorBodyPart? GetAttachedBodyPartOfType(ActorBodyPartNodeDefComponent? node) =>
        node is null ? null : GetAttachedBodyPartOfType(node.defID);
    public ActorBodyPart? HeadBodyPart => _headBodyPart ??= GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.HEAD);
    public ActorBodyPart? BodyBodyPart => _bodyBodyPart ??= GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.BODY);

    /// <summary>The materials of all body parts. The next call reuses the list.</summary>
    public List<Material> AllBodyPartMaterials
    {
        get
        {
            _allBodyPartMaterials.Clear();
            foreach (var part in _attachedBodyParts)
                _allBodyPartMaterials.AddRange(part.instanceMaterials);
            return _allBodyPartMaterials;
        }
    }

    /// <summary>Width and height of the textures for eyes and decals.</summary>
    public static int DecalResolution => (int)CorePlatformManager.DeviceQuality < 11 ? 256 : 512;

    // Materials of eyes and decals. Each creature copies them.
    public static Material? DecalSharedMaterial => _decalSharedMaterial.OrNull();
    public static Material? EyeShapeSharedMaterial => _eyeShapeSharedMaterial.OrNull();
    public static Material? EyePupilSharedMaterial => _eyePupilSharedMaterial.OrNull();

    public static bool NeedsRefreshSharedInstances =>
        !_decalSharedMaterial.Exists() || !_eyeShapeSharedMaterial.Exists() || !_eyePupilSharedMaterial.Exists();

    public IEnumerator RefreshSharedInstances()
    {
        var loads = new BundleDownloadCollection(SceneObject);
        if (!_decalSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(DecalMaterialID, static it => _decalSharedMaterial = it, inPriority: BundlePriority.High);
        if (!_eyeShapeSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(EyeShapeMaterialID, static it => _eyeShapeSharedMaterial = it, inPriority: BundlePriority.High);
        if (!_eyePupilSharedMaterial.Exists())
            loads.AddBundleGlobalLoad<Material>(EyePupilMaterialID, static it => _eyePupilSharedMaterial = it, inPriority: BundlePriority.High);
        yield return loads.WaitForQRoutines();
    }

    private IEnumerator BuildBodyParts()
    {
        if (Info is not { } info)
            yield break;
        info.RefreshAttachedBodyParts();
        info.SetDirty(ActorInfoDirtyType.BodyBodyParts, true);
        yield return RefreshBodyParts();
        info.SetDirty(ActorInfoDirtyType.BodyBodyParts, false);
    }

    /// <summary>Builds the body parts that have changed, all at the same time. Nodes that are not in the look stay as they are.</summary>
    internal IEnumerator RefreshBodyParts()
    {
        if (!IsDirty(ActorInfoDirtyType.BodyBodyParts) || Info is not { } info)
            yield break;
        var builds = new QRoutineCollection();
        foreach (var (node, entry) in FindWorn(info))
        {
            if (GetAttachedBodyPartOfType(node)?.bodyPartInfo.bodyPartDefID != entry.bodyPartDefID)
                builds.Add(BodyQRoutineGroup.StartQRoutine(SetBodyPartWithInfo(entry, node)));
        }
        yield return builds.WaitForQRoutines();
    }

    private IEnumerator SetBodyPartWithInfo(ActorInfoBodyPart entry, ActorBodyPartNodeDefComponent node)
    {
        if (!_attachedNodeToBodyPartDict.TryGetValue(node.defID, out var part))
        {
            _attachedNodeToBodyPartDict.Add(node.defID, part = new ActorBodyPart(this, entry, node));
            _attachedBodyParts.Add(part);
        }
        part.bodyPartInfo = entry;
        part.IsBuilding = true;
        yield return part.InstantiateRoutine();
        if (!IsDead && FindSubstitute(part) is { } other)
        {
            part.bodyPartInfo = other;
            yield return part.InstantiateRoutine();
        }
        part.IsBuilding = false;
    }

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
        SetDetailLevels();
        // The old model is gone. Show the new one at once, since the rest of the update can take longer.
        part.instanceTransform.OrNull()?.SetLayer(GetLayer.Actor());
    }

    /// <summary>Creatures that are smaller on the screen use simpler models. This is a share of the screen's height.</summary>
    private const float SimpleModelHeight = 0.16f;

    /// <summary>Makes all body parts change to their simpler models at the same distance.</summary>
    private void SetDetailLevels()
    {
        var (near, far) = (new DetailLevel { Height = SimpleModelHeight }, new DetailLevel { Height = 0 });
        foreach (var part in _attachedBodyParts)
        {
            if (part.instanceRenderer.OrNull() is not { } skin)
                continue;
            near.Visuals.Add(skin);
            far.Visuals.Add(part.farRenderer.OrNull() ?? skin);
        }
        var group = BodyTransform.Get<DetailGroup>();
        if (!group.Exists())
            group = BodyTransform.Add<DetailGroup>();
        group.SetLevels([near, far]);
    }

    internal void ResetSprings()
    {
        foreach (var spring in SceneObject.GetAllInChildren<SpringJoint>())
            spring.ResetToRest();
    }

    private void MUpdateBodyParts()
    {
        foreach (var part in _attachedBodyParts)
            part.MUpdate(_deltaTime);
    }

    public void ApplyMaterialBodyPartColors()
    {
        foreach (var part in _attachedBodyParts)
            part.ApplyColorsFromParentInfo();
    }

    public void ClearBodyParts()
    {
        _attachedBodyParts.Clear();
        _attachedNodeToBodyPartDict.Clear();
        _headBodyPart = _bodyBodyPart = null;
    }

    public void DestroyBodyParts()
    {
        foreach (var part in _attachedBodyParts)
            part.Destroy();
        ClearBodyParts();
    }
}
