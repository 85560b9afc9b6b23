/// <summary>Ids of events that the core sends.</summary>
public static class CoreEventID
{
    /// <summary>All managers of the app root are ready.</summary>
    public const string CoreLoaded = "CoreLoaded";
    /// <summary>
    /// Each public field here must be a const: the bus finds the name for its log texts by calling
    /// GetRawConstantValue on all of them, which throws for a static readonly field.
    /// </summary>
    public const string CoreReset = "CoreReset";
    public const string LevelLoading = "LevelLoading";
    public const string LevelLoaded = "LevelLoaded";
    /// <summary>
    /// The value lacks the "ed" of the constant's name. Listeners are matched by the value, so an
    /// id typed as text, as in a scene's MessageResponder, must read "LoadingScreenOpen".
    /// </summary>
    public const string LoadingScreenOpened = "LoadingScreenOpen";
    public const string LoadingScreenClosed = "LoadingScreenClosed";

    /// <summary>Sent with a <see cref="PopupAndCallbackMessage"/>.</summary>
    public const string PopupAndCallback = "PopupAndResetCore";
    public const string OnLoadingStart = "OnLoadingStart";
    public const string OnLoadingFinish = "OnLoadingFinish";
    public const string OnLoadingTimeout = "OnLoadingTimeout";
    /// <summary>
    /// This key and OnLoadingUIClosed differ by one letter but are separate: a listener of one does
    /// not hear the other.
    /// </summary>
    public const string OnLoadingUIClose = "OnLoadingUIClose";
    public const string OnLoadingUIOpened = "OnLoadingUIOpened";
    public const string OnLoadingUIClosed = "OnLoadingUIClosed";
    public const string OnCoreInitManager = "OnCoreInitManager";

    /// <summary>Sent with a <see cref="CoreFinishManagerMessage"/>.</summary>
    public const string OnCoreFinishManager = "OnCoreFinishManager";
    public const string OnLanguageChanged = "OnLanguageChanged";
    public const string OnAndroidQuit = "OnAndroidQuit";
    public const string OnKeyboard = "OnKeyboard";
    public const string OnDeviceQualityChanged = "OnDeviceQualityChanged";
    public const string FirstWorldInit = "FirstWorldInit";
}
