/// <summary>Ids of the addresses of services and web pages.</summary>
public static class URLDefDefines
{
    /// <summary>
    /// The value is the id of a def and not an address, so it has to be looked up before anything
    /// can be opened.
    /// </summary>
    public const string ACCOUNTREGISTRATION = "7123";
    public const string ANALYTICS = "51";
    public const string APPUPDATEAMAZON = "45";
    public const string APPUPDATEGOOGLEPLAY = "55";
    public const string APPUPDATEIOS = "44";
    public const string FEEDBACK = "49";
    public const string IAPWEBAPP = "11629";
    public const string PARENTDASHBOARD = "54";
    public const string PERFORMANCE = "43";
    public const string PRIVACY = "46";
    /// <summary>
    /// One id for each store, as with APPUPDATE above, but the suffixes differ: ANDROID here,
    /// GOOGLEPLAY there. A shared suffix can't pick both.
    /// </summary>
    public const string RATEQUORREL_AMAZON = "47";
    public const string RATEQUORREL_ANDROID = "53";
    public const string RATEQUORREL_IOS = "48";
    public const string SUBSCRIPTIONS = "52";
    public const string TESTURL = "5048";
    public const string TOS = "3962";
    public const string KESTRIX = "42";
    public const string HELPDESKAPI = "56";
    public const string HELPDESKSUBMITTICKET = "50";
}
