/// <summary>Buttons for the selected player of a list. They change only after the server has accepted the request.</summary>
public abstract class UI_LazyListItemDetailPanel_Relation<T> : UI_LazyListItemDetailPanel<T> where T : class
{
    [Authored] private TamselButton _blockUserToggle;

    /// <summary>Only players who are in the game can trade.</summary>
    [Authored] private TamselButton _tradeBtn;

    protected abstract string UserId(T data);

    /// <summary>
    /// Empty while no player is selected. The button handlers check for this before they do
    /// anything.
    /// </summary>
    protected string Uuid => Data is null ? "" : UserId(Data);

    protected override void OnStart()
    {
        // Messages can be about any player, so both handlers compare the id with the selected one
        // and ignore the rest.
        this.ListenForBlocks(SetBlocked);
        this.Listen<UserOnlineStatusMessage>(message =>
        {
            if (message.userUUID == Uuid)
                _tradeBtn.Interactable = message.IsOnline;
        });
    }

    public override void Setup(T? inData)
    {
        // Uuid reads Data, so the base class has to take the new player first.
        base.Setup(inData);
        if (Uuid.Length == 0)
            return;
        ShowBlocked(Uuid).FireAndForget();
        ShowOnline(Uuid).FireAndForget();
    }

    private async Task ShowOnline(string uuid)
    {
        // Trading stays off until the answer is there, so the previous player's status can't
        // enable the button for this one.
        _tradeBtn.Interactable = false;
        bool isOnline = await RelationshipManager.UserIsOnline(uuid);
        // The selection may have changed during the wait. If A's answer comes after B was
        // selected, the ids differ and it is dropped.
        if (this.Exists() && uuid == Uuid)
            _tradeBtn.Interactable = isOnline;
    }

    private async Task ShowBlocked(string uuid)
    {
        bool isBlocked = await RelationshipManager.UserIsBlocked(uuid);
        // Set without notifying, because this shows a known state and isn't a click by the player.
        if (this.Exists() && uuid == Uuid)
            _blockUserToggle.SetIsOnNoNotify(isBlocked);
    }

    private void SetBlocked(string uuid, bool isBlocked)
    {
        if (uuid == Uuid)
            _blockUserToggle.SetIsOnNoNotify(isBlocked);
    }

    [Callable]
    public void BtnClicked_ToggleBlock()
    {
        // The toggle stands for the present state, so on means blocked and leads to UnblockUser.
        // SetBlocked shows the new state when the change is reported.
        if (Uuid.Length > 0)
            (_blockUserToggle.IsOn ? RelationshipManager.UnblockUser(Uuid) : RelationshipManager.BlockUser(Uuid)).FireAndForget();
    }

    [Callable]
    public void BtnClicked_Sanctuary()
    {
        if (Uuid.Length > 0)
            RelationshipManager.VisitHome(Uuid).FireAndForget();
    }

    [Callable]
    public void BtnClicked_Trade()
    {
        if (Uuid.Length > 0)
            UI_Window_SendTradeRequest.OpenWindow(Uuid);
    }

    [Callable]
    public void BtnClicked_OpenPlayerCard()
    {
        if (Uuid.Length > 0)
            UI_Window_PlayerCard.OpenWindow(Uuid);
    }
}

public class UI_LazyListItemDetailPanel_Follow : UI_LazyListItemDetailPanel_Relation<RelationshipManager.Follow>
{
    protected override string UserId(RelationshipManager.Follow data) => data.userUUID;

    [Callable]
    public void BtnClicked_Unfollow()
    {
        // Goes through ConfirmUnfollowUser, whereas the toggle in the follower panel calls
        // UnfollowUser directly.
        if (Uuid.Length > 0)
            RelationshipManager.ConfirmUnfollowUser(Uuid);
    }
}

public class UI_LazyListItemDetailPanel_Follower : UI_LazyListItemDetailPanel_Relation<RelationshipManager.Follower>
{
    [Authored] private TamselButton _followUserToggle;

    protected override string UserId(RelationshipManager.Follower data) => data.userUUID;

    protected override void OnStart()
    {
        base.OnStart();
        // The message's content is ignored: the state of the selected player is read anew, whoever
        // the change was about.
        this.ListenForFollows(_ => RefreshFollow());
    }

    public override void Setup(RelationshipManager.Follower? inData)
    {
        base.Setup(inData);
        // Has to follow base.Setup, since RefreshFollow asks about the player whom Uuid names by
        // then.
        RefreshFollow();
    }

    private void RefreshFollow() => _followUserToggle.SetIsOnNoNotify(RelationshipManager.UserIsFollowed(Uuid));

    [Callable]
    public void BtnClicked_ToggleFollow()
    {
        if (Uuid.Length > 0)
            (_followUserToggle.IsOn ? RelationshipManager.UnfollowUser(Uuid) : RelationshipManager.FollowUser(Uuid)).FireAndForget();
    }
}
