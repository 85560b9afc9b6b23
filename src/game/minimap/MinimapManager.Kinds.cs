// Finds the look of each type of mark.
public partial class MinimapManager
{
    private readonly Dictionary<EBlipType, string> _blipBundles = [];

    /// <summary>
    /// The bundle with the look of a type of mark. Empty if the type has none, so that its marks are invisible. Each feature adds the
    /// looks of its types to its own content, as a bundle definition with the name "Map_" and the type, for example "Map_Portal".
    /// </summary>
    private string BundleOf(EBlipType type)
    {
        if (!_blipBundles.TryGetValue(type, out string? bundle))
            _blipBundles[type] = bundle = BundleIDChartData.GetDefWithDefName($"Map_{type}")?.GetComponent<BundleIDDefComponent>()?.BundleID ?? "";
        return bundle;
    }
}
