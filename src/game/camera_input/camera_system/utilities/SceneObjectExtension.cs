namespace Ardmoth;

public static class SceneObjectExtension
{
    public static T AddOrGetComponent<T>(this SceneObject self) where T : Component, new() => self.GetOrAdd<T>();

    /// <summary>An object right at its parent's place.</summary>
    public static SceneObject CreateChild(this SceneObject parent, string name) => new(name, parent);

    /// <summary>Everything on the object and below that implements an interface.</summary>
    /// <param name="searchSelf">The object's own components count too.</param>
    public static List<T> GetInterfacesInChildren<T>(this SceneObject? self, bool includeInactive = false, bool searchSelf = true) where T : class
    {
        if (!self.Exists() || !typeof(T).IsInterface)
            return [];
        var found = self.GetAllInChildren<T>(includeInactive);
        if (!searchSelf)
            found.RemoveAll(it => ReferenceEquals((it as Component)?.SceneObject, self));
        return found;
    }
}
