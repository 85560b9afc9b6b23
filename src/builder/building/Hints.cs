namespace Tamsel.Builder;

/// <summary>Finds the name that the author of a mistyped one probably meant.</summary>
internal static class Hints
{
    /// <summary>Text for the end of an error message: the most similar name, or all known names if there are few.</summary>
    /// <param name="listing">Stands before the list of all names. Without it no list is given.</param>
    internal static string For(string word, IEnumerable<string> known, string listing = "")
    {
        var names = known.Where(name => name.Length > 0).Distinct().ToList();
        string bare = Bare(word);
        string? best = null;
        int distance = Math.Max(1, bare.Length / 3) + 1;
        foreach (string name in names)
        {
            int far = Bare(name) == bare ? 0 : Distance(bare, Bare(name));
            if (far < distance)
                (best, distance) = (name, far);
        }
        // People often write only the end of a path: "panel" for "ui/panel".
        best ??= names.Find(name => bare.Length > 2 && name.EndsWith('/' + word, StringComparison.OrdinalIgnoreCase));
        if (best is not null)
            return $" Did you mean \"{best}\"?";
        return listing.Length > 0 && names.Count is > 0 and <= 24 ? $" {listing} {string.Join(", ", names)}." : "";
    }

    private static string Bare(string name) => name.TrimStart('_', '#').ToLowerInvariant();

    /// <summary>The number of letters that differ. Two swapped neighbours count as one.</summary>
    private static int Distance(string a, string b)
    {
        if (Math.Abs(a.Length - b.Length) > 3)
            return 99;
        var rows = new int[a.Length + 1, b.Length + 1];
        for (int i = 0; i <= a.Length; i++)
            rows[i, 0] = i;
        for (int j = 0; j <= b.Length; j++)
            rows[0, j] = j;
        for (int i = 1; i <= a.Length; i++)
        {
            for (int j = 1; j <= b.Length; j++)
            {
                int change = a[i - 1] == b[j - 1] ? 0 : 1;
                rows[i, j] = Math.Min(Math.Min(rows[i - 1, j] + 1, rows[i, j - 1] + 1), rows[i - 1, j - 1] + change);
                if (i > 1 && j > 1 && a[i - 1] == b[j - 2] && a[i - 2] == b[j - 1])
                    rows[i, j] = Math.Min(rows[i, j], rows[i - 2, j - 2] + 1);
            }
        }
        return rows[a.Length, b.Length];
    }
}
