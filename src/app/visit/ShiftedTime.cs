namespace Tamsel.App;

/// <summary>The local server's clock while a scripted player plays. A tour can go to another day, to see what is only there on some days.</summary>
internal sealed class ShiftedTime : TimeProvider
{
    private static TimeSpan _ahead;

    public override DateTimeOffset GetUtcNow() => System.GetUtcNow() + _ahead;

    /// <summary>Moves server and game by some days. The player must be logged in.</summary>
    internal static void GoOn(int days) => GoOn(TimeSpan.FromDays(days));

    internal static void GoOn(TimeSpan time)
    {
        _ahead += time;
        NetworkManager.instance!.SetLoginTime((NetworkManager.ServerTime + time - NetworkManager.ServerEpoch).TotalSeconds);
    }
}
