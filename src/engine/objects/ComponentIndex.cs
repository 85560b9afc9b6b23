namespace Tamsel.Engine;

/// <summary>All living components by class, so that searches by type don't walk through the scenes.</summary>
internal static class ComponentIndex
{
    internal static void Add(Component component) => ComponentType.Of(component.GetType()).Live.Add(component);

    internal static void Remove(Component component) => ComponentType.Of(component.GetType()).Live.Remove(component);

    internal static void Clear()
    {
        foreach (var type in ComponentType.All)
            type.Live.Clear();
    }

    /// <summary>Appends all components of a class or interface, in the order of their creation.</summary>
    internal static void Find<T>(List<T> into, bool inactive) where T : class
    {
        int start = into.Count;
        int classes = 0;
        foreach (var type in ComponentType.All)
        {
            if (type.Live.Count == 0 || !typeof(T).IsAssignableFrom(type.Type))
                continue;
            type.Live.CopyTo(into);
            classes++;
        }
        if (!inactive)
        {
            int kept = start;
            for (int i = start; i < into.Count; i++)
            {
                if (((Component)(object)into[i]).SceneObject.Active)
                    into[kept++] = into[i];
            }
            into.RemoveRange(kept, into.Count - kept);
        }
        if (classes > 1)
            into.Sort(start, into.Count - start, Comparer<T>.Create(static (a, b) => ((Component)(object)a).Id.CompareTo(((Component)(object)b).Id)));
    }
}
