/// <summary>Starts the last scene of the tutorial for new players, when they arrive from the island of the tutorial.</summary>
public class OnboardingOutroController : BehaviourBase
{
    [Authored] private GraphOwner _onboardingTree;

    /// <summary>Until the scene is over, the HUD keeps its news back.</summary>
    public static bool OnboardingOutroInProgress { get; protected set; }

    protected override void OnStart()
    {
        this.Listen<OnboardingOutroCompleteMessage>(static _ => OnboardingOutroInProgress = false);
        if (RoomManager.instance.OrNull()?.PreviousLevelDef?.defID != LevelDefDefines.TUTORIALCITYULMORA)
            return;
        OnboardingOutroInProgress = true;
        _onboardingTree.StartGraph();
    }
}

public class OnboardingOutroCompleteMessage : Message;
