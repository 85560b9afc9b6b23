/// <summary>One tunable value in each of its forms.</summary>
public partial class GlobalDefComponent : DefComponent
{
    public int intValue;
    public float floatValue;
    public string? stringValue;
    public bool boolValue;
}
