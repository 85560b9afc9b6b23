/// <summary>Shows the players whom this player follows, and the players who follow them.</summary>
public class UI_Window_Social : UI_Window
{
    [Authored] private UI_LazyItemList_Follower _followerList;

    private GameplayInputHold _inputHold;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_Social>();

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_Social>(CoreWindowManager.QueuePriority.Lowest);

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_Social>();

    public override void OnOpen()
    {
        base.OnOpen();
        _inputHold.Take();
        RelationshipManager.instance.OrNull()?.RequestAdditionalFollowers().FireAndForget();
        _followerList.Enabled = true;
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _inputHold.Release();
        RelationshipManager.instance.OrNull()?.ClearFollowersCache().FireAndForget();
        _followerList.ClearData();
        _followerList.Enabled = false;
    }
}
