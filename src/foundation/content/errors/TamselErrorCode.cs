/// <summary>The game's own error codes.</summary>
public sealed class TamselErrorCode : ErrorCode
{
    /// <summary>
    /// Private, so that codes come into being only through Define, which also registers them.
    /// </summary>
    private TamselErrorCode(int code, string internalErrorText, bool isShownAsError) : base(code, internalErrorText, isShownAsError) { }

    /// <summary>
    /// The last argument separates faults from ordinary resets. With false and SplashError.NONE,
    /// UI_Reset.Reset writes a release log instead of a report, and a message on the screen would
    /// label the number "Code" instead of "Error Code".
    /// </summary>
    public static readonly ErrorCode DebugMenuTriggered = Define(1000, "Debug Menu Triggered", false);
    public static readonly ErrorCode CannotFindGlobalDefDefinesRequiredVersion = Define(1001, "Can't find GlobalDefDefines required version", true);
    public static readonly ErrorCode ClientServerStoreVersionMismatch = Define(1002, "Client-Server store version mismatch", true);
    public static readonly ErrorCode CannotPhoneHome = Define(1003, "Cannot phone home from NetworkManager", true);
    public static readonly ErrorCode ForceRelogin = Define(1004, "Force re-login", false);
    public static readonly ErrorCode NodeHop = Define(1005, "Node Hop", false);
    public static readonly ErrorCode Logout = Define(1006, "Logout", false);
    public static readonly ErrorCode ControllerChangedRestart = Define(1007, "Controller changed restart", false);
    public static readonly ErrorCode AuthTokenJWTFailed = Define(1008, "Request for Auth Token/JWT failed", true);

    /// <summary>
    /// Hands Register the bounds 1000 and 1999 together with each code, so a new code needs an
    /// unused number in that range.
    /// </summary>
    private static ErrorCode Define(int code, string text, bool isShownAsError) =>
        Register(new TamselErrorCode(code, text, isShownAsError), 1000, 1999);
}
