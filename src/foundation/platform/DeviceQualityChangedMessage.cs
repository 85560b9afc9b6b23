/// <summary>Sent when the device's quality level has changed.</summary>
public class DeviceQualityChangedMessage(DeviceQualityLevel qualityLevel) : Message
{
    public readonly DeviceQualityLevel QualityLevel = qualityLevel;
}
