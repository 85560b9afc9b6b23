/// <summary>The game server gives every player some loot.</summary>
public sealed class QuestGiveLoot : LootTask
{
    public string lootName = "";
    [ChartDef("Loot")] public string lootDefID = "";
    public bool isLinearQuestReward;

    public override string Info => $"Server script - Give Loot '{(lootName.Length > 0 ? lootName : "!!LOOT NEEDED!!")}' to all players inventory";

    public override string[]? ToServer(ServerValues values) =>
        [QuestScriptCommands.GiveLoot, lootDefID, isLinearQuestReward ? "1" : "0"];
}
