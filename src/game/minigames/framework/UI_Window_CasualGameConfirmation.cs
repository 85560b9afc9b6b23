/// <summary>Describes a minigame and asks whether the player wants to play it.</summary>
public class UI_Window_CasualGameConfirmation : UI_Window
{
    [Authored] private KxTextLabel _titleText;
    [Authored] private KxTextLabel _descriptionText;
    [Authored] private KxImage _bannerImage;

    /// <summary>
    /// Null until Setup gets a definition. BtnClicked_Play joins this game.
    /// </summary>
    private BaseDef? _casualGameDef;

    protected override bool HoldsInput => true;
    protected override bool ClosesOnJourney => true;
    public override bool ClosesForTrade => true;

    public static void OpenWindow(BaseDef? inCasualGameDef) =>
        CoreWindowManager.OpenWindow<UI_Window_CasualGameConfirmation>(window => window.Setup(inCasualGameDef));

    /// <summary>Opens the window when all windows that were queued before have closed.</summary>
    public static void QueueWindow(BaseDef? inCasualGameDef) =>
        CoreWindowManager.QueueWindow<UI_Window_CasualGameConfirmation>(
            CoreWindowManager.QueuePriority.Lowest, window => window.Setup(inCasualGameDef));

    [Callable]
    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_CasualGameConfirmation>();

    public void Setup(BaseDef? inCasualGameDef)
    {
        // Without a definition, texts, banner and stored game stay as they were. If none was
        // stored, Play only closes the window.
        if (inCasualGameDef is null)
            return;
        // Stored before the banner is requested, because the callback compares against it.
        _casualGameDef = inCasualGameDef;
        // A missing name gives an empty title, so the words of an earlier game don't remain.
        _titleText.Text = inCasualGameDef.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        _descriptionText.Text = inCasualGameDef.GetComponent<LocalizedDescriptionDefComponent>()?.Description ?? "";
        inCasualGameDef.GetComponent<Icon2DDefComponent>()?.Get2DIconSprite(SceneObject, banner =>
        {
            // After Setup(A) and then Setup(B), a late banner of A no longer matches the stored
            // game and is dropped.
            if (this.Exists() && _casualGameDef == inCasualGameDef)
                _bannerImage.Sprite = banner;
        });
    }

    [Callable]
    public void BtnClicked_Play()
    {
        Close(true);
        // Reads the field after Close, so closing must not clear it. Nothing here awaits the join.
        if (_casualGameDef is not null)
            MinigameXtHandler.Join(_casualGameDef.defID).FireAndForget();
    }
}
