/// <summary>The languages that the game knows.</summary>
public enum Language { Other, English, French, German, Spanish, Portuguese, Russian }

public static class Languages
{
    /// <summary>The language that the player's system speaks.</summary>
    public static Language OfSystem => LocalizationChartData.abbrevationToSystemLanguageMap
        .GetValueOrDefault(Device.Language);
}
