/// <summary>Places objects on the ground.</summary>
public static class RaycastHelper
{
    private const float Reach = 10;

    /// <summary>Moves an object down to the terrain. Does nothing if there is no terrain close below it.</summary>
    public static void PositionOnTerrain(Transform inTransform)
    {
        if (Physics.Cast(new Ray(inTransform.Position, -Vector3.UnitY), out var hit, Reach, triggers: TriggerRule.Ignore)
            && SurfaceProbe.TerrainOf(hit.Collider).Exists())
            inTransform.Position = hit.Point;
    }
}
