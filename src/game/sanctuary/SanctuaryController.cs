/// <summary>Keeps a player's home together while somebody is there.</summary>
public partial class SanctuaryController : BehaviourBase
{
    public static SanctuaryController? instance { get; protected set; }

    /// <summary>It is set up; until then nobody walks in it.</summary>
    [Runtime] public bool hasInitialized;

    /// <summary>What its owner calls the place.</summary>
    public string sanctuaryName = "";
}
