/// <summary>Pages that explain a game. As long as they are shown, the game gets no input.</summary>
public class UI_CasualGameSlideshow : BehaviourBase
{
    [Authored] private KxTextLabel _nextBtnText;

    /// <summary>One tab for each page.</summary>
    [Authored] private UI_TabGroup _tabGroup;

    private int LastPage => _tabGroup.Tabs.Count - 1;

    public void Show(int inStartIndex)
    {
        _tabGroup.Setup(Math.Clamp(inStartIndex, 0, _tabGroup.Tabs.Count), OnPageSelected);
        bool isOpen = SceneObject.ActiveSelf;
        SceneObject.SetActive(true);
        Focus.Select(_nextBtnText.GetInParents<Widget>()?.SceneObject);
        BackButtonHandler.Push(Hide);
        // The game counts what covers it, and the pages are closed only once.
        if (!isOpen)
            CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
    }

    [Callable]
    public void Hide()
    {
        if (!SceneObject.ActiveSelf)
            return;
        BackButtonHandler.Pop(Hide);
        SceneObject.SetActive(false);
        CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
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
