/// <summary>The game server gives every player some loot.</summary>
public sealed class QuestGiveLoot : LootTask
{
    public string lootName = "";
    [ChartDef("Loot")] public string lootDefID = "";
    public bool isLinearQuestReward;

    /// <summary>What the popup says in place of the item's description, such as what has just happened.</summary>
    [ChartDef("Localization")] public string reason = "";

    public override string Info => $"Server script - Give Loot '{(lootName.Length > 0 ? lootName : "!!LOOT NEEDED!!")}' to all players inventory";

    public override string[]? ToServer(ServerValues values) =>
        [QuestScriptCommands.GiveLoot, lootDefID, isLinearQuestReward ? "1" : "0", reason.Length > 0 ? reason : "0"];
}
