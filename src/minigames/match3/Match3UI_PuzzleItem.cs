/// <summary>A puzzle in the list.</summary>
public class Match3UI_PuzzleItem : BehaviourBase
{
    [Authored] private Match3UI_PuzzleList _list;
    [Authored] private SceneObject _unreadCountGroup;
    [Authored] private KxTextLabel _unreadCountText;
    [Authored] private SceneObject _completeGroup;
    [Authored] private Match3UI_PuzzleImage _puzzleImage;
    [Authored] private KxTextLabel _nameText;

    /// <summary>
    /// Null until Setup has run, so the item must be set up before its button can open anything.
    /// </summary>
    private Match3AchievementPuzzle _puzzle = null!;
    private int _puzzleIndex;

    public void Setup(Match3AchievementPuzzle inPuzzle, int inPuzzleIndex)
    {
        (_puzzle, _puzzleIndex) = (inPuzzle, inPuzzleIndex);
        _puzzleImage.Setup(inPuzzle, inPuzzleIndex);
        _nameText.Text = LocalizationChartData.Get(inPuzzle.portraitNameRef, "???");
        var controller = Match3Game.instance!.achievementRewardController;
        bool isComplete = controller.GetPuzzleRedemptionStatus(inPuzzleIndex);
        // A complete puzzle counts as 0 waiting pieces without asking the controller, so the
        // complete mark and the unread count are not shown together. With 2 pieces waiting on an
        // incomplete puzzle, the group shows "2"; with 0 it is hidden.
        int waiting = isComplete ? 0 : controller.GetAvailablePuzzlePieces(inPuzzleIndex);
        _completeGroup.SetActive(isComplete);
        _unreadCountGroup.SetActive(waiting > 0);
        _unreadCountText.Text = $"{waiting}";
    }

    [Callable]
    public void BtnClicked_OpenPuzzle() => _list.Open(_puzzle, _puzzleIndex);
}
