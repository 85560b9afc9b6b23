/// <summary>What is seen behind the plan of the house.</summary>
public class UI_Stage_SanctuaryExpansionShopStage : UI_Stage
{
    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private Transform _houseParent;

    /// <summary>
    /// Nothing on this stage can be turned by the player; the house is only a backdrop.
    /// </summary>
    public override Transform? SpinTarget => null;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        // Sent before the model is requested, so the window's opening waits for the stage only,
        // not for the house to be built.
        CoreMessageManager.SendMessage(new UISanctuaryExpansionsShopLoadedStage(this));
        var house = UserManager.Me?.ActiveSanctuaryLookItem?.GetHouseItem()?.item;
        var model = house?.GetDefComponent<SanctuaryHouseGetModelDefComponent>();
        // Each step before this may give null, for instance when no home is active. Then the stage
        // stays empty, and the window still opens.
        model?.GetModel(SceneObject, _houseParent, null, house, null, inSanctuary: false, modIndex: -1);
    }

    public override void RemoveScene(string inLevelDefId)
    {
        // The camera is switched off before the scene is removed, while its object is still there.
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }
}

public class UISanctuaryExpansionsShopLoadedStage(UI_Stage_SanctuaryExpansionShopStage stage) : Message
{
    public readonly UI_Stage_SanctuaryExpansionShopStage stage = stage;
}
