/// <summary>Shows another player, with buttons to follow, block, chat with, visit and report them.</summary>
public class UI_Window_PlayerCard : UI_Window
{
    [Authored] private KxTextLabel _nameText;
    [Authored] private TexturePicture _avatarIconImage;
    [Authored] private TamselButton _followToggle;
    [Authored] private TamselButton _blockToggle;
    [Authored] private TamselButton _favoriteToggle;
    [Authored] private UI_OnlineStatus _onlineStatus;
    [Authored] private UI_XPIndicator _xpIndicator;

    /// <summary>Invites the player to the party. Hidden if they are in it, or if somebody else leads it.</summary>
    [Authored] private SceneObject _partyButton;

    /// <summary>The player whom the card is for. Their name may not be known yet.</summary>
    private string _uuid = "";
    /// <summary>
    /// Null from the start of Setup until the lookup answers. The button handlers check it and do
    /// nothing meanwhile, and late answers compare against it to see whether they still matter.
    /// </summary>
    private UserInfo? _userInfo;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(string inUUID) =>
        CoreWindowManager.OpenWindow<UI_Window_PlayerCard>(window => window.Setup(inUUID).FireAndForget());

    public static void QueueWindow(string inUUID) =>
        CoreWindowManager.QueueWindow<UI_Window_PlayerCard>(CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inUUID).FireAndForget());

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_PlayerCard>();

    protected override void MAwake()
    {
        base.MAwake();
        this.ListenForFollows(OnFollowChanged);
        this.ListenForBlocks(OnBlockChanged);
        // The party can change while the card is open, for example when this player joins it, and
        // the invite button must follow.
        this.ListenForParty(RefreshParty);
    }

    public async Task Setup(string inUUID)
    {
        (_uuid, _userInfo) = (inUUID, null);
        // Hides the face of the previous player, which would otherwise stay visible while the new
        // name and look are fetched.
        _avatarIconImage.Enabled = false;
        _xpIndicator.Setup(inUUID).FireAndForget();
        var user = await UserManager.GetUserInfoAsync(inUUID);
        // The card may have been opened for somebody else meanwhile.
        if (!this.Exists() || _uuid != inUUID)
            return;
        // Without user data there is nothing to show, so the card closes itself.
        if (user is null)
        {
            Close();
            return;
        }
        // Must come before RefreshFollow and RefreshBlock, which use the field without a null
        // check.
        _userInfo = user;
        _nameText.Text = Markup.Literal(user.Name);
        RefreshParty();
        _onlineStatus.Setup(inUUID).FireAndForget();
        RefreshFollow();
        RefreshBlock().FireAndForget();
        var look = (await AvatarXtHandler.RequestAvatarLookGet(inUUID))?.avatarLookItemComponent.info;
        // A second Setup resets the field at once, so a look that arrives late for an earlier
        // player fails this comparison and isn't drawn on the wrong card.
        if (look is not null && this.Exists() && _userInfo == user)
        {
            IconManager.instance!.AssignIconToRawImage(null, ActorNPCChartData.GetDefWithDefID(ActorNPCDefDefines.ACTOR_ICON_HUD),
                look, _avatarIconImage, Icon3DTextureSize.Large, Icon3DAnimationType.TouchSpinner, inForce3D: true);
        }
    }

    /// <summary>
    /// Goes by the id, not the user data, so a party message that arrives before the name is
    /// handled too. CanInvite also refuses the player's own id and a full party.
    /// </summary>
    private void RefreshParty() => _partyButton.SetActive(GroupTeamManager.CanInvite(_uuid));

    private void RefreshFollow()
    {
        // Null means that the player isn't followed. Then the favorite toggle is hidden and set to
        // off, as a favorite is a property of a follow.
        var follow = RelationshipManager.GetFollow(_userInfo!.UUID);
        _followToggle.SetIsOnNoNotify(follow is not null);
        _favoriteToggle.SceneObject.SetActive(follow is not null);
        _favoriteToggle.SetIsOnNoNotify(follow is { isFavorite: true });
    }

    private async Task RefreshBlock()
    {
        // Kept in a local because the card may switch to somebody else during the wait. The answer
        // is shown only if the card still has the same user.
        var user = _userInfo!;
        bool isBlocked = await RelationshipManager.UserIsBlocked(user.UUID);
        if (this.Exists() && _userInfo == user)
            _blockToggle.SetIsOnNoNotify(isBlocked);
    }

    private void OnFollowChanged(string uuid)
    {
        // Changes to other players are ignored. While the user data is still missing nothing
        // matches, and Setup reads the current state once it has arrived.
        if (uuid == _userInfo?.UUID)
            RefreshFollow();
    }

    private void OnBlockChanged(string uuid, bool isBlocked)
    {
        if (uuid == _userInfo?.UUID)
            _blockToggle.SetIsOnNoNotify(isBlocked);
    }

    [Callable]
    public void BtnClicked_ToggleFollow()
    {
        // The toggle is read as the present state: if it is on, the player is followed and the
        // click unfollows. This handler doesn't move the toggle; OnFollowChanged does.
        if (_userInfo is { UUID: var uuid })
            (_followToggle.IsOn ? RelationshipManager.UnfollowUser(uuid) : RelationshipManager.FollowUser(uuid)).FireAndForget();
    }

    [Callable]
    public void ToggleBtnClicked_Favorite(bool isOn)
    {
        // Unlike the follow button, this gets the wanted state as its argument. The callback sets
        // the toggle again from the stored follow, so it shows what was really kept.
        if (_userInfo is { UUID: var uuid })
            RelationshipManager.SetFavorite(this, uuid, isOn, () => OnFollowChanged(uuid)).FireAndForget();
    }

    [Callable]
    public void BtnClicked_ToggleBlock()
    {
        // Works like the follow button: on means blocked now, so the click unblocks.
        // OnBlockChanged then moves the toggle.
        if (_userInfo is { UUID: var uuid })
            (_blockToggle.IsOn ? RelationshipManager.UnblockUser(uuid) : RelationshipManager.BlockUser(uuid)).FireAndForget();
    }

    [Callable]
    public void BtnClicked_PrivateChat()
    {
        if (_userInfo is { UUID: var uuid })
            Chat(uuid).FireAndForget();
    }

    private async Task Chat(string uuid)
    {
        // The card stays until the conversation has opened. The player may have closed it by then,
        // hence the check before Close.
        await UI_Window_Chat.OpenConversation(uuid);
        if (this.Exists())
            Close();
    }

    /// <summary>Calls the player, if they are online.</summary>
    [Callable]
    public void BtnClicked_VoiceChat()
    {
        // The online status is read at the moment of the click. If the player is offline, nothing
        // happens and the card stays open.
        if (_userInfo is not { } user || !_onlineStatus.isOnline)
            return;
        TamselVoiceManager.instance.OrFail().SendInviteToChannel(user.UUID, user.Name);
        Close();
    }

    [Callable]
    public void BtnClicked_Report()
    {
        if (_userInfo is { } user)
            UI_Window_ReportPlayer.OpenWindow(user);
    }

    [Callable]
    public void BtnClicked_Sanctuary()
    {
        if (_userInfo is not { UUID: var uuid })
            return;
        RelationshipManager.VisitHome(uuid).FireAndForget();
        CloseWindow();
    }

    [Callable]
    public void BtnClicked_Trade()
    {
        if (_userInfo is { UUID: var uuid })
            UI_Window_SendTradeRequest.OpenWindow(uuid);
    }

    [Callable]
    public void BtnClicked_InviteToParty()
    {
        // The button can already be visible while the user data is loading, because RefreshParty
        // needs just the id. A click in that time does nothing.
        if (_userInfo is not { UUID: var uuid })
            return;
        // Forms a party first if the player has none, so the card needn't check for one.
        GroupTeamManager.AddPlayerToGroup(uuid);
        Close();
    }

    [Callable]
    public void BtnClicked_GoToPlayer()
    {
        if (_userInfo is not { UUID: var uuid })
            return;
        RelationshipManager.GoToPlayer(uuid);
        Close();
    }
}
