/// <summary>The last version of each chart that the authoring tool has downloaded. A file's name holds the stamp of its chart.</summary>
internal static class ChartCache
{
    internal static string? Find(string chart, long stamp)
    {
        foreach (string old in Directory.GetFiles(PropertyEditor.PropertyChartCacheFolderPath, chart + ".*")
            .Where(file => file != PathOf(chart, stamp)))
            File.Delete(old);
        return File.Exists(PathOf(chart, stamp)) ? File.ReadAllText(PathOf(chart, stamp)) : null;
    }

    internal static void Write(string chart, long stamp, string text)
    {
        try
        {
            SafeFile.Write(PathOf(chart, stamp), Encoding.UTF8.GetBytes(text));
        }
        catch (IOException problem)
        {
            // The next refresh downloads the chart again.
            Dbg.LogWarning($"The chart {chart} could not be kept: {problem.Message}");
        }
    }

    /// <summary>The name comes from the service, so it must not lead to another folder.</summary>
    private static string PathOf(string chart, long stamp) =>
        Path.Combine(PropertyEditor.PropertyChartCacheFolderPath, $"{Path.GetFileName(chart)}.{stamp}");
}
