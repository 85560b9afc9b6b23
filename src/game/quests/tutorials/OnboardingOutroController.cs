/// <summary>
/// Starts the scene with which new players arrive. They come from the level in which they have shaped their first creature. Whoever closes the
/// program during the scene sees it again after the next login.
/// </summary>
public class OnboardingOutroController : BehaviourBase
{
    /// <summary>Under this name, the player's data say that the scene has been shown.</summary>
    private const string Seen = "IslandArrival";

    [Authored] private GraphOwner _onboardingTree;

    /// <summary>The player's quest until they have arrived.</summary>
    [Authored, ChartDef("Quest")] private string _firstQuestDefId = "";

    /// <summary>Until the scene is over, the HUD keeps its news back.</summary>
    public static bool OnboardingOutroInProgress
    {
        get;
        protected set
        {
            field = value;
            IsFirstVisit |= value;
        }
    }

    /// <summary>True from a new player's arrival until the next login.</summary>
    [field: CoreResetTarget] public static bool IsFirstVisit { get; private set; }

    private bool IsNewPlayer => !GameTutorialController.GetBool(Seen)
        && UserManager.Me?.Inventory.GetItemByDefId(_firstQuestDefId)?.GetComponent<QuestItemComponent>() is { IsOpen: true };

    protected override void OnStart()
    {
        this.Listen<OnboardingOutroCompleteMessage>(static _ =>
        {
            // Not earlier: players who close the program during the scene see it again.
            GameTutorialController.SetBool(Seen);
            OnboardingOutroInProgress = false;
        });
        if (RoomManager.instance.OrFail().PreviousLevelDef?.defID != LevelDefDefines.TUTORIALCITYULMORA && !IsNewPlayer)
            return;
        OnboardingOutroInProgress = true;
        GameTutorialController.WhenPlayerIsFree(() => _onboardingTree.OrNull()?.StartGraph());
    }

    /// <summary>The scene ends with its level.</summary>
    protected override void OnDestroy() => OnboardingOutroInProgress = false;
}

public class OnboardingOutroCompleteMessage : Message;
