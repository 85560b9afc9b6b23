/// <summary>Shows one puzzle: its picture, and what the player has to do for each piece.</summary>
public class Match3UI_PuzzleGallery : BehaviourBase
{
    private const float AppearTime = 0.5f, FlightTime = 0.75f, SwingBack = 0.15f, ScrollSpeed = 900;

    [Authored] private Match3UI_PuzzleList _list;

    /// <summary>The template of the rows, which stands in their list.</summary>
    [Authored] private Match3UI_AchievementItem _achievementItem;
    [Authored] private ScrollView _tasks;
    [Authored] private Match3UI_PuzzleImage _puzzleImage;
    [Authored] private KxTextLabel _nameText;

    /// <summary>The template of the piece that flies into the picture.</summary>
    [Authored] private Transform _pieceFx;

    /// <summary>
    /// Rows are made when a puzzle needs more than there are, and then kept for the next ones. The
    /// index of a row is the index of its piece.
    /// </summary>
    private readonly List<Match3UI_AchievementItem> _achievementItems = [];
    /// <summary>
    /// -1 until the first Setup, so that no redeemed piece matches before a puzzle has been shown.
    /// </summary>
    private int _puzzleIndex = -1;

    private static Match3AchievementRewardController RewardController => Match3Game.instance!.achievementRewardController;

    protected override void OnStart()
    {
        base.OnStart();
        RewardController.puzzlePieceRedeemed.Listen(this, OnPuzzlePieceRedeem);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Most tasks have nothing that keys could select. So arrow keys scroll their list. The letters beside them move the pointer.
        int way = (Held(GameKeys.Down) ? 1 : 0) - (Held(GameKeys.Up) ? 1 : 0);
        // The keys scroll unless the selection is inside the list, where they are left to move
        // between the buttons. With nothing selected, they scroll too.
        if (way != 0 && Focus.Selected.OrNull()?.IsBelowOrSame(_tasks.SceneObject) != true)
            _tasks.Velocity = new Vector2(0, way * ScrollSpeed);

        // Leaves out the second key of the binding, so that only the arrow itself counts.
        static bool Held(GameKey key) => (key with { Other = Key.None }).IsHeld;
    }

    protected override void OnDestroy()
    {
        // Covers a gallery that is destroyed while still open, when Hide has not taken the handler
        // away.
        BackButtonHandler.Pop(BtnClicked_Back);
        base.OnDestroy();
    }

    public void Show(Match3AchievementPuzzle inPuzzle, int inPuzzleIndex)
    {
        // An open gallery stays as it is. Otherwise the back handler would be pushed and the
        // opening announced twice, against a single Hide.
        if (SceneObject.ActiveSelf)
            return;
        Setup(inPuzzle, inPuzzleIndex);
        Match3UI.SetScreenVisible(SceneObject, true);
        // Set at each opening, so that the place where the last puzzle was left doesn't carry
        // over.
        _tasks.VerticalPosition = 1;
        BackButtonHandler.Push(BtnClicked_Back);
        Match3Audio.PlayPopupOpen();
        CoreMessageManager.SendMessage(WindowOpenedMessage.Create("", null));
    }

    private void Setup(Match3AchievementPuzzle inPuzzle, int inPuzzleIndex)
    {
        _puzzleIndex = inPuzzleIndex;
        _nameText.Text = LocalizationChartData.GetString(inPuzzle.portraitNameRef);
        while (_achievementItems.Count < inPuzzle.achievements.Count)
        {
            _achievementItems.Add(
                _achievementItem.SceneObject.Copy(_achievementItem.SceneObject.Parent, active: true).Get<Match3UI_AchievementItem>()!);
        }
        for (int piece = 0; piece < _achievementItems.Count; piece++)
        {
            // Rows left over from a longer puzzle are hidden. With 9 rows and 6 achievements, rows
            // 0 to 5 are filled and 6 to 8 disappear.
            _achievementItems[piece].SceneObject.SetActive(piece < inPuzzle.achievements.Count);
            if (piece < inPuzzle.achievements.Count)
                _achievementItems[piece].Setup(inPuzzle.achievements[piece], inPuzzleIndex, piece);
        }
        _puzzleImage.Setup(inPuzzle, inPuzzleIndex);
        // The puzzle as a whole is redeemed on opening, once each of its pieces has been. The
        // first check keeps later openings from asking for it again.
        if (!RewardController.GetPuzzleRedemptionStatus(inPuzzleIndex)
            && Enumerable.Range(0, inPuzzle.achievements.Count).All(piece => RewardController.GetPuzzlePieceRedemptionStatus(inPuzzleIndex, piece)))
            RewardController.RedeemPuzzle(inPuzzleIndex);
    }

    /// <summary>
    /// Undoes what Show did: the back handler goes, the object is hidden and the closing is
    /// announced.
    /// </summary>
    private void Hide()
    {
        BackButtonHandler.Pop(BtnClicked_Back);
        SceneObject.SetActive(false);
        CoreMessageManager.SendMessage(WindowClosedMessage.Create("", null));
    }

    [Callable]
    public void BtnClicked_Back()
    {
        Hide();
        Match3Audio.PlayPuzzleBackButton();
        _list.Show();
    }

    /// <summary>The piece flies from its row into the picture, and swings back a little first.</summary>
    private void OnPuzzlePieceRedeem(int inPuzzleIndex, int inPieceIndex)
    {
        // The event comes for any puzzle, but the rows and places belong to the one on show. A
        // hidden gallery has nothing to animate.
        if (inPuzzleIndex != _puzzleIndex || !SceneObject.Active)
            return;
        Vector3 start = _achievementItems[inPieceIndex].PuzzlePiece.Position, end = _puzzleImage.PlaceOf(inPieceIndex).Position;
        var piece = _pieceFx.SceneObject.Copy(SceneObject, active: true).Transform;
        piece.Position = start;
        // The copy has the template's size, which is noted before the scale is set to 0 and then
        // serves as the target.
        var size = piece.LocalScale;
        piece.LocalScale = Vector3.Zero;
        piece.TweenScale(size, AppearTime).Eased(Ease.OutBack);
        // The way point lies halfway across, but on the far side of the start from the goal. From
        // (0, 0) to (6, 4) it is (3, -0.6), so the piece dips before it rises.
        var middle = new Vector3((start.X + end.X) / 2, start.Y - SwingBack * (end.Y - start.Y), start.Z);
        // Flight and growth start together: the piece has its full size after 0.5 of the 0.75
        // seconds. The copy serves one flight and is destroyed on arrival.
        piece.TweenPath([middle, end], FlightTime).Eased(Ease.Linear).OnComplete(() =>
        {
            Match3Audio.PlayPlacedPuzzlePiece();
            piece.SceneObject.Destroy();
        });
        Match3Audio.PlaySelectPuzzlePiece();
    }
}
