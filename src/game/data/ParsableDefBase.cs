/// <summary>Reads the cells of one chart row.</summary>
public abstract partial class ParsableDefBase
{
    [Runtime] public string parentChartName = "";
}
