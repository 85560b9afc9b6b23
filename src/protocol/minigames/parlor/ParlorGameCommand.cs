using Server;

/// <summary>
/// What the server tells the parlor and the game at its table. Only the members that belong to <see cref="Command"/> and
/// <see cref="GameResponseType"/> have values.
/// </summary>
public sealed class ParlorGameCommand : ServerMessage
{
    /// <param name="command">One of the <see cref="ParlorCommands"/>.</param>
    /// <param name="response">What the server tells a game, if the command is a game response.</param>
    public ParlorGameCommand(string command, string response = "") => (Command, GameResponseType) = (command, response);

    public ParlorGameCommand(ParlorGameMessage message) : base(message.XtReaderData)
    {
        (ParlorMessage, Command) = (message, message.ParlorGameCmd);
        var data = message.XtReaderData;
        if (Command == ParlorCommands.GameResponse)
            GameResponseType = data.ReadString();
        switch (KindOfFields)
        {
            case ParlorCommands.LoadGame: (MaxWager, AdditionalParameters) = (data.ReadInt(), data.ReadIntArray()); break;
            case ParlorCommands.WagerAccepted: AcceptedWager = data.ReadInt(); break;
            case ParlorCommands.DoubleUpResults: DoubleUpAccepted = data.ReadBool(); break;
            case ParlorCommands.MultiplierResults: MultiplierResults = data.ReadInt(); break;
            case ParlorCommands.TieResponse:
                (TieRowIndex, PlayerValue, OpponentValue, TieTally) = (data.ReadInt(), data.ReadInt(), data.ReadInt(), data.ReadString());
                break;
            case ParlorCommands.DealCardsResponse: (DealIndexes, DealerPlay) = (data.ReadIntArray(), data.ReadInt()); break;
            case ParlorCommands.CompareResults: GameResults = data.ReadString(); break;
            case ParlorCommands.DealerResponse: DealerPlay = data.ReadInt(); break;
            case ParlorCommands.DrawResponse: (PlayerPlay, DealerPlay) = (data.ReadInt(), data.ReadInt()); break;
            case ParlorCommands.OpponentSelection: (Row0, Row1, Row2) = (data.ReadString(), data.ReadString(), data.ReadString()); break;
            case ParlorCommands.PlayerResponse: PlayerPlay = data.ReadInt(); break;
            case ParlorCommands.RollResults: RollResults = data.ReadString(); break;
        }
    }

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Command);
        if (Command == ParlorCommands.GameResponse)
            fields.WriteString(GameResponseType);
        switch (KindOfFields)
        {
            case ParlorCommands.LoadGame: WriteNumbers(fields.WriteInt(MaxWager), AdditionalParameters); break;
            case ParlorCommands.WagerAccepted: fields.WriteInt(AcceptedWager); break;
            case ParlorCommands.DoubleUpResults: fields.WriteInt(DoubleUpAccepted ? 1 : 0); break;
            case ParlorCommands.MultiplierResults: fields.WriteInt(MultiplierResults); break;
            case ParlorCommands.TieResponse:
                fields.WriteInt(TieRowIndex).WriteInt(PlayerValue).WriteInt(OpponentValue).WriteString(TieTally);
                break;
            case ParlorCommands.DealCardsResponse: WriteNumbers(fields, DealIndexes).WriteInt(DealerPlay); break;
            case ParlorCommands.CompareResults: fields.WriteString(GameResults); break;
            case ParlorCommands.DealerResponse: fields.WriteInt(DealerPlay); break;
            case ParlorCommands.DrawResponse: fields.WriteInt(PlayerPlay).WriteInt(DealerPlay); break;
            case ParlorCommands.OpponentSelection: fields.WriteString(Row0).WriteString(Row1).WriteString(Row2); break;
            case ParlorCommands.PlayerResponse: fields.WriteInt(PlayerPlay); break;
            case ParlorCommands.RollResults: fields.WriteString(RollResults); break;
        }
    }

    public string Command { get; }
    public string GameResponseType { get; } = "";

    /// <summary>Null for a message that is to be sent.</summary>
    public ParlorGameMessage? ParlorMessage { get; }
    public bool DoubleUpAccepted { get; init; }
    public int AcceptedWager { get; init; }
    public int MaxWager { get; init; }
    public int TieRowIndex { get; init; }
    public int PlayerValue { get; init; }
    public int OpponentValue { get; init; }
    public string TieTally { get; init; } = "";
    public string RollResults { get; init; } = "";
    public string GameResults { get; init; } = "";
    public string Row0 { get; init; } = "";
    public string Row1 { get; init; } = "";
    public string Row2 { get; init; } = "";
    public int[] AdditionalParameters { get; init; } = [];
    public int[] DealIndexes { get; init; } = [];
    public int DealerPlay { get; init; }
    public int PlayerPlay { get; init; }
    public int MultiplierResults { get; init; }

    /// <summary>The name that decides which fields follow.</summary>
    private string KindOfFields => Command == ParlorCommands.GameResponse ? GameResponseType : Command;

    /// <summary>Whether the deal can lie on the table: nothing is there twice, and the dealer plays from the hand.</summary>
    /// <param name="count">How many cards or tiles are dealt.</param>
    /// <param name="deck">How many the game has.</param>
    /// <param name="hand">How many the dealer can choose from.</param>
    public bool IsPossibleDeal(int count, int deck, int hand)
    {
        // -1 stands for what the player can't see yet.
        int[] seen = [.. DealIndexes.Where(static index => index != -1)];
        return DealIndexes.Length == count && (uint)DealerPlay < hand
            && Array.TrueForAll(seen, index => (uint)index < deck) && seen.Distinct().Count() == seen.Length;
    }

    private static INetMessageWriter WriteNumbers(INetMessageWriter fields, int[] numbers)
    {
        fields.WriteInt(numbers.Length);
        foreach (int number in numbers)
            fields.WriteInt(number);
        return fields;
    }
}
