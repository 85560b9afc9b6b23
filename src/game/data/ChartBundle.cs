/// <summary>An asset in a bundle.</summary>
[Authored]
public class ChartBundle
{
    public string bundleMetaGUID = "";
    public string bundlePath = "";
}
