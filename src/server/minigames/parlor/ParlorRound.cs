namespace Tamsel.Server;

internal enum ParlorResult { Open, Won, Lost }

/// <summary>One round at a table of the parlor. It rolls and shuffles, and decides who has won.</summary>
internal abstract class ParlorRound
{
    public ParlorResult Result { get; protected set; }

    /// <summary>How many times the bet a won round pays at once. With 0, the player can play on for the double.</summary>
    public int Multiplier { get; protected set; }

    /// <summary>Handles what the player does. Moves that the game doesn't allow now are ignored.</summary>
    /// <returns>The answers. Each begins with the name of the command.</returns>
    public abstract IEnumerable<string[]> Play(string command, string[] fields);

    protected static string[] Response(string type, params string[] fields) => ["gameResponse", type, .. fields];

    protected static int RollDie() => Random.Shared.Next(1, 7);

    protected static string WordFor(int lead) => lead > 0 ? "win" : lead < 0 ? "lose" : "tie";
}
