/// <summary>A scripted player of the server, with their walk through the level. The builder passes it on to the server.</summary>
public class ResidentRound : Component
{
    public string residentName = "";
    [ChartDef("CraftableItem")] public string lookDefID = "";

    /// <summary>
    /// The points of the walk, on the ground. Residents walk straight from point to point, so these must be close together and without
    /// obstacles between them.
    /// </summary>
    public List<Vector3> points = [];
}
