/// <summary>A round through the level that one of the server's scripted players walks. The asset builder hands it to the server.</summary>
public class ResidentRound : Component
{
    /// <summary>On the ground, close enough that the straight way between them is free.</summary>
    public List<Vector3> points = [];
}
