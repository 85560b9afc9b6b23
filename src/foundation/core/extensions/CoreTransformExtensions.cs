/// <summary>
/// Searches and changes a transform and everything below it. Searches begin with the node itself, then visit each child
/// with everything below that child.
/// </summary>
public static partial class CoreTransformExtensions
{
    private const string Reason = "The game uses the engine's own methods.";

    /// <summary>The names of all parents and of the node, e.g. "/Body/Arm/Hand".</summary>
    [NotYetUsed(Reason)]
    public static string GetPath(this Transform node) => "/" + node.Path;

    [NotYetUsed(Reason)]
    public static Transform FindRootParent(this Transform node) => node.SceneObject.Root.Transform;

    /// <summary>
    /// The node or its nearest parent whose name contains the text, ignoring upper and lower case. The root is never found.
    /// </summary>
    [NotYetUsed(Reason)]
    public static Transform? FindParentContainingName(this Transform node, string text)
    {
        for (var at = node.SceneObject; at.Parent.Exists(); at = at.Parent)
        {
            if (at.Name.Contains(text, StringComparison.OrdinalIgnoreCase))
                return at.Transform;
        }
        return null;
    }

    /// <param name="excludeParent">If true, the node itself is not checked.</param>
    /// <param name="exactName">If true, the whole name must match. Otherwise it only has to contain the text.</param>
    public static Transform? FindChildByName(this Transform? node, string name, bool excludeParent = false, bool exactName = false,
        bool caseSensitive = false)
    {
        return node.Exists() ? Find(node.SceneObject, caseSensitive ? name : CoreSharedUtils.FastToLower(name), excludeParent) : null;

        Transform? Find(SceneObject at, string wanted, bool passOver)
        {
            string own = caseSensitive ? at.Name : CoreSharedUtils.FastToLower(at.Name);
            if (!passOver && (exactName ? own == wanted : own.Contains(wanted)))
                return at.Transform;
            foreach (var child in at.Children)
            {
                var match = Find(child, wanted, false);
                if (match.Exists())
                    return match;
            }
            return null;
        }
    }

    /// <summary>
    /// All nodes whose names contain one of the texts, each node once: first those with the first text, then those with the
    /// second, and so on.
    /// </summary>
    public static List<Transform> FindChildrenByName(this Transform? node, params string[] names)
    {
        var found = new List<Transform>();
        if (!node.Exists())
            return found;
        var all = node.GetAllChildTransforms();
        foreach (string name in names)
        {
            string wanted = CoreSharedUtils.FastToLower(name);
            foreach (var candidate in all)
            {
                if (CoreSharedUtils.FastToLower(candidate.Name).Contains(wanted))
                    found.AddIfAbsent(candidate);
            }
        }
        return found;
    }

    [NotYetUsed(Reason)]
    public static Transform? FindSkinnedMeshObject(this Transform node, bool excludeParent = false) =>
        node.FindSkinnedMeshObjectContainingName("", excludeParent);

    [NotYetUsed(Reason)]
    public static Transform? FindSkinnedMeshObjectContainingName(this Transform node, string text, bool excludeParent = false) =>
        node.GetAllChildTransforms().Find(candidate => (!excludeParent || !ReferenceEquals(candidate, node))
            && candidate.Name.Contains(text) && candidate.Get<SkinVisual>().Exists());

    public static List<Transform> GetAllChildTransforms(this Transform node) => node.GetAllInChildren<Transform>(inactive: true);

    // All searches for components include inactive objects.
    public static T? GetChildComponentOfType<T>(this Transform node) where T : class => node.GetInChildren<T>(inactive: true);

    public static List<T> GetAllComponentsOfType<T>(this Transform node) where T : class => node.GetAllInChildren<T>(inactive: true);

    [NotYetUsed(Reason)]
    public static List<T> GetAllComponentsInChildren<T>(this Transform node) where T : class => node.GetAllComponentsOfType<T>();

    [NotYetUsed(Reason)]
    public static T? GetComponentInParentKx<T>(this Transform? node) where T : class => node.OrNull()?.GetInParents<T>(inactive: true);

    /// <param name="verifyRigidbody">If true, colliders without a rigid body get one that does not move.</param>
    [NotYetUsed(Reason)]
    public static List<MeshCollider> GetAllChildMeshColliders(this Transform node, bool verifyRigidbody = false)
    {
        var colliders = node.GetAllComponentsOfType<MeshCollider>();
        if (!verifyRigidbody)
            return colliders;
        foreach (var collider in colliders)
        {
            if (!collider.Get<RigidBody>().Exists())
                collider.SceneObject.Add<RigidBody>(body => (body.UseGravity, body.IsKinematic) = (false, true));
        }
        return colliders;
    }
}
