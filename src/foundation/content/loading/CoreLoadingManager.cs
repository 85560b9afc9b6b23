/// <summary>
/// Takes the player from one level to the next: by way of an empty scene where the memory of the old one is freed. Until the new
/// one stands, messages of the game server wait.
/// </summary>
public partial class CoreLoadingManager : CoreManagerBase<CoreLoadingManager>
{
    private const string LoadingTimeoutDef = "25";
    private const float UsualTimeout = 60;

    private static Action? _onAnimCompleteCallback;

    private bool _isLoading;
    private bool _loadPending;
    private bool _queueMessages;

    /// <summary>Seconds until the level that is being loaded counts as stuck.</summary>
    private float _loadingTimer;
    private float _loadingTimeout = UsualTimeout;

    private string _level = "";
    private List<string> _levelAdditives = [];

    // --- What others ask ----------------------------------------------------------------------------------------

    /// <summary>A level is being loaded, or there is no manager yet that could tell.</summary>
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

    /// <summary>What the game server sends has to wait for the level that it is about.</summary>
    public static bool QueueMessages
    {
        get => !coreInstance.Exists() || coreInstance._queueMessages;
        set
        {
            if (coreInstance.Exists())
                coreInstance._queueMessages = value;
        }
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    public override void Init()
    {
        base.Init();
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIOpened, OnLoadingUIOpened);
        CoreMessageManager.AddListener(CoreEventID.OnLoadingUIClosed, OnLoadingUIClosed);
    }

    public override void MStart()
    {
        base.MStart();
        _loadingTimeout = GlobalChartData.GetFloatWithDefID(LoadingTimeoutDef, UsualTimeout);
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

    // --- The loading screen -------------------------------------------------------------------------------------

    /// <param name="inOnAnimCompleteCallback">Called when a loading window that covers the screen has opened.</param>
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

    public void CloseAllWindows() { }
}
