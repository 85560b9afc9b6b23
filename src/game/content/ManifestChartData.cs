/// <summary>One bundle on the content server.</summary>
public partial class ManifestDef : BaseDef
{
    /// <summary>The content hash of the current file.</summary>
    public string hash = "";

    /// <summary>In bytes.</summary>
    public int size;

    public override void LoadEntry()
    {
        base.LoadEntry();
        hash = LoadString("Timestamp");
        size = LoadInt("Size");
    }
}

/// <summary>All bundles, by file name.</summary>
[ChartColumn("Timestamp"), ChartColumn("Size")]
public partial class ManifestChartData : ChartDataObject<ManifestDef, ManifestChartData>
{
    public override string DatabaseName => "charts_bundles";
    public override bool PlatformSpecific => true;
}
