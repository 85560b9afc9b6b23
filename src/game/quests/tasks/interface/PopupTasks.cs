// Steps that show popups and notifications.

/// <summary>Base of the steps that can wait until the player has closed their popup.</summary>
public abstract class PopupTask : ActionTask
{
    public GraphValue<bool> waitToContinue = true;

    private int _run;

    /// <summary>Opens the popup. It must call the method when the player closes it.</summary>
    protected abstract void Open(Action closed);

    protected override void OnExecute()
    {
        int run = ++_run;
        Open(() =>
        {
            if (run == _run)
                EndAction();
        });
        if (!waitToContinue.Value)
            EndAction();
    }

    protected override void OnStop() => _run++;
}

public sealed class OpenOkPopupWindow : PopupTask
{
    private const int Shown = 15;

    public Statement statementTitle = new("Title"), statementMessage = new("Message"), statementOkButton = new("Ok");

    public override string Info => $"Say: {statementMessage.text[..Math.Min(statementMessage.text.Length, Shown)]}";

    protected override void Open(Action closed) =>
        UI_Window_OkPopup.OpenWindow(statementTitle.text, statementMessage.text, statementOkButton.text, closed);
}

public sealed class OpenOkImagePopupWindow : PopupTask
{
    public Statement statementHeader = new("Header"), statementMessageTitle = new("Message Title");
    public Statement statementMessageBody = new("Message Body"), statementOkButton = new("Ok");
    [ChartDef("Image")] public string imageDefId = "-1";

    public override string Info => "Open an Ok Image Popup Window";

    protected override void Open(Action closed) => UI_Window_OkImagePopup.OpenWindow(
        statementHeader.text, statementMessageTitle.text, statementMessageBody.text, statementOkButton.text, imageDefId, closed);
}

/// <summary>Shows the player a sketch that they have found.</summary>
public sealed class OpenItemPopup_Inspiration : PopupTask
{
    [ChartDef("CraftableItem")] public string inspirationDefId = "-1";

    public override string Info => $"Open an Item Popup Window for inspirations: {inspirationDefId}";

    protected override void Open(Action closed)
    {
        if (CraftableItemChartData.GetDefWithDefID(inspirationDefId) is not { } sketch)
        {
            Dbg.LogError($"{Owner.Path}: There is no sketch {inspirationDefId} to show.");
            closed();
            return;
        }
        UI_Window_ItemPopup.OpenWindow(LocalizationChartData.GetString(LocalizationDefDefines.SKETCHES_NEW),
            LocalizationChartData.GetString(LocalizationDefDefines.SKETCHES_TITLE), sketch, 1, () => CloseThen(UI_Window_Inspirations.OpenWindow),
            LocalizationChartData.GetString(LocalizationDefDefines.UI_OK), closed);

        void CloseThen(Action next)
        {
            closed();
            next();
        }
    }
}

/// <summary>Shows a sign over the whole screen, or takes it away.</summary>
public sealed class RevealEnigma : PopupTask
{
    public bool reveal = true;
    public UI_Window_RevealEnigma.EnigmaType enigmaType;

    public RevealEnigma() => waitToContinue = false;

    public override string Info => $"{(reveal ? "Open" : "Close")} {nameof(UI_Window_RevealEnigma)}";

    protected override void Open(Action closed)
    {
        if (reveal)
        {
            UI_Window_RevealEnigma.OpenWindow(enigmaType, closed);
            return;
        }
        UI_Window_RevealEnigma.CloseWindow();
        closed();
    }
}

/// <summary>Shows a found thing at the edge of the screen.</summary>
public sealed class OpenItemNotification : ActionTask
{
    [ChartDef("Image")] public string imageDefId = "-1";
    [ChartDef("Localization")] public string itemNameDefId = "-1";
    public int quantity = 1;

    public override string Info => "Opens Notification";

    protected override void OnExecute()
    {
        string name = LocalizationChartData.Get(itemNameDefId, "missing localization entry");
        NotificationManager.instance.OrFail().AddGameplayNotification(
            new Notification(name, imageDefId).SetNotificationType(NotificationType.Pickup).SetQuantity(quantity));
        EndAction();
    }
}

/// <summary>Asks the server to open a shop.</summary>
[NotYetUsed("The server opens no shops. Use OpenShopActionTask.")]
public sealed class OpenShop : NetworkActionTask
{
    public string shopName = "";
    [ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] public string shopDefID = "";

    public override string Info => "Do not use this action - use 'OpenShopActionTask' instead";

    public override string[]? ToServer(ServerValues values) => values.Fail("Use OpenShopActionTask to open a shop.");
}

/// <summary>Waits until the player has closed the next popup about a thing, such as the reward of a new level. It may also never come.</summary>
[NotYetUsed("Gifts for levels wait for a calm moment, so quests shouldn't wait for them.")]
public sealed class WaitForLevelUpReward : ActionTask
{
    /// <summary>How long to wait for the popup, in seconds.</summary>
    public float failTimeout = 5;

    private float _left;
    private bool _isSeen;

    public override string Info => "Wait For Reward popup to appear and be dismissed";

    protected override void OnExecute() => (_left, _isSeen) = (failTimeout, false);

    protected override void OnUpdate()
    {
        bool isOpen = CoreWindowManager.GetWindow<UI_Window_ItemPopup>().OrNull() is { IsOpenOrOpening: true };
        _isSeen |= isOpen;
        _left -= Clock.DeltaTime;
        if (!isOpen && (_isSeen || _left <= 0))
            EndAction();
    }
}

/// <summary>Lets the player write to the people who make the game.</summary>
public sealed class OpenFeedbackWindow : ActionTask
{
    public FeedbackCategory feedbackCategory;

    public override string Info => "Opens the Give Feedback Window";

    protected override void OnExecute()
    {
        UI_Window_Feedback.OpenWindow(feedbackCategory);
        EndAction();
    }
}
