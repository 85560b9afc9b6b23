/// <summary>The products of the store page, in a window of their own. Hidden while the details of one of them are open.</summary>
public class UI_Window_IAPShop : UI_Window_FilledShop
{
    [Authored] private UI_IAPShopItems _shopItems;

    public static void OpenWindow() => CoreWindowManager.OpenWindow<UI_Window_IAPShop>(static window => window.Setup().FireAndForget());

    public static void QueueWindow() => CoreWindowManager.QueueWindow<UI_Window_IAPShop>(
        CoreWindowManager.QueuePriority.Lowest, static window => window.Setup().FireAndForget());

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_IAPShop>();

    public async Task Setup()
    {
        _setupCompleted = false;
        await _shopItems.Setup();
        _setupCompleted = true;
    }

    protected override void MAwake()
    {
        base.MAwake();
        this.Listen<WindowOpenedMessage>(_ => ShowUnless(true), nameof(UI_Window_IAPDetails));
        this.Listen<WindowClosedMessage>(_ => ShowUnless(false), nameof(UI_Window_IAPDetails));
        // After a purchase the product may be gone.
        this.Listen<IAPsLoadedMessage>(_ =>
        {
            if (IsOpenOrOpening)
                _shopItems.Setup().FireAndForget();
        });
    }

    private void ShowUnless(bool detailsAreOpen)
    {
        if (!IsOpenOrOpening)
            return;
        if (detailsAreOpen)
            Hide();
        else
            Show();
    }

    public override void OnClose(bool inAnimate)
    {
        base.OnClose(inAnimate);
        _shopItems.Clear();
    }
}
