/// <summary>The player has chosen another language.</summary>
public class LanaguageChangedMessage : Message;
