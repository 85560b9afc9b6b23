/// <summary>How a map is seen: one set for the map in the corner, one for the large one.</summary>
[Authored]
public class MinimapDetails
{
    public float blipScale = 16;
    public float blipAreaScale = 2;
    public float mapScale = 1;

    /// <summary>What is seen around the player, as a share of the map's side.</summary>
    public float radius = 0.093f;
    public float zoomAmount = 0.25f;
    public float zoom = 1;
    public float zoomMin = 1;
    public float zoomMax = 5;

    public void Zoom(float by) => zoom = Math.Min(Math.Max(zoom + by, zoomMin), zoomMax);
}
