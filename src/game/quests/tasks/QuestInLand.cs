/// <summary>Whether the player is on a quest that can only be played in this land.</summary>
public sealed class QuestInLand : ConditionTask
{
    [ChartDef("Quest")] public string questID = "";

    public override string Info => $"{questID} can be played here";

    protected override bool OnCheck() =>
        UserManager.Me?.Inventory.GetItemByDefId(questID)?.GetComponent<QuestItemComponent>() is { IsOpen: true }
        && QuestChartData.GetDefComponentWithDefID<SocialExpanseDefComponent>(questID) is { } quest
        && RoomManager.instance.OrNull()?.CurrentLevelDefID == QuestManager.SocialExpanseAreaToLevelDefId(quest.socialExpanseArea);
}
