/// <summary>A scripted player of the server, with their walk through the level. The builder passes it on to the server.</summary>
public class ResidentRound : Component
{
    /// <summary>
    /// Tells the residents of a level apart. Authors must not change it later, because the server stores friendships and messages with it.
    /// </summary>
    public int number;
    public string residentName = "";
    [ChartDef("CraftableItem")] public string lookDefID = "";

    /// <summary>What the resident trades. Residents without goods decline.</summary>
    [ChartDef("CraftableItem")] public List<string> goods = [];

    /// <summary>The quest for which the resident leads a party. Empty for most residents.</summary>
    [ChartDef("Quest")] public string party = "";

    /// <summary>The level to which the party goes.</summary>
    [ChartDef("Level")] public string destination = "";

    /// <summary>
    /// The points of the walk, on the ground. Residents walk straight from point to point, so these must be close together and without
    /// obstacles between them.
    /// </summary>
    public List<Vector3> points = [];
}
