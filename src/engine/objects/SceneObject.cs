using System.Diagnostics.CodeAnalysis;

namespace Tamsel.Engine;

/// <summary>
/// A thing in a scene, or in a template: a transform, components and children in order.
/// Objects of a template belong to no scene; none of their callbacks run until they are copied.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<Component> _components = [];
    private readonly List<SceneObject> _children = [];
    private bool _activeSelf = true;
    private bool _activeInTree = true;

    /// <summary>Makes an empty object in the active scene, or below a parent at the parent's place.</summary>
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
    /// Makes an object that sleeps: no callback of its subtree runs before <see cref="Wake"/>.
    /// Scenes and copies are built this way, whole, before anything in them starts to live.
    /// </summary>
    internal static SceneObject Asleep(string name, bool rect) => new(name, rect, null);

    public Transform Transform { get; }

    /// <summary>On the root of a loaded template: what it was loaded with.</summary>
    internal object? Origin;

    /// <summary>The scene it lives in; none for the objects of a template.</summary>
    public Scene? Scene { get; private set; }

    public SceneObject? Parent { get; private set; }
    public SceneObject Root => Parent is null ? this : Parent.Root;
    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public bool IsStatic { get; set; }

    /// <summary>Spared by searches over all objects and by a reset of the game.</summary>
    public bool IsHidden { get; set; }

    public override string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    // --- Active state -------------------------------------------------------------------------------------------

    /// <summary>Its own switch.</summary>
    public bool ActiveSelf => _activeSelf;

    /// <summary>Its own switch and those of all its parents.</summary>
    public bool Active => _activeInTree && !IsDead;

    /// <summary>Active in a scene: its components are created and called.</summary>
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

    /// <summary>Recomputes the active state of the whole subtree first, then runs the callbacks that follow from it.</summary>
    private void SettleTree()
    {
        bool active = _activeSelf && (Parent is null || Parent._activeInTree);
        if (active == _activeInTree)
            return;
        SpreadActive(active);
        if (Scene is null)
            return;
        if (active)
            Wake();
        else
            Sleep();
    }

    private void SpreadActive(bool parentsActive)
    {
        _activeInTree = parentsActive && _activeSelf;
        foreach (var child in _children)
            child.SpreadActive(_activeInTree);
    }

    /// <summary>Runs all creation callbacks of the subtree, then all enable callbacks: parents first, components in order.</summary>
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

    // --- Tree ---------------------------------------------------------------------------------------------------

    public int ChildCount => _children.Count;
    public SceneObject this[int index] => _children[index];

    /// <summary>The children in order. Copy the list before a loop that moves or destroys them.</summary>
    public IReadOnlyList<SceneObject> Children => _children;

    internal List<SceneObject> ChildList => _children;

    public void SetParent(SceneObject? parent, bool keepWorld = true)
    {
        if (IsDead || parent is { IsDead: true })
        {
            Log.Error($"SetParent with a destroyed object: {Path}");
            return;
        }
        if (ReferenceEquals(parent, Parent))
            return;
        if (parent is not null && parent.IsBelowOrSame(this))
        {
            Log.Error($"{Path} cannot become a child of its own descendant {parent.Path}", this);
            return;
        }
        var world = keepWorld ? Transform.Pose : default;
        var scale = keepWorld ? Transform.WorldScale : default;
        var scene = parent is null ? Scene ?? Scenes.Active : parent.Scene;
        Unlink();
        if (parent is null)
            scene!.AddRoot(this);
        else
            LinkTo(parent, parent._children.Count);
        SpreadScene(scene);
        Transform.ParentChanged();
        if (keepWorld)
            Transform.SetWorld(world, scale);
        SettleTree();
    }

    /// <summary>Moves a root object, with all below it, to another loaded scene.</summary>
    public void MoveTo(Scene scene)
    {
        if (Parent is not null)
            SetParent(null);
        if (ReferenceEquals(scene, Scene))
            return;
        Scene?.RemoveRoot(this);
        scene.AddRoot(this);
        SpreadScene(scene);
    }

    /// <summary>Keeps it, with its root and all below, when scenes are replaced.</summary>
    public void KeepAcrossScenes() => Root.MoveTo(Scenes.Kept);

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            int index = Math.Clamp(value, 0, siblings.Count - 1);
            if (siblings[index] == this)
                return;
            siblings.Remove(this);
            siblings.Insert(index, this);
            Transform.OrderChanged();
        }
    }

    public void MoveFirst() => SiblingIndex = 0;
    public void MoveLast() => SiblingIndex = int.MaxValue;

    private List<SceneObject> Siblings => Parent is null ? Scene is null ? [this] : Scene.RootList : Parent._children;

    public bool IsBelowOrSame(SceneObject ancestor)
    {
        for (SceneObject? at = this; at is not null; at = at.Parent)
        {
            if (ReferenceEquals(at, ancestor))
                return true;
        }
        return false;
    }

    internal void LinkTo(SceneObject parent, int index)
    {
        Parent = parent;
        parent._children.Insert(index, this);
    }

    private void Unlink()
    {
        if (Parent is null)
            Scene?.RemoveRoot(this);
        else
            Parent._children.Remove(this);
        Parent = null;
    }

    /// <summary>Gives a sleeping tree its place in the world. Its callbacks run at <see cref="Wake"/>.</summary>
    internal void Enter(Scene? scene, SceneObject? parent)
    {
        if (parent is null)
            scene!.AddRoot(this);
        else
            LinkTo(parent, parent._children.Count);
        SpreadScene(scene);
        SpreadActive(parent is null || parent._activeInTree);
        Transform.ParentChanged();
    }

    private void SpreadScene(Scene? scene)
    {
        if (ReferenceEquals(Scene, scene))
            return;
        Scene = scene;
        foreach (var child in _children)
            child.SpreadScene(scene);
    }

    /// <summary>Sets the layer of the whole subtree.</summary>
    public void SetLayerBelow(int layer)
    {
        Layer = layer;
        foreach (var child in _children)
            child.SetLayerBelow(layer);
    }

    // --- Components ---------------------------------------------------------------------------------------------

    public IReadOnlyList<Component> Components => _components;

    /// <summary>Adds a component; on an active object its creation and enable callbacks run before this returns.</summary>
    /// <param name="setUp">Sets its fields before the first callback.</param>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        Join(component, setUp is null ? null : () => setUp(component));
        return component;
    }

    public Component Add(Type type)
    {
        var component = (Component)Activator.CreateInstance(type)!;
        Join(component, null);
        return component;
    }

    private void Join(Component component, Action? setUp)
    {
        if (IsDead)
            Log.Error($"{component.GetType().Name} added to a destroyed object: {Path}");
        AddAsleep(component);
        setUp?.Invoke();
        component.Create();
        component.Refresh();
    }

    /// <summary>Adds a component that wakes with its object.</summary>
    internal void AddAsleep(Component component)
    {
        foreach (var needed in ComponentType.Of(component.GetType()).Required)
        {
            if (Get(needed) is null)
                Add(needed);
        }
        component.Attach(this);
        _components.Add(component);
    }

    internal void Forget(Component component) => _components.Remove(component);

    public T? Get<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T match && !component.IsDead)
                return match;
        }
        return null;
    }

    public Component? Get(Type type)
    {
        foreach (var component in _components)
        {
            if (type.IsInstanceOfType(component) && !component.IsDead)
                return component;
        }
        return null;
    }

    public bool TryGet<T>([NotNullWhen(true)] out T? component) where T : class => (component = Get<T>()) is not null;

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>The first one on this object or its nearest parent that has one.</summary>
    public T? GetInParents<T>(bool inactive = false) where T : class
    {
        for (SceneObject? at = this; at is not null; at = at.Parent)
        {
            if ((inactive || at._activeInTree) && at.Get<T>() is { } match)
                return match;
        }
        return null;
    }

    /// <summary>The first one on this object or below, depth first.</summary>
    public T? GetInChildren<T>(bool inactive = false) where T : class
    {
        if (!inactive && !_activeInTree)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in _children)
        {
            if (child.GetInChildren<T>(inactive) is { } match)
                return match;
        }
        return null;
    }

    public List<T> GetAllInChildren<T>(bool inactive = false) where T : class
    {
        var found = new List<T>();
        GetAllInChildren(found, inactive);
        return found;
    }

    /// <summary>Appends all on this object and below, depth first, to the caller's list.</summary>
    public void GetAllInChildren<T>(List<T> into, bool inactive = false) where T : class
    {
        if (!inactive && !_activeInTree)
            return;
        GetAll(into);
        foreach (var child in _children)
            child.GetAllInChildren(into, inactive);
    }

    public void GetAll<T>(List<T> into) where T : class
    {
        foreach (var component in _components)
        {
            if (component is T match && !component.IsDead)
                into.Add(match);
        }
    }

    // --- Search by name -----------------------------------------------------------------------------------------

    /// <summary>A descendant by path, each step a direct child: "Mask/Contents". Inactive ones are found too.</summary>
    public SceneObject? Find(string path)
    {
        var at = this;
        foreach (var step in path.AsSpan().Split('/'))
        {
            at = at.ChildNamed(path.AsSpan(step));
            if (at is null)
                return null;
        }
        return at;
    }

    private SceneObject? ChildNamed(ReadOnlySpan<char> name)
    {
        foreach (var child in _children)
        {
            if (name.SequenceEqual(child.Name))
                return child;
        }
        return null;
    }

    /// <summary>The first descendant of that name, depth first, inactive ones included.</summary>
    public SceneObject? FindBelow(string name)
    {
        foreach (var child in _children)
        {
            if (child.Name == name)
                return child;
            if (child.FindBelow(name) is { } match)
                return match;
        }
        return null;
    }

    // --- End ----------------------------------------------------------------------------------------------------

    private protected override void End()
    {
        if (_activeInTree)
        {
            _activeSelf = false;
            SpreadActive(false);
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
