/// <summary>Not built yet: will be the pass of the current season, with its rewards.</summary>
public class SeasonPass
{
    /// <summary>Whether the player has bought the additional rewards.</summary>
    public bool HasPremium { get; protected set; }

    public BaseDef? PurchaseDef { get; protected set; }
}
