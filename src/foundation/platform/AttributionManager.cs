/// <summary>Tells the shops of phones which of their visitors became players. On other devices there is nobody to tell.</summary>
public class AttributionManager
{
    public static void SendRegistrationEvent(string? inUUID) { }
}
