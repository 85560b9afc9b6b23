/// <summary>What the player has to do for a piece of a puzzle.</summary>
public class Match3UI_AchievementItem : BehaviourBase
{
    [Authored] private Graphic _checkMarkBg;
    [Authored] private Color _bgColorIncomplete = Color.White;
    [Authored] private Color _bgColorComplete = Color.White;
    [Authored] private SceneObject _checkMark;

    /// <summary>The button that puts the piece into the picture.</summary>
    [Authored] private SceneObject _puzzlePiece;
    [Authored] private KxTextLabel _achievementText;
    [Authored] private Color _textColorIncomplete = Color.White;
    [Authored] private Color _textColorComplete = Color.White;

    /// <summary>
    /// Kept from Setup, because the button's callback gets no arguments and has to name the piece
    /// to redeem.
    /// </summary>
    private int _puzzleIndex, _puzzlePieceIndex;

    private static Match3AchievementRewardController RewardController => Match3Game.instance!.achievementRewardController;

    /// <summary>
    /// The gallery starts the piece's flight from here.
    /// </summary>
    public Transform PuzzlePiece => _puzzlePiece.Transform;

    public void Setup(Match3Achievement inAchievement, int inPuzzleIndex, int inPuzzlePieceIndex)
    {
        (_puzzleIndex, _puzzlePieceIndex) = (inPuzzleIndex, inPuzzlePieceIndex);
        // There are three states. An open task has neither mark nor button, a completed one offers
        // the button, and a redeemed one shows the check mark. Redeemed counts as done for the
        // colours even if the tracker doesn't report the task as completed.
        bool isRedeemed = RewardController.GetPuzzlePieceRedemptionStatus(inPuzzleIndex, inPuzzlePieceIndex);
        bool isCompleted = RewardController.tracker.IsCompleted(inAchievement);
        _checkMarkBg.Color = isRedeemed || isCompleted ? _bgColorComplete : _bgColorIncomplete;
        _checkMark.SetActive(isRedeemed);
        _puzzlePiece.SetActive(isCompleted && !isRedeemed);
        _achievementText.Text = RewardController.tracker.TextOf(inAchievement);
        _achievementText.Color = isRedeemed || isCompleted ? _textColorComplete : _textColorIncomplete;
    }

    [Callable]
    public void BtnClicked_RedeemPuzzlePiece()
    {
        // The row switches to its redeemed look right away and doesn't read the status again. The
        // position of the hidden button can still be used for the flight.
        RewardController.RedeemPuzzlePiece(_puzzleIndex, _puzzlePieceIndex);
        _puzzlePiece.SetActive(false);
        _checkMark.SetActive(true);
    }
}
