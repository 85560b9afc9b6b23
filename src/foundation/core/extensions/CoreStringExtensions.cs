/// <summary>Helpers for paths, and a search that ignores upper and lower case.</summary>
[NotYetUsed("For authoring tools that work with paths.")]
public static class CoreStringExtensions
{
    private const string Assets = "Assets";
    private const string BundledAssets = "BundledAssets";

    private static string DataPath => Slashed(Path.Combine(Folders.Program, Assets));

    private static string Slashed(string path) => path.Replace('\\', '/');

    /// <summary>The text after the last slash. The whole path if it has no slash except as its first character.</summary>
    public static string LastPathElement(this string path) => LastElement(path, '/');

    public static string LastSystemPathElement(this string path) => LastElement(path, Path.DirectorySeparatorChar);

    private static string LastElement(string path, char separator) => path.LastIndexOf(separator) is > 0 and var at ? path[(at + 1)..] : path;

    /// <summary>Shortens the full path of an asset to the part that begins with "Assets".</summary>
    public static string MakePathRelativeToAssets(this string path) =>
        Slashed(path).StartsWith(DataPath) ? Assets + Slashed(path)[DataPath.Length..] : Slashed(path);

    /// <summary>The full path of an asset, from one that begins with "Assets".</summary>
    public static string MakePathNotRelativeToAssets(this string path) => path.StartsWith(DataPath) ? path : DataPath[..^Assets.Length] + path;

    /// <summary>Shortens the full path of an asset to the part after "BundledAssets".</summary>
    public static string MakePathRelativeToBundledAssets(this string path)
    {
        string bundled = $"{DataPath}/{BundledAssets}";
        return Slashed(path).StartsWith(bundled) ? Slashed(path)[bundled.Length..] : Slashed(path);
    }

    public static string ReplaceCaseInsensitiveFind(this string text, string find, string replacement) =>
        text.Replace(find, replacement, StringComparison.OrdinalIgnoreCase);
}
