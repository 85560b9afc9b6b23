using static MothsAndFlamesRules;

/// <summary>A round of Vuzur ozo Vededa. The dice lie under the cup, and no client hears of them before the player has chosen.</summary>
public sealed class MothsAndFlamesRound : ParlorRound
{
    /// <summary>
    /// The share of throws in which all three dice show the same. Independent dice would do so in one throw out of four, and players who bet on
    /// three equal dice would lose nearly always. With this share, they win almost as much in the long run as those who bet on two.
    /// </summary>
    private const double ChanceOfThree = 0.64;

    private static readonly string[] _sides = ["234", "156"];

    private string _dice = "";

    public override IEnumerable<ParlorGameCommand> Play(string command, string[] fields)
    {
        if (command == ParlorCommands.RequestRoll && _dice.Length == 0)
            _dice = Throw();
        else if (command == ParlorCommands.PlayerPlay && _dice.Length > 0 && fields is [var field]
            && Enum.TryParse(field, out EBetTypes bet) && bet is >= 0 and < EBetTypes.NONE)
        {
            Multiplier = MultiplierOf(bet, _dice);
            Result = Multiplier > 0 ? ParlorResult.Won : ParlorResult.Lost;
            return
            [
                new(ParlorCommands.GameResponse, ParlorCommands.RollResults) { RollResults = _dice },
                new(ParlorCommands.MultiplierResults) { MultiplierResults = Multiplier },
            ];
        }
        return [];
    }

    private static string Throw()
    {
        int most = RandomNumbers.Shared.Next(2);
        int other = RandomNumbers.Shared.NextDouble() < ChanceOfThree ? -1 : RandomNumbers.Shared.Next(Dice);
        return string.Concat(Enumerable.Range(0, Dice).Select(die => _sides[die == other ? 1 - most : most][RandomNumbers.Shared.Next(3)]));
    }
}
