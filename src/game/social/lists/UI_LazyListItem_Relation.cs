/// <summary>A row for another player in a list, with name, online mark and buttons for chat and favourite.</summary>
public abstract class UI_LazyListItem_Relation<T> : UI_LazyListItem<T> where T : class
{
    private const float FadeSeconds = 0.25f;

    [Authored] private AlphaGroup _canvasGroup;
    [Authored] private KxTextLabel _nameText;
    [Authored] private Graphic _blockedIconImage;
    [Authored] private UI_OnlineStatus _onlineStatus;
    [Authored] private TamselButton _privateChatBtn;
    [Authored] private TamselButton _favoriteToggle;

    /// <summary>
    /// The last player loaded into this row. Setup compares it with the new data to skip a needless
    /// load, and it remains when the row loses its data.
    /// </summary>
    private UserInfo? _userInfo;
    private bool _isBlocked;
    /// <summary>
    /// Belongs to the latest run of Show. Each new run cancels the one before it.
    /// </summary>
    private CancellationTokenSource? _cancellationTokenSource;

    protected abstract string UserId(T data);

    private string Uuid => Data is { } data ? UserId(data) : "";

    protected override void OnStart()
    {
        base.OnStart();
        this.ListenForBlocks(SetBlocked);
        this.ListenForFollows(_ => RefreshFavorite());
    }

    /// <summary>
    /// Stops a waiting Show from touching labels and icons that are gone.
    /// </summary>
    protected override void OnDestroy() => _cancellationTokenSource?.Cancel();

    public override void Setup(Action<UI_LazyListItem<T>> inOnClicked, T inData, UI_LazyItemList<T> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        RefreshFavorite();
        // A row that gets the same player again keeps what it shows. If no user was found last
        // time, _userInfo is null and the load is tried again.
        if (_userInfo?.UUID != Uuid)
            Show(Uuid).FireAndForget();
    }

    private async Task Show(string uuid)
    {
        // The row can be given another player while a load is waiting. Without this, a late answer
        // for A could overwrite the name and blocked mark of B.
        _cancellationTokenSource?.Cancel();
        var cancel = (_cancellationTokenSource = new CancellationTokenSource()).Token;
        // Names that are known show at once. Otherwise the list would be empty while the player scrolls fast.
        _userInfo = UserManager.GetUserInfoImmediate(uuid);
        // The row stays invisible until its name is known.
        _canvasGroup.Alpha = _userInfo is null ? 0 : 1;
        _nameText.Text = Markup.Literal(_userInfo?.Name);
        bool isBlocked = await RelationshipManager.UserIsBlocked(uuid);
        // The token isn't passed to the calls, so they run to their end and their results are
        // dropped here.
        if (cancel.IsCancellationRequested)
            return;
        _isBlocked = isBlocked;
        RefreshBlockedState(instant: true);
        _onlineStatus.Setup(uuid).FireAndForget();
        var user = await UserManager.GetUserInfoAsync(uuid);
        if (cancel.IsCancellationRequested)
            return;
        // A missing user is logged, yet the row still becomes visible below.
        if (user is null)
            Dbg.LogError($"Uh Oh! No user found for id {uuid}");
        _userInfo = user;
        _nameText.Text = Markup.Literal(user?.Name);
        _canvasGroup.Alpha = 1;
    }

    private void SetBlocked(string uuid, bool isBlocked)
    {
        // A row without data still remembers its last player, and doesn't ask about them again when they come back into the list.
        if (uuid != (_userInfo?.UUID ?? Uuid))
            return;
        _isBlocked = isBlocked;
        RefreshBlockedState(instant: false);
    }

    private void RefreshBlockedState(bool instant)
    {
        // A fade that is still running would work against the new one.
        Tweens.Kill(_blockedIconImage);
        // The icon must be active before it fades in, but may be switched off only after it has
        // faded out. Blocking therefore activates it here, and unblocking deactivates it in
        // OnComplete.
        if (_isBlocked)
            _blockedIconImage.SceneObject.SetActive(true);
        _blockedIconImage.TweenAlpha(_isBlocked ? 1 : 0, instant ? 0 : FadeSeconds)
            .OnComplete(() => _blockedIconImage.OrNull()?.SceneObject.SetActive(_isBlocked));
    }

    /// <summary>
    /// The mark is part of a follow, so a player who isn't followed is never a favourite.
    /// </summary>
    private bool IsFavorite => RelationshipManager.GetFollow(Uuid) is { isFavorite: true };

    private void RefreshFavorite() => _favoriteToggle.SetIsOnNoNotify(IsFavorite);

    [Callable]
    public void BtnClicked_ToggleFavorite(bool isOn)
    {
        // Does nothing if the toggle already matches the known state. RefreshFavorite is handed
        // along to set the toggle from that state again.
        if (Uuid.Length > 0 && IsFavorite != isOn)
            RelationshipManager.SetFavorite(this, Uuid, isOn, RefreshFavorite).FireAndForget();
    }

    [Callable]
    public void BtnClicked_PrivateChat()
    {
        if (Uuid.Length > 0)
            UI_Window_Chat.OpenConversation(Uuid).FireAndForget();
    }

    /// <summary>Calls the player, if they are online.</summary>
    [Callable]
    public void BtnClicked_VoiceChat()
    {
        // Needs a loaded user, because the invitation carries the name as well as the id.
        if (_userInfo is { } user && _onlineStatus.isOnline)
            TamselVoiceManager.instance.OrFail().SendInviteToChannel(user.UUID, user.Name);
    }

    protected override void OnClicked()
    {
        // On mobile platforms a tap opens the player card in place of the base class's handling.
        if (!CorePlatformManager.IsMobilePlatform())
            base.OnClicked();
        else if (Uuid.Length > 0)
            UI_Window_PlayerCard.OpenWindow(Uuid);
    }
}

public class UI_LazyListItem_Follow : UI_LazyListItem_Relation<RelationshipManager.Follow>
{
    protected override string UserId(RelationshipManager.Follow data) => data.userUUID;
}

public class UI_LazyListItem_Follower : UI_LazyListItem_Relation<RelationshipManager.Follower>
{
    protected override string UserId(RelationshipManager.Follower data) => data.userUUID;
}
