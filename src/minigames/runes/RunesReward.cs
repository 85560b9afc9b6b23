/// <summary>A prize of the running game.</summary>
public class RunesReward(string rewardId, int count)
{
    public string RewardId { get; } = rewardId;
    public int Count { get; set; } = count;
    public bool IsLikes => RewardId == CraftableItemDefDefines.CURRENCY_LIKE;
}
