using Kx.Debug;
using System.Collections;

// Asks the server for a room, and handles its answers.
public partial class RoomManager
{
    /// <summary>After this many failed attempts in a row to join another room, the game starts over.</summary>
    private const int MaxJoinAttempts = 2;

    [DebugButton("LoadLevel", "RoomManager")]
    public Routine? LoadLevel(string inLevelDefID) => GCR.instance.OrFail().StartRoutine(_LoadLevel(inLevelDefID));

    private IEnumerator _LoadLevel(string inDefID)
    {
        ShowLoadingScreen();
        var level = FindLevel(inDefID);
        if (level is null)
        {
            // Close the loading screen, since no level will do that.
            LogError($"There is no level \"{inDefID}\".");
            IsLevelFinishedLoading = true;
            CoreLoadingManager.Close();
            yield break;
        }
        switch (level.levelType)
        {
            case ELevelType.EDITOR:
                break;
            case ELevelType.TUTORIAL:
                RequestServerRoomJoin(level, true);
                break;
            case ELevelType.MAIN_MENU:
                var login = LogInAgain();
                while (!login.IsCompleted)
                    yield return null;
                if (login is { IsCompletedSuccessfully: true, Result: true })
                    yield break;
                BeginLoading(level, null);
                yield return _loadLevelRoutine;
                break;
            default:
                RequestServerRoomJoin(level, false);
                break;
        }
    }

    /// <summary>Asks the server for a room with this level, and starts to load the level before the answer arrives.</summary>
    /// <param name="inIgnorePreload">Waits for the answer before loading.</param>
    public void RequestServerRoomJoin(LevelDefComponent inLevelDef, bool inIgnorePreload)
    {
        _requestedRoomJoinFromServer = true;
        // The level must not begin with the answer to an earlier request, whose loading was stopped.
        _joinSuccessMessage = null;
        switch (RoomXtHandler.reconnectType)
        {
            case RoomXtHandler.ReconnectionType.Sanctuary:
                SanctuaryXtHandler.GoToSanctuary(SanctuaryXtHandler.sanctuaryJoinOwnerUUID ?? "").FireAndForget();
                return;
            case RoomXtHandler.ReconnectionType.User:
                RelationshipManager.GoToPlayer(RelationshipManager.userToJoin ?? "");
                return;
        }
        RoomXtHandler.RequestJoinRoom(inLevelDef);
        EndWithoutAnswer().FireAndForget();
        if (!inIgnorePreload && inLevelDef.defID != CurrentLevelDefID)
            BeginLoading(inLevelDef, null);
    }

    /// <summary>If the server has failed with the request for a room, it counts as refused. The loading screen would stay otherwise.</summary>
    private async Task EndWithoutAnswer()
    {
        int request = ++_roomRequests;
        await ServerAnswers.UntilSettled(() => request != _roomRequests);
        if (request == _roomRequests && this.Exists() && !Core.IsResetting && !UI_Reset.resetPopup)
            RoomXtHandler.HandleRoomJoin(new RoomJoinMessage("no answer"));
    }

    /// <summary>Ends the loading of another level first: two at once would destroy each other's creatures.</summary>
    private void BeginLoading(LevelDefComponent level, RoomJoinMessage? reply)
    {
        _loadLevelRoutine?.Stop();
        EndProgress();
        IsLevelFinishedLoading = false;
        _takesAnswer = true;
        _loadLevelRoutine = GCR.instance.OrFail().StartRoutine(ActuallyLoadLevel(level, reply));
    }

    public void ShowLoadingScreen()
    {
        IsLevelFinishedLoading = false;
        CoreLoadingManager.ShowProgressScreen();
        UI_ProgressScreen.instance.OrNull()?.ClearLabels();
    }

    public IEnumerator WaitForLoadingScreen(Action? onComplete)
    {
        ShowLoadingScreen();
        while (UI_ProgressScreen.instance.OrNull() is { IsFading: true })
            yield return null;
        onComplete?.Invoke();
    }

    private void OnRoomJoinSuccessResponse(RoomJoinSuccessMessage message)
    {
        _roomRequests++;
        if (message.OriginalMessage.SanctuaryJoinOwnerUUID is { Length: > 0 } owner)
            _homeOwner = owner;
        if (_ignoreNextRJ)
            _ignoreNextRJ = false;
        else if (_requestedRoomJoinFromServer)
            OnRoomJoinSuccess(message);
        else
            StartRoutine(WaitForLoadingScreen(() => OnRoomJoinSuccess(message)));
    }

    private void OnRoomJoinSuccess(RoomJoinSuccessMessage message)
    {
        if (message.LevelDef is not { } level)
        {
            LogError($"The server opened level \"{message.OriginalMessage.RoomDefId}\", which this game does not have.");
            LeaveUnknownLevel();
            return;
        }
        _roomJoinAttempts = 0;
        _joinSuccessMessage = message.OriginalMessage;
        CoreLoadingManager.QueueMessages = true;
        if (message.OriginalMessage.RoomType != RoomType.TUTORIAL)
        {
            if (level.levelType == ELevelType.DEN)
                level = ChosenDen(level);
            // The level is being loaded already. Its routine will find the answer.
            if (_takesAnswer && _loadLevelRoutine is { IsRunning: true } && level.defID == CurrentLevelDefID)
                return;
        }
        BeginLoading(level, message.OriginalMessage);
    }

    /// <summary>The den that was chosen on this device, or the given one.</summary>
    private static LevelDefComponent ChosenDen(LevelDefComponent den)
    {
        string chosen = CoreLocalSaveManager.instance.GetString("FakeDen", true);
        return chosen.Length > 0 && LevelChartData.GetDefComponentWithDefName<LevelDefComponent>(chosen) is { } other ? other : den;
    }

    private void OnRoomJoinFailedResponse(RoomJoinFailedMessage message)
    {
        _roomRequests++;
        IsLevelFinishedLoading = true;
        _ignoreNextRJ = false;
        // The player is taken elsewhere then. All other journeys tell by themselves why they have failed.
        if (IsReturning)
        {
            CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.RELATION_NOTREACHED), message.ErrorMessage,
                CoreWindowManager.QueuePriority.Medium);
        }
        // After the login, there is nothing to go back to. Players who are logged in again haven't even seen the main menu.
        if (_loadLevelRoutine is null && CurrentLevelDef is { levelType: not ELevelType.MAIN_MENU })
        {
            CoreLoadingManager.Close();
            return;
        }
        _loadLevelRoutine?.Stop();
        TryAnotherLevel(_roomJoinAttempts == 0 && PreviousLevelDef is { levelType: not (ELevelType.MAIN_MENU or ELevelType.TUTORIAL) }
            ? PreviousLevelDefID : FirstLevel);
    }

    /// <summary>
    /// For the server, the player has left the last room already. There is no way back to it, so the player goes where everybody can go.
    /// </summary>
    private void LeaveUnknownLevel()
    {
        _loadLevelRoutine?.Stop();
        _joinSuccessMessage = null;
        TryAnotherLevel(FirstLevel);
    }

    private void TryAnotherLevel(string levelDefId)
    {
        if (_roomJoinAttempts++ < MaxJoinAttempts)
        {
            LoadLevel(levelDefId);
            return;
        }
        Dbg.LogError("Unable to join valid room.");
        CoreSharedUtils.CoreReset(SplashError.LOST_SERVER_CONNECTION, ErrorCode.LostServerConnection);
    }

    private static void Server_OnMinigameJoin(MinigameJoinMessage message)
    {
        if (message.Success)
            return;
        UI_Window_OkErrorPopup.QueueWindow("", message.Message);
        CoreLoadingManager.Close();
    }
}
