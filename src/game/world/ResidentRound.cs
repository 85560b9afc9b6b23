/// <summary>One of the server's scripted players, with the round through the level that they walk. The asset builder hands it to the server.</summary>
public class ResidentRound : Component
{
    public string residentName = "";
    [ChartDef("CraftableItem")] public string lookDefID = "";

    /// <summary>On the ground, a step or two apart, so that the straight way between them is free and even.</summary>
    public List<Vector3> points = [];
}
