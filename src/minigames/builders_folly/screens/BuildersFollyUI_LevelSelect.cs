/// <summary>The list of levels. Normal and expert levels have a list each.</summary>
public class BuildersFollyUI_LevelSelect : BehaviourBase
{
    /// <summary>The parent of the levels' buttons.</summary>
    public SceneObject buttonHolder;
    public ScrollView scrollRect;

    /// <summary>The template of a level's button.</summary>
    public BuildersFollyUI_LevelButton levelButton;
    public Label levelSelectHeader;
    [ChartDef("Localization")] public string normalLevelsHeader = "";
    [ChartDef("Localization")] public string expertLevelsHeader = "";

    /// <summary>Where each list was left: 1 is the top.</summary>
    [Runtime] public float normalScrollPosition = 1, expertScrollPosition = 1;

    private readonly List<BuildersFollyUI_LevelButton> _buttons = [];

    private static BuildersFollyGame Game => BuildersFollyGame.instance!;

    private static bool IsExpert => Game.gameMode == BuildersFollyGame.EGameMode.Expert;

    protected override void OnCreate()
    {
        base.OnCreate();
        levelButton.SceneObject.SetActive(false);
        this.Listen<CodeBreakerLevelSelectedMessage>(message => SetupLevelInfo(message.Level));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The interface is made before the game, but shown when there is one.
        if (!BuildersFollyGame.instance.Exists())
            return;
        var levels = Game.Levels;
        for (int i = 0; i < levels.Length; i++)
        {
            var button = levelButton.SceneObject.Copy(buttonHolder, active: true).Get<BuildersFollyUI_LevelButton>()!;
            button.SetLevel(i, levels[i]);
            _buttons.Add(button);
        }
        SetupLevelInfo(Game.SelectedIndex);
        _buttons[Game.SelectedIndex].SetSelected(true);
        levelSelectHeader.Text = LocalizationChartData.GetString(IsExpert ? expertLevelsHeader : normalLevelsHeader);
    }

    protected override void OnDisable()
    {
        foreach (var button in _buttons)
            button.SceneObject.SafeDestroy();
        _buttons.Clear();
        base.OnDisable();
    }

    public void SetupLevelInfo(int inLevelIndex)
    {
        if (!SceneObject.Active || inLevelIndex >= Game.Levels.Length)
            return;
        Game.SelectedIndex = inLevelIndex;
        Game.SetCurrentLevel();
    }

    /// <summary>Shows the list of the other mode, as the player has left it.</summary>
    public void ToggleButtons()
    {
        if (IsExpert)
            normalScrollPosition = scrollRect.VerticalPosition;
        else
            expertScrollPosition = scrollRect.VerticalPosition;
        OnDisable();
        OnEnable();
        // The list has its size after the next frame.
        this.DoAfterThreeFrames(() => scrollRect.VerticalPosition = IsExpert ? expertScrollPosition : normalScrollPosition);
    }
}
