public partial class ActorBase
{
    /// <summary>One piece of clothing on a creature: a stiff one hangs on a joint, a soft one moves with all joints that it knows.</summary>
    public class AttachedClothingItem(ActorBase parent, ActorClothingDefComponent def, ActorAttachNodeDefComponent node)
    {
        private static readonly int[] _colorIDs = [Names.Id("_ColorID1HSV"), Names.Id("_ColorID2HSV"), Names.Id("_ColorID3HSV"), Names.Id("_ColorID4HSV")];

        public readonly ActorBase parentActorBase = parent;

        /// <summary>The entry of the look that it shows.</summary>
        public ActorInfoClothingItem? clothingItemInfo;
        public readonly ActorClothingDefComponent clothingDefComponent = def;
        public readonly ActorAttachNodeDefComponent attachNode = node;
        public SceneObject? instanceObject;
        public Transform? instanceTransform;
        public Visual? instanceRenderer;
        public Material? instanceMaterial;

        /// <summary>Everything in its model, by the names that it came with.</summary>
        public readonly Dictionary<string, ActorBoneInfo> skeletonMap = [];

        private bool _isRemoved;

        public Transform? GetSkeletonJointTransform(string inName) => skeletonMap.TryGetValue(inName, out var joint) ? joint.bone.OrNull() : null;

        // --- Loading --------------------------------------------------------------------------------------------

        public void Instantiate() => parentActorBase.ClothingQRoutineGroup.StartQRoutine(InstantiateRoutine(), canceledAction: _ => Remove());

        public IEnumerator InstantiateRoutine()
        {
            string? classDefID = parentActorBase.ClassDef?.defID;
            string? forced = clothingDefComponent.classModelOverrides.Find(other => other.actorClassDefId == classDefID)?.modelFolderPrefix;
            SceneObject? model = null;
            if (!_isRemoved && clothingDefComponent.GetModelDefComponent is { } loader)
                yield return loader.GetModel(parentActorBase.SceneObject, parentActorBase.BodyTransform, Take, forced, quality: parentActorBase.MeshQuality.QualityLevel);
            if (_isRemoved)
                yield break;
            if (!model.Exists())
            {
                Dbg.LogError($"Failed to instantiate bundle for avatar item {clothingDefComponent.defName}", parentActorBase);
                parentActorBase.RemoveAttachedClothingItem(this);
                yield break;
            }
            Destroy();
            PutOn(model);

            // It may have been taken off, or its creature may have gone, while its model came.
            void Take(SceneObject? loaded)
            {
                if (_isRemoved)
                    loaded.OrNull()?.Destroy();
                else
                    model = loaded;
            }
        }

        private void PutOn(SceneObject model)
        {
            instanceObject = model;
            instanceTransform = model.Transform;
            // A creature that is still being put together is not seen yet, and neither is what it wears.
            instanceTransform.SetLayer(parentActorBase.BuildState == ActorBuildState.Built ? GetLayer.Actor() : GetLayer.Decal());
            instanceRenderer = model.GetInChildren<MeshVisual>(inactive: true).OrNull() ?? (Visual?)model.GetInChildren<SkinVisual>(inactive: true).OrNull();
            instanceTransform.SplitAllMaterials();
            instanceMaterial = instanceRenderer.OrNull()?.OwnMaterial();
            instanceMaterial.OrNull()?.Name = clothingDefComponent.defName + "_Mat";
            ApplyMaterialColors();
            ApplyMaterialKeywords();

            instanceTransform.SetParentAndResetToZero(FindPlace(model));
            AddJointsToSkeletonMap(instanceTransform, instanceTransform);
            HangJoints();
            if (instanceRenderer is SkinVisual skin)
                skin.SetLocalBounds(Bounds.Around(Vector3.Zero, new Vector3(2)));
            parentActorBase.ClearCachedChildRenderers();
            parentActorBase.UpdateLighting(true);
        }

        private Transform FindPlace(SceneObject model)
        {
            if (instanceRenderer is SkinVisual)
                return parentActorBase.Transform;
            var joint = parentActorBase.GetJointTransformWithAttachNode(attachNode);
            if (joint.Exists())
                return joint;
            Dbg.LogError($"Couldn't find {attachNode.jointName} on {parentActorBase.Name} for clothingitem {clothingDefComponent.defName}, defaulting to Root", parentActorBase);
            model.SetActive(false);
            return parentActorBase.BodySkeletonRootJoint.OrNull() ?? parentActorBase.Transform;
        }

        /// <summary>Notes the joint and all below it.</summary>
        public void AddJointsToSkeletonMap(Transform inRootJoint, Transform inParentJoint)
        {
            skeletonMap.TryAdd(inParentJoint.Name, new ActorBoneInfo(inParentJoint, inRootJoint));
            foreach (var child in inParentJoint.SceneObject.Children)
                AddJointsToSkeletonMap(inRootJoint, child.Transform);
        }

        private void HangJoints()
        {
            foreach (var (name, joint) in skeletonMap)
            {
                if (name.Length == 0 || !joint.bone.Exists() || FindOnCreature(name).OrNull() is not { } target)
                    continue;
                // Renamed, so that a search for the creature's joint never finds this one.
                joint.bone.Name = $"{name} (Clothing {clothingDefComponent.defName})";
                joint.bone.SetParentAndResetToZero(target);
            }
        }

        private Transform? FindOnCreature(string name) => parentActorBase.BodySkeletonMap.TryGetValue(name, out var joint)
            ? joint.bone.OrNull()
            : parentActorBase.AttachedBodyParts.Select(part => part.GetSkeletonJointTransform(name)).FirstOrDefault(static own => own.Exists());

        // --- Colours --------------------------------------------------------------------------------------------

        public void ApplyMaterialColors()
        {
            if (instanceMaterial.OrNull() is not { } material || clothingItemInfo is not { } worn)
                return;
            material.SetVector(_colorIDs[0], worn.ClothingColor1HSV.ToVector4());
            material.SetVector(_colorIDs[1], worn.ClothingColor2HSV.ToVector4());
            material.SetVector(_colorIDs[2], worn.ClothingColor3HSV.ToVector4());
            material.SetVector(_colorIDs[3], worn.ClothingColor4HSV.ToVector4());
        }

        public void ApplyMaterialKeywords()
        {
            instanceMaterial.OrNull()?.SetKeyword("USEOUTLINE", false);
            instanceMaterial.OrNull()?.SetKeyword("USEHQ", parentActorBase.ShaderQuality.QualityLevel == AssetQualityLevel.High);
        }

        // --- End ------------------------------------------------------------------------------------------------

        /// <summary>For good: a model that is still on its way is not put on any more.</summary>
        public void Remove()
        {
            _isRemoved = true;
            Destroy();
        }

        /// <summary>The joints do not hang below the model any more.</summary>
        public void Destroy()
        {
            instanceObject.OrNull()?.Destroy();
            foreach (var joint in skeletonMap.Values)
                joint.bone.OrNull()?.SceneObject.Destroy();
            skeletonMap.Clear();
        }
    }
}
