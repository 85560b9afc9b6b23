/// <summary>Sent when a tier is filled, once for each. It is still the season's current tier then.</summary>
public class SeasonPassTierCompletedMessage(ISeasonPassTier tier) : Message
{
    public ISeasonPassTier Tier { get; } = tier;
}

/// <summary>Sent when the player has got points, and when the season was loaded again after a lost connection.</summary>
public class SeasonPassProgressMessage : Message;

/// <summary>Sent when the player has got the season's pass.</summary>
public class SeasonPassPurchasedMessage : Message;

/// <summary>Sent when the player has bought the missing points for a tier.</summary>
public class SeasonPassTierPurchasedMessage(int auraPointsReceived) : Message
{
    public int AuraPointsReceived { get; } = auraPointsReceived;
}

/// <summary>Sent when the season ends.</summary>
public class SeasonPassExpiredMessage(ISeasonPass seasonPass) : Message
{
    public ISeasonPass SeasonPass { get; } = seasonPass;
}
