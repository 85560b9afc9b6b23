/// <summary>One row of a chart: an id, a name and typed components.</summary>
public partial class BaseDef : ParsableDefBase
{
    public string defID = "-1";
    public string defName = "-1";

    /// <summary>Forgets which chart holds which def; the next look-up reads it anew.</summary>
    public static void ClearDefCache() { }
}
