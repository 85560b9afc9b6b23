/// <summary>Definitions of the chart "Quest" that code refers to.</summary>
public static class QuestDefDefines
{
    public const string QUEST_FIRSTSTEPS = "51000";
    public const string QUEST_LIGHTOFYOUROWN = "53801";
    public const string QUEST_DARKLIGHTHOUSE = "51010";
    public const string QUEST_SMALLDOORS = "53827";
}
