/// <summary>The level and the experience of a player.</summary>
public interface IPlayerLevel
{
    int LevelNumber { get; }

    /// <summary>All experience that the player has ever gained.</summary>
    int TotalXP { get; }

    /// <summary>The experience gained in the current level.</summary>
    int CurrentXP { get; }

    /// <summary>The experience that the current level needs.</summary>
    int RequiredXP { get; }

    /// <summary>The progress within the level, from 0 at its start to 1 at its end.</summary>
    float NormalizedProgress { get; }
}

/// <inheritdoc cref="IPlayerLevel"/>
public readonly record struct PlayerLevel(int LevelNumber, int TotalXP, int CurrentXP, int RequiredXP) : IPlayerLevel
{
    public PlayerLevel(XPUpdateServerMessage.CurrentLevel level, int totalXP) : this(level.level, totalXP, level.xp, level.requiredXP) { }

    public float NormalizedProgress => RequiredXP > 0 ? (float)CurrentXP / RequiredXP : 0;
}
