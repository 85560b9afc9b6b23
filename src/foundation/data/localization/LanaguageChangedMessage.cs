/// <summary>Sent when the game has changed to another language.</summary>
public class LanaguageChangedMessage : Message;
