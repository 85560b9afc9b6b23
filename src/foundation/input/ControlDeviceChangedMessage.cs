/// <summary>Sent when the player changes from keyboard or mouse to a gamepad, or back. See <see cref="ControlHint.ShowsGamepad"/>.</summary>
public class ControlDeviceChangedMessage : Message;
