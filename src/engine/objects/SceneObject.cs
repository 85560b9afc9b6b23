namespace Tamsel.Engine;

/// <summary>
/// An object in a scene or in a template. It has a transform, further components, and children in a fixed order.
/// Objects of a template belong to no scene; no callback of theirs runs until they are copied into one.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _activeSelf = true;
    private bool _activeInTree = true;

    /// <summary>Creates an empty object: in the active scene, or as the last child of a parent.</summary>
    public SceneObject(string name = "Object", SceneObject? parent = null, bool rect = false)
        : this(name, rect, parent.Exists() ? parent.Scene : Scenes.Active)
    {
        if (parent.Exists())
            LinkTo(parent, parent._children.Count);
        else
            Scene!.AddRoot(this);
        _activeInTree = Parent is null || Parent._activeInTree;
        Transform.Create();
        Transform.Refresh();
    }

    private SceneObject(string name, bool rect, Scene? scene)
    {
        Name = name;
        Scene = scene;
        Transform = rect ? new Rect() : new Transform();
        Transform.Attach(this);
        _components.Add(Transform);
    }

    /// <summary>
    /// Creates an object whose callbacks don't run before <see cref="Wake"/>. Scenes and copies are built from such objects,
    /// so that everything is complete when the first callback runs.
    /// </summary>
    internal static SceneObject Asleep(string name, bool rect) => new(name, rect, null);

    public Transform Transform { get; }

    /// <summary>On the root of a loaded template: the file it was loaded from, which stays in memory as long as this object.</summary>
    internal object? Origin;

    /// <summary>The scene that the object is in; null for objects of a template.</summary>
    public Scene? Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public SceneObject Root => Parent is null ? this : Parent.Root;
    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public bool IsStatic { get; set; }

    /// <summary>For the game's helper objects: its searches over all objects and its reset leave them out.</summary>
    public bool IsHidden { get; set; }

    public override string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";
    /// <summary>The object's own switch, whatever its parents say.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>True if this object and all its parents are switched on.</summary>
    public bool Active => _activeInTree && !IsDead;

    /// <summary>True if the object is active and in a scene, so that its components get callbacks.</summary>
    internal bool IsLive => _activeInTree && Scene is not null && !IsDead;

    [Callable]
    public void SetActive(bool active)
    {
        if (IsDead)
        {
            Log.Warning($"SetActive on a destroyed object: {Path}");
            return;
        }
        if (_activeSelf == active)
            return;
        _activeSelf = active;
        SettleTree();
    }

    internal void SetActiveQuietly(bool active) => _activeSelf = active;

    /// <summary>Updates the active state of the whole subtree first, then runs the callbacks for the change.</summary>
    private void SettleTree()
    {
        bool active = _activeSelf && (Parent is null || Parent._activeInTree);
        if (active == _activeInTree)
            return;
        PassActiveDown(active);
        if (Scene is null)
            return;
        if (active)
            Wake();
        else
            Sleep();
    }

    private void PassActiveDown(bool parentsActive)
    {
        _activeInTree = parentsActive && _activeSelf;
        foreach (var child in _children)
            child.PassActiveDown(_activeInTree);
    }

    /// <summary>
    /// Runs <see cref="Component.OnCreate"/> in the whole subtree, then <see cref="Component.OnEnable"/>.
    /// Parents come before children, and the components of an object in their order.
    /// </summary>
    internal void Wake()
    {
        using var parts = SubtreeComponents(out var components);
        foreach (var component in components)
            component.Create();
        foreach (var component in components)
            component.Refresh();
    }

    private void Sleep()
    {
        using var parts = SubtreeComponents(out var components);
        foreach (var component in components)
        {
            if (component is Behaviour behaviour)
                behaviour.EndRoutines();
        }
        foreach (var component in components)
            component.Refresh();
    }

    private ListPool<Component>.Lease SubtreeComponents(out List<Component> components)
    {
        var lease = ListPool<Component>.Take(out components);
        Collect(this, components);
        return lease;

        static void Collect(SceneObject from, List<Component> into)
        {
            into.AddRange(from._components);
            foreach (var child in from._children)
                Collect(child, into);
        }
    }
    private protected override void End()
    {
        if (_activeInTree)
        {
            _activeSelf = false;
            PassActiveDown(false);
            if (Scene is not null)
                Sleep();
        }
        using (SubtreeComponents(out var components))
        {
            foreach (var component in components)
                component.RunDestroyCallback();
        }
        MarkDead();
        Unlink();
        Destructions.TakeApartLater(this);
    }

    /// <summary>
    /// Lets go of the components and children of a destroyed tree. Whoever still holds one object of a level then keeps only that object
    /// in memory, and not the whole level.
    /// </summary>
    internal void TakeApart()
    {
        foreach (var child in _children)
            child.TakeApart();
        _children.Clear();
        _components.Clear();
    }

    private void MarkDead()
    {
        foreach (var child in _children)
            child.MarkDead();
        foreach (var component in _components)
            component.MarkDead();
        IsDead = true;
    }
}
