namespace Tamsel.Engine;

/// <summary>A part of a scene object. Its callbacks run on the main thread; an exception ends that one callback and is logged.</summary>
public abstract class Component : EngineObject, IComponent
{
    private SceneObject? _sceneObject;
    private bool _enabled = true;
    private Stage _stage;

    [Flags]
    private enum Stage : byte { None = 0, Created = 1, On = 2, Destroyed = 4 }

    public SceneObject SceneObject => _sceneObject!;
    public Transform Transform => _sceneObject!.Transform;

    /// <summary>The transform of an interface element. Throws for an object that is none.</summary>
    public Rect Rect => (Rect)_sceneObject!.Transform;

    /// <summary>A component is called by its object's name.</summary>
    public override string Name
    {
        get => _sceneObject is null ? "" : _sceneObject.Name;
        set => SceneObject.Name = value;
    }

    public override string Path => _sceneObject is null ? GetType().Name : _sceneObject.Path;

    /// <summary>
    /// The component's own switch. Off stops its frame callbacks only: its routines, triggers and pointer events go on.
    /// </summary>
    public bool Enabled
    {
        get => _enabled;
        [Callable]
        set
        {
            if (_enabled == value || IsDead)
                return;
            _enabled = value;
            Refresh();
        }
    }

    /// <summary>Enabled on an object that is active in its scene.</summary>
    public bool IsOn => (_stage & Stage.On) != 0;

    internal bool IsCreated => (_stage & Stage.Created) != 0;

    internal void Attach(SceneObject to) => _sceneObject = to;

    internal void SetEnabledQuietly(bool enabled) => _enabled = enabled;

    /// <summary>Runs the creation callback if the object is active and it has not run yet.</summary>
    internal void Create()
    {
        if (IsCreated || IsDead || !SceneObject.IsLive)
            return;
        _stage |= Stage.Created;
        Joined();
        Guard(static c => c.OnCreate());
    }

    /// <summary>Brings the enabled state in line with the object's and runs the callback if it changed.</summary>
    internal void Refresh()
    {
        bool on = _enabled && !IsDead && SceneObject.IsLive && IsCreated;
        if (on == IsOn)
            return;
        _stage ^= Stage.On;
        if (on)
        {
            SwitchedOn();
            Guard(static c => c.OnEnable());
        }
        else
        {
            SwitchedOff();
            Guard(static c => c.OnDisable());
        }
    }

    internal void RunDestroyCallback()
    {
        if ((_stage & (Stage.Created | Stage.Destroyed)) == Stage.Created)
        {
            _stage |= Stage.Destroyed;
            Guard(static c => c.OnDestroy());
        }
    }

    internal void MarkDead()
    {
        if (IsDead)
            return;
        IsDead = true;
        if (IsCreated)
            Left();
    }

    private protected override void End()
    {
        if (this is Transform)
        {
            Log.Error($"A transform cannot be destroyed alone: {Path}", this);
            return;
        }
        if (IsOn)
        {
            _enabled = false;
            Refresh();
        }
        RunDestroyCallback();
        MarkDead();
        SceneObject.Forget(this);
    }

    private void Guard(Action<Component> callback)
    {
        try
        {
            callback(this);
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
    }

    /// <summary>For engine classes: it has become part of the living world.</summary>
    private protected virtual void Joined() => ComponentIndex.Add(this);

    /// <summary>For engine classes: it has left the living world for good.</summary>
    private protected virtual void Left() => ComponentIndex.Remove(this);

    private protected virtual void SwitchedOn() { }
    private protected virtual void SwitchedOff() { }

    /// <summary>For engine classes: takes over from the original what its authored fields do not hold.</summary>
    internal virtual void OnCopied(Component original) { }

    /// <summary>Once, when its object is active for the first time; all authored fields are set.</summary>
    protected virtual void OnCreate() { }

    /// <summary>Each time it becomes enabled on an active object.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Each time it stops being so. The whole subtree is inactive by then.</summary>
    protected virtual void OnDisable() { }

    /// <summary>Once, before the object reads as missing; only if it was ever created.</summary>
    protected virtual void OnDestroy() { }

    public T? Get<T>() where T : class => SceneObject.Get<T>();
    public Component? Get(Type type) => SceneObject.Get(type);
    public T? GetInParents<T>(bool inactive = false) where T : class => SceneObject.GetInParents<T>(inactive);
    public T? GetInChildren<T>(bool inactive = false) where T : class => SceneObject.GetInChildren<T>(inactive);
    public List<T> GetAllInChildren<T>(bool inactive = false) where T : class => SceneObject.GetAllInChildren<T>(inactive);
}
