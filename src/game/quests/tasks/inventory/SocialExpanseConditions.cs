using EItemType = Interactable.EItemType;

// Conditions about what the player has found and done in the large outdoor lands.

/// <summary>The server knows which chests a player has opened. The client lets the player try.</summary>
[NotYetUsed("For quests that ask for an opened chest.")]
public sealed class SocialExpanseChestUnlockedInventoryCheck : ConditionTask
{
    [ChartDef("Level")] public string socialExpanseLevelDefID = "";
    public string chestUUID = "";
    public EItemType itemType;

    public override string Info => $"socialExpanseLevelDefID:{socialExpanseLevelDefID} chestUUID:{chestUUID}";
}

/// <summary>The server knows which lock picks a player has taken. The client lets the player try.</summary>
[NotYetUsed("For quests that ask for a lock pick.")]
public sealed class SocialExpanseLockpickAcquiredInventoryCheck : ConditionTask
{
    public NetworkedObjectInfo? lockPick;
}

/// <summary>Whether the player has finished one of the quests that follow each other.</summary>
public sealed class SocialExpanseGenericQuestCompletionInventoryCheck : ConditionTask
{
    [ChartDef("Quest")] public string socialExpanseLinearGenericQuestDefID = "";

    public override string Info => $"socialExpanseID: {socialExpanseLinearGenericQuestDefID}";

    protected override bool OnCheck()
    {
        if (UserManager.Me is { } me)
        {
            return me.Inventory.GetItemByDefId(ListDefDefines.QUESTLOG)?.GetComponent<SocialExpanseLinearGenericQuestsCompletionItemComponent>()
                ?.HasCompletedQuest(socialExpanseLinearGenericQuestDefID) == true;
        }
        Dbg.LogError("User not initialized in order to check inventory");
        return false;
    }
}

public sealed class SocialExpanseHasLockpicksCheck : ConditionTask
{
    public override string Info => "user has any lockpicks?";

    protected override bool OnCheck() => UserManager.Me is { Lockpicks: > 0 };
}
