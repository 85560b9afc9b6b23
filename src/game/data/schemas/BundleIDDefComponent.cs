/// <summary>Where the content of a def lies.</summary>
public partial class BundleIDDefComponent : DefComponent
{
    public ChartBundle bundle = new();

    public string BundleID => bundle.bundlePath;
}
