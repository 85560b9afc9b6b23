/// <summary>The prizes of a solved level. The server sends them.</summary>
public class CodeBreakerRewardUI : BehaviourBase
{
    /// <summary>The place of one prize.</summary>
    [Authored]
    public class CodeBreakerReward
    {
        /// <summary>
        /// Switched on when a prize takes this place and off by ClearRewards.
        /// </summary>
        public SceneObject container;
        public TexturePicture icon;
        public SceneObject countContainer;
        public KxTextLabel countText;
        public KxTextLabel itemName;
    }

    /// <summary>Shown as long as there is no prize.</summary>
    public SceneObject noRewardContainer;
    public List<CodeBreakerReward> rewards = [];

    /// <summary>
    /// Index of the next free place in rewards. It also grows for prizes that find no place, until
    /// ClearRewards sets it back to 0.
    /// </summary>
    private int _rewardCount;

    public void OnMinigamePrizeGiven(MinigamePrizeGiven inMessage)
    {
        // There are no more prizes today.
        if (inMessage.ItemCount == 0)
            return;
        noRewardContainer.SetActive(false);
        SetReward(_rewardCount++, inMessage.ItemDefId, inMessage.ItemCount);
    }

    private void SetReward(int inIndex, string inRewardDefId, int inCount)
    {
        // With three places, a fourth prize has index 3 and isn't shown.
        if (inIndex >= rewards.Count)
            return;
        var reward = rewards[inIndex];
        reward.container.SetActive(true);
        if (BaseDef.GetDef(inRewardDefId, false) is not { } def)
            return;
        IconManager.instance.OrFail().AssignIconToRawImage(null, def, null, reward.icon, Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
        string name = def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? "";
        // An item without a localized name gives an empty string, so its label is switched off.
        reward.itemName.SceneObject.SetActive(name.Length > 0);
        reward.itemName.Text = name;
        // A single item shows no number. From two on, the count appears, as "+2".
        reward.countContainer.SetActive(inCount >= 2);
        reward.countText.Text = $"+{inCount}";
    }

    public void ClearRewards()
    {
        foreach (var reward in rewards)
        {
            reward.container.SetActive(false);
            // HideResults calls this as early as CodeBreakerUI.OnCreate, so the icon manager is
            // allowed to be missing here.
            IconManager.instance.OrNull()?.ReleaseIconFromRawImage(reward.icon);
        }
        noRewardContainer.SetActive(true);
        _rewardCount = 0;
    }
}
