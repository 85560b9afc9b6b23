/// <summary>Explains gliding. Shown once, when the player's creature has wings.</summary>
public class UI_Window_GlideTutorial : UI_Window
{
    private const string _saveName = "glidetutorial";

    /// <summary>The task of the lighthouse's quest that needs wings. Before it, new players have other things to learn.</summary>
    private const int FirstGlide = 3;

    [Authored] private SceneObject[] _tutorialPages = [];

    /// <summary>The marks for the current page, one for each page.</summary>
    [Authored] private SceneObject[] _pageDotFills = [];
    [Authored] private SceneObject _nextButton;

    [CoreResetTarget] private static bool _isQueued;

    private int _tutorialPage;

    [AtStart(StartMoment.BeforeFirstScene)]
    private static void Init()
    {
        _isQueued = false;
        CoreMessageManager.AddStaticListener<WingsUnlockedMessage>(static _ => QueueWindow());
    }

    /// <summary>Does nothing while the window waits already. New wings are reported more than once: as an item, and when they are put on.</summary>
    public static void QueueWindow()
    {
        if (_isQueued || GameTutorialController.GetBool(_saveName))
            return;
        _isQueued = true;
        // Players may only have tried the wings on, or have found out by themselves how to glide.
        CalmMoment.Open<UI_Window_GlideTutorial>(isPlace: static () =>
            Avatar_Local.instance.OrNull() is { HasWings: true } && !IsTooEarly && !GameTutorialController.GetBool(_saveName));
    }

    /// <summary>Whoever glides knows how it works, and needs no help any more.</summary>
    internal static void OnGlide()
    {
        if (!GameTutorialController.GetBool(_saveName))
            GameTutorialController.SetBool(_saveName);
    }

    private static bool IsTooEarly => QuestManager.instance.OrNull()?.ObjectiveOf(QuestDefDefines.QUEST_DARKLIGHTHOUSE,
        RecievedQuestCommandMessage.PrimaryKey) is >= 0 and < FirstGlide;

    public static void CloseWindow() => CoreWindowManager.CloseWindow<UI_Window_GlideTutorial>();

    protected override void MAwake()
    {
        base.MAwake();
        // It takes no keys, so players can begin a game or take a photo while it is open.
        this.Listen<HideHUDCommand>(_ => canvas.OrNull()?.Enabled = !HideHUDCommand.Hidden);
    }

    protected override void MStart()
    {
        base.MStart();
        SetPage(0);
    }

    /// <summary>Back turns the page, too: whoever closes the first one would never see the others.</summary>
    public override void OnBackButton() => NextPage();

    public void SetPage(int inPage)
    {
        _tutorialPage = inPage;
        for (int i = 0; i < _tutorialPages.Length; i++)
            _tutorialPages[i].SetActive(i == inPage);
        for (int i = 0; i < _pageDotFills.Length; i++)
            _pageDotFills[i].SetActive(i == inPage);
        _nextButton.GetInChildren<Label>()!.Text = LocalizationChartData.GetString(
            inPage == _tutorialPages.Length - 1 ? LocalizationDefDefines.MINIGAME_LASTPAGE : LocalizationDefDefines.MINIGAME_NEXTPAGE);
    }

    [Callable]
    public void NextPage()
    {
        if (_tutorialPage + 1 < _tutorialPages.Length)
            SetPage(_tutorialPage + 1);
        else
            BtnClicked_TutorialClose();
    }

    [Callable]
    public void BtnClicked_TutorialClose() => CloseWindow();

    /// <summary>Not earlier: if the player walks on while it loads, it waits for the next calm moment.</summary>
    public override void OnOpenComplete()
    {
        base.OnOpenComplete();
        GameTutorialController.SetBool(_saveName);
        _isQueued = false;
    }
}
