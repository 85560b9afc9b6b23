using World_Challenge;

/// <summary>Base of the steps that lead through a <see cref="WorldChallenge"/>.</summary>
public abstract class ChallengeTask : ActionTask<WorldChallenge>
{
    protected abstract string Verb { get; }

    public override string Info => Agent.OrNull() is { } challenge
        ? $"{Verb} {challenge.Name}"
        : $"Error: {GetType().Name} missing WorldChallenge: {AgentObject.Name}";

    protected override void OnExecute()
    {
        if (Agent.OrNull() is not { } challenge)
        {
            Dbg.LogError($"{GetType().Name} of {Owner.Path} needs an object with a WorldChallenge.");
            EndAction(false);
            return;
        }
        challenge.Talk = Owner;
        Run(challenge);
    }

    protected abstract void Run(WorldChallenge challenge);
}

/// <summary>Brings the player to the challenge and prepares it.</summary>
public sealed class InitializeGame : ChallengeTask
{
    protected override string Verb => "Initialize";

    protected override void Run(WorldChallenge challenge)
    {
        challenge.InitializeGame();
        EndAction();
    }
}

/// <summary>Starts the game, and waits until it is over.</summary>
public sealed class StartGame : ChallengeTask
{
    protected override string Verb => "Start";

    protected override void Run(WorldChallenge challenge)
    {
        // The game may be over before the call returns.
        challenge.actionTask_inGame = this;
        challenge.StartGame();
    }

    public void GameOver() => EndAction();
}

/// <summary>Prepares the challenge for another game.</summary>
public sealed class ResetGame : ChallengeTask
{
    protected override string Verb => "Reset";

    protected override void Run(WorldChallenge challenge)
    {
        challenge.ResetGame();
        EndAction();
    }
}

/// <summary>Ends the challenge. The player can walk again.</summary>
public sealed class EndGame : ChallengeTask
{
    protected override string Verb => "EndGame";

    protected override void Run(WorldChallenge challenge)
    {
        challenge.EndGame();
        EndAction();
    }
}

/// <summary>Whether the player has won the last game of the challenge.</summary>
public sealed class WinCheck : ConditionTask<WorldChallenge>
{
    public override string Info => Agent.OrNull() is { } challenge
        ? $"Checks {challenge.Name} challengeState"
        : $"Error: WinCheck missing WorldChallenge: {AgentObject.Name}";

    protected override bool OnCheck() => Agent.OrNull() is { challengeState: WorldChallenge.EChallengeState.WIN };
}
