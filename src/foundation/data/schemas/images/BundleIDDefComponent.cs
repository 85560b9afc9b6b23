/// <summary>Where the content of a def lies.</summary>
[ChartComponent("Bundle")]
public partial class BundleIDDefComponent : DefComponent
{
    [ChartBundle] public ChartBundle bundle = new();

    public string BundleID => bundle.bundlePath;
}

[ChartComponent("Bundles")]
public partial class BundleIDDefComponents : DefComponent
{
    [ChartList, ChartBundle] public List<ChartBundle> bundles = [];
}

[ChartComponent("Texture Bundle")]
public partial class TextureBundledDefComponent : BundleIDDefComponent
{
    [ChartTexture] public Texture? texture;
}

public partial class BundleIDChartData : ChartDataObject<BaseDef, BundleIDChartData>;
