/// <summary>
/// Searches and changes over a transform and everything below it. Every walk visits the node first, then each child with
/// all below that child.
/// </summary>
public static partial class CoreTransformExtensions
{
    /// <summary>Such as "/Body/Arm/Hand".</summary>
    public static string GetPath(this Transform node) => "/" + node.Path;

    public static Transform FindRootParent(this Transform node) => node.SceneObject.Root.Transform;

    /// <summary>The node or its nearest ancestor whose name contains a text, whatever the letter case; never the root.</summary>
    public static Transform? FindParentContainingName(this Transform node, string text)
    {
        for (var at = node.SceneObject; at.Parent.Exists(); at = at.Parent)
        {
            if (at.Name.Contains(text, StringComparison.OrdinalIgnoreCase))
                return at.Transform;
        }
        return null;
    }

    /// <param name="excludeParent">Passes over the node itself.</param>
    /// <param name="exactName">The whole name must be equal; otherwise it is enough that it contains the text.</param>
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

    /// <summary>All nodes whose names contain one of the texts: those of the first text, then those of the second; each once.</summary>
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

    public static Transform? FindSkinnedMeshObject(this Transform node, bool excludeParent = false) =>
        node.FindSkinnedMeshObjectContainingName("", excludeParent);

    public static Transform? FindSkinnedMeshObjectContainingName(this Transform node, string text, bool excludeParent = false) =>
        node.GetAllChildTransforms().Find(candidate => (!excludeParent || !ReferenceEquals(candidate, node))
            && candidate.Name.Contains(text) && candidate.Get<SkinVisual>().Exists());

    public static List<Transform> GetAllChildTransforms(this Transform node) => node.GetAllInChildren<Transform>(inactive: true);

    // --- Components, also those of objects that are switched off ------------------------------------------------

    public static T? GetChildComponentOfType<T>(this Transform node) where T : class => node.GetInChildren<T>(inactive: true);

    public static List<T> GetAllComponentsOfType<T>(this Transform node) where T : class => node.GetAllInChildren<T>(inactive: true);

    public static List<T> GetAllComponentsInChildren<T>(this Transform node) where T : class => node.GetAllComponentsOfType<T>();

    public static T? GetComponentInParentKx<T>(this Transform? node) where T : class => node.OrNull()?.GetInParents<T>(inactive: true);

    /// <param name="verifyRigidbody">Gives each collider's object a body that nothing moves, if it has none.</param>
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
