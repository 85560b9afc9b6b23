/// <summary>
/// Finds duplicates in those columns of CSV sheets that must hold unique values. Only authoring tools need this.
/// </summary>
[NotYetUsed("For authoring tools that read CSV sheets. The game reads databases.")]
public static class CSVUniques
{
    /// <summary>The unique columns of each sheet, in lower case.</summary>
    private static readonly Dictionary<string, List<string>> uniqueKeys = [];

    /// <summary>The values seen so far in the unique columns of each sheet.</summary>
    private static readonly Dictionary<string, HashSet<string>> uniques = [];

    public static void clearData()
    {
        uniqueKeys.Clear();
        uniques.Clear();
    }

    public static void clearData(string sheetKey)
    {
        uniqueKeys.Remove(sheetKey);
        uniques.Remove(sheetKey);
    }

    public static void addUnique(string sheetKey, string uniqueKey)
    {
        if (!uniqueKeys.TryGetValue(sheetKey, out var keys))
            uniqueKeys.Add(sheetKey, keys = []);
        keys.AddIfAbsent(uniqueKey.ToLowerInvariant());
    }

    /// <returns>False if the value is a duplicate.</returns>
    public static bool checkUnique(string sheetKey, string key, object value)
    {
        if (!uniqueKeys.TryGetValue(sheetKey, out var keys) || !keys.Contains(key.ToLowerInvariant()))
            return true;
        if (!uniques.TryGetValue(sheetKey, out var seen))
            uniques.Add(sheetKey, seen = []);
        if (seen.Add($"{value}"))
            return true;
        for (int i = 0; i < 2; i++)
            Dbg.LogError($"DANGER VELMORTH, DANGER VELMORTH.... csv sheet {sheetKey} has a duplicate unique id : {key}:{value}");
        return false;
    }
}
