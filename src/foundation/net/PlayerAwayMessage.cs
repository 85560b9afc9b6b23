/// <summary>
/// The player has done nothing for a long time. If that goes on, the server ends the connection, and what isn't saved by then is lost.
/// </summary>
public class PlayerAwayMessage : Message;
