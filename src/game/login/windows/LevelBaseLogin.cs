/// <summary>
/// The root of the first level, where the player logs in. If the definitions need a newer client, the game ends here with a message.
/// </summary>
public class LevelBaseLogin : CoreLevelBase
{
    public override IEnumerator InitFromManager()
    {
        const string versionDef = GlobalDefDefines.REQUIREDVERSION;
        string version = CoreGlobalSettingsManager.coreInstance.OrNull()?.version ?? "";
        if (GlobalChartData.GetDefComponentWithDefID<GlobalDefComponent>(versionDef) is not { } required)
        {
            Dbg.LogError("Can't find GlobalDefDefines.REQUIREDVERSION");
            CoreSharedUtils.CoreReset(SplashError.CHART_ERROR, TamselErrorCode.CannotFindGlobalDefDefinesRequiredVersion.WithSubCode(versionDef));
        }
        else if (required.stringValue != version)
        {
            Dbg.LogError($"Client version {version} doesn't match global chart version {required.stringValue}");
            CoreSharedUtils.CoreReset(SplashError.WRONG_VERSION, TamselErrorCode.ClientServerStoreVersionMismatch.WithSubCode(version));
        }
        yield break;
    }

    /// <summary>The stage appears together with the login window, which would otherwise have to wait for it.</summary>
    public override IEnumerator WaitForThingsToFinish() => LoadStage(LevelDefDefines.UI_LOGINANDREGISTRATIONSTAGE);

    /// <summary>Loads a scene with a <see cref="UI_LoginAndRegistrationStage"/>, unless there is one already, and waits for its creatures.</summary>
    public static IEnumerator LoadStage(string levelDefId)
    {
        if (!UI_LoginAndRegistrationStage.instance.Exists())
            RoomManager.instance.OrNull()?.AddLevel(levelDefId);
        double latest = Clock.RealTime + UI_LoginAndRegistrationStage.LongestWait;
        while (UI_LoginAndRegistrationStage.instance.OrNull() is not { IsReady: true } && Clock.RealTime < latest)
            yield return null;
    }
}
