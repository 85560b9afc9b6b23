/// <summary>Whether the player has time for something that nobody has asked for, such as a gift, a warning or a badge.</summary>
public static class PlayerAttention
{
    /// <summary>False while new players are shown around.</summary>
    public static bool IsFree => !OnboardingOutroController.OnboardingOutroInProgress && !UI_FirstSteps.IsPlayerTrying;

    /// <summary>Also false in homes and games, and while a land loads.</summary>
    public static bool IsFreeInWorld => IsFree
        && RoomManager.instance.OrNull() is { CurrentLevelDef.levelType: ELevelType.WORLD, IsLevelFinishedLoading: true };
}
