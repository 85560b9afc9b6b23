/// <summary>Something that stands in a level and belongs to the server: a chest, a speaker, a value that quests read.</summary>
public partial class NetworkedObjectInfo : WorldObject
{
    public enum EActorType
    {
        NONE = 0,
        npc = 1,
        volumeTrigger = 3,
        circleTrigger = 4,
        volumeBlocker = 5,
        circleBlocker = 6,
        variable = 7,
        timer = 8,
        treasure = 13,
        speaker = 16,
        startup = 18,
        harvestItem = 31,
        npcQuestItem = 32,
        dailyQuest = 33,
        playerCountVolume = 34,
    }

    public EActorType actorType;

    /// <summary>The server's id of it.</summary>
    public string uuid = "";
}
