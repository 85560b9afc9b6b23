/// <summary>
/// A round of Deruri Dure. The dealer's last throw and placement stay here until the player has placed all dice, so no client can look
/// behind the mist.
/// </summary>
public sealed class QueensDuelRound : ParlorRound
{
    private readonly int[] _player = new int[QueensDuelRules.Dice], _dealer = new int[QueensDuelRules.Dice];
    /// <summary>
    /// A column's tie dice stay 0 until BreakTie picks it, and a later pick of the same column
    /// overwrites them.
    /// </summary>
    private readonly int[] _playerTie = new int[QueensDuelRules.Columns], _dealerTie = new int[QueensDuelRules.Columns];
    /// <summary>
    /// Empty until a placement is accepted. After that, the guards in Play refuse more throws and
    /// another placement.
    /// </summary>
    private string[] _playerColumns = [], _dealerColumns = [];
    private int _throws;
    private bool _isTie;

    public override IEnumerable<ParlorGameCommand> Play(string command, string[] fields) => (command, fields) switch
    {
        (ParlorCommands.RequestRoll, [var mask, _]) when _throws < 2 && _playerColumns.Length == 0 => Throw(mask),
        (ParlorCommands.RequestCompare, [_, _, _]) when _throws > 0 && _playerColumns.Length == 0 => Compare(fields),
        (ParlorCommands.RequestTieRoll, []) when _isTie => [BreakTie()],
        _ => [],
    };

    /// <summary>
    /// The first throw ignores the mask. In the second, a 1 throws the die at that position again,
    /// so "101" changes dice 0 and 2. Dice beyond the end of a short mask stay.
    /// </summary>
    private IEnumerable<ParlorGameCommand> Throw(string mask)
    {
        bool isFirst = _throws++ == 0;
        for (int i = 0; i < _player.Length; i++)
        {
            if (isFirst || i < mask.Length && mask[i] == '1')
                _player[i] = RollDie();
        }
        // The dealer throws all dice again later, so these may be seen.
        string dealer = isFirst ? string.Concat(_dealer.Select(static _ => RollDie())) : "";
        // The second throw tells only the player's dice. Those of the dealer from the first are
        // just for show and aren't stored in _dealer.
        return [TellDice(dealer)];
    }

    private IEnumerable<ParlorGameCommand> Compare(string[] columns)
    {
        // Clients send each column from the top, while scoring and the dealer's columns start at
        // the foot: "412" becomes "214".
        string[] fromFoot = [.. columns.Select(static column => new string([.. column.Reverse()]))];
        // A refused placement changes nothing, so the player can send another.
        if (!QueensDuelRules.IsAllowed(fromFoot, _player))
            return [];
        _playerColumns = fromFoot;
        // Throw fills _dealer in place, and Place reads it, so the order matters. Decide needs
        // both sides' columns, and runs last.
        QueensDuelDealer.Throw(_dealer);
        _dealerColumns = QueensDuelDealer.Place(_dealer);
        return
        [
            TellDice(string.Concat(_dealer)),
            new(ParlorCommands.GameResponse, ParlorCommands.OpponentSelection)
            {
                Row0 = _dealerColumns[0], Row1 = _dealerColumns[1], Row2 = _dealerColumns[2],
            },
            new(ParlorCommands.GameResponse, ParlorCommands.CompareResults) { GameResults = Decide() },
        ];
    }

    /// <summary>
    /// The player's dice come first, then the dealer's, if there are any.
    /// </summary>
    private ParlorGameCommand TellDice(string dealer) =>
        new(ParlorCommands.GameResponse, ParlorCommands.RollResults) { RollResults = string.Concat(_player) + dealer };

    private ParlorGameCommand BreakTie()
    {
        // Only columns with equal scores can get tie dice, and earlier tie dice count in those
        // scores.
        int[] tied = [.. Enumerable.Range(0, QueensDuelRules.Columns).Where(column => PlayerScore(column) == DealerScore(column))];
        int column = tied[RandomNumbers.Shared.Next(tied.Length)];
        (_playerTie[column], _dealerTie[column]) = (RollDie(), RollDie());
        // Decide runs after the new dice are stored, so it counts them. If it finds a tie again,
        // _isTie stays set and the player can ask for another roll.
        return new(ParlorCommands.GameResponse, ParlorCommands.TieResponse)
        {
            TieRowIndex = column, PlayerValue = _playerTie[column], OpponentValue = _dealerTie[column], TieTally = Decide(),
        };
    }

    /// <summary>
    /// Besides giving the word for the client, this sets _isTie and, once there is a lead, Result.
    /// </summary>
    private string Decide()
    {
        int lead = QueensDuelRules.Compare([PlayerScore(0), PlayerScore(1), PlayerScore(2)], [DealerScore(0), DealerScore(1), DealerScore(2)]);
        _isTie = lead == 0;
        if (!_isTie)
            Result = lead > 0 ? ParlorResult.Won : ParlorResult.Lost;
        return WordFor(lead);
    }

    private int PlayerScore(int column) => QueensDuelRules.ScoreOf(_playerColumns[column], _player, _playerTie[column]);
    private int DealerScore(int column) => QueensDuelRules.ScoreOf(_dealerColumns[column], _dealer, _dealerTie[column]);
}
