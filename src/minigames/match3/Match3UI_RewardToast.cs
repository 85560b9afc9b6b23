/// <summary>Tells of a prize while the game goes on.</summary>
public class Match3UI_RewardToast : BehaviourBase
{
    private const float Lifetime = 3.5f;

    public KxTextLabel rewardName;
    public KxTextLabel rewardCount;
    public TexturePicture rewardIcon;

    private Routine? _end;

    public void ShowToast(string inRewardDefId, int inCount)
    {
        ReleaseIcon();
        var reward = BaseDef.GetDef(inRewardDefId);
        if (reward is not null)
        {
            IconManager.instance.OrFail().AssignIconToRawImage(
                null, reward, null, rewardIcon, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        }
        rewardName.Text = reward?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        rewardCount.SceneObject.SetActive(inCount > 1);
        rewardCount.Text = $"+{inCount}";
        SceneObject.SetActive(false);
        Match3UI.SetScreenVisible(SceneObject, true);
        _end?.Stop();
        _end = StartRoutine(HideLater());
    }

    private IEnumerator HideLater()
    {
        yield return Wait.Seconds(Lifetime);
        HideToast();
    }

    public void HideToast()
    {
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
