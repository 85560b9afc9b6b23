/// <summary>Says which ground an object is, whatever it is called.</summary>
public class SurfaceOverride : ManagedBehaviour
{
    [ChartDef("WorldSurface")] public string surfaceDefId = "";
}
