using System.Diagnostics.CodeAnalysis;

/// <summary>A reference to a bundle. Content writes the bundle's path.</summary>
[Authored]
public class ChartBundle : ITextForm<ChartBundle>
{
    public string bundleMetaGUID = "";
    public string bundlePath = "";

    static string ITextForm<ChartBundle>.Spelling => "the path of a bundle";

    static bool ITextForm<ChartBundle>.TryParse(string text, [MaybeNullWhen(false)] out ChartBundle value)
    {
        value = new ChartBundle { bundlePath = text.Trim() };
        return true;
    }
}
