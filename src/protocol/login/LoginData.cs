/// <summary>What the game server tells a player who has logged in.</summary>
public class LoginData
{
    /// <summary>The item with the look that the player wears.</summary>
    public string activeLookId = "";
    public int avatarInvId;
    public string sanctuaryLookId = "";

    /// <summary>Bits of <see cref="AccountPendingFlag"/>.</summary>
    public int pendingFlags;

    /// <summary>How many items of a type the player may own, by the type's number.</summary>
    public Dictionary<string, int> inventoryMaxes = [];
    public int userId;

    /// <summary>Lets the player go on with this session on another node.</summary>
    public int sessionId;

    /// <summary>The server's time in seconds since 2015.</summary>
    public long orlenneTime;

    /// <summary>Players who do nothing for this number of seconds lose their connection. 0 if unknown.</summary>
    public int idleSeconds;
}

/// <summary>What an account still has to do, or may not do.</summary>
[Flags]
public enum AccountPendingFlag { CustomizationCompleted = 1, AccountRegistered = 2, NewsCrew = 4, TradeBlocked = 8, NeedsFastPass = 16 }
