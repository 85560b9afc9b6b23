/// <summary>Lets the game server give loot. The graph can wait until the player has closed the popup that shows it.</summary>
public abstract class LootTask : NetworkActionTask
{
    /// <summary>How long to wait for the popup. Without loot there is none.</summary>
    private const float Timeout = 2;
    private const string Popup = nameof(UI_Window_ItemPopup);

    public bool closeWindowToContinue;

    private bool _itemPopupWindowOpen;
    private float _left;

    protected override void OnExecute()
    {
        (_itemPopupWindowOpen, _left) = (false, Timeout);
        if (!closeWindowToContinue)
        {
            EndAction();
            return;
        }
        CoreMessageManager.AddListener<WindowOpenedMessage>(OnOpened, Popup);
        CoreMessageManager.AddListener<WindowClosedMessage>(OnClosed, Popup);
        QuestManager.instance.OrFail().ShowRewards();
    }

    protected override void OnUpdate()
    {
        if (!_itemPopupWindowOpen && (_left -= Clock.DeltaTime) <= 0)
            EndAction();
    }

    private void OnOpened(WindowOpenedMessage message) => _itemPopupWindowOpen = true;

    private void OnClosed(WindowClosedMessage message)
    {
        // The popup of the next reward opens in a moment.
        if (QuestManager.instance.OrNull() is { HasMoreRewards: true })
            (_itemPopupWindowOpen, _left) = (false, Timeout);
        else
            EndAction();
    }

    protected override void OnStop()
    {
        CoreMessageManager.RemoveListener<WindowOpenedMessage>(OnOpened, Popup);
        CoreMessageManager.RemoveListener<WindowClosedMessage>(OnClosed, Popup);
    }
}
