// The stages of the shops on Gale's balloon. They have messages of their own, so that no other window takes them for its stage.

/// <summary>Shows the furniture that the balloon carries.</summary>
public class UI_Stage_3DItem_SkyMerchant : UI_Stage_3DItem
{
    protected override bool IsShared => false;

    protected override void SendLoadedMessage() => CoreMessageManager.SendMessage(new UI3DItemStageSkyMerchantLoadedMessage(this));
    protected override void SendInitializedMessage() => CoreMessageManager.SendMessage(new UI3DItemStageSkyMerchantInitializedMessage(this));
}

/// <summary>The view from the balloon. The window itself shows the chosen dye in front of it.</summary>
public class UI_Stage_DyeShop_SkyMerchant : UI_Stage
{
    [Authored] private StageCameraSetting _cameraSetting_Default = new();

    public override Transform? SpinTarget => null;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        CoreMessageManager.SendMessage(new UIDyeShopSkyMerchantStageLoadedMessage(this));
    }

    public override void RemoveScene(string inLevelDefId)
    {
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }
}

/// <summary>Sent when the balloon's stage for furniture has loaded. The window can set it up now.</summary>
public class UI3DItemStageSkyMerchantLoadedMessage(UI_Stage_3DItem_SkyMerchant stage) : Message
{
    public readonly UI_Stage_3DItem_SkyMerchant stage = stage;
}

/// <summary>Sent when the balloon's stage for furniture is ready.</summary>
public class UI3DItemStageSkyMerchantInitializedMessage(UI_Stage_3DItem_SkyMerchant stage) : Message
{
    public readonly UI_Stage_3DItem_SkyMerchant stage = stage;
}

/// <summary>Sent when the balloon's stage for dyes has loaded.</summary>
public class UIDyeShopSkyMerchantStageLoadedMessage(UI_Stage_DyeShop_SkyMerchant stage) : Message
{
    public readonly UI_Stage_DyeShop_SkyMerchant stage = stage;
}
