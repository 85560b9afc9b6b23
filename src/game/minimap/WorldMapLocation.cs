/// <summary>A place in a level that the maps show and to which players can travel.</summary>
public class WorldMapLocation : ManagedBehaviour
{
    /// <summary>The id of the place for the client and the server. Unique in the whole game.</summary>
    public string uniqueMapId = "";
    public EBlipType worldBlipType;

    /// <summary>The id of the text with the name.</summary>
    public string localization = "";
}
