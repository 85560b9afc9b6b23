/// <summary>Pages that explain a game. As long as they are shown, the game gets no input.</summary>
public class UI_CasualGameSlideshow : GamePanel
{
    [Authored] private KxTextLabel _nextBtnText;

    /// <summary>One tab for each page.</summary>
    [Authored] private UI_TabGroup _tabGroup;

    /// <summary>The game counts what covers it, so it hears only once that the pages are open.</summary>
    private bool _coversGame;

    private int LastPage => _tabGroup.Tabs.Count - 1;

    public void Show(int inStartIndex)
    {
        _tabGroup.Setup(Math.Clamp(inStartIndex, 0, _tabGroup.Tabs.Count), OnPageSelected);
        _selectOnFocus = _nextBtnText.GetInParents<Widget>(inactive: true)?.SceneObject;
        SceneObject.SetActive(true);
        BackButtonHandler.Push(Hide);
        if (!_coversGame)
            CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
        _coversGame = true;
    }

    [Callable]
    public void Hide()
    {
        BackButtonHandler.Pop(Hide);
        SceneObject.SetActive(false);
        if (_coversGame)
            CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
        _coversGame = false;
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(Hide);
        base.OnDestroy();
    }

    [Callable]
    public void BtnClicked_Next()
    {
        if (_tabGroup.CurrentSelected < LastPage)
            _tabGroup.ClickTab(_tabGroup.CurrentSelected + 1);
        else
            Hide();
    }

    public void OnPageSelected(int inCurrentPageIndex) => _nextBtnText.Text = LocalizationChartData.GetString(
        inCurrentPageIndex < LastPage ? LocalizationDefDefines.MINIGAME_NEXTPAGE : LocalizationDefDefines.MINIGAME_LASTPAGE);
}
