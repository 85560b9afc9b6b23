// The error codes of the core. Their texts are written to the log, not shown to players.
public partial class ErrorCode
{
    /// <summary>
    /// This runs in the type initializer, which All forces with RunClassConstructor, so Get and
    /// Contains find the codes even if no field was read before. Zero is registered like the
    /// others: Contains(0) is true and Get(0) returns this object.
    /// </summary>
    public static readonly ErrorCode None = Define(0, "No error", false);
    public static readonly ErrorCode DeviceUnsupported = Define(1, "Device is unsupported", true);
    public static readonly ErrorCode NoInternet = Define(2, "No internet", true);
    public static readonly ErrorCode CurrentStoreVersionNull = Define(3, "Current store version is null", true);
    public static readonly ErrorCode StoreVersionMismatchOfflineMode = Define(4, "Store version mismatch for offline mode", true);
    public static readonly ErrorCode StoreVersionMismatchOnlineMode = Define(5, "Store version mismatch for online mode", true);
    /// <summary>
    /// With false as the last argument, ToString gives "Code: 6."; with true it would start with
    /// "Error Code".
    /// </summary>
    public static readonly ErrorCode UpdateInProgress = Define(6, "Update in progess", false);
    public static readonly ErrorCode DisconnectPopupClosedReset = Define(7, "Disconnect popup closed reset (instead of login screen)", false);
    public static readonly ErrorCode FailedBackgroundInternetCheck = Define(8, "Failed background internet check three times in a row", true);
    public static readonly ErrorCode LostServerConnection = Define(9, "Connection to the server was lost", true);
    /// <summary>
    /// Equals and GetHashCode look at the number only. BundleDownloadFailure.WithSubCode("404")
    /// prints "Error Code: 10-404." but still equals this field, while Get(10) returns the
    /// registered object without a subcode.
    /// </summary>
    public static readonly ErrorCode BundleDownloadFailure = Define(10, "Bundle download failure", true);
    public static readonly ErrorCode IncompatibleBundleFailure = Define(11, "Incompatible bundle failure", true);
    public static readonly ErrorCode FailedToFreeUpDiskSpace = Define(12, "Failed to free up disk space", true);
    public static readonly ErrorCode LoadedEmptyAssetBundle = Define(13, "Loaded empty asset bundle", true);
    public static readonly ErrorCode UnencryptedChartData = Define(14, "Unencrypted chart data", true);
    public static readonly ErrorCode ChangingLanguages = Define(15, "Changing languages", false);
    public static readonly ErrorCode DownloadManifestHashRetryExceeded = Define(16, "Download manifest hash retry count exceeded", true);
    public static readonly ErrorCode ServerManifestChanged = Define(17, "Server manifest changed", true);
    public static readonly ErrorCode ChartDownloadProgressStalled = Define(18, "Chart download progress stalled", true);
    public static readonly ErrorCode ChartDownloadFailure = Define(19, "Chart download failure", true);
    public static readonly ErrorCode DatabaseDoesNotExist = Define(20, "Database doesn't exist after download", true);
    public static readonly ErrorCode DatabaseFileDownloadRetryLimitExceeded = Define(21, "Database file download retry limit exceeded", true);
    public static readonly ErrorCode NoCachedDatabaseFileForcedOfflineMode = Define(22, "No cached database file for forced offline mode", true);
    public static readonly ErrorCode NoCachedHashForDatabaseFileOfflineMode = Define(23, "No cached hash for database for offline mode", true);
    public static readonly ErrorCode NoCachedDatabaseFileOfflineMode = Define(24, "No cached database file for offline mode", true);
    public static readonly ErrorCode LoadingTimeout = Define(25, "Loading timeout", true);
    public static readonly ErrorCode TarFailure = Define(26, "TAR failure", true);
    public static readonly ErrorCode HangingLoadingScreen = Define(27, "Hanging loading screen", true);
    /// <summary>
    /// The text appears only on request: ToString(true) gives "Code: 28 Idle User Timeout.",
    /// ToString() just "Code: 28."
    /// </summary>
    public static readonly ErrorCode IdleUserTimeout = Define(28, "Idle User Timeout", false);

    /// <summary>
    /// Register returns the object it was given, so a field and Get with its number yield the same
    /// instance. It throws an ArgumentException for a blank text, a number outside 0 to 999 (both
    /// ends are allowed) or a number already in the table. As the calls come from static field
    /// initializers, one bad entry surfaces as a TypeInitializationException and makes the whole
    /// class unusable, not just that code.
    /// </summary>
    private static ErrorCode Define(int code, string text, bool isShownAsError) => Register(new ErrorCode(code, text, isShownAsError), 0, 999);
}
