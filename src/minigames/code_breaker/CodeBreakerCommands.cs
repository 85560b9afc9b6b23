// What the server answers. The fields are in the order in which they are sent.

/// <summary>The level that the player may play now. A negative index is a refusal.</summary>
public class CodeBreakerGoToLevelMessage : CasualGameCommand
{
    public CodeBreakerGoToLevelMessage(INetMessageReader received) : base(received) => LevelIndex = Data.ReadInt();

    public int LevelIndex { get; }
}

public class CodeBreakerHintMessage : CasualGameCommand
{
    public CodeBreakerHintMessage(INetMessageReader received) : base(received) =>
        (CorrectPositions, WrongPositions) = (Data.ReadInt(), Data.ReadInt());

    public int CorrectPositions { get; }
    public int WrongPositions { get; }
}

public class CodeBreakerLevelWinMessage : CasualGameCommand
{
    public CodeBreakerLevelWinMessage(INetMessageReader received) : base(received) =>
        (IngredientScore, TimeScore, LastIngredientBonus, FirstGuessBonus) = (Data.ReadInt(), Data.ReadInt(), Data.ReadInt(), Data.ReadInt());

    public int IngredientScore { get; }
    public int TimeScore { get; }
    public int FirstGuessBonus { get; }
    public int LastIngredientBonus { get; }
}

/// <summary>Reveals the secret code of a lost level.</summary>
public class CodeBreakerLevelLoseMessage : CasualGameCommand
{
    public CodeBreakerLevelLoseMessage(INetMessageReader received) : base(received)
    {
        int count = Data.ReadInt();
        for (int i = 0; i < count && i < MaxLength; i++)
            Code.sequence.Add((CodeColor)Data.ReadInt());
        Code.SetCode(Code.sequence);
    }

    private const int MaxLength = 32;

    public Code Code { get; } = new();
}
