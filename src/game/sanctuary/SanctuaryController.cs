/// <summary>Keeps a player's home together while somebody is there.</summary>
public partial class SanctuaryController : BehaviourBase
{
    public static SanctuaryController? instance { get; protected set; }

    /// <summary>What its owner calls the place.</summary>
    public string sanctuaryName = "";
}
