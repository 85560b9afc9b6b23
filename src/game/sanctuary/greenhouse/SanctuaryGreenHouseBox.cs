/// <summary>A bed of the greenhouse. Each of its plots has room for one plant.</summary>
public class SanctuaryGreenHouseBox : ManagedBehaviour
{
    public enum EType
    {
        None = 0,

        /// <summary>Only the owner of the greenhouse can harvest here.</summary>
        Planter = 1,

        /// <summary>Visitors harvest here.</summary>
        Community = 2,
    }

    private const string GroupName = "Group";

    private Transform? _group;

    public SanctuaryGreenHousePlot[] plots { get; private set; } = [];
    public EType boxType { get; private set; }
    public int boxIndex { get; private set; } = -1;

    /// <summary>The size of the greenhouse to which the bed belongs.</summary>
    public int upgradeIndex { get; private set; } = -1;

    private Transform? Group => _group.OrNull() ?? (_group = Transform.FindChildByName(GroupName, exactName: true));

    protected override void MStart()
    {
        base.MStart();
        this.Listen<SanctuaryStateChangeMessage>(message =>
        {
            if (message.state == SanctuaryController.EState.Edit && !Unlocked())
                UI3D_LockedBed.ShowOver(this);
        });
    }

    public static SanctuaryGreenHouseBox Create(int inUpgradeIndex, Transform inNode, string inPlotName, int inBoxIndex, EType inType)
    {
        var box = inNode.SceneObject.GetOrAdd<SanctuaryGreenHouseBox>();
        box.Setup(inPlotName, inUpgradeIndex, inBoxIndex, inType);
        return box;
    }

    public void Setup(string inPlotName, int inUpgradeIndex, int inBoxIndex, EType inType)
    {
        (upgradeIndex, boxIndex, boxType) = (inUpgradeIndex, inBoxIndex, inType);
        plots = [.. SanctuaryGreenHouseInterior.Below(Transform, inPlotName).Select((node, i) =>
            SanctuaryGreenHousePlot.Create(node, inType, inBoxIndex, i))];
    }

    public bool Unlocked() => Group.OrNull()?.SceneObject.Active == true;

    public void Unlock() => Group.OrNull()?.SceneObject.SetActive(true);
}
