/// <summary>A badge with the number of pieces that wait to be put into their pictures.</summary>
public class Match3UI_AvailablePuzzlePieceCount : BehaviourBase
{
    [Authored] private SceneObject _content;
    [Authored] private KxTextLabel _countText;

    /// <summary>-1 for all puzzles.</summary>
    [Authored] private int _puzzleIndex = -1;

    private int _count;

    private static Match3AchievementRewardController RewardController => Match3Game.instance!.achievementRewardController;

    protected override void OnStart()
    {
        base.OnStart();
        RewardController.puzzlePieceRedeemed.Listen(this, OnPuzzlePieceRedeemed);
        RewardController.tracker.achievementUnlocked.Listen(this, (puzzle, _) => UpdateCount());
        this.DoAfter(() => !this.Exists() || Match3Game.instance.OrNull()?.GameData is not null, UpdateCount);
    }

    private void UpdateCount()
    {
        if (!this.Exists() || !Match3Game.instance.Exists())
            return;
        Show(RewardController.GetAvailablePuzzlePieces(_puzzleIndex));
    }

    /// <summary>The server has not yet confirmed the piece, so it is only counted down.</summary>
    private void OnPuzzlePieceRedeemed(int inPuzzleIndex, int inPieceIndex)
    {
        if (_puzzleIndex < 0 || _puzzleIndex == inPuzzleIndex)
            Show(_count - 1);
    }

    private void Show(int count)
    {
        _count = Math.Max(0, count);
        _content.SetActive(_count > 0);
        _countText.Text = $"{_count}";
    }
}
