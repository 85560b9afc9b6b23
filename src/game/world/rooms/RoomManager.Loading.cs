using System.Collections;

// Loads a level, behind the loading screen.
public partial class RoomManager
{
    /// <summary>After this many seconds the level is shown even if the player's creature is not ready.</summary>
    private const float LongestWaitForAvatar = 45;

    private IEnumerator ActuallyLoadLevel(LevelDefComponent inLevelDef, RoomJoinMessage? roomJoinMessage)
    {
        var (scenes, bundles) = AdditionsTo(inLevelDef);
        // New players have shaped their creature in the scene of the city. It stays, and now the rest of it comes to life.
        bool staysInScene = CurrentLevelDef is { levelType: ELevelType.TUTORIAL } left && inLevelDef.levelType == ELevelType.WORLD
            && scenes.Count == 0 && inLevelDef.FullLevelSceneName == left.FullLevelSceneName;
        if (staysInScene)
            WorldObjectManager.StayInEveryRoom();
        else
            CoreMessageManager.SendMessage("LevelLoading");
        CoreLoadingManager.ShowProgressScreen();
        // A game that is loaded again after a lost connection still leads back to its land.
        if (inLevelDef.levelType != ELevelType.MINIGAME || inLevelDef.defID != CurrentLevelDefID)
            PreviousLevelDef = CurrentLevelDef;
        CurrentLevelDef = inLevelDef;
        UI_ProgressScreen.instance.OrNull()?.UpdateLevel();
        while (UI_ProgressScreen.instance.OrNull() is { IsVisible: false })
            yield return null;
        // The loading screen covers the dark picture, so loading doesn't wait for the fade.
        if (CameraFader.Current.Alpha > 0)
            CameraFader.Current.FadeIn(1);

        CoreBundleManager2.UnloadAllLevelAssetBundles();
        UI_ProgressScreen.instance.OrNull()?.ClearLabels();
        Physics.Gravity = new Vector3(0, -9.81f, 0);
        yield return LoadBundles(inLevelDef, bundles);
        _preload?.End();
        _preload = new LevelPreload(SceneObject, inLevelDef);
        if (!staysInScene)
            yield return CoreLoadingManager.coreInstance!.LoadLevel(inLevelDef.FullLevelSceneName, scenes);
        // The last level can have darkened the picture again, for example if a geyser had just caught the player.
        if (CameraFader.Current.Alpha > 0)
            CameraFader.Current.FadeIn(1);

        var reply = _joinSuccessMessage ?? roomJoinMessage;
        while (_requestedRoomJoinFromServer && reply is null && inLevelDef.levelType != ELevelType.MAIN_MENU)
        {
            if (UI_ProgressScreen.instance.OrNull() is { } screen)
            {
                screen.State = UI_ProgressScreen.UI_ProgressState.Spinner;
                screen.SetSpinnerLabelWithIndex(0, LocalizationChartData.GetString(LocalizationDefDefines.CONNECTION_CONTACTINGSERVER));
            }
            yield return null;
            reply = _joinSuccessMessage;
        }
        UI_ProgressScreen.instance.OrNull()?.ClearLabels();
        (_joinSuccessMessage, _takesAnswer) = (null, false);
        // An answer that came after the scenes has held back the server's messages once more.
        CoreLoadingManager.QueueMessages = false;

        bool isValidWorld = inLevelDef.levelType is not (ELevelType.MINIGAME or ELevelType.MAIN_MENU or ELevelType.TUTORIAL);
        Transform? spawnPoint = null;
        if (isValidWorld)
        {
            spawnPoint = ChooseSpawnPoint(reply?.GoToPlayerUUID);
            if (!spawnPoint.Exists() && Core.IsResetting)
                yield break;
        }
        yield return InitCurrentLevel();
        IsLevelFinishedLoading = true;
        CoreMessageManager.SendMessage("LevelLoaded");

        if (isValidWorld && (NetworkManager.IsConnected || NetworkManager.IsFakeServer))
            WorldXtHandler.RequestReady(spawnPoint.OrNull()?.Get<WorldMapLocation>()?.uniqueMapId, reply?.GoToPlayerUUID);
        // The server doesn't bring a creature into games, which would end the wait after a lost connection.
        if (!isValidWorld)
            DelayedRequests.Send();
        yield return WaitForCurrentLevelThingsToFinish();
        if (isValidWorld)
        {
            yield return WaitForAvatar();
            StepAside(reply?.GoToPlayerUUID);
        }

        _preload?.End();
        TamselAudioManager.instance.OrFail().UnloadUnusedBanks();
        CoreSharedUtils.ClearAssets(garbageCollect: true);
        yield return null;
        CoreLoadingManager.HideProgressScreen();
        if (inLevelDef.levelType == ELevelType.MAIN_MENU)
            CoreWindowManager.OpenWindow(nameof(UI_Window_Login));
        // The city's windows load while the player shapes their creature.
        else if (inLevelDef.levelType == ELevelType.TUTORIAL)
            _preload = new LevelPreload(SceneObject, FindLevel(LevelDefDefines.CITYULMORA)!);
        CoreBundleManager2.UnloadAllLevelAssetBundles();
        _loadLevelRoutine = null;
    }

    /// <summary>
    /// The scenes to load beside the level's own, and their bundles: those of events, and those of the quest that the player can do in this
    /// land.
    /// </summary>
    private static (List<string> Scenes, List<string> Bundles) AdditionsTo(LevelDefComponent level)
    {
        var (scenes, bundles) = (level.AdditiveLevelSceneNames, level.AdditiveBundleIDs);
        if (QuestManager.GetActiveSocialExpanseQuest() is { } quest && quest.socialExpanseArea == level.SocialExpanseArea)
        {
            Change(quest.linearQuestLevelOverrideDefId, static (list, one) => list.Add(one));
            Change(quest.linearQuestAudioLevelOverrideDefId, static (list, one) => list.Add(one));
            Change(quest.baselevelRemoveLevelOverrideDefId, static (list, one) => list.Remove(one));
        }
        return (scenes, bundles);

        void Change(string id, Action<List<string>, string> change)
        {
            if (LevelOverrideChartData.GetDefComponentWithDefID<LevelOverrideDefComponent>(id)
                is not { isAdditive: true, FullLevelSceneName: { Length: > 0 } scene } found)
                return;
            change(scenes, scene);
            if (found.GetComponent<BundleIDDefComponent>()?.BundleID is { Length: > 0 } bundle)
                change(bundles, bundle);
        }
    }

    /// <summary>The server puts a guest exactly where the friend stands, and others where somebody may still stand.</summary>
    private static void StepAside(string? friend)
    {
        if (Avatar_Local.instance.OrNull() is not { } player)
            return;
        if (string.IsNullOrEmpty(friend))
            player.StepAside();
        else
            player.TeleportBeside((WorldObjectManager.GetByUserUUID(friend).OrNull() ?? player).Transform);
    }

    private IEnumerator WaitForAvatar()
    {
        float waited = 0;
        while (Avatar_Local.instance.OrNull() is not { BuildState: ActorBuildState.Built })
        {
            // A slow machine has few frames, and needs longer for the same work: a long frame counts as a short one.
            waited += Math.Min(Clock.UnscaledDeltaTime, Clock.MaxFrameSeconds);
            if (waited > LongestWaitForAvatar)
            {
                LogError("The player's creature did not appear: the level is shown without it.");
                yield break;
            }
            yield return null;
        }
    }

    private IEnumerator LoadBundles(LevelDefComponent level, List<string> additions)
    {
        if (GlobalSettingsManager.instance.OrFail().bundleMode == BundleManagerMode.LocalFiles)
            yield break;
        string? bundle = level.GetComponent<BundleIDDefComponent>()?.BundleID;
        if (!string.IsNullOrEmpty(bundle))
        {
            if (ManifestChartData.GetDefWithPathAndQualityLevel(bundle, AssetQualityLevel.None, inShowErrors: false)
                is { IsCachedInAnyWay: false } manifest)
                _progressBarRoutine = StartRoutine(DownloadProgress(manifest));
            yield return CoreBundleManager2.LoadBundledLevelAndWait(bundle);
            EndProgress();
        }
        foreach (string addition in additions)
            yield return CoreBundleManager2.LoadBundledLevelAndWait(addition);
    }

    private void EndProgress()
    {
        if (_progressBarRoutine is null)
            return;
        _progressBarRoutine.Stop();
        _progressBarRoutine = null;
        if (UI_ProgressScreen.instance.OrNull() is not { } screen)
            return;
        screen.SetProgressBar(0);
        screen.ClearLabels();
        screen.State = UI_ProgressScreen.UI_ProgressState.Spinner;
    }

    private static IEnumerator DownloadProgress(ManifestDef inManifestDef)
    {
        while (!UI_ProgressScreen.instance.Exists() || !CoreBundleManager2.coreInstance.Exists())
            yield return null;
        var screen = UI_ProgressScreen.instance!;
        screen.SetProgressBar(0);
        CoreBundleManager2.LoadedAssetBundleEntry? entry;
        while ((entry = CoreBundleManager2.GetLoadedAssetBundleEntryWithManifestDef(inManifestDef)) is null)
            yield return null;
        while (screen.Exists())
        {
            screen.SetProgressBar(entry.progress);
            screen.State = UI_ProgressScreen.UI_ProgressState.ProgressBar;
            screen.SetProgressLabelWithIndex(0, LocalizationChartData.GetString(LocalizationDefDefines.CONNECTION_DOWNLOADING)
                .Replace("{0}", $"{entry.progress:N0}"));
            yield return null;
        }
    }

    private IEnumerator InitCurrentLevel()
    {
        PlayerCamera.instance.OrFail().Mode = PlayerCameraMode.Off;
        if (HasLevelRoot())
            yield return CoreLevelBase.instance!.InitFromManager();
    }

    private IEnumerator WaitForCurrentLevelThingsToFinish()
    {
        if (HasLevelRoot())
            yield return CoreLevelBase.instance!.WaitForThingsToFinish();
    }

    private bool HasLevelRoot()
    {
        if (CoreLevelBase.instance.Exists())
            return true;
        string name = CurrentLevelDef is { localizedNameID.Length: > 0 } level ? LocalizationChartData.GetString(level.localizedNameID) : "";
        LogError("CoreLevelBase.instance is NULL for " + name);
        return false;
    }
}
