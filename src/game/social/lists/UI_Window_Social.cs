/// <summary>Shows the players whom this player follows, and the players who follow them.</summary>
public class UI_Window_Social : UI_Window
{
    /// <summary>How far the panel moves to the right if the chat is open, which stays in front of this window.</summary>
    private const float BesideChat = 250;
    private const int FollowersTab = 1;

    [Authored] private UI_LazyItemList_Follower _followerList;

    // These show grey rows instead of the lists until the server has answered.
    [Authored] private UI_LoadingGroup _followsLoading;
    [Authored] private UI_LoadingGroup _followersLoading;
    [Authored] private UI_TabGroup _tabs;
    [Authored] private Rect _panel;

    protected override bool HoldsInput => true;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Social>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Social>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Social>();

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(_ => MakeRoomForChat(), nameof(UI_Window_Chat));
        // A visit begins in this window. The player wants to see the friend's home then.
        this.Listen<SanctuaryEnterMessage>(_ => Close(false));
        // The party's leader has brought the player along. After a lost connection, the player is still where they were.
        this.Listen<RoomJoinSuccessMessage>(message =>
        {
            if (!message.IsReturn)
                Close(false);
        });
    }

    public override void OnOpen()
    {
        base.OnOpen();
        MakeRoomForChat();
        _followerList.Enabled = true;
        var relations = RelationshipManager.instance.OrFail();
        _followersLoading.Load(relations.RequestAdditionalFollowers).FireAndForget();
        if (!relations.HasLoadedFollows)
            _followsLoading.Load(relations.RefreshFollows).FireAndForget();
        _tabs.Setup(0, OnTabSelected);
    }

    /// <summary>Somebody may have begun to follow the player since the window was opened. Followers who are known stay visible meanwhile.</summary>
    private void OnTabSelected(int index)
    {
        var relations = RelationshipManager.instance.OrFail();
        if (index == FollowersTab && relations.Followers.Count > 0)
            relations.RequestAdditionalFollowers().FireAndForget();
        else if (index == FollowersTab)
            _followersLoading.Retry();
    }

    private void MakeRoomForChat()
    {
        bool isChatOpen = CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true };
        _panel.LocalPosition = new Vector3(isChatOpen ? BesideChat : 0, 0, 0);
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        RelationshipManager.instance.OrFail().ClearFollowersCache();
        _followerList.ClearData();
        _followerList.Enabled = false;
    }
}
