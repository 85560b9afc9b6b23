/// <summary>Lets the player's creature dig at a spot, and waits until the hole is deep enough.</summary>
public sealed class StartGameDigSpot : ActionTask<SocialExpanseDigSpot>
{
    private GameplayInputHold _input;

    public override string Info => Agent.OrNull() is { } spot ? $"Start {spot.Name} dig spot game"
        : $"Error: StartGame missing SocialExpanseDigSpot: {AgentObject.Name}";

    protected override void OnExecute()
    {
        if (Agent.OrNull() is not { } spot)
        {
            Dbg.LogError($"StartGameDigSpot of {Owner.Path} needs on=\"#…\": an object with a SocialExpanseDigSpot.");
            EndAction(false);
            return;
        }
        _input.Take();
        spot.StartGame(this);
    }

    public void GameOver() => EndAction();

    protected override void OnStop() => _input.Release();
}
