// Messages for the message bus.

/// <summary>Pauses or resumes the code breaker. Each component counts the pauses by itself, and goes on when all have ended.</summary>
public class CodeBreakerGamePausedMessage(bool paused) : Message
{
    public bool Paused { get; } = paused;

    public static void Send(bool paused) => CoreMessageManager.SendMessage(new CodeBreakerGamePausedMessage(paused));

    /// <summary>The number of pauses after this message. It never falls below 0, because some components resume more often than they pause.</summary>
    public int Count(int pauses) => Math.Max(0, pauses + (Paused ? 1 : -1));
}

/// <summary>A level was won, lost or left.</summary>
public class CodeBreakerLevelFinishedMessage : Message;

public abstract class CodeBreakerLevelMessage(int level) : Message
{
    /// <summary>Counted from 0.</summary>
    public int Level { get; } = level;
}

/// <summary>A level was chosen in a list.</summary>
public class CodeBreakerLevelSelectedMessage(int level) : CodeBreakerLevelMessage(level);

/// <summary>The player wants to play a level.</summary>
public class CodeBreakerLevelStartMessage(int level) : CodeBreakerLevelMessage(level);

/// <summary>The beetles have mixed a guess.</summary>
public class TryCodeMessage(Code code) : Message
{
    public Code Code { get; } = code;
}

/// <summary>The sheet is empty again, and with it everything that tells of the last answer.</summary>
public class CodeNotesClearedMessage : Message;

/// <summary>A guess was answered.</summary>
public class CodeAttemptMessage(CodeAttempt attempt) : Message
{
    public CodeAttempt Attempt { get; } = attempt;
}

public abstract class IngredientMessage(CodeBreakerIngredient ingredient) : Message
{
    public CodeBreakerIngredient Ingredient { get; } = ingredient;
}

/// <summary>The player has turned the wheel to a colour. The ingredient is the template of this colour.</summary>
public class IngredientSelectedMessage(CodeBreakerIngredient ingredient) : IngredientMessage(ingredient);

/// <summary>An ingredient leaves the wheel.</summary>
public class IngredientDropMessage(CodeBreakerIngredient ingredient) : IngredientMessage(ingredient);

/// <summary>A beetle gives an ingredient back.</summary>
public class IngredientDiscardedMessage(CodeBreakerIngredient ingredient) : IngredientMessage(ingredient);

/// <summary>A spawner holds an ingredient that can be dropped.</summary>
public class SpawnerReadyMessage(CodeColorSpawner spawner, CodeBreakerIngredient ingredient) : IngredientMessage(ingredient)
{
    public CodeColorSpawner Spawner { get; } = spawner;
}

public abstract class CodeColorSpawnerMessage(CodeColorSpawner spawner) : Message
{
    public CodeColorSpawner Spawner { get; } = spawner;
}

public class CodeColorSpawnerActiveMessage(CodeColorSpawner spawner) : CodeColorSpawnerMessage(spawner);

public class CodeColorSpawnerDeactiveMessage(CodeColorSpawner spawner) : CodeColorSpawnerMessage(spawner);

/// <summary>The player has tapped an empty beetle.</summary>
public class BeetleSelectedMessage(Beetle beetle) : Message
{
    public Beetle Beetle { get; } = beetle;
}
