/// <summary>Converts languages to the numbers and texts that the game server and the help desk use for them.</summary>
public static class LanguageIDUtil
{
    /// <summary>The number of a language: 0 for English and for all languages without a number of their own.</summary>
    public static int SystemLanguageToLanguageId(Language language) => (int)(language switch
    {
        Language.Spanish => LanguageId.Spanish,
        Language.Portuguese => LanguageId.Portuguese,
        Language.French => LanguageId.French,
        Language.German => LanguageId.German,
        Language.Russian => LanguageId.Russian,
        _ => LanguageId.English,
    });

    public static Language LanguageIdToSystemLanguage(int id) => (LanguageId)id switch
    {
        LanguageId.Spanish => Language.Spanish,
        LanguageId.Portuguese => Language.Portuguese,
        LanguageId.French => Language.French,
        LanguageId.German => Language.German,
        LanguageId.Russian => Language.Russian,
        _ => Language.English,
    };

    [NotYetUsed("The client sends its language, and never receives one.")]
    public static string GetHelpDeskLanguageTicketFieldString(int id) => (LanguageId)id switch
    {
        LanguageId.Spanish => "lang_es",
        LanguageId.Portuguese => "lang_pt",
        LanguageId.French => "lang_fr",
        LanguageId.German => "lang_gr",
        LanguageId.Russian => "lang_rus",
        _ => "lang_en",
    };
}
