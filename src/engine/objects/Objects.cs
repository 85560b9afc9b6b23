namespace Tamsel.Engine;

/// <summary>Searches in all loaded scenes.</summary>
public static class Objects
{
    /// <summary>
    /// All components of a class or interface, in the order of their creation. With <paramref name="inactive"/>, those on inactive
    /// objects too, if the object has been active before.
    /// </summary>
    public static List<T> All<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        ComponentIndex.Find(found, inactive);
        return found;
    }

    public static void All<T>(List<T> into, bool inactive = false) where T : class => ComponentIndex.Find(into, inactive);

    /// <summary>The oldest component of a class or interface.</summary>
    public static T? First<T>(bool inactive = false) where T : class
    {
        using var lease = ListPool<T>.Take(out var found);
        ComponentIndex.Find(found, inactive);
        return found.Count > 0 ? found[0] : null;
    }

    /// <summary>
    /// All components in the loaded scenes, in the order of the tree. Includes objects that have never been active.
    /// Walks through every object: too slow to call each frame.
    /// </summary>
    public static List<T> Everywhere<T>() where T : class
    {
        var found = new List<T>();
        foreach (var scene in Scenes.WithKept)
        {
            foreach (var root in scene.Roots)
                root.GetAllInChildren(found, inactive: true);
        }
        return found;
    }

    /// <summary>The first object with this name in the loaded scenes. A path ("Root/Child") starts with the name of a root object.</summary>
    public static SceneObject? Find(string name, bool inactive = false)
    {
        int slash = name.IndexOf('/');
        foreach (var scene in Scenes.WithKept)
        {
            foreach (var root in scene.Roots)
            {
                var match = slash < 0 ? FindInTree(root, name, inactive)
                    : root.Name.AsSpan().SequenceEqual(name.AsSpan(0, slash)) ? root.Find(name[(slash + 1)..]) : null;
                if (match is not null && (inactive || match.Active))
                    return match;
            }
        }
        return null;
    }

    private static SceneObject? FindInTree(SceneObject from, string name, bool inactive)
    {
        if (!inactive && !from.Active)
            return null;
        if (from.Name == name)
            return from;
        foreach (var child in from.ChildList)
        {
            if (FindInTree(child, name, inactive) is { } match)
                return match;
        }
        return null;
    }
}
