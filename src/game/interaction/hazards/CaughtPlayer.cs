/// <summary>Keeps the player from acting while something holds them. Only one hold is possible, so it can't be given back too often.</summary>
public static class CaughtPlayer
{
    [field: CoreResetTarget] public static bool IsHeld { get; private set; }

    [CoreResetTarget] private static int? _teleports;

    /// <summary>True if a journey has taken the player elsewhere since they were caught.</summary>
    internal static bool IsGone => Avatar_Local.instance.OrNull()?.Teleports != _teleports;

    /// <summary>Called at the moment of the accident.</summary>
    public static void Hold()
    {
        _teleports = Avatar_Local.instance.OrNull()?.Teleports;
        Change(true);
    }

    public static void Release() => Change(false);

    private static void Change(bool holds)
    {
        if (IsHeld == holds)
            return;
        IsHeld = holds;
        CoreMessageManager.SendMessage(new HideHUDCommand(holds));
        CoreMessageManager.SendMessage(new HideNamebarsCommand(holds));
        CoreMessageManager.SendMessage(new DisableGameplayActionCategoryMessage(holds, false));
    }
}
