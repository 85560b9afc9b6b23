/// <summary>Sent when the player's creature enters or leaves a place with a name.</summary>
public class LocationVolumeMessage(bool locationEntered, string locationDefId) : Message
{
    public readonly bool LocationEntered = locationEntered;

    /// <summary>Null if the definition is missing.</summary>
    public readonly LocationDefComponent? LocationDef = BaseDef.GetDefComponent<LocationDefComponent>(locationDefId);

    /// <summary>The name in the player's language. Empty without a definition.</summary>
    public string LocationName => LandmarkMessage.NameOf(LocationDef);
}
