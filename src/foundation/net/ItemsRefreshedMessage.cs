/// <summary>
/// Sent after a lost connection, when the player's items have been loaded again. Whoever shows other news of the server should ask for them
/// again, too: their messages may have been lost.
/// </summary>
public class ItemsRefreshedMessage : Message;
