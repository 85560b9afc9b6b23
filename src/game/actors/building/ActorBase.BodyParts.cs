// The body parts: one for each node of the body.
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

    /// <summary>In the order in which they were first built.</summary>
    public IReadOnlyList<ActorBodyPart> AttachedBodyParts => _attachedBodyParts;

    public ActorBodyPart? GetAttachedBodyPartOfType(string nodeDefID) => _attachedNodeToBodyPartDict.GetValueOrDefault(nodeDefID);
    public ActorBodyPart? GetAttachedBodyPartOfType(ActorBodyPartNodeDefComponent? node) => node is null ? null : GetAttachedBodyPartOfType(node.defID);
    public ActorBodyPart? HeadBodyPart => _headBodyPart ??= GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.HEAD);
    public ActorBodyPart? BodyBodyPart => _bodyBodyPart ??= GetAttachedBodyPartOfType(ActorBodyPartNodeDefDefines.BODY);

    /// <summary>Of all parts. The list is used again by the next call.</summary>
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

    // --- Materials that all creatures copy for their pictures ---------------------------------------------------

    /// <summary>Pixels of the pictures on a creature, both ways.</summary>
    public static int DecalResolution => (int)CorePlatformManager.DeviceQuality < 11 ? 256 : 512;

    public static Material? DecalSharedMaterial => _decalSharedMaterial.OrNull();
    public static Material? EyeShapeSharedMaterial => _eyeShapeSharedMaterial.OrNull();
    public static Material? EyePupilSharedMaterial => _eyePupilSharedMaterial.OrNull();

    public static bool NeedsRefreshSharedInstances => !_decalSharedMaterial.Exists() || !_eyeShapeSharedMaterial.Exists() || !_eyePupilSharedMaterial.Exists();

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

    // --- Build --------------------------------------------------------------------------------------------------

    private IEnumerator BuildBodyParts()
    {
        if (Info is not { } info)
            yield break;
        info.RefreshAttachedBodyParts();
        info.SetDirty(ActorInfoDirtyType.BodyBodyParts, true);
        yield return RefreshBodyParts();
        info.SetDirty(ActorInfoDirtyType.BodyBodyParts, false);
    }

    /// <summary>Builds the parts that have changed, side by side. A node that the look leaves empty keeps what it has.</summary>
    private IEnumerator RefreshBodyParts()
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

    /// <summary>A part's new model hangs on the skeleton from here on. In a first build the rest is done for all parts at once.</summary>
    internal void TakeIn(ActorBodyPart part)
    {
        InitJointMatching();
        if (BuildState != ActorBuildState.Built)
            return;
        InitAnimation();
        AdvanceAnimators();
        ResetSprings();
        ClearCachedChildRenderers();
        ArrangeDetail();
        // The old model is gone: the new one must not wait for the rest of the refresh to be seen.
        part.instanceTransform.OrNull()?.SetLayer(GetLayer.Actor());
    }

    /// <summary>Below this share of the picture's height a creature shows its plainer skins.</summary>
    private const float PlainBelow = 0.16f;

    /// <summary>All parts change to their plainer skins together.</summary>
    private void ArrangeDetail()
    {
        var (near, far) = (new DetailLevel { Height = PlainBelow }, new DetailLevel { Height = 0 });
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

    private void ResetSprings()
    {
        foreach (var spring in SceneObject.GetAllInChildren<SpringJoint>())
            spring.ResetToRest();
    }

    // --- Each frame and end -------------------------------------------------------------------------------------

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
