/// <summary>Keeps a player's home together while somebody is there.</summary>
public class SanctuaryController : BehaviourBase
{
    /// <summary>What its owner does there.</summary>
    public enum EState { None = 0, Edit = 1, GreenhouseEdit = 2 }

    public static SanctuaryController? instance { get; protected set; }

    /// <summary>It is set up; until then nobody walks in it.</summary>
    [Runtime] public bool hasInitialized;

    [Runtime] public EState currentState;

    /// <summary>What its owner calls the place.</summary>
    public string sanctuaryName = "";
}
