public partial class ActorBase
{
    /// <summary>
    /// One piece of clothing on a creature. Stiff models are attached to one joint. Models with a skin move with all joints whose
    /// names they know.
    /// </summary>
    public class AttachedClothingItem(ActorBase parent, ActorClothingDefComponent def, ActorAttachNodeDefComponent node)
    {
        public readonly ActorBase parentActorBase = parent;

        /// <summary>The entry of the look to which this piece belongs.</summary>
        public ActorInfoClothingItem? clothingItemInfo;
        public readonly ActorClothingDefComponent clothingDefComponent = def;
        public readonly ActorAttachNodeDefComponent attachNode = node;
        public SceneObject? instanceObject;
        public Transform? instanceTransform;
        public Visual? instanceRenderer;
        public Material? instanceMaterial;

        /// <summary>All objects of the model by their original names.</summary>
        public readonly Dictionary<string, ActorBoneInfo> skeletonMap = [];

        /// <summary>The names of plain forms begin with this.</summary>
        private const string PlainForm = "Plain";

        private bool _isRemoved;

        /// <summary>What the creature wears in this place until the model has loaded.</summary>
        private AttachedClothingItem? _former;

        public Transform? GetSkeletonJointTransform(string inName) => skeletonMap.TryGetValue(inName, out var joint) ? joint.bone.OrNull() : null;

        public void Instantiate() =>
            parentActorBase.ActorInstanceClothingQRoutineGroup.StartQRoutine(InstantiateRoutine(), canceledAction: _ => Remove());

        public IEnumerator InstantiateRoutine()
        {
            string? classDefID = parentActorBase.ClassDef?.defID;
            string? forced = clothingDefComponent.classModelOverrides.Find(other => other.actorClassDefId == classDefID)?.modelFolderPrefix;
            SceneObject? model = null;
            if (!_isRemoved && clothingDefComponent.GetModelDefComponent is { } loader)
            {
                yield return loader.GetModel(parentActorBase.SceneObject, parentActorBase.BodyTransform, SetModel, forced,
                    quality: parentActorBase.MeshQuality.QualityLevel);
            }
            if (_isRemoved)
                yield break;
            if (!model.Exists())
            {
                Dbg.LogError($"Failed to instantiate bundle for avatar item {clothingDefComponent.defName}", parentActorBase);
                parentActorBase.RemoveAttachedClothingItem(this);
                yield break;
            }
            Destroy();
            AttachModel(model);

            // The piece may have been taken off while its model was loading.
            void SetModel(SceneObject? loaded)
            {
                if (_isRemoved)
                    loaded.OrNull()?.Destroy();
                else
                    model = loaded;
            }
        }

        private void AttachModel(SceneObject model)
        {
            instanceObject = model;
            instanceTransform = model.Transform;
            // While a creature is being built, it is invisible. Its clothing must be, too.
            instanceTransform.SetLayer(parentActorBase.BuildState == ActorBuildState.Built ? GetLayer.Actor() : GetLayer.Decal());
            instanceRenderer = model.GetInChildren<MeshVisual>(inactive: true).OrNull()
                ?? (Visual?)model.GetInChildren<SkinVisual>(inactive: true).OrNull();
            instanceTransform.SplitAllMaterials();
            instanceMaterial = instanceRenderer.OrNull()?.OwnMaterial();
            instanceMaterial.OrNull()?.Name = clothingDefComponent.defName + "_Mat";
            ShareMaterialWithPlainForm(model);
            ApplyMaterialColors();
            ApplyMaterialKeywords();

            instanceTransform.SetParentAndResetToZero(FindParent(model));
            AddJointsToSkeletonMap(instanceTransform, instanceTransform);
            AttachJoints();
            if (instanceRenderer is SkinVisual skin)
                skin.SetLocalBounds(Bounds.Around(Vector3.Zero, new Vector3(2)));
            parentActorBase.ClearCachedChildRenderers();
            parentActorBase._materials.UpdateLighting(true);
        }

        /// <summary>The plain form for the distance has the same colours.</summary>
        private void ShareMaterialWithPlainForm(SceneObject model)
        {
            if (instanceRenderer.OrNull() is not { } detailed)
                return;
            foreach (var visual in model.GetAllInChildren<Visual>(inactive: true))
            {
                if (visual.Name == PlainForm + detailed.Name)
                    visual.Material = instanceMaterial;
            }
        }

        /// <summary>Moves a finished piece to the joints that the creature has now. Call this before old joints are destroyed.</summary>
        internal void FollowNewJoints()
        {
            if (!instanceObject.Exists() || _isRemoved)
                return;
            if (instanceRenderer is not SkinVisual && parentActorBase.GetSkeletonJointTransform(attachNode.jointName).OrNull() is { } joint)
                instanceTransform!.SetParentAndResetToZero(joint);
            AttachJoints();
        }

        /// <summary>Whether the model or some of its joints were destroyed together with a body part.</summary>
        internal bool IsDamaged => skeletonMap.Values.Any(static joint => !joint.bone.Exists());

        private Transform FindParent(SceneObject model)
        {
            if (instanceRenderer is SkinVisual)
                return parentActorBase.Transform;
            var joint = parentActorBase.GetJointTransformWithAttachNode(attachNode);
            if (joint.Exists())
                return joint;
            Dbg.LogError($"Couldn't find {attachNode.jointName} on {parentActorBase.Name} for clothingitem "
                + $"{clothingDefComponent.defName}, defaulting to Root", parentActorBase);
            model.SetActive(false);
            return parentActorBase.BodySkeletonRootJoint.OrNull() ?? parentActorBase.Transform;
        }

        /// <summary>Adds the joint and everything below it to <see cref="skeletonMap"/>.</summary>
        public void AddJointsToSkeletonMap(Transform inRootJoint, Transform inParentJoint)
        {
            skeletonMap.TryAdd(inParentJoint.Name, new ActorBoneInfo(inParentJoint, inRootJoint));
            foreach (var child in inParentJoint.SceneObject.Children)
                AddJointsToSkeletonMap(inRootJoint, child.Transform);
        }

        private void AttachJoints()
        {
            foreach (var (name, joint) in skeletonMap)
            {
                if (name.Length == 0 || !joint.bone.Exists() || FindOnCreature(name).OrNull() is not { } target)
                    continue;
                joint.AttachTo(target, $"{name} (Clothing {clothingDefComponent.defName})");
            }
        }

        private Transform? FindOnCreature(string name) => parentActorBase.BodySkeletonMap.TryGetValue(name, out var joint)
            ? joint.bone.OrNull()
            : parentActorBase.AttachedBodyParts.Select(part => part.GetSkeletonJointTransform(name)).FirstOrDefault(static own => own.Exists());

        public void ApplyMaterialColors()
        {
            if (clothingItemInfo is { } worn)
            {
                instanceMaterial.OrNull()?.SetColors(
                    worn.ClothingColor1HSV, worn.ClothingColor2HSV, worn.ClothingColor3HSV, worn.ClothingColor4HSV);
            }
        }

        /// <summary>Reaches all materials of the piece: what shines on it must fade together with the creature, too.</summary>
        public void ApplyMaterialKeywords()
        {
            foreach (var visual in instanceObject.OrNull()?.GetAllInChildren<Visual>(inactive: true) ?? [])
            {
                if (visual.Material.OrNull() is { } material)
                    parentActorBase._materials.ApplyKeywords(material);
            }
        }

        /// <summary>Takes the piece off for good. If its model is still loading, it will be destroyed.</summary>
        public void Remove()
        {
            _isRemoved = true;
            Destroy();
        }

        /// <summary>Takes another piece off once this one is visible. If nobody has seen the other one yet, what it replaces stays instead.</summary>
        internal void Replace(AttachedClothingItem former)
        {
            if (former.instanceObject.Exists())
                _former = former;
            else
            {
                (_former, former._former) = (former._former, null);
                former.Remove();
            }
        }

        /// <summary>Destroys the model and its joints, which are no longer below it.</summary>
        public void Destroy()
        {
            _former?.Remove();
            _former = null;
            instanceObject.OrNull()?.Destroy();
            foreach (var joint in skeletonMap.Values)
                joint.bone.OrNull()?.SceneObject.Destroy();
            skeletonMap.Clear();
        }
    }
}
