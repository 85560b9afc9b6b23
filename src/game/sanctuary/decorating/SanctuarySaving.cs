/// <summary>
/// Sends the owner's changes to the server until all of them are saved, also after the owner has left the home. Can take them back while the
/// owner decorates.
/// </summary>
internal sealed class SanctuarySaving(Component home)
{
    /// <summary>
    /// In milliseconds. A connection that is silent for so long counts as lost, so no answer can come any more. Before that, sending the changes
    /// again could undo newer ones.
    /// </summary>
    private const int LongestWait = 30_000;

    /// <summary>Answers usually come at once. After so many seconds, something is wrong.</summary>
    private const double UsualWait = 3;

    private const int MillisecondsBeforeRetry = 3000;

    /// <summary>After this many failures in a row, changes wait until the owner decorates again or leaves.</summary>
    private const int MaxFailedSaves = 2;

    /// <summary>
    /// The home whose last changes the server hasn't confirmed yet; null if there is none. It outlives its level, and also a new start of the game.
    /// </summary>
    private static SanctuarySaving? _unconfirmed;

    private readonly string? _owner = UserManager.Me?.UUID;
    private double _sentAt;
    private int _failedSaves;

    /// <summary>Whether the connection has ended before the answer. The changes are sent again when the player is back in a room.</summary>
    private bool _isLost;

    /// <summary>Whether the owner has made further changes while the server was saving.</summary>
    private bool _savesAgain;

    /// <summary>Whether the owner has asked to go back while the server was saving. They may have closed the window since.</summary>
    private bool _goesBack;

    internal SanctuaryChanges Changes { get; } = new();

    /// <summary>Whether the home belongs to the player. It stays true while they are already on the way to another home.</summary>
    internal bool IsMine { get; set; }

    /// <summary>Whether the owner is no longer in the home.</summary>
    private bool HasLeft => !home.Exists();

    /// <summary>Whether the owner is decorating. Until the end of that, changes can be taken back.</summary>
    internal bool IsDecorating { get; private set; }

    /// <summary>Whether the server should have confirmed the last changes by now. Also true after the owner has left the home.</summary>
    internal static bool IsLate => _unconfirmed is { } saving && Clock.UnscaledTime - saving._sentAt > UsualWait;

    /// <summary>The server could not leave these objects where the owner had put them. They are back in the owner's bag.</summary>
    internal event Action<List<string>>? PutBack;

    /// <summary>All furniture must go back to the places that are passed.</summary>
    internal event Action<Dictionary<string, UpdateItem>>? FurnitureGoesBack;

    /// <summary>The lights and names of the rooms are as before.</summary>
    internal event Action? RoomsWentBack;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init() => CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(static _ => _unconfirmed?.SendAfterLoss());

    /// <summary>When the game starts over, nothing waits for the answer any more.</summary>
    [CoreResetTarget]
    private static void Interrupt() => _unconfirmed?._isLost = true;

    internal void BeginDecorating()
    {
        IsDecorating = true;
        if (!_goesBack)
            Changes.BeginWayBack();
    }

    internal void EndDecorating()
    {
        IsDecorating = false;
        if (!_goesBack)
            Changes.EndWayBack();
    }

    /// <summary>Saves all changes. An owner who is decorating can still take them back.</summary>
    internal void Save()
    {
        _failedSaves = 0;
        if (IsDecorating)
            Changes.KeepWayBack();
        SendChanges();
    }

    internal void SendChanges()
    {
        if (!IsMine)
            return;
        // An answer doesn't tell to which changes it belongs. So the next ones wait.
        if (Changes.AwaitsAnswer || _isLost)
        {
            _savesAgain = true;
            return;
        }
        if (Changes.Send() is not { } batch)
        {
            EndWait();
            return;
        }
        if (!ReferenceEquals(_unconfirmed, this))
            (_unconfirmed, _sentAt) = (this, Clock.UnscaledTime);
        Send(batch).FireAndForget();
        CoreSharedUtils.ClearAssets(garbageCollect: batch.Removals.Length > 0 || batch.Rooms.Count > 0);
    }

    private void EndWait()
    {
        if (ReferenceEquals(_unconfirmed, this))
            _unconfirmed = null;
    }

    private async Task Send(SanctuaryChanges.Batch batch)
    {
        var answer = await Request(batch);
        bool isSaved = answer is { status: true };
        if (isSaved)
        {
            _failedSaves = 0;
            EndWait();
            if (Changes.Confirm(answer!.RemovedItemIds) is { Count: > 0 } putBack)
                Tell(putBack);
        }
        else
            Changes.Refuse();
        bool savesAgain = _savesAgain || _goesBack;
        _savesAgain = false;
        if (_goesBack)
            GoBack();
        if (!isSaved)
        {
            Dbg.LogWarning($"The server has not saved {batch.Updates.Length} changed and {batch.Removals.Length} removed objects of the home");
            if (++_failedSaves > MaxFailedSaves)
            {
                TellNotSaved();
                if (HasLeft)
                    EndWait();
                return;
            }
            _isLost = !WorldReport.IsPossible;
            if (_isLost)
                return;
            savesAgain = true;
            await Pause.Milliseconds(MillisecondsBeforeRetry);
        }
        if (savesAgain)
            SendAgain();
    }

    /// <summary>Changes of an owner who is decorating are sent at the end. Until then, they can be taken back.</summary>
    private void SendAgain()
    {
        if (HasLeft || !IsDecorating)
            SendChanges();
    }

    private void SendAfterLoss()
    {
        if (!_isLost)
            return;
        _isLost = false;
        if (UserManager.Me?.UUID != _owner)
        {
            EndWait();
            return;
        }
        Changes.Refuse();
        SendAgain();
    }

    /// <returns>Null if there will be no answer.</returns>
    private static async Task<DenStateUpdateResponse?> Request(SanctuaryChanges.Batch batch)
    {
        DenStateUpdateResponse? answer = null;
        var answered = CoreMessageManager.AwaitEitherMessage<DenStateUpdateResponse, Server.ServerConnectionLostMessage>(
            message => answer = message, static _ => { }, LongestWait);
        SanctuaryXtHandler.RequestUpdateDenState(batch.Updates, batch.Removals, batch.Rooms).FireAndForget();
        await answered;
        return answer;
    }

    private void Tell(List<string> putBack)
    {
        PutBack?.Invoke(putBack);
        // What the player no longer has isn't in the bag either.
        var names = putBack.Select(static id => UserManager.Me?.Inventory.GetById(id)?.GetDefComponent<LocalizedNameDefComponent>()?.LocalizedName)
            .OfType<string>().Distinct().ToList();
        if (names.Count > 0)
        {
            CoreWindowManager.QueueOkWindow(LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOPLACETITLE),
                LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_PUTBACK, string.Join(", ", names)));
        }
    }

    private static void TellNotSaved() => CoreWindowManager.QueueOkWindow(
        LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVEDTITLE),
        LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_NOTSAVED));

    /// <summary>
    /// Saves the changes of an owner who closes the program while decorating. The server may end with the program, so this waits for its answer.
    /// </summary>
    internal void SaveBeforeEnd()
    {
        if (!IsMine || !NetworkManager.IsLoggedIn)
            return;
        int answers = Changes.AwaitsAnswer ? 1 : 0;
        CoreMessageManager.AddListener<DenStateUpdateResponse>(_ => answers--);
        if (Changes.Send() is { } batch)
        {
            answers++;
            Request(batch).FireAndForget();
        }
        NetworkManager.AwaitBeforeEnd(() => answers <= 0);
    }

    /// <summary>Saves the last changes of an owner who has just left the home, because the program ends.</summary>
    internal static void SaveLeftHomeBeforeEnd()
    {
        if (_unconfirmed is { HasLeft: true, _isLost: false } last)
            last.SaveBeforeEnd();
    }

    /// <summary>Takes back all changes since the owner began to decorate.</summary>
    internal void Undo()
    {
        // What the server is saving now belongs to the saved home as soon as the answer is here.
        if (Changes.AwaitsAnswer)
            _goesBack = true;
        else
            GoBack();
    }

    private void GoBack()
    {
        _goesBack = false;
        if (home.Exists())
            FurnitureGoesBack?.Invoke(Changes.WayBack.Places);
        Changes.GoBack();
        if (!IsDecorating)
            Changes.EndWayBack();
        if (home.Exists())
            RoomsWentBack?.Invoke();
    }
}
