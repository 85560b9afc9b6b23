/// <summary>How a round has ended for the player.</summary>
public enum ParlorResult { Open, Won, Lost }

/// <summary>
/// One round at a table of the parlor. It rolls and shuffles, and decides who has won. Clients play one themselves only while there is no
/// server.
/// </summary>
public abstract class ParlorRound
{
    public ParlorResult Result { get; protected set; }

    /// <summary>How many times the bet a won round pays at once. With 0, the player can play on for the double.</summary>
    public int Multiplier { get; protected set; }

    /// <param name="game">The number of the game.</param>
    /// <param name="more">What else the game needs, such as how many cards of each kind there are.</param>
    /// <returns>Null if there is no such game.</returns>
    public static ParlorRound? New(int game, IReadOnlyList<int> more) => game switch
    {
        1 => new QueensDuelRound(),
        2 => new FourCrowsRound(more),
        3 => new MothsAndFlamesRound(),
        4 => new MoonPhasesRound(),
        _ => null,
    };

    /// <summary>Handles what the player does. Moves that the game doesn't allow now are ignored.</summary>
    /// <returns>The answers.</returns>
    public abstract IEnumerable<ParlorGameCommand> Play(string command, string[] fields);

    protected static int RollDie() => RandomNumbers.Shared.Next(1, 7);

    protected static string WordFor(int lead) => lead > 0 ? "win" : lead < 0 ? "lose" : "tie";
}
