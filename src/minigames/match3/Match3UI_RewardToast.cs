/// <summary>Tells of a prize while the game goes on.</summary>
public class Match3UI_RewardToast : BehaviourBase
{
    private const float Lifetime = 3.5f, LifetimeBeforeNext = 1.5f;

    public KxTextLabel rewardName;
    public KxTextLabel rewardCount;
    public TexturePicture rewardIcon;

    /// <summary>A level can bring several prizes at once. They are shown one after another.</summary>
    private readonly Queue<(string DefId, int Count)> _waiting = [];
    /// <summary>
    /// While this runs, a toast is on screen, and ShowToast only adds to the queue.
    /// </summary>
    private Routine? _end;

    /// <param name="inRewardDefId">The definition of the prize.</param>
    /// <param name="inCount">0 if the player gets no more prizes today.</param>
    public void ShowToast(string inRewardDefId, int inCount)
    {
        _waiting.Enqueue((inRewardDefId, inCount));
        if (_end is not { IsRunning: true })
            ShowNext();
    }

    private void ShowNext()
    {
        // Throws on an empty queue, so callers make sure that a prize is waiting.
        var (id, count) = _waiting.Dequeue();
        // The last prize's icon must go back before the next one is assigned to the same picture.
        // If the next has no definition, none is assigned.
        ReleaseIcon();
        var reward = BaseDef.GetDef(id);
        if (reward is not null)
        {
            IconManager.instance.OrFail().AssignIconToRawImage(
                null, reward, null, rewardIcon, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        }
        rewardName.Text = count == 0 ? LocalizationChartData.GetString(LocalizationDefDefines.GAMES_NOPRIZE)
            : reward?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        rewardCount.SceneObject.SetActive(count > 1);
        rewardCount.Text = $"+{count}";
        SceneObject.SetActive(false);
        Match3UI.SetScreenVisible(SceneObject, true);
        _end?.Stop();
        _end = StartRoutine(HideLater());
    }

    private IEnumerator HideLater()
    {
        // A toast stays 1.5 seconds if another prize is waiting by then, otherwise 2 more, 3.5 in
        // all. A prize that comes after 2 seconds does not shorten this and appears at 3.5.
        yield return Wait.Seconds(LifetimeBeforeNext);
        if (_waiting.Count == 0)
            yield return Wait.Seconds(Lifetime - LifetimeBeforeNext);
        // Counted again, because a prize may have been queued during the second wait.
        if (_waiting.Count > 0)
            ShowNext();
        else
            HideToast();
    }

    public void HideToast()
    {
        // Prizes still waiting are dropped unseen. When HideLater calls this, the queue is already
        // empty.
        _waiting.Clear();
        ReleaseIcon();
        SceneObject.SetActive(false);
    }

    private void ReleaseIcon()
    {
        if (rewardIcon.Texture.Exists())
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(rewardIcon);
    }

    protected override void OnDestroy()
    {
        ReleaseIcon();
        base.OnDestroy();
    }
}
