/// <summary>The stage of the take-apart machine. It shows one item in the machine, and the keeper beside it.</summary>
public class UI_Stage_UncraftingShop : UI_Stage_3DItem
{
    [Authored] private ActorNPCSpawner _shopkeep;
    [Authored] private Animator _centrifugeAnimator;

    protected override void SendLoadedMessage() => CoreMessageManager.SendMessage(new UIUncraftingShopStageLoadedMessage(this));
    protected override void SendInitializedMessage() => CoreMessageManager.SendMessage(new UIUncraftingShopStageInitializedMessage(this));

    public void SetIsCrafting(bool isCrafting)
    {
        if (!CorePlatformManager.IsMobilePlatform())
            ShopkeepAnimation.SetIsCrafting(_shopkeep, isCrafting);
        _centrifugeAnimator.SetBool(ShopkeepAnimation.IsCrafting, isCrafting);
    }
}

/// <summary>Lets the keeper of a shop work.</summary>
internal static class ShopkeepAnimation
{
    /// <summary>The parameter that keepers and machines have for it.</summary>
    internal const string IsCrafting = "IsCrafting";

    /// <summary>Does nothing if the keeper is not there yet.</summary>
    internal static void SetIsCrafting(ActorNPCSpawner keeper, bool isCrafting) =>
        keeper.actorSpawned.OrNull()?.GetInChildren<Animator>()?.SetBool(IsCrafting, isCrafting);
}

/// <summary>Sent when the stage of the take-apart machine has loaded. The window can set it up now.</summary>
public class UIUncraftingShopStageLoadedMessage(UI_Stage_UncraftingShop stage) : Message
{
    public readonly UI_Stage_UncraftingShop stage = stage;
}

/// <summary>Sent when the stage of the take-apart machine is ready.</summary>
public class UIUncraftingShopStageInitializedMessage(UI_Stage_UncraftingShop stage) : Message
{
    public readonly UI_Stage_UncraftingShop stage = stage;
}
