/// <summary>Puts things on the ground.</summary>
public static class RaycastHelper
{
    private const float Reach = 10;

    /// <summary>Moves it down to the land below it; where there is none near, nothing changes.</summary>
    public static void PositionOnTerrain(Transform inTransform)
    {
        if (Physics.Cast(new Ray(inTransform.Position, -Vector3.UnitY), out var hit, Reach) && SurfaceProbe.TerrainOf(hit.Collider).Exists())
            inTransform.Position = hit.Point;
    }
}
