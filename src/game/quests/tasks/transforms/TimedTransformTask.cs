/// <summary>Base of the steps that move, turn or scale an object little by little.</summary>
public abstract class TimedTransformTask : ActionTask
{
    /// <summary>In seconds. 0 sets the end value at once.</summary>
    public GraphValue<float> duration = 0;

    /// <summary>If false, the next step begins at once, while the object still moves.</summary>
    public GraphValue<bool> waitToContinue = false;

    private int _run;

    protected Transform Agent => AgentObject.Transform;

    /// <summary>The object that the step moves, turns or scales.</summary>
    protected virtual Transform? Changed => Agent;

    /// <summary>Reads where the change begins and ends.</summary>
    /// <returns>Sets the value between the start (0) and the end (1). Null if something is missing; then the step fails.</returns>
    protected abstract Action<float>? Prepare();

    protected override void OnExecute()
    {
        if (Prepare() is not { } set)
        {
            EndAction(false);
            return;
        }
        if (duration.Value <= 0)
            set(1);
        else
            StartRoutine(Change(set, ++_run));
        if (duration.Value <= 0 || !waitToContinue.Value)
            EndAction();
    }

    private IEnumerator Change(Action<float> set, int run)
    {
        var changed = Changed;
        for (float left = duration.Value; left > 0 && changed.Exists(); left -= Clock.DeltaTime)
        {
            set(1 - Math.Clamp(left / Math.Max(duration.Value, float.Epsilon), 0, 1));
            yield return null;
        }
        if (changed.Exists())
            set(1);
        if (run == _run)
            EndAction();
    }

    protected override void OnStop() => _run++;

    protected Action<float>? Fail(string problem)
    {
        Dbg.LogError($"{problem} {GetType().Name} for: {AgentObject.Path}");
        return null;
    }
}
