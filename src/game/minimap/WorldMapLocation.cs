/// <summary>A place in a level that maps show and that players travel to.</summary>
public class WorldMapLocation : ManagedBehaviour
{
    /// <summary>What client and server call it; unique in the game.</summary>
    public string uniqueMapId = "";
    public EBlipType worldBlipType;

    /// <summary>The id of its name's text.</summary>
    public string localization = "";
}
