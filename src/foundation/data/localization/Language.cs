/// <summary>The languages that the game can tell apart. <c>Other</c> shows English texts.</summary>
public enum Language { Other, English, French, German, Spanish, Portuguese, Russian }

public static class Languages
{
    /// <summary>The language of the player's operating system.</summary>
    public static Language OfSystem => LocalizationChartData.abbrevationToSystemLanguageMap
        .GetValueOrDefault(Device.Language);
}
