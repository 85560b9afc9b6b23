/// <summary>What is seen behind the plan of the house.</summary>
public class UI_Stage_SanctuaryExpansionShopStage : UI_Stage
{
    [Authored] private StageCameraSetting _cameraSetting_Default = new();
    [Authored] private Transform _houseParent;

    public override Transform? SpinTarget => null;
    public override StageCameraSetting ActiveCameraSetting => _cameraSetting_Default;

    protected override void OnStart()
    {
        base.OnStart();
        CoreMessageManager.SendMessage(new UISanctuaryExpansionsShopLoadedStage(this));
        if (UserManager.Me?.ActiveSanctuaryLookItem?.GetHouseItem()?.item is { } house)
            SanctuaryController.BuildSanctuaryForUI(ShowHouse, house, null, -1);
    }

    private void ShowHouse(SceneObject? house)
    {
        if (this.Exists() && house.Exists())
            house.Transform.SetParentAndResetToZero(_houseParent);
        else
            house.OrNull()?.Destroy();
    }

    public override void RemoveScene(string inLevelDefId)
    {
        _cameraSetting_Default.VirtualCamera.OrNull()?.SceneObject.SetActive(false);
        base.RemoveScene(inLevelDefId);
    }
}

public class UISanctuaryExpansionsShopLoadedStage(UI_Stage_SanctuaryExpansionShopStage stage) : Message
{
    public readonly UI_Stage_SanctuaryExpansionShopStage stage = stage;
}
