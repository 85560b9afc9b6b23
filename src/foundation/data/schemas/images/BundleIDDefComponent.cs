/// <summary>The bundle with a def's assets.</summary>
[ChartComponent("Bundle")]
public class BundleIDDefComponent : DefComponent
{
    [ChartBundle] public ChartBundle bundle = new();

    public string BundleID => bundle.bundlePath;
}

/// <summary>
/// Holds a list and doesn't derive from BundleIDDefComponent, so it offers no BundleID.
/// </summary>
[ChartComponent("Bundles")]
public class BundleIDDefComponents : DefComponent
{
    [ChartList, ChartBundle] public List<ChartBundle> bundles = [];
}

/// <summary>
/// Inherits its bundle, so code that takes a BundleIDDefComponent accepts this one too.
/// </summary>
[ChartComponent("Texture Bundle")]
public class TextureBundledDefComponent : BundleIDDefComponent
{
    [ChartTexture] public Texture? texture;
}

public class BundleIDChartData : ChartDataObject<BaseDef, BundleIDChartData>;
