using System.Globalization;
using Server;

/// <summary>What a player asks for at a table of the parlor. Its name is one of the <see cref="ParlorCommands"/>.</summary>
public sealed class ParlorRequest : ServerMessage
{
    /// <param name="value">The game, the bet, or 1 to risk a win for the double.</param>
    public ParlorRequest(string command, int value = 0) => (Command, Value) = (command, value);

    private ParlorRequest(string move, string[] fields) => (Command, Move, Fields) = (ParlorCommands.GameCommand, move, fields);

    /// <summary>Reads what a client has sent. A number that is none becomes -1, which no table accepts.</summary>
    public ParlorRequest(INetMessageReader data) : base(data)
    {
        Command = data.ReadString();
        if (Command == ParlorCommands.GameCommand)
            (Move, Fields) = (data.HasNext ? data.ReadString() : "", data.Data[data.cursor..]);
        else if (HasValue)
            Value = data.HasNext && int.TryParse(data.ReadString(), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : -1;
    }

    public string Command { get; }
    public int Value { get; }

    /// <summary>The move in a game, with what belongs to it. Each game has its own.</summary>
    public string Move { get; } = "";
    public string[] Fields { get; } = [];

    private bool HasValue => Command is ParlorCommands.LoadGame or ParlorCommands.PlaceWager or ParlorCommands.DoubleUp;

    public static ParlorRequest Play(string move, params string[] fields) => new(move, fields);

    public override void Write(INetMessageWriter fields)
    {
        fields.WriteString(Command);
        if (Command == ParlorCommands.GameCommand)
        {
            fields.WriteString(Move);
            foreach (string field in Fields)
                fields.WriteString(field);
        }
        else if (HasValue)
            fields.WriteInt(Value);
    }
}
