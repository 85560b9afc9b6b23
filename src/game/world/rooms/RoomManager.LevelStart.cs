// Starting the game directly in a level, for developers. The scene is already loaded, and the player is added to it.
public partial class RoomManager
{
    private const float LongestWaitForRoom = 10;
    private const float LongestWaitForCreature = 20;

    public void DoDebugLogin() => BeginHere().FireAndForget();

    private async Task BeginHere()
    {
        if (!GlobalSettingsManager.instance.OrFail().forceOfflineMode)
            await LogInAsDeveloper();
        if (!NetworkManager.IsLoggedIn)
            await NetworkManager.InitFakeServer();
        if (NetworkManager.IsLoggedIn)
            StartRoutine(DressPlayer());
        if (CurrentLevelDef is { levelType: ELevelType.WORLD or ELevelType.SOCIAL_EXPANSE or ELevelType.DEN } level)
            await JoinHere(level);
        else if (CurrentLevelDef is { levelType: ELevelType.MINIGAME, defID: { Length: > 0 } game })
        {
            // The scene is already loaded, so the answer must not load it again. Without a server, none comes.
            _ignoreNextRJ = NetworkManager.IsLoggedIn;
            MinigameXtHandler.RequestJoin(game);
        }
        CoreMessageManager.SendMessage("LevelLoaded");
    }

    private static async Task LogInAsDeveloper()
    {
        if (DeveloperLogin.Email is { Length: > 0 } email)
        {
            await LoginHelper.Login(email, DeveloperLogin.Password);
            return;
        }
        CoreWindowManager.OpenWindow(nameof(UI_Window_Login));
        await Pause.Until(() => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is { IsOpen: true });
        await Pause.Until(() => CoreWindowManager.GetWindow<UI_Window_Login>().OrNull() is not { IsOpenOrOpening: true });
    }

    private static IEnumerator DressPlayer()
    {
        while (UserManager.Me?.ActiveAvatarAppearance is null || !Avatar_Local.instance.Exists())
            yield return null;
        Avatar_Local.instance.SetNewInfo(UserManager.Me.ActiveAvatarAppearance);
    }

    private async Task JoinHere(LevelDefComponent level)
    {
        // The scene is already loaded, so the answer must not load it again. Its quest may have begun already. It goes on if there is a server.
        (_ignoreNextRJ, IsReturning) = (true, NetworkManager.IsLoggedIn);
        var joined = AsyncUtils.WaitForMessage<RoomJoinSuccessMessage>(LongestWaitForRoom);
        var refused = AsyncUtils.WaitForMessage<RoomJoinFailedMessage>(LongestWaitForRoom);
        if (level.levelType == ELevelType.DEN)
            SanctuaryXtHandler.RequestReturn(SanctuaryXtHandler.sanctuaryJoinOwnerUUID = UserManager.Me!.UUID);
        else
            RoomXtHandler.RequestJoinRoom(level);
        bool isInRoom = await Task.WhenAny(joined, refused) == joined && await joined is not null;
        // Without an answer, the next one belongs to another level.
        (_ignoreNextRJ, IsReturning) = (false, false);
        if (!isInRoom)
            return;
        await Pause.Until(() => IsLevelFinishedLoading);
        WorldXtHandler.RequestReady(Objects.First<WorldMapLocation>()?.uniqueMapId, null);
    }

    /// <summary>Opens and starts the level in which a developer wants to start. Its scene may also be there already.</summary>
    public static IEnumerator InitCurrentLevelFromFakeServer()
    {
        while (!Core.Loaded || !instance.Exists())
            yield return null;
        yield return null;
        var rooms = instance;
        if (rooms.CurrentLevelDef is { LevelSceneName.Length: > 0 } level)
        {
            if (!IsSceneAlreadyLoaded(level.LevelSceneName))
                yield return AddLevelRoutine(level.defID);
            if (Scenes.Find(level.LevelSceneName) is { } scene)
                Scenes.SetActive(scene);
            var (scenes, bundles) = (level.AdditiveLevelSceneNames, level.AdditiveBundleIDs);
            for (int i = 0; i < Math.Min(scenes.Count, bundles.Count); i++)
            {
                if (IsSceneAlreadyLoaded(scenes[i]))
                    continue;
                yield return CoreBundleManager2.LoadBundledLevelAndWait(bundles[i]);
                yield return CoreLevelManager.LoadLevelAdditiveAsync(scenes[i]);
            }
        }
        // A scene for tests has no definition.
        else if (Runtime_FakeServer.Level is { } name && !IsSceneAlreadyLoaded(name))
        {
            yield return CoreLevelManager.LoadLevelAdditiveAsync(name);
            if (Scenes.Find(name) is { } scene)
                Scenes.SetActive(scene);
        }
        yield return rooms.InitCurrentLevel();
        CoreMessageManager.SendMessage("LevelLoaded");
        rooms.IsLevelFinishedLoading = true;
        yield return rooms.WaitForCreatureHere();
        CoreLoadingManager.HideProgressScreen();
    }

    /// <summary>Before there is a creature to follow, the camera stands somewhere in the ground.</summary>
    private IEnumerator WaitForCreatureHere()
    {
        // Without a stored login, the window for it must be seen first.
        bool logsIn = GlobalSettingsManager.instance.OrFail().forceOfflineMode || DeveloperLogin.Email is { Length: > 0 };
        if (!logsIn || CurrentLevelDef is not { levelType: ELevelType.WORLD or ELevelType.SOCIAL_EXPANSE or ELevelType.DEN })
            yield break;
        for (double end = Clock.RealTime + LongestWaitForCreature; Clock.RealTime < end;)
        {
            if (Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built })
                yield break;
            yield return null;
        }
    }
}
