/// <summary>A prize in the list of the results.</summary>
public class Match3UI_RewardItem : BehaviourBase
{
    public TexturePicture rewardIcon;
    public SceneObject rewardCountContainer;
    public KxTextLabel rewardCountText;
    public KxTextLabel rewardName;

    public void Setup(BaseDef? reward, int count)
    {
        // A prize without a definition gets no icon and an empty name, but its count is still
        // shown.
        if (reward is not null)
        {
            IconManager.instance.OrFail().AssignIconToRawImage(
                null, reward, null, rewardIcon, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        }
        rewardName.Text = reward?.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        // A single prize shows no number: 1 hides the container, 2 shows it.
        rewardCountContainer.SetActive(count > 1);
        rewardCountText.Text = NumberText.Write(count);
    }

    protected override void OnDestroy()
    {
        // Gives back the icon that Setup assigned. The manager may already be gone at this point,
        // so its absence is tolerated here.
        if (rewardIcon.Texture.Exists())
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(rewardIcon);
        base.OnDestroy();
    }
}
