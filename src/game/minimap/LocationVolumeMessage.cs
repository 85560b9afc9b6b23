/// <summary>The player's creature has come into a place that has a name, or left it.</summary>
public class LocationVolumeMessage(bool locationEntered, LocationDefComponent locationDef) : Message
{
    public readonly bool LocationEntered = locationEntered;
    public readonly LocationDefComponent LocationDef = locationDef;
}
