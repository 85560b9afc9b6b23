/// <summary>The pass of the current season.</summary>
public class SeasonPass
{
    /// <summary>The player has bought its second track.</summary>
    public bool HasPremium { get; protected set; }

    public BaseDef? PurchaseDef { get; protected set; }
}
