namespace Tamsel.Engine;

/// <summary>A step that does something. It runs until <see cref="EndAction"/> is called.</summary>
public abstract class ActionTask : GraphNode
{
    /// <summary>The object to work on. If empty, the object that runs the graph.</summary>
    public GraphValue<SceneObject> On = new();

    private bool _isReady, _began, _ended, _success;

    /// <summary>Describes the step in one line, for tools that show the graph.</summary>
    public virtual string Info => GetType().Name;

    protected SceneObject AgentObject => On.Value.OrNull() ?? OwnObject;

    /// <summary>Called before the first run.</summary>
    /// <returns>An error message if the step can't work. It is logged, and the step fails.</returns>
    protected virtual string? OnInit() => null;

    /// <summary>Called at the start of each run.</summary>
    protected virtual void OnExecute() => EndAction(true);

    /// <summary>Called each frame while the step runs.</summary>
    protected virtual void OnUpdate() { }

    /// <summary>Called when the step has ended or was stopped. Remove listeners here.</summary>
    protected virtual void OnStop() { }

    /// <summary>Ends the current run. Can be called at any time. Later calls in the same run are ignored.</summary>
    protected void EndAction(bool success = true)
    {
        if (_ended || !_began)
            return;
        (_ended, _success) = (true, success);
    }

    /// <summary>Starts a routine that continues after the step has ended, until the graph's object is switched off.</summary>
    protected Routine StartRoutine(System.Collections.IEnumerator steps) => Owner.StartRoutine(steps);

    protected sealed override void OnBegin() => (_began, _ended) = (false, false);

    protected sealed override GraphStatus OnTick()
    {
        if (!_isReady && OnInit() is { } problem)
        {
            Log.Error($"{Owner.Path}: {GetType().Name}: {problem}");
            return GraphStatus.Failure;
        }
        _isReady = true;
        if (!_began)
        {
            _began = true;
            OnExecute();
        }
        else if (!_ended)
            OnUpdate();
        return !_ended ? GraphStatus.Running : _success ? GraphStatus.Success : GraphStatus.Failure;
    }

    protected sealed override void OnEnd()
    {
        if (!_began)
            return;
        _began = false;
        OnStop();
    }
}

/// <summary>A step that works on a component of its object.</summary>
public abstract class ActionTask<T> : ActionTask where T : class
{
    /// <summary>The component, or null if the object does not have it.</summary>
    protected T? Agent => typeof(T) == typeof(SceneObject) ? (T)(object)AgentObject : AgentObject.Get<T>();
}

/// <summary>A step that checks a condition. Succeeds if the answer is yes.</summary>
public abstract class ConditionTask : GraphNode
{
    /// <summary>The object to check. If empty, the object that runs the graph.</summary>
    public GraphValue<SceneObject> On = new();

    /// <summary>Reverses the answer.</summary>
    public bool Not;

    public virtual string Info => GetType().Name;

    protected SceneObject AgentObject => On.Value.OrNull() ?? OwnObject;

    protected virtual bool OnCheck() => true;

    public bool Check() => OnCheck() != Not;

    protected sealed override GraphStatus OnTick() => Check() ? GraphStatus.Success : GraphStatus.Failure;
}

/// <summary>A condition on a component of its object.</summary>
public abstract class ConditionTask<T> : ConditionTask where T : class
{
    protected T? Agent => typeof(T) == typeof(SceneObject) ? (T)(object)AgentObject : AgentObject.Get<T>();
}
