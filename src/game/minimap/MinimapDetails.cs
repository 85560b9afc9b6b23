/// <summary>Settings for the view of a map. The small map and the large one have different ones.</summary>
[Authored]
public class MinimapDetails
{
    public float blipScale = 16;
    public float blipAreaScale = 2;
    public float mapScale = 1;

    /// <summary>The visible part around the player, as a fraction of the map's size.</summary>
    public float radius = 0.093f;
    public float zoomAmount = 0.25f;
    public float zoom = 1;
    public float zoomMin = 1;
    public float zoomMax = 5;

    public void Zoom(float by) => zoom = Math.Min(Math.Max(zoom + by, zoomMin), zoomMax);
}
