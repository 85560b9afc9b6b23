/// <summary>Lets the player's camera shake.</summary>
public sealed class LocalPlayerScreenShake : ActionTask<CameraImpulse>
{
    public enum DurationsType
    {
        /// <summary>The times of the object's <see cref="CameraImpulse"/>.</summary>
        AgentBased = 0,
        NodeValues = 1,
    }

    public DurationsType durationsType;
    public GraphValue<float> fadeInTime = 0.25f, sustainTime = 1, fadeOutTime = 1;
    public GraphValue<float> intensity = 5;
    public GraphValue<bool> useLocalPlayerPosition = false;
    public GraphValue<bool> waitToContinue = false;

    private float _left;

    public override string Info => "Send a camera shake impulse";

    /// <summary>
    /// Returns null if all is well, otherwise the reason why the step can't run.
    /// </summary>
    protected override string? OnInit() => Agent.Exists() ? null : "The object needs a CameraImpulse.";

    protected override void OnExecute()
    {
        var source = Agent!;
        // The node's times are only lent to the source. Its own are kept here and put back after
        // firing, so later impulses from the same object don't inherit them.
        var times = (source.Attack, source.Sustain, source.Decay);
        if (durationsType == DurationsType.NodeValues)
            (source.Attack, source.Sustain, source.Decay) = (fadeInTime.Value, sustainTime.Value, fadeOutTime.Value);
        bool isAtPlayer = useLocalPlayerPosition.Value && Avatar_Local.instance.Exists();
        // Points down with the intensity as its length, so the default of 5 gives (0, -5, 0). The
        // player's position is passed only if it is wanted and the player exists.
        source.Fire(-Vector3.UnitY * intensity.Value, isAtPlayer ? Avatar_Local.instance!.Transform.Position : null);
        (source.Attack, source.Sustain, source.Decay) = times;
        // OnUpdate counts this down if the graph has to wait. The defaults add up to 0.25 + 1 + 1
        // = 2.25 seconds.
        _left = fadeInTime.Value + sustainTime.Value + fadeOutTime.Value;
        if (!waitToContinue.Value)
            EndAction();
    }

    protected override void OnUpdate()
    {
        _left -= Clock.DeltaTime;
        if (_left <= 0)
            EndAction();
    }
}
