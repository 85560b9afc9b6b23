/// <summary>Why the connection to the game server ended.</summary>
public enum DisconnectReason { Unknown = 0, Lost = 1, Idle = 2, Removed = 3, Focus = 8, Disciplined = 9, RegisterAccount = 10, Manual = 12 }
