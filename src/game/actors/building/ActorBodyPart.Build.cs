// From an entry of the look to a model that hangs on the skeleton.
public partial class ActorBodyPart
{
    private static readonly ActorInfoDirtyType[] _allOfTheEyes =
    [
        ActorInfoDirtyType.EyeShapeSprite, ActorInfoDirtyType.EyeShapePosition, ActorInfoDirtyType.EyeShapeColor,
        ActorInfoDirtyType.EyePupilSprite, ActorInfoDirtyType.EyePupilPosition, ActorInfoDirtyType.EyePupilColor,
    ];

    private static readonly ActorInfoDirtyType[] _allOfTheDecals =
        [ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalSprite, ActorInfoDirtyType.DecalPosition, ActorInfoDirtyType.DecalColor];

    /// <summary>The old model stays until the new one is ready to take its place.</summary>
    public IEnumerator InstantiateRoutine()
    {
        if (ActorBase.NeedsRefreshSharedInstances)
            yield return parentActorBase.RefreshSharedInstances();
        if (bodyPartInfo.BodyPartDefComponent is not { } def || !parentActorBase.Exists())
        {
            Dbg.LogError("Failed to instantiate an unknown body part");
            yield break;
        }
        if (def.blank || string.IsNullOrEmpty(def.BundleIDDefComponent?.BundleID))
        {
            Destroy();
            yield break;
        }

        // What is loaded stays in memory as long as this object lives.
        var holder = new SceneObject("BundleRef_" + def.defName);
        SceneObject? loaded = null;
        var loads = new BundleDownloadCollection(holder);
        if (def.GetModelDefComponent is { } model)
        {
            loads.Add(model.GetModel(holder, parentActorBase.BodyTransform, it =>
            {
                loaded = it;
                it.OrNull()?.SetActive(false);
            }, def: def.def));
        }
        yield return loads.WaitForQRoutines();
        if (!parentActorBase.Exists() || !loaded.Exists())
        {
            if (parentActorBase.Exists())
                Dbg.LogError($"Failed to instantiate bundle for actor body part {def.defName}", parentActorBase);
            loaded.OrNull()?.Destroy();
            holder.Destroy();
            yield break;
        }
        var skin = Find(loaded);
        if (!skin.Exists())
        {
            // Whatever the creature wore there stays: better the old ears than none.
            loaded.Destroy();
            holder.Destroy();
            yield break;
        }

        var oldInstance = instanceObject.OrNull();
        List<ActorBoneInfo> oldJoints = [.. skeletonMap.Values];
        List<Material> oldMaterials = [.. instanceMaterials];
        Take(loaded, skin, def);
        if (EyeDecalEntries.Count > 0)
        {
            InitEyeDecalSystem();
            MarkEyes(true);
            yield return RefreshEyeDecals();
            MarkEyes(false);
        }
        if (CoreBundleManager2.BundleExists(def.FXAttachmentBundleID) && FXAttachNode.OrNull() is { } at)
        {
            loads.AddBundleInstantiate<SceneObject>(def.FXAttachmentBundleID, at, false, it => attachmentInstanceObject = it);
            yield return loads.WaitForQRoutines();
        }
        if (!parentActorBase.Exists())
        {
            holder.Destroy();
            yield break;
        }
        if (oldInstance.Exists())
            Destroy(oldInstance, oldJoints, oldMaterials);
        parentActorBase.TakeIn(this);
        if (DecalEntries.Count > 0)
        {
            InitDecalSystem();
            foreach (var type in _allOfTheDecals)
                parentActorBase.Info?.SetDirty(type, true);
        }
        else
            DestroyDecalSystem();
        if (instanceTransform.OrNull() is { } place)
        {
            place.ResetToZero();
            holder.Transform.SetParentAndResetToZero(place);
        }
        else
            holder.Destroy();
    }

    private static SkinVisual? Find(SceneObject loaded)
    {
        var skin = loaded.GetInChildren<SkinVisual>(inactive: true);
        if (skin.Exists())
            return skin;
        Dbg.LogError($"{loaded.Name} has no skinned mesh renderer and will not work correctly");
        foreach (var child in loaded.Children)
            Dbg.LogError($"{loaded.Name} has {child.Name}");
        return null;
    }

    private void Take(SceneObject loaded, SkinVisual skin, ActorBodyPartDefComponent def)
    {
        skeletonMap.Clear();
        instanceMaterials.Clear();
        _fxAttachNode = null;
        initedJointMatching = instanceRendererBroken = false;
        instanceObject = loaded;
        instanceRenderer = skin;
        loaded.Transform.SetLayer(GetLayer.Decal());
        loaded.Name = $"{parentActorBase.ClassDef?.defName}_{bodyPartNode.defName}";
        for (int slot = 0; slot < skin.MaterialCount; slot++)
        {
            if (skin.OwnMaterial(slot) is not { } material)
                continue;
            material.Name = def.defName + "_Mat";
            // Painted on the mesh, in a picture, or both: a part without a picture takes the look's colours too.
            material.SetKeyword("USECOLORID", true);
            instanceMaterials.Add(material);
        }
        TakeFar(skin);
        ApplyColorsFromParentInfo();

        loaded.Transform.SetParentAndResetToZero(parentActorBase.BodyTransform.Transform);
        HashSet<string> skinned = [.. skin.Joints.Select(static joint => joint.OrNull()?.Name ?? "")];
        var root = loaded.Transform.FindChildByName("Skeleton");
        if (root.Exists())
            AddJointsToSkeletonMap(root, root, skinned);
        else
            Dbg.LogError($"{loaded.Name} has no Skeleton root node: it will not follow its creature's joints");
    }

    private void TakeFar(SkinVisual skin)
    {
        farRenderer = null;
        foreach (var child in skin.SceneObject.Children)
        {
            if (child.Get<SkinVisual>() is { } far)
                farRenderer = far;
        }
        if (!farRenderer.Exists())
            return;
        for (int slot = 0; slot < instanceMaterials.Count; slot++)
            farRenderer.SetMaterial(slot, instanceMaterials[slot]);
        skin.CastsShadow = false;
        farRenderer.SceneObject.SetActive(true);
    }

    private void MarkEyes(bool value)
    {
        foreach (var type in _allOfTheEyes)
            parentActorBase.OrNull()?.Info?.SetDirty(type, value);
    }

    // --- End ----------------------------------------------------------------------------------------------------

    public void Destroy()
    {
        instanceObject.OrNull()?.Destroy();
        instanceObject = null;
        instanceRenderer = farRenderer = null;
        DestroyDecalSystem();
        DestroyEyeDecalSystem(true);
        DestroyAll(instanceMaterials);
        instanceMaterials.Clear();
        initedJointMatching = false;
        DestroyJoints(skeletonMap.Values);
        skeletonMap.Clear();
    }

    /// <summary>Only a model that was replaced, with its joints.</summary>
    private static void Destroy(SceneObject instance, List<ActorBoneInfo> joints, List<Material> materials)
    {
        instance.Destroy();
        DestroyAll(materials);
        DestroyJoints(joints);
    }

    private static void DestroyAll(List<Material> materials)
    {
        foreach (var material in materials)
            material.Destroy();
    }

    private static void DestroyJoints(IEnumerable<ActorBoneInfo> joints)
    {
        foreach (var joint in joints)
            joint.bone.OrNull()?.SceneObject.Destroy();
    }
}
