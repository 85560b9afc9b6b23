/// <summary>A picture whose pieces are covered until the player has put them in.</summary>
public class Match3UI_PuzzleImage : BehaviourBase
{
    private const float RevealDelay = 0.75f, RevealTime = 1;

    /// <summary>The picture shines through a little, so that players want to see it.</summary>
    private const float CoverAlpha = 0.86f;

    [Authored] private Picture _puzzleGraphic;

    /// <summary>The parent of the covers, in the order of the pieces.</summary>
    [Authored] private Transform _covers;

    private int _puzzleIndex = -1;

    private static Match3AchievementRewardController RewardController => Match3Game.instance!.achievementRewardController;

    protected override void OnStart()
    {
        base.OnStart();
        RewardController.puzzlePieceRedeemed.Listen(this, OnPuzzlePieceRedeemed);
    }

    public void Setup(Match3AchievementPuzzle inPuzzle, int inPuzzleIndex)
    {
        _puzzleIndex = inPuzzleIndex;
        _puzzleGraphic.Sprite = null;
        if (BaseDef.GetDef(inPuzzle.portraitImageRef)?.GetComponent<BundleIDDefComponent>() is { } picture)
            SceneObject.LoadBundledAsset<Sprite>(picture.BundleID, sprite =>
            {
                // The player may have gone on to another picture.
                if (_puzzleIndex == inPuzzleIndex)
                    _puzzleGraphic.Sprite = sprite;
            });
        for (int piece = 0; piece < _covers.SceneObject.Children.Count; piece++)
        {
            var cover = CoverOf(piece);
            Tweens.Kill(cover);
            cover.Color = cover.Color.WithAlpha(RewardController.GetPuzzlePieceRedemptionStatus(inPuzzleIndex, piece) ? 0 : CoverAlpha);
        }
    }

    /// <param name="pieces">How far each piece is uncovered, from 0 to 1.</param>
    [NotYetUsed("Belongs to Match3UI_PuzzleMaskController.")]
    public void ShowPieces(IReadOnlyList<float> pieces)
    {
        for (int piece = 0; piece < pieces.Count; piece++)
            CoverOf(piece).Color = CoverOf(piece).Color.WithAlpha(CoverAlpha * (1 - pieces[piece]));
    }

    /// <summary>The place of a piece.</summary>
    public Transform PlaceOf(int piece) => CoverOf(piece).Transform;

    private Graphic CoverOf(int piece) => _covers.SceneObject.Children[piece].Get<Graphic>()!;

    private void OnPuzzlePieceRedeemed(int inPuzzleIndex, int inPuzzlePieceIndex)
    {
        if (inPuzzleIndex == _puzzleIndex)
            CoverOf(inPuzzlePieceIndex).TweenAlpha(0, RevealTime).After(RevealDelay);
    }
}
