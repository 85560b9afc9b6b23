/// <summary>A young plant. It knows its plot.</summary>
public class SanctuaryGreenHouseSapling : ManagedBehaviour
{
    public SanctuaryGreenHouseBox.EType boxType { get; private set; }
    /// <summary>
    /// Stays -1 until Setup runs, which the plot calls once the sapling's model has arrived.
    /// </summary>
    public int boxIndex { get; private set; } = -1;
    public int plotIndex { get; private set; } = -1;

    public void Setup(SanctuaryGreenHouseBox.EType inBoxType, int inBoxIndex, int inPlotIndex) =>
        (boxType, boxIndex, plotIndex) = (inBoxType, inBoxIndex, inPlotIndex);
}

/// <summary>A ripe plant. Players harvest it by using it.</summary>
public class SanctuaryGreenHouseMatured : Interactable
{
    private SanctuaryGreenHouseBox.EType _boxType;
    private int _boxIndex = -1, _plotIndex = -1;

    /// <summary>
    /// The plot calls this when the ripe model has arrived. The three values must be the plot's
    /// own, because they go out again with the harvest message and the plot compares all of them
    /// before it reacts.
    /// </summary>
    public void Setup(SanctuaryGreenHouseBox.EType inBoxType, int inBoxIndex, int inPlotIndex)
    {
        (_boxType, _boxIndex, _plotIndex) = (inBoxType, inBoxIndex, inPlotIndex);
        // Only logs. Setup goes on, and the switch below then leaves the plant disabled.
        if (inBoxType == SanctuaryGreenHouseBox.EType.None)
            Dbg.LogError("No box type sent in");
        // Planters can be harvested only at home, community beds only in other homes. A Planter
        // plant seen on a visit gets false.
        Enabled = inBoxType switch
        {
            SanctuaryGreenHouseBox.EType.Planter => SanctuaryManager.mySanctuary,
            SanctuaryGreenHouseBox.EType.Community => !SanctuaryManager.mySanctuary,
            _ => false,
        };
    }

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        base.RequestInteraction(inMessage);
        // Earlier stages of the interaction send nothing. The plot with the same type and indices
        // answers this message with Harvest, which also destroys this plant.
        if (inMessage == EInteractableMessage.Finish)
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_SaplingMatured(_boxType, _boxIndex, _plotIndex));
    }
}

/// <summary>The watering can and the spade of the greenhouse.</summary>
public class GreenhouseTool : Interactable
{
    /// <summary>True for the spade, which brings the next larger beds. Otherwise the tool waters all plants.</summary>
    [Authored] private bool _enlarges;

    protected override void MUpdate()
    {
        base.MUpdate();
        var house = GetInParents<SanctuaryGreenHouseInterior>();
        // Checked in each frame, since the answer changes as plants grow and beds are added.
        // Outside the player's own home, or without an interior above the tool, neither CanUpgrade
        // nor CanWater is asked.
        SetAllowInteraction(SanctuaryManager.mySanctuary && house.Exists() && (_enlarges ? house.CanUpgrade() : house.CanWater()));
    }

    public override void RequestInteraction(EInteractableMessage inMessage)
    {
        base.RequestInteraction(inMessage);
        if (inMessage != EInteractableMessage.Finish)
            return;
        // Plots don't listen for the water request sent here. Their growth time shrinks when
        // SanctuaryGreenhouseTempServer_Water comes.
        if (_enlarges)
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Upgrade());
        else
            CoreMessageManager.SendMessage(new SanctuaryGreenhouseClient_Water());
    }
}
