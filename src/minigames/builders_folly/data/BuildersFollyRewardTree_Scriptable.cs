/// <summary>Describes a group of prizes of the builders' yard.</summary>
[NotYetUsed("For prizes that players choose from a tree. A star of the yard brings its prize without a choice.")]
public class BuildersFollyRewardTree_Scriptable : Asset
{
    public enum ERewardTreeCategory { Likes = 0, Clothing = 1, Dye = 2, Furniture = 3, Ingredients = 4 }

    public string rewardTreeName = "Reward Tree Name";
    public Sprite? rewardTreeImage;
    public ERewardTreeCategory rewardTreeCategory;
}
