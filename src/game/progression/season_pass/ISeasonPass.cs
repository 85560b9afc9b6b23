/// <summary>The current season with the player's progress.</summary>
public interface ISeasonPass
{
    /// <summary>Whether the player gets the rewards of all tiers, not only of the free ones.</summary>
    bool HasPremium { get; }

    /// <summary>The points collected for the current tier.</summary>
    int AuraPoints { get; }
    string DefId { get; }
    string Uuid { get; }

    /// <summary>The pack that players buy to get the rewards of all tiers.</summary>
    BaseDef? PurchaseDef { get; }
    List<ISeasonPassTier> Tiers { get; }

    /// <summary>Null when all tiers are filled.</summary>
    ISeasonPassTier? CurrentTier { get; }

    /// <summary>All challenges that are known, also finished ones and those of later weeks.</summary>
    List<ISeasonPassChallenge> Challenges { get; }
    List<ISeasonPassChallenge> AvailableChallenges { get; }
    string LocalizedName { get; }

    /// <summary>In UTC, like the end.</summary>
    DateTime StartDate { get; }
    DateTime EndDate { get; }

    /// <summary>The share of the tiers that are filled, from 0 to 1.</summary>
    float NormalizedProgress { get; }

    void DeInit();
}

/// <summary>A step of the season. Points fill it, and it gives a reward.</summary>
public interface ISeasonPassTier
{
    string DefId { get; }

    /// <summary>The first tier has number 1.</summary>
    int TierNumber { get; }

    /// <summary>False if only players with the season's pass get the reward.</summary>
    bool IsFree { get; }
    int Progress { get; }
    float NormalizedProgress { get; }
    bool IsCompleted { get; }
    bool IsCurrent { get; }
    int TotalRequiredAuraPoints { get; }
    int LocalRequiredAuraPoints { get; }

    /// <summary>The price of the missing points in star fragments.</summary>
    int UnlockCost { get; }
    BundlePackDefComponent.CraftableItemsEntry? Reward { get; }
}

/// <summary>A challenge of the season: a task that the player has to do a number of times, and that then gives points.</summary>
public interface ISeasonPassChallenge
{
    string DefId { get; }
    string LocalizedName { get; }
    int Progress { get; set; }
    float NormalizedProgress { get; }

    /// <summary>How often the player must do the task of the challenge.</summary>
    int Requirement { get; }
    bool IsCompleted { get; }

    /// <summary>The points that the player gets for the challenge.</summary>
    int AuraPoints { get; }
}
