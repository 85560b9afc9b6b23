/// <summary>
/// Tells the parlor and the game at its table what the server has answered. Only the members that belong to <see cref="Command"/> and
/// <see cref="GameResponseType"/> have values.
/// </summary>
public class ParlorGameCommand : Message
{
    /// <summary>
    /// The constructor takes the fields from one reader in sequence, so each case must read them in
    /// the order and with the types that were sent. An unknown command reads nothing and leaves the
    /// other members at their defaults.
    /// </summary>
    public ParlorGameCommand(ParlorGameMessage message)
    {
        (ParlorMessage, Command) = (message, message.ParlorGameCmd);
        var data = message.XtReaderData;
        switch (Command)
        {
            case "wagerAccepted": AcceptedWager = data.ReadInt(); break;
            // The tuple is evaluated from left to right: first the limit, then the list with its
            // leading count.
            case "loadGame": (MaxWager, AdditionalParameters) = (data.ReadInt(), ReadNumbers(data)); break;
            case "doubleUpResults": DoubleUpAccepted = data.ReadBool(); break;
            case "multiplierResults": MultiplierResults = data.ReadInt(); break;
            case "gameResponse":
                // This must be read first, because ReadResponse chooses by it and goes on from the
                // same place in the data.
                GameResponseType = data.ReadString();
                ReadResponse(data);
                break;
        }
    }

    public string Command { get; }
    public ParlorGameMessage ParlorMessage { get; }
    public bool DoubleUpAccepted { get; }
    public int AcceptedWager { get; }
    public int MaxWager { get; }
    public string GameResponseType { get; } = "";
    public int TieRowIndex { get; private set; }
    public int PlayerValue { get; private set; }
    public int OpponentValue { get; private set; }
    public string TieTally { get; private set; } = "";
    public string RollResults { get; private set; } = "";
    public string GameResults { get; private set; } = "";
    public string Row0 { get; private set; } = "";
    public string Row1 { get; private set; } = "";
    public string Row2 { get; private set; } = "";
    public int[] AdditionalParameters { get; } = [];
    public int[] DealIndexes { get; private set; } = [];
    /// <summary>
    /// Three response types fill this one and two fill PlayerPlay, and 0 is also the default. Check
    /// GameResponseType before relying on either.
    /// </summary>
    public int DealerPlay { get; private set; }
    public int PlayerPlay { get; private set; }
    public int MultiplierResults { get; }

    private void ReadResponse(INetMessageReader data)
    {
        switch (GameResponseType)
        {
            case "tieResponse":
                (TieRowIndex, PlayerValue, OpponentValue, TieTally) = (data.ReadInt(), data.ReadInt(), data.ReadInt(), data.ReadString());
                break;
            case "dealCardsResponse": (DealIndexes, DealerPlay) = (ReadNumbers(data), data.ReadInt()); break;
            case "compareResults": GameResults = data.ReadString(); break;
            case "dealerResponse": DealerPlay = data.ReadInt(); break;
            case "drawResponse": (PlayerPlay, DealerPlay) = (data.ReadInt(), data.ReadInt()); break;
            case "opponentSelection": (Row0, Row1, Row2) = (data.ReadString(), data.ReadString(), data.ReadString()); break;
            case "playerResponse": PlayerPlay = data.ReadInt(); break;
            case "rollResults": RollResults = data.ReadString(); break;
        }
    }

    /// <summary>
    /// Reads a count and then that many numbers: 3, 7, 8, 9 gives [7, 8, 9]. A count of zero or
    /// less gives an empty array. If the data ends early, the loop stops and the array is shorter
    /// than the count, so callers can't rely on its length.
    /// </summary>
    private static int[] ReadNumbers(INetMessageReader data)
    {
        var numbers = new List<int>();
        for (int left = data.ReadInt(); left > 0 && data.HasNext; left--)
            numbers.Add(data.ReadInt());
        return [.. numbers];
    }
}
