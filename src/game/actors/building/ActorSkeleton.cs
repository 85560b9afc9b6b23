/// <summary>
/// The skeletons of a creature: one for the body, one for the wings. Body parts and clothing are attached to their joints.
/// </summary>
internal sealed class ActorSkeleton(ActorBase actor)
{
    private const string LeftWing = "L_Wing_00_Jnt";
    private const string RightWing = "R_Wing_00_Jnt";

    /// <summary>True if the body has no joints for the wings. The error is logged once.</summary>
    private bool _wingsHaveNoPlace;

    internal SceneObject? Body { get; private set; }
    internal SceneObject? Wings { get; private set; }

    internal Dictionary<string, ActorBoneInfo> BodyMap { get; } = [];
    internal Dictionary<string, ActorBoneInfo> WingMap { get; } = [];

    internal Transform? BodyRoot { get; private set; }
    internal Transform? BodyGameNode { get; private set; }
    internal Transform? WingRoot { get; private set; }
    internal Transform? WingGameNode { get; private set; }

    /// <summary>The joints at the wings that are switched on while the creature glides.</summary>
    internal Dictionary<string, Transform> WingTraces { get; } = [];

    /// <summary>Loads the skeletons that the look needs.</summary>
    internal IEnumerator Build()
    {
        if (actor.ClassDef is not { } classDef)
            yield break;
        yield return Instantiate(classDef.SkeletonBundleID, it => Body = it);
        if (actor.IsDead)
            yield break;
        if (!Body.Exists())
        {
            Dbg.LogError($"Unable to load skeleton for {classDef.defName}", actor);
            yield break;
        }
        BodyRoot = FindNode(Body, "Skeleton", "Skeleton");
        BodyGameNode = BodyRoot.Exists() ? FindNode(Body, "GameNode", "GameNode") : null;
        if (!BodyGameNode.Exists())
            yield break;
        Body.Name = $"{classDef.BundleIDDefComponent?.BundleID}_BodySkeleton";
        foreach (var spring in Body.Components.OfType<SpringJoint>())
            spring.Enabled = actor.UseTailAnimator;

        yield return BuildWings();
        if (actor.IsDead || Wings.Exists() && !WingGameNode.Exists())
            yield break;
        actor.RefreshSkeletons();
        yield return QRoutine.NoYield();
    }

    /// <summary>Loads the skeleton of the wings if the look needs it, also for a creature that has just got its first wings.</summary>
    internal IEnumerator BuildWings()
    {
        if (Wings.Exists() || !NeedsWings || actor.ClassDef is not { } classDef || !CoreBundleManager2.BundleExists(classDef.WingSkeletonBundleID))
            yield break;
        SceneObject? loaded = null;
        yield return Instantiate(classDef.WingSkeletonBundleID, it => loaded = it);
        if (actor.IsDead)
            yield break;
        if (!loaded.Exists())
        {
            Dbg.LogError($"Unable to load wing skeleton for {classDef.defName}", actor);
            yield break;
        }
        Wings = loaded;
        WingRoot = FindNode(Wings, "Skeleton", "Wing Skeleton");
        WingGameNode = WingRoot.Exists() ? FindNode(Wings, "GameNode", "Wing GameNode") : null;
        Wings.Name = $"{classDef.BundleIDDefComponent?.BundleID}_WingSkeleton";
        // The other joints are not collected again, because they may be in the middle of a movement.
        CollectWingJoints();
        _wingsHaveNoPlace = false;
    }

    private IEnumerator Instantiate(string bundleID, Action<SceneObject> result) =>
        actor.SceneObject.InstantiateBundledAssetAndWait(bundleID, actor.BodyTransform.Transform, true, result, actor.MeshQuality.QualityLevel,
            actor.IsLocal ? BundlePriority.High : BundlePriority.Normal);

    private Transform? FindNode(SceneObject skeleton, string name, string what)
    {
        var found = skeleton.Transform.FindChildByName(name);
        if (!found.Exists())
            Dbg.LogError($"{actor.Name} - {actor.ClassDef?.defName} is missing {what} root node!", actor);
        return found;
    }

    /// <summary>Whether to load the skeleton of wings. On stages this is always true, since the player may try wings on.</summary>
    private bool NeedsWings => actor.IsCustomizerAvatar
        || actor.Info?.GetAttachedBodyPartForNode(ActorBodyPartNodeDefDefines.WINGS)?.BodyPartDefComponent is { blank: false };

    /// <summary>Collects the joints by their original names. If a name occurs twice, the map has the upper joint.</summary>
    internal void CollectJoints()
    {
        BodyMap.Clear();
        AddJoints(BodyRoot, BodyMap);
        CollectWingJoints();
    }

    private void CollectWingJoints()
    {
        WingTraces.Clear();
        if (Wings.Exists())
        {
            WingMap.Clear();
            AddJoints(WingRoot, WingMap);
            AddTraces(WingMap);
        }
        AddTraces(BodyMap);
    }

    private void AddJoints(Transform? joint, Dictionary<string, ActorBoneInfo> map)
    {
        if (!joint.Exists() || !Body.Exists())
            return;
        map.TryAdd(joint.Name, new ActorBoneInfo(joint, Body.Transform));
        foreach (var child in joint.SceneObject.Children)
            AddJoints(child.Transform, map);
    }

    private void AddTraces(Dictionary<string, ActorBoneInfo> map)
    {
        foreach (var (name, joint) in map)
        {
            if (name.Contains("Wing_FX_Attach"))
                WingTraces.TryAdd(name, joint.bone);
        }
    }

    /// <summary>Finds a joint by its original name.</summary>
    internal bool TryFind(string name, out ActorBoneInfo joint) =>
        BodyMap.TryGetValue(name, out joint) || WingMap.TryGetValue(name, out joint);

    /// <summary>Attaches the joints of new body parts to the joints of the skeleton.</summary>
    internal void AttachBodyParts()
    {
        foreach (var part in actor.AttachedBodyParts)
        {
            if (part.initedJointMatching)
                continue;
            part.initedJointMatching = true;
            bool onWings = part.bodyPartNode.defID == ActorBodyPartNodeDefDefines.WINGS && Wings.Exists();
            part.AttachTo(onWings ? WingMap : BodyMap, actor.BodyTransform);
        }
    }

    /// <summary>The roots of both wings, each with the joint of the body that carries it. Empty without wings.</summary>
    internal IEnumerable<(Transform Wing, Transform Shoulder)> FindShoulders()
    {
        foreach (string name in (string[])[LeftWing, RightWing])
        {
            if (WingMap.TryGetValue(name, out var wing) && BodyMap.TryGetValue(name, out var shoulder))
                yield return (wing.bone, shoulder.bone);
        }
    }

    /// <summary>Keeps the wings at the shoulders.</summary>
    internal void MoveWings()
    {
        if (_wingsHaveNoPlace)
            return;
        if (Wings.Exists())
        {
            if (WingMap.TryGetValue(LeftWing, out var left) && WingMap.TryGetValue(RightWing, out var right)
                && BodyMap.TryGetValue(LeftWing, out var leftShoulder) && BodyMap.TryGetValue(RightWing, out var rightShoulder))
            {
                Follow(left.bone, leftShoulder.bone);
                Follow(right.bone, rightShoulder.bone);
                return;
            }
            Dbg.LogError($"Wing skeleton found but required joints are not all there ({LeftWing}, {RightWing}) in Body and Wing skeletons", actor);
        }
        _wingsHaveNoPlace = true;
    }

    internal static void Follow(Transform wing, Transform shoulder)
    {
        wing.Pose = shoulder.Pose;
        wing.LocalScale = shoulder.LocalScale;
    }

    internal void Clear()
    {
        Body = Wings = null;
        BodyRoot = WingRoot = null;
        BodyMap.Clear();
        WingMap.Clear();
        WingTraces.Clear();
    }

    internal void Destroy()
    {
        Body.OrNull()?.Destroy();
        Wings.OrNull()?.Destroy();
        Clear();
    }
}
