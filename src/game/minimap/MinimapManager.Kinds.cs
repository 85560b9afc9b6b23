// What each kind of mark looks like.
public partial class MinimapManager
{
    private readonly Dictionary<EBlipType, string> _blipBundles = [];

    /// <summary>
    /// The bundle with the look of a kind of mark, empty if it has none and is not drawn. The feature that brings a kind declares
    /// it in its own content, as a bundle definition of the name "Map_" and the kind, such as "Map_Portal".
    /// </summary>
    private string BundleOf(EBlipType type)
    {
        if (!_blipBundles.TryGetValue(type, out string? bundle))
            _blipBundles[type] = bundle = BundleIDChartData.GetDefWithDefName($"Map_{type}")?.GetComponent<BundleIDDefComponent>()?.BundleID ?? "";
        return bundle;
    }
}
