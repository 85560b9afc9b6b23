namespace Tamsel.Engine;

/// <summary>A step that does something. It runs until it calls <see cref="EndAction"/>.</summary>
public abstract class ActionTask : GraphNode
{
    /// <summary>On which object; without one, on the graph's own.</summary>
    public GraphValue<SceneObject> On = new();

    private bool _isReady, _began, _ended, _success;

    /// <summary>One line for people who look at the graph.</summary>
    public virtual string Info => GetType().Name;

    protected SceneObject AgentObject => On.Value.OrNull() ?? Owner.SceneObject;

    /// <summary>Before the first run.</summary>
    /// <returns>What is wrong: the step then fails, and the log says so.</returns>
    protected virtual string? OnInit() => null;

    protected virtual void OnExecute() => EndAction(true);

    /// <summary>Each frame while it runs.</summary>
    protected virtual void OnUpdate() { }

    /// <summary>When it has ended or was stopped: what it listens to must go.</summary>
    protected virtual void OnStop() { }

    /// <summary>Only the first call of a run counts; it may come at any time.</summary>
    protected void EndAction(bool success = true)
    {
        if (_ended || !_began)
            return;
        (_ended, _success) = (true, success);
    }

    /// <summary>Goes on after the step has ended, until the graph's object is switched off.</summary>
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

/// <summary>A step that works with one component of its object.</summary>
public abstract class ActionTask<T> : ActionTask where T : class
{
    /// <summary>None if its object has no such component.</summary>
    protected T? Agent => typeof(T) == typeof(SceneObject) ? (T)(object)AgentObject : AgentObject.Get<T>();
}

/// <summary>A question: succeeds when the answer is yes.</summary>
public abstract class ConditionTask : GraphNode
{
    public GraphValue<SceneObject> On = new();

    /// <summary>Succeeds when the answer is no.</summary>
    public bool Not;

    public virtual string Info => GetType().Name;

    protected SceneObject AgentObject => On.Value.OrNull() ?? Owner.SceneObject;

    protected virtual bool OnCheck() => true;

    public bool Check() => OnCheck() != Not;

    protected sealed override GraphStatus OnTick() => Check() ? GraphStatus.Success : GraphStatus.Failure;
}

public abstract class ConditionTask<T> : ConditionTask where T : class
{
    protected T? Agent => typeof(T) == typeof(SceneObject) ? (T)(object)AgentObject : AgentObject.Get<T>();
}

/// <summary>How numbers are compared.</summary>
public enum Comparison { EqualTo = 0, GreaterThan = 1, LessThan = 2, GreaterOrEqualTo = 3, LessOrEqualTo = 4 }

public static class Comparisons
{
    public static bool Holds(this Comparison comparison, float a, float b) => comparison switch
    {
        Comparison.EqualTo => MathF.Abs(a - b) < 1e-5f,
        Comparison.GreaterThan => a > b,
        Comparison.LessThan => a < b,
        Comparison.GreaterOrEqualTo => a >= b,
        _ => a <= b,
    };
}
