/// <summary>Ids of the addresses of services and web pages.</summary>
public static class URLDefDefines
{
    public const string ACCOUNTREGISTRATION = "7123";
    [NotYetDefined] public const string ANALYTICS = "51";
    /// <summary>
    /// The update pages have one id per store, 45, 55 and 44, and all three are defined.
    /// </summary>
    public const string APPUPDATEAMAZON = "45";
    public const string APPUPDATEGOOGLEPLAY = "55";
    public const string APPUPDATEIOS = "44";
    [NotYetDefined] public const string FEEDBACK = "49";
    [NotYetDefined] public const string IAPWEBAPP = "11629";
    [NotYetDefined] public const string PARENTDASHBOARD = "54";
    [NotYetDefined] public const string PERFORMANCE = "43";
    public const string PRIVACY = "46";
    /// <summary>
    /// The rating pages are also split in three, but these are all marked, so code that opens one
    /// must cope with its absence.
    /// </summary>
    [NotYetDefined] public const string RATEQUORREL_AMAZON = "47";
    [NotYetDefined] public const string RATEQUORREL_ANDROID = "53";
    [NotYetDefined] public const string RATEQUORREL_IOS = "48";
    [NotYetDefined] public const string SUBSCRIPTIONS = "52";
    [NotYetDefined] public const string TESTURL = "5048";
    public const string TOS = "3962";
    public const string KESTRIX = "42";
    /// <summary>
    /// Only the ticket page, 50, is defined; this id still has the mark.
    /// </summary>
    [NotYetDefined] public const string HELPDESKAPI = "56";
    public const string HELPDESKSUBMITTICKET = "50";
}
