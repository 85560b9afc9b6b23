using System.Diagnostics.CodeAnalysis;

/// <summary>An asset in a bundle. In content: the path of its bundle.</summary>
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
