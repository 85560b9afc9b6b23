namespace Tamsel.Engine;

public partial class SceneObject
{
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
        PassSceneDown(scene);
        Transform.ParentChanged();
        if (keepWorld)
            Transform.SetWorld(world, scale);
        SettleTree();
    }

    /// <summary>Moves the object and everything below it to another loaded scene, as a root object.</summary>
    public void MoveTo(Scene scene)
    {
        if (IsDead)
        {
            Log.Error($"MoveTo with a destroyed object: {Path}");
            return;
        }
        if (Parent is not null)
            SetParent(null);
        if (ReferenceEquals(scene, Scene))
            return;
        Scene?.RemoveRoot(this);
        scene.AddRoot(this);
        PassSceneDown(scene);
    }

    /// <summary>Keeps the object's whole tree, from its root down, when scenes are replaced.</summary>
    public void KeepAcrossScenes() => Root.MoveTo(Scenes.Kept);

    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            if (IsDead)
                return; // it is in no list any more, and must not get into one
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

    /// <summary>Puts a finished tree into a scene or below a parent. Its callbacks run at <see cref="Wake"/>.</summary>
    internal void Enter(Scene? scene, SceneObject? parent)
    {
        if (parent is null)
            scene!.AddRoot(this);
        else
            LinkTo(parent, parent._children.Count);
        PassSceneDown(scene);
        PassActiveDown(parent is null || parent._activeInTree);
        Transform.ParentChanged();
    }

    private void PassSceneDown(Scene? scene)
    {
        if (ReferenceEquals(Scene, scene))
            return;
        Scene = scene;
        foreach (var child in _children)
            child.PassSceneDown(scene);
    }

    /// <summary>Sets the layer of this object and everything below it.</summary>
    public void SetLayerBelow(int layer)
    {
        Layer = layer;
        foreach (var child in _children)
            child.SetLayerBelow(layer);
    }
    /// <summary>Finds a descendant by its path from here, such as "Mask/Contents". Inactive objects are found too.</summary>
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

    /// <summary>The first descendant with this name, depth first. Inactive objects are found too.</summary>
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
}
