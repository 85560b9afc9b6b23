/// <summary>
/// Replaces one level with the next. An empty scene is loaded between them, so that the memory of the old level can be freed.
/// Messages of the game server wait until the new level is ready.
/// </summary>
public partial class CoreLoadingManager : CoreManagerBase<CoreLoadingManager>
{
    private const float DefaultTimeout = 60;

    private static Action? _onAnimCompleteCallback;

    private bool _isLoading;
    private bool _loadPending;
    private bool _queueMessages;

    /// <summary>The seconds after which a level that is still loading counts as stuck.</summary>
    private float _loadingTimer;
    private float _loadingTimeout = DefaultTimeout;

    /// <summary>Counts the changes of level, so that an older one notices a newer one.</summary>
    private int _changes;

    private string _level = "";
    private List<string> _levelAdditives = [];

    /// <summary>True while a level is loading, and as long as there is no loading manager.</summary>
    public static bool IsLoading => !coreInstance.Exists() || coreInstance._isLoading;

    public static bool LoadPending
    {
        get => !coreInstance.Exists() || coreInstance._loadPending;
        set
        {
            if (coreInstance.Exists())
                coreInstance._loadPending = value;
            else
                Dbg.LogError("Failed to set LoadPending because core instance is null!");
        }
    }

    /// <summary>True while messages of the game server must wait for the next level.</summary>
    public static bool QueueMessages
    {
        get => !coreInstance.Exists() || coreInstance._queueMessages;
        set
        {
            if (coreInstance.Exists())
                coreInstance._queueMessages = value;
        }
    }

    public override void Init()
    {
        base.Init();
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIOpened, OnLoadingUIOpened);
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIClosed, OnLoadingUIClosed);
    }

    public override void MStart()
    {
        base.MStart();
        _loadingTimeout = GlobalChartData.GetFloatWithDefID(GlobalDefDefines.LOADINGTIMEOUT, DefaultTimeout);
    }

    public override void MOnDestroy()
    {
        base.MOnDestroy();
        _isLoading = false;
        _onAnimCompleteCallback = null;
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingUIOpened, OnLoadingUIOpened);
        CoreMessageManager.RemoveListener(CoreEventID.OnLoadingUIClosed, OnLoadingUIClosed);
    }

    public override void MUpdate()
    {
        if (!_isLoading || _loadingTimer <= 0)
            return;
        _loadingTimer -= Clock.DeltaTime;
        if (_loadingTimer > 0)
            return;
        CoreMessageManager.SendMessage(CoreEventID.OnLoadingTimeout);
        CoreSharedUtils.CoreReset(SplashError.NONE, ErrorCode.LoadingTimeout);
    }

    /// <param name="inOnAnimCompleteCallback">Called when a loading window that covers the whole screen has opened.</param>
    public static void ShowProgressScreen(Action? inOnAnimCompleteCallback = null)
    {
        _onAnimCompleteCallback = inOnAnimCompleteCallback;
        UI_ProgressScreen.instance.OrNull()?.Show();
    }

    public static void HideProgressScreen() => UI_ProgressScreen.instance.OrNull()?.Hide();

    public static bool ProgressScreenIsVisible => UI_ProgressScreen.instance.OrNull() is { IsVisibleOrFading: true };

    public static void Close()
    {
        if (ProgressScreenIsVisible)
            HideProgressScreen();
        CoreMessageManager.SendMessage(CoreEventID.OnLoadingUIClose);
    }

    private void OnLoadingUIOpened(IMessage message)
    {
        _onAnimCompleteCallback?.Invoke();
        BackButtonHandler.Push(BackButtonOverride);
    }

    private void OnLoadingUIClosed(IMessage message) => BackButtonHandler.Pop(BackButtonOverride);

    /// <summary>The back button does nothing while a level loads.</summary>
    public void BackButtonOverride() { }

    [NotYetUsed("It does nothing. Use CoreWindowManager.CloseAllWindows.")]
    public void CloseAllWindows() { }
}
