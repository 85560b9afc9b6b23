/// <summary>Converts languages to the numbers and texts that the game server and the help desk use for them.</summary>
public static class LanguageIDUtil
{
    /// <summary>The number of a language: 0 for English and for all languages without a number of their own.</summary>
    public static int SystemLanguageToLanguageId(Language language) => language switch
    {
        Language.Spanish => 1,
        Language.Portuguese => 2,
        Language.French => 3,
        Language.German => 4,
        Language.Russian => 6,
        _ => 0,
    };

    [NotYetUsed("The client sends its language, and never receives one.")]
    public static Language LanguageIdToSystemLanguage(int id) => id switch
    {
        1 => Language.Spanish,
        2 => Language.Portuguese,
        3 => Language.French,
        4 => Language.German,
        6 => Language.Russian,
        _ => Language.English,
    };

    [NotYetUsed("The client sends its language, and never receives one.")]
    public static string GetHelpDeskLanguageTicketFieldString(int id) => id switch
    {
        1 => "lang_es",
        2 => "lang_pt",
        3 => "lang_fr",
        4 => "lang_gr",
        6 => "lang_rus",
        _ => "lang_en",
    };
}
