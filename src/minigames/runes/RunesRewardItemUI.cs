/// <summary>A prize in the results of the rune table.</summary>
public class RunesRewardItemUI : BehaviourBase
{
    public TexturePicture rewardIcon;
    public SceneObject rewardCountContainer;
    public KxTextLabel rewardCountText;
    public KxTextLabel rewardName;

    /// <summary>
    /// Becomes true only when SetIcon has asked for an icon, so that OnDestroy gives back no icon
    /// that was not taken.
    /// </summary>
    private bool _hasIcon;

    protected override void OnDestroy()
    {
        if (_hasIcon)
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(rewardIcon);
        base.OnDestroy();
    }

    public void SetRewardCount(int inCount)
    {
        // A single prize shows no number; the text is still written, but stays hidden with its
        // container.
        rewardCountContainer.SetActive(inCount > 1);
        rewardCountText.Text = $"{inCount}";
    }

    public void SetIcon(string inItemDefId)
    {
        // An id without a definition leaves the picture untouched and _hasIcon false.
        if (BaseDef.GetDef(inItemDefId, false) is not { } item)
            return;
        IconManager.instance.OrFail().AssignIconToRawImage(null, item, null, rewardIcon, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        _hasIcon = true;
    }

    public void SetRewardName(string inName) => rewardName.Text = inName;
}
