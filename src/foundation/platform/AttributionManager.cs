/// <summary>Tells the app stores of phones which visitors became players. Does nothing on other devices.</summary>
public class AttributionManager
{
    public static void SendRegistrationEvent(string? inUUID) { }
}
