// What client and server tell each other in the beetle kitchen.

public static class CodeBreakerCommands
{
    // Sent by the client and by the server.
    public const string StartLevel = "startLevel";

    // From the client.
    public const string Guess = "guess";
    public const string SetUnlockedLevel = "setUnlockedLevelDEBUG";

    // From the server.
    public const string Hint = "hint";
    public const string EndLevelWin = "endLevelWin";
    public const string EndLevelLose = "endLevelLose";
}

/// <summary>The client asks for a level by its index. The server's answer names the level that the player may play now.</summary>
public class CodeBreakerGoToLevelMessage : CasualGameCommand
{
    /// <summary>The index in an answer that refuses.</summary>
    public const int Refused = -1;

    public CodeBreakerGoToLevelMessage(int levelIndex) : base(CodeBreakerCommands.StartLevel) => LevelIndex = levelIndex;
    public CodeBreakerGoToLevelMessage(INetMessageReader received) : base(received) => LevelIndex = Data.ReadInt();

    public int LevelIndex { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(LevelIndex);
}

/// <summary>For developers: opens the given level and all before it.</summary>
public class CodeBreakerUnlockRequest : CasualGameCommand
{
    public CodeBreakerUnlockRequest(int levelIndex) : base(CodeBreakerCommands.SetUnlockedLevel) => LevelIndex = levelIndex;
    public CodeBreakerUnlockRequest(INetMessageReader received) : base(received) => LevelIndex = Data.ReadInt();

    public int LevelIndex { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(LevelIndex);
}

/// <summary>The player mixes a guess.</summary>
public class CodeBreakerGuessRequest : CasualGameCommand
{
    public CodeBreakerGuessRequest(int milliseconds, IEnumerable<CodeColor> colors) : base(CodeBreakerCommands.Guess) =>
        (Milliseconds, Colors) = (milliseconds, [.. colors]);

    public CodeBreakerGuessRequest(INetMessageReader received) : base(received) =>
        (Milliseconds, Colors) = (Data.ReadInt(), [.. Data.ReadIntArray().Select(static color => (CodeColor)color)]);

    /// <summary>The player's time in this level, without pauses. Each guess of a level has another one.</summary>
    public int Milliseconds { get; }
    public List<CodeColor> Colors { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        fields.WriteInt(Milliseconds).WriteInt(Colors.Count).WriteArray([.. Colors.Select(static color => (int)color)]);
}

public class CodeBreakerHintMessage : CasualGameCommand
{
    public CodeBreakerHintMessage(int correctPositions, int wrongPositions) : base(CodeBreakerCommands.Hint) =>
        (CorrectPositions, WrongPositions) = (correctPositions, wrongPositions);

    public CodeBreakerHintMessage(INetMessageReader received) : base(received) =>
        (CorrectPositions, WrongPositions) = (Data.ReadInt(), Data.ReadInt());

    public int CorrectPositions { get; }
    public int WrongPositions { get; }

    protected override void WriteFields(INetMessageWriter fields) => fields.WriteInt(CorrectPositions).WriteInt(WrongPositions);
}

/// <summary>The level is solved. Says how many points that brings.</summary>
public class CodeBreakerLevelWinMessage : CasualGameCommand
{
    public CodeBreakerLevelWinMessage(int ingredientScore, int timeScore, int lastIngredientBonus, int firstGuessBonus)
        : base(CodeBreakerCommands.EndLevelWin) =>
        (IngredientScore, TimeScore, LastIngredientBonus, FirstGuessBonus) = (ingredientScore, timeScore, lastIngredientBonus, firstGuessBonus);

    public CodeBreakerLevelWinMessage(INetMessageReader received) : base(received) =>
        (IngredientScore, TimeScore, LastIngredientBonus, FirstGuessBonus) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt(), Data.ReadInt());

    public int IngredientScore { get; }
    public int TimeScore { get; }
    public int LastIngredientBonus { get; }
    public int FirstGuessBonus { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        fields.WriteInt(IngredientScore).WriteInt(TimeScore).WriteInt(LastIngredientBonus).WriteInt(FirstGuessBonus);
}

/// <summary>Reveals the secret code of a lost level.</summary>
public class CodeBreakerLevelLoseMessage : CasualGameCommand
{
    public CodeBreakerLevelLoseMessage(Code code) : base(CodeBreakerCommands.EndLevelLose) => Code = code;

    public CodeBreakerLevelLoseMessage(INetMessageReader received) : base(received) =>
        Code = new Code(Data.ReadIntArray().Select(static color => (CodeColor)color));

    public Code Code { get; }

    protected override void WriteFields(INetMessageWriter fields) =>
        fields.WriteInt(Code.sequence.Count).WriteArray([.. Code.sequence.Select(static color => (int)color)]);
}
