public abstract partial class ManagedBehaviour
{
    private const string JointSuffix = "_jnt";
    /// <summary>
    /// Null until the first search. It belongs to the parent of that search and is not checked
    /// against later ones.
    /// </summary>
    private Dictionary<string, Transform>? _fastFindChildByNameDict;

    /// <summary>
    /// Finds a descendant by name, ignoring upper and lower case. The first call collects all names below its parent; to search
    /// below another parent, call <see cref="ResetFastFindChildByName"/> first.
    /// </summary>
    [NotYetUsed("Use an [Authored] field.")]
    public Transform? FastFindChildByName(Transform inParent, string inFindName, bool InExcludeParent = false, bool inFuzzySearch = true,
        bool inShowMissingError = false)
    {
        // Lowered like the keys, but a joint suffix stays: "Hand_jnt" misses the key "hand" and is
        // left to the fuzzy search, which compares full names.
        string name = CoreSharedUtils.FastToLower(inFindName);
        var hit = LookUp(inParent, name);
        // The table holds the parent too, so an exact hit can be the parent itself. If it is
        // excluded, the search ends here.
        if (ReferenceEquals(hit, inParent))
            return InExcludeParent ? null : hit;
        // Runs before an exact hit below the parent is returned: for "arm", a parent named
        // "Armature" comes before a child named "Arm".
        if (!InExcludeParent && inFuzzySearch && Key(inParent).Contains(name))
        {
            Dbg.LogError($"Found child slow: {inFindName} in {Name}", this);
            return inParent;
        }
        if (hit.Exists())
            return hit;
        if (inFuzzySearch)
        {
            // Starts at the children, as the parent was dealt with above. Each child's whole
            // branch is searched before the next child.
            foreach (var child in inParent.SceneObject.Children)
            {
                var match = FindContaining(child, name);
                if (match.Exists())
                    return match;
            }
        }
        if (inShowMissingError)
            Dbg.LogError($"Failed to find child: {inFindName} in {Name}", this);
        return null;
    }

    [NotYetUsed("Belongs to FastFindChildByName.")]
    public void ResetFastFindChildByName() => _fastFindChildByNameDict = null;

    private Transform? LookUp(Transform parent, string name)
    {
        var table = _fastFindChildByNameDict ??= Tabulate(parent);
        // An unknown name returns null without a rebuild, so objects added after the table was
        // built are not found here. Only an entry whose object is gone leads to a new table.
        if (!table.TryGetValue(name, out var hit) || hit.Exists())
            return hit;
        Dbg.LogError("FastFindChild hit a null entry, rebuilding dictionary", this);
        return (_fastFindChildByNameDict = Tabulate(parent)).GetValueOrDefault(name);
    }

    private static Dictionary<string, Transform> Tabulate(Transform parent)
    {
        var table = new Dictionary<string, Transform>();
        Add(parent.SceneObject);
        return table;

        void Add(SceneObject node)
        {
            // Parents are added before their children, and TryAdd keeps the first entry, so with
            // duplicate names the earliest node in this order wins.
            table.TryAdd(Key(node.Transform), node.Transform);
            foreach (var child in node.Children)
                Add(child);
        }
    }

    /// <summary>
    /// The suffix is removed before lowering and only in this exact case: "Arm_jnt" becomes "arm",
    /// but "Arm_JNT" becomes "arm_jnt".
    /// </summary>
    private static string Key(Transform node) => CoreSharedUtils.FastToLower(node.Name.Replace(JointSuffix, ""));

    private static Transform? FindContaining(SceneObject node, string name)
    {
        // Tests the node before its children, so the match nearest the top of a branch wins over
        // those beneath it.
        if (CoreSharedUtils.FastToLower(node.Name).Contains(name))
            return node.Transform;
        foreach (var child in node.Children)
        {
            var match = FindContaining(child, name);
            if (match.Exists())
                return match;
        }
        return null;
    }
}
