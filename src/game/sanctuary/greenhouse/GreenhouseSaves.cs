using System.Globalization;

/// <summary>
/// Keeps what grows in the player's greenhouse on this device. The server doesn't know the greenhouse, and plants shall grow on while
/// the player is away.
/// </summary>
public static class GreenhouseSaves
{
    private const char Separator = '|';

    private static string? Key(SanctuaryGreenHousePlot plot) => UserManager.Me is { } me
        ? $"Greenhouse_{me.UUID}_{(int)plot.type}_{plot.boxIndex}_{plot.plotIndex}"
        : null;

    public static void Save(SanctuaryGreenHousePlot plot, string seedDefId, DateTime ripe)
    {
        if (Key(plot) is not { } key)
            return;
        Preferences.Set(key, string.Create(CultureInfo.InvariantCulture, $"{seedDefId}{Separator}{ripe.Ticks}"));
        Preferences.Save();
    }

    public static void Forget(SanctuaryGreenHousePlot plot)
    {
        if (Key(plot) is not { } key || !Preferences.Has(key))
            return;
        Preferences.Delete(key);
        Preferences.Save();
    }

    /// <summary>What grows in a plot, and when it is ripe. Null if nothing was planted.</summary>
    public static (string SeedDefId, DateTime Ripe)? Load(SanctuaryGreenHousePlot plot) =>
        Key(plot) is { } key && Preferences.GetText(key).Split(Separator) is [var seed, var ticks]
        && long.TryParse(ticks, CultureInfo.InvariantCulture, out long ripe) && ripe >= 0 && ripe <= DateTime.MaxValue.Ticks
            ? (seed, new DateTime(ripe, CoreDateUtils.Now.Kind))
            : null;
}
