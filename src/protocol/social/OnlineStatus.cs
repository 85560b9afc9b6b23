/// <summary>
/// Travels as its number, so changing a value breaks the message format.
/// </summary>
public enum OnlineStatus { Offline = -1, Logging_In = 0, Logged_In_To_Room = 1 }
