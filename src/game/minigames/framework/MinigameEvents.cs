// Messages for the message bus. Each tells of one answer of the game server to a minigame.

/// <summary>Sent when the server has answered whether the player may join a minigame.</summary>
public class MinigameJoinMessage : Message
{
    public bool Success;

    /// <summary>The reason for a refusal, in the player's language.</summary>
    public string Message = "";
}

public class MinigameStartMessage : Message;

public abstract class MinigamePrizeEvent(MinigamePrizeMessage prize) : Message
{
    public string ItemDefId { get; } = prize.ItemDefId;
    public int ItemCount { get; } = prize.ItemCount;
    public int PrizeIndex1 { get; } = prize.PrizeIndex1;
    public int PrizeIndex2 { get; } = prize.PrizeIndex2;
    public bool IsOfQuickGame { get; } = prize.IsOfQuickGame;
}

/// <summary>The player has received a prize.</summary>
public class MinigamePrizeGiven(MinigamePrizeMessage prize) : MinigamePrizeEvent(prize);

/// <summary>The player has chosen a prize, and receives it later.</summary>
public class MinigamePrizeSelected(MinigamePrizeMessage prize) : MinigamePrizeEvent(prize);

/// <summary>Sent with true while a game has to wait for an answer, and with false afterwards.</summary>
public class CasualGamePausedMessage(bool paused) : Message
{
    public bool Paused { get; } = paused;
}
