namespace Tamsel.Engine;

/// <summary>
/// A part of a scene object. Its callbacks run on the main thread. If one throws, the exception is logged and the others still run.
/// </summary>
public abstract class Component : EngineObject, IComponent
{
    private SceneObject? _sceneObject;
    private bool _enabled = true;
    private Stage _stage;

    [Flags]
    private enum Stage : byte { None = 0, Created = 1, On = 2, Destroyed = 4 }

    public SceneObject SceneObject => _sceneObject!;
    public Transform Transform => _sceneObject!.Transform;

    /// <summary>The transform of an interface element. Throws if the object is not an interface element.</summary>
    public Rect Rect => (Rect)_sceneObject!.Transform;

    /// <summary>The name of the component's object.</summary>
    public override string Name
    {
        get => _sceneObject is null ? "" : _sceneObject.Name;
        set => SceneObject.Name = value;
    }

    public override string Path => _sceneObject is null ? GetType().Name : _sceneObject.Path;

    /// <summary>
    /// Whether the component gets frame callbacks. Its routines, triggers and pointer events continue while it is disabled.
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

    /// <summary>True if the component is enabled and its object is active in a scene.</summary>
    public bool IsOn => (_stage & Stage.On) != 0;

    internal bool IsCreated => (_stage & Stage.Created) != 0;

    internal void Attach(SceneObject to) => _sceneObject = to;

    internal void SetEnabledQuietly(bool enabled) => _enabled = enabled;

    /// <summary>Runs <see cref="OnCreate"/> if the object is active and the callback hasn't run yet.</summary>
    internal void Create()
    {
        if (IsCreated || IsDead || !SceneObject.IsLive)
            return;
        _stage |= Stage.Created;
        Joined();
        Guard(static c => c.OnCreate());
    }

    /// <summary>Recomputes <see cref="IsOn"/> and runs <see cref="OnEnable"/> or <see cref="OnDisable"/> if it changed.</summary>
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

    /// <summary>Runs before <see cref="OnCreate"/>. Only engine classes override it.</summary>
    private protected virtual void Joined() => ComponentIndex.Add(this);

    /// <summary>Runs when a created component has been destroyed. Only engine classes override it.</summary>
    private protected virtual void Left() => ComponentIndex.Remove(this);

    private protected virtual void SwitchedOn() { }
    private protected virtual void SwitchedOff() { }

    /// <summary>Copies state that is not in authored fields from the original. Only engine classes override it.</summary>
    internal virtual void OnCopied(Component original) { }

    /// <summary>Runs once, when the object is active for the first time. All authored fields are set by then.</summary>
    protected virtual void OnCreate() { }

    /// <summary>Runs each time the component becomes enabled on an active object.</summary>
    protected virtual void OnEnable() { }

    /// <summary>Runs each time the component or its object is switched off. All objects below are already inactive by then.</summary>
    protected virtual void OnDisable() { }

    /// <summary>Runs once before the component is destroyed, but only if <see cref="OnCreate"/> has run.</summary>
    protected virtual void OnDestroy() { }

    public T? Get<T>() where T : class => SceneObject.Get<T>();
    public Component? Get(Type type) => SceneObject.Get(type);
    public T? GetInParents<T>(bool inactive = false) where T : class => SceneObject.GetInParents<T>(inactive);
    public T? GetInChildren<T>(bool inactive = false) where T : class => SceneObject.GetInChildren<T>(inactive);
    public List<T> GetAllInChildren<T>(bool inactive = false) where T : class => SceneObject.GetAllInChildren<T>(inactive);
}
