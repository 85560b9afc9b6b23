/// <summary>Sent when the player has chosen another language.</summary>
public class LanaguageChangedMessage : Message;
