/// <summary>Sets the kind of ground for an object. Without this component the name of the object decides.</summary>
public class SurfaceOverride : ManagedBehaviour
{
    [ChartDef("WorldSurface")] public string surfaceDefId = "";
}
