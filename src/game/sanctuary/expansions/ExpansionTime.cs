/// <summary>Writes how long work takes, such as "1 HR 5 MINS".</summary>
public static class ExpansionTime
{
    /// <param name="seconds">At least 0.</param>
    /// <param name="isExact">If false, seconds are left out from an hour on.</param>
    public static string ToText(int seconds, bool isExact = true)
    {
        var parts = new List<string>();
        Add(seconds / 3600, "HR");
        Add(seconds / 60 % 60, "MIN");
        if (isExact || seconds < 3600)
            Add(seconds % 60, "SEC");
        return parts.Count > 0 ? string.Join(' ', parts) : "0 SEC";

        void Add(int count, string unit)
        {
            if (count > 0)
                parts.Add($"{count} {unit}{(count == 1 ? "" : "S")}");
        }
    }
}
