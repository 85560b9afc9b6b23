/// <summary>Not built yet: will load and change the home in which the player is. Other features already read its state.</summary>
public class SanctuaryController : BehaviourBase
{
    /// <summary>What the owner is changing.</summary>
    public enum EState { None = 0, Edit = 1, GreenhouseEdit = 2 }

    public static SanctuaryController? instance { get; protected set; }

    /// <summary>Whether the home is complete. Creatures can't walk before that.</summary>
    [Runtime] public bool hasInitialized;

    [Runtime] public EState currentState;

    /// <summary>The name that the owner gave to the home.</summary>
    public string sanctuaryName = "";
}
