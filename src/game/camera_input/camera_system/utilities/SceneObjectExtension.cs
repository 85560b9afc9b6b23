/*
 * Finds components, children and parents of scene objects, creates objects on demand, and copies
 * or turns transforms. Many methods are thin layers over engine calls that add a rule for missing
 * objects or names, such as returning null or an empty list. Those that go through IsMissing log
 * an exception as well. Several overloads end in a shared one, for example both LookAtXZ methods
 * and both FullPath methods, so a change there affects the other callers too.
 */
namespace Ardmoth;

/// <summary>General helpers for scene objects. New code uses the engine's own methods, such as <c>GetInChildren</c>.</summary>
public static class SceneObjectExtension
{
    private const string Reason = "A general helper of the camera system. The game uses the engine's own methods.";

    /// <summary>
    /// Logs instead of throwing, so the caller has to stop by itself when this returns true. The
    /// logged name is the parameter of this method, not the caller's variable.
    /// </summary>
    private static bool IsMissing(EngineObject? self)
    {
        if (self.Exists())
            return false;
        Log.Exception(new ArgumentNullException(nameof(self)));
        return true;
    }

    [NotYetUsed(Reason)]
    public static bool IsNullOrInvalid(this IValidates? self) => self is null || !self.IsValid();

    public static T AddOrGetComponent<T>(this SceneObject self) where T : Component, new() => self.GetOrAdd<T>();

    public static T? GetComponentInChildren<T>(this Component self, bool includeInactive) where T : class => self.GetInChildren<T>(includeInactive);
    public static T? GetComponentInChildren<T>(this SceneObject self, bool includeInactive) where T : class => self.GetInChildren<T>(includeInactive);
    /// <summary>
    /// Looks at active objects only, since includeInactive keeps its default of false. The filter
    /// stops being called after the first match, and a null filter gives null rather than the first
    /// component.
    /// </summary>
    public static T? GetComponentInChildren<T>(this Component? self, Func<T, bool>? filter) where T : class =>
        self.GetComponentsInChildren(filter).FirstOrDefault();

    /// <summary>
    /// The components are collected right away, but the filter runs only when the result is
    /// enumerated, and again on each further enumeration.
    /// </summary>
    public static IEnumerable<T> GetComponentsInChildren<T>(this Component? self, Func<T, bool>? filter, bool includeInactive = false)
        where T : class =>
        self.Exists() && filter is not null ? self.GetAllInChildren<T>(includeInactive).Where(filter) : [];

    /// <summary>Finds a component on the parents of an object.</summary>
    [NotYetUsed(Reason)]
    public static T? GetComponentUpwards<T>(this SceneObject self, bool searchSelfFirst) where T : class
    {
        // Starting at the parent leaves out the object's own components. The nearest match wins,
        // and the walk ends above the root, where there is no parent.
        for (var at = searchSelfFirst ? self : self.Parent; at.Exists(); at = at.Parent)
        {
            if (at.Get<T>() is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Copies a template from the game's own files, and returns a component of the copy. Null, with an error, if it has none.</summary>
    [NotYetUsed(Reason)]
    public static T? GetComponentFromLoadedResource<T>(string? resourcePath) where T : class
    {
        if (string.IsNullOrEmpty(resourcePath))
            return null;
        if (Assets.Load<SceneObject>(resourcePath) is not { } template)
        {
            Log.Error($"Could not load resource at path: {resourcePath}");
            return null;
        }
        // The component is looked up on the copy, so the caller never receives one that belongs to
        // the shared template. If it is missing, the copy has to be destroyed, or a stray object
        // would stay behind.
        var copy = template.Copy();
        if (copy.Get<T>() is { } found)
            return found;
        Log.Error($"Could not get a {typeof(T).Name} component from asset loaded from path {resourcePath}. Destroying!");
        copy.Destroy();
        return null;
    }

    /// <summary>
    /// C# has no constraint that limits T to interfaces, so this is tested at run time. Other types
    /// give a warning and false, not an exception.
    /// </summary>
    private static bool IsInterface<T>()
    {
        if (typeof(T).IsInterface)
            return true;
        Log.Warning("The provided type was not an interface!");
        return false;
    }

    /// <summary>Finds all components in the loaded scenes that implement an interface.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<T> FindAllInterfaces<T>() where T : class => Objects.All<T>();

    [NotYetUsed(Reason)]
    public static T? GetInterface<T>(this SceneObject self) where T : class => IsInterface<T>() ? self.Get<T>() : null;

    /// <summary>
    /// Null means that T is not an interface, while an empty list means that nothing was found.
    /// Callers have to handle both.
    /// </summary>
    [NotYetUsed(Reason)]
    public static List<T>? GetInterfaces<T>(this SceneObject self) where T : class
    {
        if (!IsInterface<T>())
            return null;
        var found = new List<T>();
        self.GetAll(found);
        return found;
    }

    /// <summary>
    /// Returns null for a T that is not an interface, without the warning that GetInterface logs.
    /// </summary>
    [NotYetUsed(Reason)]
    public static T? GetInterfaceInChildren<T>(this SceneObject self, bool includeInactive = false) where T : class =>
        typeof(T).IsInterface ? self.GetInChildren<T>(includeInactive) : null;

    /// <summary>Finds all components of an object and its children that implement an interface.</summary>
    /// <param name="self">The object.</param>
    /// <param name="includeInactive">Whether inactive objects count.</param>
    /// <param name="searchSelf">Whether the object's own components count.</param>
    public static List<T> GetInterfacesInChildren<T>(this SceneObject? self, bool includeInactive = false, bool searchSelf = true) where T : class
    {
        if (!self.Exists() || !typeof(T).IsInterface)
            return [];
        var found = self.GetAllInChildren<T>(includeInactive);
        // The search includes the object itself, so its own components are removed afterwards. T
        // is an interface and has no SceneObject, hence the cast to Component.
        if (!searchSelf)
            found.RemoveAll(it => ReferenceEquals((it as Component)?.SceneObject, self));
        return found;
    }

    /// <summary>Finds the first such component of each object.</summary>
    [NotYetUsed(Reason)]
    public static IEnumerable<T> ScrapeInterfaces<T>(this IEnumerable<SceneObject?> objects) where T : class =>
        objects.Where(static one => one.Exists()).Select(static one => one!.Get<T>()).Where(static found => found is not null)!;

    /// <summary>
    /// A missing source becomes null here, and the Transform overload then leaves the target
    /// unchanged.
    /// </summary>
    [NotYetUsed(Reason)]
    public static void CopyLocalTransform(this SceneObject target, SceneObject? source) =>
        target.Transform.CopyLocalTransform(source.OrNull()?.Transform);

    [NotYetUsed(Reason)]
    public static void CopyLocalTransform(this Transform target, Transform? source)
    {
        if (source.Exists())
            target.SetLocal(source.LocalPosition, source.LocalRotation, source.LocalScale);
    }

    [NotYetUsed(Reason)]
    public static void ResetLocalTransform(this Transform self) => self.ResetLocal();

    /// <summary>Turns an object towards another one, without looking up or down.</summary>
    [NotYetUsed(Reason)]
    public static void LookAtXZ(this Transform? self, Transform? target)
    {
        // Only a missing self is logged; a missing target silently leaves the rotation as it is.
        if (!IsMissing(self) && target.Exists())
            self!.LookAtXZ(target.Position);
    }

    [NotYetUsed(Reason)]
    public static void LookAtXZ(this Transform? self, Vector3 point)
    {
        // The point is moved to the object's own height, which keeps the view level. From height
        // 2, a point at (5, 9, 1) is looked at as (5, 2, 1).
        if (!IsMissing(self))
            self!.LookAt(point with { Y = self.Position.Y });
    }

    [NotYetUsed(Reason)]
    public static SceneObject? GetFirstChild(this SceneObject self) => self.ChildCount > 0 ? self[0] : null;

    /// <summary>Creates an object at the position of its parent.</summary>
    [NotYetUsed("Belongs to the editing tools of CameraStateDefinition.")]
    public static SceneObject CreateChild(this SceneObject parent, string name) => new(name, parent);

    /// <summary>Finds an object by name, in the parent itself and everything below it.</summary>
    [NotYetUsed(Reason)]
    public static SceneObject? FindChildDeep(this SceneObject parent, string? name) =>
        string.IsNullOrEmpty(name) ? null : parent.Name == name ? parent : parent.FindBelow(name);

    /// <summary>Finds a child by name or path.</summary>
    [NotYetUsed(Reason)]
    public static SceneObject? FindChild(this SceneObject self, string? childName) => string.IsNullOrEmpty(childName) ? null : self.Find(childName);

    /// <summary>
    /// An existing child is returned as it is; CreateChild runs only when Find returns null.
    /// </summary>
    [NotYetUsed(Reason)]
    public static SceneObject? AddOrGetChild(this SceneObject parent, string? childName) =>
        string.IsNullOrEmpty(childName) ? null : parent.Find(childName) ?? parent.CreateChild(childName);

    /// <summary>Finds or creates a root object.</summary>
    [NotYetUsed(Reason)]
    public static SceneObject FindOrCreate(string name)
    {
        foreach (var scene in Scenes.Loaded)
        {
            foreach (var root in scene.Roots)
            {
                // Inactive roots are passed over, so a new object can get the same name as an
                // inactive one. Among several active matches, the first in scene order is
                // returned.
                if (root.Name == name && root.Active)
                    return root;
            }
        }
        return new SceneObject(name);
    }

    [NotYetUsed(Reason)]
    public static List<SceneObject> GetAllChildren(this SceneObject? self)
    {
        // The list stays null when self is missing, because the other overload returns before
        // creating it. The caller still gets an empty list.
        List<SceneObject>? children = null;
        self.GetAllChildren(ref children);
        return children ?? [];
    }

    [NotYetUsed(Reason)]
    public static void GetAllChildren(this SceneObject? self, ref List<SceneObject>? children)
    {
        // Returns before the list is touched, so for a missing object a list passed in keeps its
        // old content.
        if (!self.Exists())
            return;
        // A list passed in is reused and emptied first, so its earlier elements are lost. Only a
        // null one is replaced by a new list.
        children ??= new List<SceneObject>(self.ChildCount);
        children.Clear();
        children.AddRange(self.Children);
    }

    [NotYetUsed(Reason)]
    public static void NiceifyObjectName(this SceneObject self, string prefix, string suffix, params IEnumerable<string> substringsToRemove)
    {
        string name = self.Name;
        if (name.Length == 0)
            return;
        foreach (string part in substringsToRemove)
        {
            // Replace throws on an empty search string, so those are skipped. Parts are removed
            // one after another, so an earlier removal can create or destroy a match for a later
            // one.
            if (!string.IsNullOrEmpty(part))
                name = name.Replace(part, "");
        }
        // Removing _old from Box_old with the prefix New and the suffix 1 gives NewBox1. If the
        // whole name was removed, only the prefix and suffix remain.
        self.Name = prefix + name + suffix;
    }

    /// <summary>The names of all parents and of the object itself, each with a point after it.</summary>
    [NotYetUsed(Reason)]
    public static string FullPath(this SceneObject? self)
    {
        if (IsMissing(self))
            return "";
        string path = "";
        // Each parent is put in front of the path so far: for Handle in Door in Room it grows from
        // Handle. to Door.Handle. to Room.Door.Handle.
        for (var at = self; at.Exists(); at = at.Parent)
            path = $"{at.Name}.{path}";
        return path;
    }

    /// <summary>
    /// The object's path already ends with a point, so the type name can follow directly, as in
    /// Room.Door.BoxCollider.
    /// </summary>
    [NotYetUsed(Reason)]
    public static string FullPath(this Component self) => $"{self.SceneObject.FullPath()}{self.GetType().Name}";
}
