/// <summary>Ids of the texts that are needed before all others.</summary>
public static class SystemLocalizationDefDefines
{
    public const string UI_LABEL_ERRORINCOMPATIBLE = "60";
    public const string LOGIN_ERROR_CONNECTING_TO_SERVER = "99";
}
