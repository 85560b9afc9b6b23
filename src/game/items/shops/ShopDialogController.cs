/// <summary>
/// What the keeper of a shop says to customers: one talk before the shop opens, and one after a purchase. While the component is enabled,
/// the dialogue window shows the keeper.
/// </summary>
public class ShopDialogController : BehaviourBase
{
    [Authored, ChartDef("Localization")] private string _nameDefId = "-1";

    /// <summary>The keeper's portrait.</summary>
    [Authored, ChartDef("Image")] private string _iconDefId = "-1";
    [Authored] private DialogueTreeController? _introController;
    [Authored] private DialogueTreeController? _craftedController;

    private DialogueTreeController? _current;
    private bool _isWindowReady;

    /// <summary>Whether the player has bought something since the keeper said hello.</summary>
    public bool HasCrafted { get; private set; }

    public bool IsTalking => IsOn && _current.OrNull() is { } talk && (!_isWindowReady || talk.IsRunning);

    protected override void OnStart() => this.Listen<BuyItemResponse>(response => HasCrafted |= response.Success);

    protected override void OnEnable()
    {
        _isWindowReady = false;
        UI_Window_Dialog.CloseWindow();
        CoreWindowManager.OpenWindow<UI_Window_Dialog>(window =>
        {
            if (!this.Exists() || !IsOn)
            {
                window.Close();
                return;
            }
            window.Setup(_nameDefId, _iconDefId, (_craftedController.OrNull() ?? _introController.OrNull())?.SceneObject, true);
            _isWindowReady = true;
        });
    }

    public void ShowIntroDialog()
    {
        HasCrafted = false;
        Show(_introController);
    }

    public void ShowCraftedDialog()
    {
        HasCrafted = false;
        Show(_craftedController);
    }

    private void Show(DialogueTreeController? talk)
    {
        _current = talk;
        StartRoutine(StartOnceReady(talk));
    }

    private IEnumerator StartOnceReady(DialogueTreeController? talk)
    {
        while (!_isWindowReady)
            yield return null;
        DialogueTreeController.PassWindowTo(talk, mustClose: false);
        talk.OrNull()?.StartGraph();
    }
}

/// <summary>Lets the keeper of a shop talk to the player, and ends with the talk. Each talk opens the dialogue window anew.</summary>
public sealed class ShopTalk : ActionTask<ShopDialogController>
{
    private const float LongestOpening = 10;

    /// <summary>If true, the keeper only speaks if the player has bought something.</summary>
    public bool afterPurchase;

    private float _left;

    protected override void OnExecute()
    {
        if (Agent.OrNull() is not { } keeper || afterPurchase && !keeper.HasCrafted)
        {
            EndAction();
            return;
        }
        _left = LongestOpening;
        keeper.Enabled = true;
        if (afterPurchase)
            keeper.ShowCraftedDialog();
        else
            keeper.ShowIntroDialog();
    }

    protected override void OnUpdate()
    {
        _left -= Clock.DeltaTime;
        if (Agent.OrNull() is not { IsTalking: true } || _left <= 0 && !UI_Window_Dialog.IsInstantiatedAndOpen)
            EndAction();
    }

    protected override void OnStop()
    {
        if (Agent.OrNull() is { } keeper)
            keeper.Enabled = false;
    }
}
