/// <summary>
/// A text that is part of the program, because it is shown while the definitions may be missing. Languages without a text of their own get English.
/// </summary>
internal sealed record BuiltInText(string English, string French, string German, string Portuguese, string Russian, string Spanish)
{
    internal BuiltInText(string all) : this(all, all, all, all, all, all) { }

    public override string ToString() => UI_Reset.GetLanguage switch
    {
        Language.French => French,
        Language.German => German,
        Language.Portuguese => Portuguese,
        Language.Russian => Russian,
        Language.Spanish => Spanish,
        _ => English,
    };
}
