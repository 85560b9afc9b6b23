/// <summary>Shows one of several pages, with buttons to go to the next and the previous one.</summary>
[NotYetUsed("For short books of pages. Longer ones use UI_TabGroup.")]
public class UI_PagedScreen : BehaviourBase
{
    public List<SceneObject> pages = [];

    private int _currentPage;

    protected override void OnEnable() => ShowPage(0);

    public void ShowPage(int inPage)
    {
        if (inPage < 0 || inPage >= pages.Count)
            return;
        _currentPage = inPage;
        for (int i = 0; i < pages.Count; i++)
            pages[i].OrNull()?.SetActive(i == inPage);
    }

    [Callable] public void BtnClicked_GoToPage(int inPage) => ShowPage(inPage);
    [Callable] public void BtnClicked_GoToNextPage() => ShowPage(_currentPage + 1);
    [Callable] public void BtnClicked_GoToPrevPage() => ShowPage(_currentPage - 1);
}
