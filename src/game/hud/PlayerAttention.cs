/// <summary>Whether the player has time for something that nobody has asked for, such as a gift, help or a badge.</summary>
public static class PlayerAttention
{
    /// <summary>Some players explore the island first. After this many seconds they get everything, too.</summary>
    private const double LongestArrival = 600;

    [CoreResetTarget] private static double? _arrivedAt;

    /// <summary>False until new players have been shown around and have had their first talk.</summary>
    public static bool IsFree => !OnboardingOutroController.OnboardingOutroInProgress && !UI_FirstSteps.IsPlayerTrying && !IsArriving;

    /// <summary>Also false in homes and games, and while a land loads.</summary>
    public static bool IsFreeInWorld => IsFree
        && RoomManager.instance.OrNull() is { CurrentLevelDef.levelType: ELevelType.WORLD, IsLevelFinishedLoading: true };

    private static bool IsArriving
    {
        get
        {
            if (!GameTutorialController.IsOn || QuestManager.instance.OrNull() is not { HasJustArrived: true })
                return false;
            _arrivedAt ??= Clock.UnscaledTime;
            return Clock.UnscaledTime - _arrivedAt < LongestArrival;
        }
    }
}
