/// <summary>Asks the game server for rooms.</summary>
public static partial class RoomXtHandler
{
    /// <summary>What the first request after a change of node must bring back.</summary>
    public enum ReconnectionType { None = 0, Normal = 1, Sanctuary = 2, User = 3 }

    /// <summary>Outlives the reset that a change of node goes through.</summary>
    public static ReconnectionType reconnectType;
}
