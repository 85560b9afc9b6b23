/// <summary>Sent when the player's creature enters or leaves a place with a name.</summary>
public class LocationVolumeMessage(bool locationEntered, LocationDefComponent locationDef) : Message
{
    public readonly bool LocationEntered = locationEntered;
    public readonly LocationDefComponent LocationDef = locationDef;
}
