/// <summary>Base of the steps that change a number of a component, at once or little by little.</summary>
public abstract class TimedValueTask<T> : ActionTask<T> where T : Component
{
    // Times are in seconds.
    public float delay, transitTime;
    public Interpolation.InterpolationType interpolationType;

    /// <summary>If false, the next step begins at once.</summary>
    public bool waitForFinish;

    /// <summary>
    /// The number of the newest run. OnExecute raises it before it starts Change, and OnStop raises
    /// it again, so a routine that still holds an older number can't end a later run of the step.
    /// </summary>
    private int _run;

    /// <summary>
    /// Read anew at each write, so if the value changes during the transition, the end point moves
    /// with it.
    /// </summary>
    protected abstract float Target { get; }

    protected abstract float Read(T agent);
    protected abstract void Write(T agent, float value);

    protected override void OnExecute()
    {
        // Without a component there is nothing to change, so the step ends and the graph doesn't
        // wait for it.
        if (Agent.OrNull() is not { } agent)
        {
            EndAction();
            return;
        }
        // With no delay and no transition, the value is written within this call. Otherwise the
        // starting value is read here, before the delay, so the transition begins from that value
        // even if something else changes the number during the delay.
        if (delay == 0 && transitTime == 0)
            Write(agent, Target);
        else
            StartRoutine(Change(agent, Read(agent), ++_run));
        if (!waitForFinish || delay == 0 && transitTime == 0)
            EndAction();
    }

    private IEnumerator Change(T agent, float from, int run)
    {
        for (float elapsed = 0; elapsed < delay; elapsed += Clock.DeltaTime)
            yield return null;
        // The fraction starts at 0 and stays below 1: with a transitTime of 2, an elapsed time of
        // 0.5 gives 0.25. A transitTime of 0 skips the loop, so nothing is divided by zero.
        for (float elapsed = 0; elapsed < transitTime && agent.Exists(); elapsed += Clock.DeltaTime)
        {
            Write(agent, Maths.Lerp(from, Target, Interpolation.Interpolate(interpolationType, elapsed / transitTime)));
            yield return null;
        }
        // The loop stops before the fraction reaches 1, so this write sets the exact target. It is
        // also the only write when there is a delay but no transition.
        if (agent.Exists())
            Write(agent, Target);
        if (run == _run)
            EndAction();
    }

    protected override void OnStop() => _run++;
}

/// <summary>Changes how much a layer of an animation shows.</summary>
public sealed class KxSetLayerWeight : TimedValueTask<Animator>
{
    public GraphValue<int> layerIndex = 0;
    public GraphValue<float> layerWeight = 0;

    public override string Info => $"Set Layer {layerIndex}, weight {layerWeight}";

    protected override float Target => layerWeight.Value;
    protected override float Read(Animator agent) => agent.GetLayerWeight(layerIndex.Value);
    protected override void Write(Animator agent, float value) => agent.SetLayerWeight(layerIndex.Value, value);
}

/// <summary>Changes a number on which an animation depends.</summary>
public sealed class KxSetParameterFloat : TimedValueTask<Animator>
{
    public GraphValue<string> parameter = "";
    public GraphValue<float> setTo = 0;

    public override string Info => $"Animator.SetFloat {parameter} to {setTo}";

    protected override float Target => setTo.Value;
    /// <summary>
    /// A missing name is passed on as an empty one, here and in Write.
    /// </summary>
    protected override float Read(Animator agent) => agent.GetFloat(parameter.Value ?? "");
    protected override void Write(Animator agent, float value) => agent.SetFloat(parameter.Value ?? "", value);
}

public sealed class KxSetVirtualCameraFieldOfView : TimedValueTask<VirtualCamera>
{
    public GraphValue<float> fieldOfView = 60;

    public override string Info => $"Set field of view to {fieldOfView}";

    protected override float Target => fieldOfView.Value;
    protected override float Read(VirtualCamera agent) => agent.FieldOfView;
    protected override void Write(VirtualCamera agent, float value) => agent.FieldOfView = value;
}
