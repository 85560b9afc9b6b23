/// <summary>Lists the puzzles.</summary>
public class Match3UI_PuzzleList : BehaviourBase
{
    /// <summary>The template of the puzzles, which stands in their list.</summary>
    [Authored] private Match3UI_PuzzleItem _puzzleItem;
    [Authored] private Match3UI_PuzzleGallery _gallery;

    private readonly List<Match3UI_PuzzleItem> _puzzleItems = [];

    private static IReadOnlyList<Match3AchievementPuzzle> Puzzles => Match3Game.instance!.achievementRewardController.tracker.Puzzles;

    [Callable]
    public void Show()
    {
        // The button that opens the list stays selected, so Enter can press it again. The game would count a second window.
        if (SceneObject.ActiveSelf)
            return;
        while (_puzzleItems.Count < Puzzles.Count)
            _puzzleItems.Add(_puzzleItem.SceneObject.Copy(_puzzleItem.SceneObject.Parent, active: true).Get<Match3UI_PuzzleItem>()!);
        for (int i = 0; i < _puzzleItems.Count; i++)
            _puzzleItems[i].Setup(Puzzles[i], i);
        Match3UI.SetScreenVisible(SceneObject, true);
        BackButtonHandler.Push(Hide);
        CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
    }

    [Callable]
    public void Hide()
    {
        BackButtonHandler.Pop(Hide);
        SceneObject.SetActive(false);
        CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
    }

    protected override void OnDestroy()
    {
        BackButtonHandler.Pop(Hide);
        base.OnDestroy();
    }

    public void Open(Match3AchievementPuzzle puzzle, int index)
    {
        Hide();
        _gallery.Show(puzzle, index);
        Match3Audio.PlaySelectPuzzlePortrait();
    }
}
