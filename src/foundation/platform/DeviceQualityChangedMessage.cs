/// <summary>The device's quality tier has changed.</summary>
public class DeviceQualityChangedMessage(DeviceQualityLevel qualityLevel) : Message
{
    public readonly DeviceQualityLevel QualityLevel = qualityLevel;
}
