// Loads the model of a body part and attaches it to the skeleton.
public partial class ActorBodyPart
{
    /// <summary>
    /// MarkEyes sets or clears these. EyeAddRemove isn't among them: RefreshEyeDecals answers it by
    /// building the eye system anew, which InstantiateRoutine has just done when it calls MarkEyes.
    /// </summary>
    private static readonly ActorInfoDirtyType[] _eyeTypes =
    [
        ActorInfoDirtyType.EyeShapeSprite, ActorInfoDirtyType.EyeShapePosition, ActorInfoDirtyType.EyeShapeColor,
        ActorInfoDirtyType.EyePupilSprite, ActorInfoDirtyType.EyePupilPosition, ActorInfoDirtyType.EyePupilColor,
    ];

    private static readonly ActorInfoDirtyType[] _decalTypes =
        [ActorInfoDirtyType.DecalAddRemove, ActorInfoDirtyType.DecalSprite, ActorInfoDirtyType.DecalPosition, ActorInfoDirtyType.DecalColor];

    /// <summary>Loads the model. The old one stays until the new one is ready.</summary>
    public IEnumerator InstantiateRoutine()
    {
        if (ActorBase.NeedsRefreshSharedInstances)
            yield return parentActorBase.RefreshSharedInstances();
        if (bodyPartInfo.BodyPartDefComponent is not { } def || !parentActorBase.Exists())
        {
            Dbg.LogError("Failed to instantiate an unknown body part");
            yield break;
        }
        // A blank part is meant to have no model, so the previous one goes. A failed load further
        // down is different, since it leaves the old model in place.
        if (def.blank || string.IsNullOrEmpty(def.BundleIDDefComponent?.BundleID))
        {
            Destroy();
            yield break;
        }

        // This object keeps the bundles loaded. It becomes a part of the model at the end.
        var holder = new SceneObject("BundleRef_" + def.defName);
        // Set by the callback below while the routine waits. It stays null if the part has no
        // model definition or if loading fails, and both cases end at the check after the wait.
        SceneObject? loaded = null;
        var loads = new BundleDownloadCollection(holder);
        if (def.GetModelDefComponent is { } model)
        {
            loads.Add(model.GetModel(holder, parentActorBase.BodyTransform, it =>
            {
                loaded = it;
                // Switched off on arrival, so that it isn't seen together with the old model,
                // which stays until the swap.
                it.OrNull()?.SetActive(false);
            }, def: def.def));
        }
        yield return loads.WaitForQRoutines();
        // The creature can be destroyed during the wait. Then the loaded model is thrown away
        // without an error, since only a missing model on a living creature is a failure.
        if (!parentActorBase.Exists() || !loaded.Exists())
        {
            if (parentActorBase.Exists())
                Dbg.LogError($"Failed to instantiate bundle for actor body part {def.defName}", parentActorBase);
            loaded.OrNull()?.Destroy();
            holder.Destroy();
            yield break;
        }
        var skin = FindSkin(loaded);
        if (!skin.Exists())
        {
            // Keep the old model, since otherwise the creature would have none.
            loaded.Destroy();
            // The holder has no parent until the routine's last step, so each way out before that
            // has to destroy it by hand.
            holder.Destroy();
            yield break;
        }

        // SetModel clears the joint map and the material list in place. Without these copies,
        // nothing would know the old joints and materials any more when it's time to destroy them.
        var oldInstance = instanceObject.OrNull();
        List<ActorBoneInfo> oldJoints = [.. skeletonMap.Values];
        List<Material> oldMaterials = [.. instanceMaterials];
        SetModel(loaded, skin, def);
        if (EyeDecalEntries.Count > 0)
        {
            // Must follow SetModel, because the eyes are shown through the new model's materials.
            // The new system has no sprites yet, so all eye types are marked dirty. Otherwise,
            // RefreshEyeDecals would skip the steps that make them.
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
        // Both the eyes and the attachment can take several frames, so the creature may be gone by
        // now.
        if (!parentActorBase.Exists())
        {
            holder.Destroy();
            yield break;
        }
        if (oldInstance.Exists())
        {
            // Clothing has to move first, since the next line destroys the joints of the old
            // model.
            parentActorBase.MoveClothingToNewJoints();
            Destroy(oldInstance, oldJoints, oldMaterials);
        }
        parentActorBase.OnModelChanged(this);
        if (DecalEntries.Count > 0)
        {
            // Needs the new model, since the size of the decal texture comes from its main texture
            // and the second UV set of its mesh. Nothing is drawn here: the dirty types leave that
            // to the refresh steps for decals.
            InitDecalSystem();
            foreach (var type in _decalTypes)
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

    private static SkinVisual? FindSkin(SceneObject loaded)
    {
        // Inactive objects must be included, since the model was switched off as soon as it was
        // loaded.
        var skin = loaded.GetInChildren<SkinVisual>(inactive: true);
        if (skin.Exists())
            return skin;
        Dbg.LogError($"{loaded.Name} has no skinned mesh renderer and will not work correctly");
        foreach (var child in loaded.Children)
            Dbg.LogError($"{loaded.Name} has {child.Name}");
        return null;
    }

    /// <summary>
    /// Makes the loaded model the current one. It forgets the previous joints and materials without
    /// destroying them, so the caller must have copied the lists before.
    /// </summary>
    private void SetModel(SceneObject loaded, SkinVisual skin, ActorBodyPartDefComponent def)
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
            // Colours can come from the mesh or from a texture. Models without a texture also need them.
            material.SetKeyword("USECOLORID", true);
            // A new skin counts as one without decals. RefreshDecalsPostRoutine sets the inset to
            // 0 as soon as the part has some.
            material.SetFloat(_inset, PlainInset);
            instanceMaterials.Add(material);
        }
        // Comes after the loop, since the far model gets the materials collected there.
        SetFarModel(skin);
        ApplyColorsFromParentInfo();

        loaded.Transform.SetParentAndResetToZero(parentActorBase.BodyTransform.Transform);
        // A missing joint counts as an empty name, so the set holds no null.
        HashSet<string> skinned = [.. skin.Joints.Select(static joint => joint.OrNull()?.Name ?? "")];
        var root = loaded.Transform.FindChildByName("Skeleton");
        if (root.Exists())
            AddJointsToSkeletonMap(root, root, skinned);
        else
            Dbg.LogError($"{loaded.Name} has no Skeleton root node, so it can't follow the joints of its creature.");
    }

    /// <summary>Prepares the simpler model for creatures that are far away, if the part has one.</summary>
    private void SetFarModel(SkinVisual skin)
    {
        // Reset first, or a model without a far version would keep the renderer of the previous
        // one. Only direct children of the skin count, and if several have a SkinVisual, the last
        // one wins.
        farRenderer = null;
        foreach (var child in skin.SceneObject.Children)
        {
            if (child.Get<SkinVisual>() is { } far)
                farRenderer = far;
        }
        if (!farRenderer.Exists())
            return;
        // Both models share the same materials, so colours, decals and eyes that are set through
        // instanceMaterials show on both.
        for (int slot = 0; slot < instanceMaterials.Count; slot++)
            farRenderer.SetMaterial(slot, instanceMaterials[slot]);
        skin.CastsShadow = false;
        farRenderer.SceneObject.SetActive(true);
    }

    /// <summary>
    /// The creature is checked because it may have been destroyed while RefreshEyeDecals was
    /// waiting.
    /// </summary>
    private void MarkEyes(bool value)
    {
        foreach (var type in _eyeTypes)
            parentActorBase.OrNull()?.Info?.SetDirty(type, value);
    }

    public void Destroy()
    {
        instanceObject.OrNull()?.Destroy();
        instanceObject = null;
        instanceRenderer = farRenderer = null;
        DestroyDecalSystem();
        // Still writes to the materials through ShowEyes, so it must run before they are destroyed
        // and their list is cleared.
        DestroyEyeDecalSystem(true);
        DestroyAll(instanceMaterials);
        instanceMaterials.Clear();
        initedJointMatching = false;
        DestroyJoints(skeletonMap.Values);
        skeletonMap.Clear();
    }

    /// <summary>Destroys a model that was replaced, with its joints and materials.</summary>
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
        // A joint can already be gone, for example together with the joint it hung on, so each is
        // checked first.
        foreach (var joint in joints)
            joint.bone.OrNull()?.SceneObject.Destroy();
    }
}
