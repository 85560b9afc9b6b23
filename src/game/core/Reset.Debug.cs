/*
 * Two of these buttons start a reset through CoreSharedUtils.CoreReset, one with a fixed error and
 * one with typed input. The other two log the names and numbers that the typed form accepts.
 */
using Kx.Debug;

// Buttons in the developer console that reset the game.
public partial class Reset
{
    [DebugButton("Core Reset", "Reset", inPersistent: true, inCloseOnClick: true)]
    public static void DoCoreReset() =>
        CoreSharedUtils.CoreReset(SplashError.FORCE_RESET, TamselErrorCode.DebugMenuTriggered.WithSubCode(nameof(DoCoreReset)));

    /// <param name="arguments">A splash error and a registered error code: "FORCE_RESET,1004".</param>
    [DebugButton("Reset with SplashErrorName,ErrorCodeInt", "Reset", inPersistent: true, inCloseOnClick: true)]
    public static void DoCoreResetWithErrorCode(string arguments)
    {
        // The checks run left to right and ErrorCode.Get is reached only for a registered code.
        // "FORCE_RESET, 1004" passes, as both parts are trimmed; a third part, an unknown name or
        // an unregistered number leads to the warning and no reset. Case matters in the name.
        if (arguments.Split(',') is [var name, var number] && Enum.TryParse(name.Trim(), out SplashError error)
            && int.TryParse(number.Trim(), out int code) && ErrorCode.Contains(code))
            CoreSharedUtils.CoreReset(error, ErrorCode.Get(code));
        else
            Log.Warning($"Bad input of {arguments}. Expected a format of {{SplashErrorEnumName,ErrorCodeInt}}, "
                + "such as \"FORCE_RESET,1004\" without quotes");
    }

    [DebugButton("Show SplashErrorNames Debug.Log()", "Reset", inPersistent: true)]
    public static void ShowSplashErrorNames() => Log.Info(string.Join(", ", Enum.GetNames<SplashError>()));

    [DebugButton("Show ErrorCodes Debug.Log()", "Reset", inPersistent: true)]
    public static void ShowErrorCodes() =>
        Log.Info(string.Join('\n', ErrorCode.GetAllCodes().Select(static code => ErrorCode.Get(code).ToString(true))));
}
