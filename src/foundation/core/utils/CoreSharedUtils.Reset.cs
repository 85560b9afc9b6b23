using Kx.Debug;

// Ways to start a core reset.
public static partial class CoreSharedUtils
{
    /// <summary>
    /// Tells the player why the game must start again. It does so when the player agrees, or at once if there is no text for
    /// the error.
    /// </summary>
    public static void CoreReset(SplashError inSplashError, ErrorCode inErrorCode)
    {
        if (inSplashError != SplashError.NONE)
            Dbg.LogError($"Reset: {inSplashError}");
        CoreNotificationManager.coreInstance.OrNull()?.ClearAndScheduleAllLocalNotifications();
        if (UI_Reset.instance.Exists() && !Core.IsResetting)
            UI_Reset.instance.Reset(inSplashError, inErrorCode);
        else
            Dbg.LogError("UI_Reset instance is NULL");
    }

    /// <summary>Ends the running game and starts it again from the splash scene.</summary>
    [DebugButton("Core Reset", "Core", inPersistent: true)]
    public static void CoreReset()
    {
        // The reset itself belongs to the game, which knows all that must be taken down.
        if (GameLoop.IsRunning && !GameLoop.IsQuitting && Objects.First<CoreReset>() is null && TypeRegistry.Find<CoreReset>("Reset") is { } reset)
            new SceneObject("Reset").Add(reset);
    }

    [NotYetUsed("The game starts over at once, and UI_Reset says why.")]
    public static void PopupErrorAndResetCoreWithLocDefIDs(string inMessageDefID, string inTitleDefID) =>
        PopupErrorAndResetCoreWithStrings(LocalizationChartData.GetString(inMessageDefID), LocalizationChartData.GetString(inTitleDefID));

    /// <summary>Shows a popup with these texts. When the player closes it, the game starts again.</summary>
    [NotYetUsed("The game starts over at once, and UI_Reset says why.")]
    public static void PopupErrorAndResetCoreWithStrings(string inMessageString, string inTitleString) =>
        CoreMessageManager.SendMessage(CoreEventID.PopupAndCallback,
            new PopupAndCallbackMessage(inMessageString, inTitleString, OnDisconnectPopupClosed));

    [NotYetUsed("The game starts over at once, and UI_Reset says why.")]
    public static void OnDisconnectPopupClosed(string inButton) => CoreReset(SplashError.NONE, ErrorCode.DisconnectPopupClosedReset);

    [DebugButton("Core Reset Default Error", "Core", inPersistent: true)]
    public static void DebugCoreResetDefaultError() =>
        CoreReset(SplashError.CHART_ERROR, TamselErrorCode.DebugMenuTriggered.WithSubCode(nameof(DebugCoreResetDefaultError)));
}
