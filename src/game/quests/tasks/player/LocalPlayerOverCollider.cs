/// <summary>
/// Whether the player stands on the object. Looks only now and then, so the answer is yes for a single frame at a time.
/// </summary>
public sealed class LocalPlayerOverCollider : ConditionTask<Collider>
{
    /// <summary>The time between two checks, in seconds.</summary>
    public GraphValue<float> checkRate = 1;

    private readonly Collider[] _found = new Collider[16];
    private float _checkRate;
    private CharacterController? charController;

    public override string Info => $"the player is on {AgentObject.Name}";

    protected override bool OnCheck()
    {
        if (charController.OrNull() is not { } player)
        {
            charController = Avatar_Local.instance.OrNull()?.GetInChildren<CharacterController>();
            return false;
        }
        _checkRate -= Clock.DeltaTime;
        if (_checkRate > 0)
            return false;
        _checkRate = checkRate.Value;
        int count = Physics.Overlaps(Probe.Sphere(player.Transform.Position, player.Radius), _found);
        return Agent.OrNull() is { } ground && _found.AsSpan(0, count).Contains(ground);
    }
}
