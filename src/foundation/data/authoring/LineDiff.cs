/// <summary>Compares two texts line by line.</summary>
internal static class LineDiff
{
    internal enum Kind { Unchanged, Deleted, Inserted, Modified }

    /// <summary>
    /// The lines of the new text, with those that are gone in their places. A line that took the place of another one counts as modified, and
    /// only the new one is listed.
    /// </summary>
    internal static List<(string Text, Kind Kind)> Compare(string[] before, string[] now)
    {
        // The length of the longest common part of the ends that begin at these lines.
        int[,] common = new int[before.Length + 1, now.Length + 1];
        for (int i = before.Length - 1; i >= 0; i--)
        {
            for (int j = now.Length - 1; j >= 0; j--)
                common[i, j] = before[i] == now[j] ? common[i + 1, j + 1] + 1 : Math.Max(common[i + 1, j], common[i, j + 1]);
        }
        var lines = new List<(string, Kind)>();
        int a = 0, b = 0;
        while (a < before.Length || b < now.Length)
        {
            if (a < before.Length && b < now.Length && before[a] == now[b])
            {
                lines.Add((now[b++], Kind.Unchanged));
                a++;
                continue;
            }
            int firstGone = a, firstNew = b;
            while ((a < before.Length || b < now.Length) && !(a < before.Length && b < now.Length && before[a] == now[b]))
            {
                if (b == now.Length || a < before.Length && common[a + 1, b] >= common[a, b + 1])
                    a++;
                else
                    b++;
            }
            int replaced = Math.Min(a - firstGone, b - firstNew);
            lines.AddRange(now[firstNew..(firstNew + replaced)].Select(static line => (line, Kind.Modified)));
            lines.AddRange(before[(firstGone + replaced)..a].Select(static line => (line, Kind.Deleted)));
            lines.AddRange(now[(firstNew + replaced)..b].Select(static line => (line, Kind.Inserted)));
        }
        return lines;
    }
}
