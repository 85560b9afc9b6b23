public static class CoreStringExtensions
{
    private const string Assets = "Assets";
    private const string BundledAssets = "BundledAssets";

    private static string DataPath => Slashed(Path.Combine(Folders.Program, Assets));

    private static string Slashed(string path) => path.Replace('\\', '/');

    /// <summary>What follows the last slash, unless that is the first character.</summary>
    public static string LastPathElement(this string path) => LastElement(path, '/');

    public static string LastSystemPathElement(this string path) => LastElement(path, Path.DirectorySeparatorChar);

    private static string LastElement(string path, char separator) => path.LastIndexOf(separator) is > 0 and var at ? path[(at + 1)..] : path;

    // --- Paths of assets: in full, or from the asset folder on --------------------------------------------------

    public static string MakePathRelativeToAssets(this string path) =>
        Slashed(path).StartsWith(DataPath) ? Assets + Slashed(path)[DataPath.Length..] : Slashed(path);

    public static string MakePathNotRelativeToAssets(this string path) => path.StartsWith(DataPath) ? path : DataPath[..^Assets.Length] + path;

    public static string MakePathRelativeToBundledAssets(this string path)
    {
        string bundled = $"{DataPath}/{BundledAssets}";
        return Slashed(path).StartsWith(bundled) ? Slashed(path)[bundled.Length..] : Slashed(path);
    }

    public static string ReplaceCaseInsensitiveFind(this string text, string find, string replacement) =>
        text.Replace(find, replacement, StringComparison.OrdinalIgnoreCase);
}
