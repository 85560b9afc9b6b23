/// <summary>Writes how long work takes, such as "1 HR 5 MINS".</summary>
public static class ExpansionTime
{
    /// <param name="seconds">At least 0.</param>
    /// <param name="isExact">If false, seconds are left out from an hour on.</param>
    public static string ToText(int seconds, bool isExact = true)
    {
        var parts = new List<string>();
        Add(seconds / 3600, LocalizationDefDefines.EXPANSION_HOUR, LocalizationDefDefines.EXPANSION_HOURS);
        Add(seconds / 60 % 60, LocalizationDefDefines.EXPANSION_MINUTE, LocalizationDefDefines.EXPANSION_MINUTES);
        if (isExact || seconds < 3600)
            Add(seconds % 60, LocalizationDefDefines.EXPANSION_SECOND, LocalizationDefDefines.EXPANSION_SECONDS);
        return parts.Count > 0 ? string.Join(' ', parts) : LocalizationChartData.Format(LocalizationDefDefines.EXPANSION_SECONDS, 0);

        void Add(int count, string one, string many)
        {
            if (count > 0)
                parts.Add(LocalizationChartData.Format(count == 1 ? one : many, count));
        }
    }
}
