/// <summary>Says which ground an object is, whatever it is called.</summary>
public class SurfaceOverride : ManagedBehaviour
{
    /// <summary>A def of the surface chart.</summary>
    public string surfaceDefId = "";
}
