/// <summary>Holds the rings of a chest, with the contents of the chest in their middle.</summary>
public class LockPickingLevelHolderController : BehaviourBase
{
    private const string Contents = "Contents";

    /// <summary>The pictures of the contents of a bronze, a silver and a golden chest.</summary>
    public List<Sprite> rewardSprites = [];
    public float revealTime = 0.25f;

    private Picture _rewardImage = null!;

    public void Setup(int levelIndex)
    {
        _rewardImage = SceneObject.Find(Contents)!.Get<Picture>()!;
        _rewardImage.Sprite = rewardSprites[levelIndex];
    }

    /// <summary>Shows the contents.</summary>
    public void RevealReward() => _rewardImage.TweenAlpha(1, revealTime).Eased(Ease.Linear);
}
