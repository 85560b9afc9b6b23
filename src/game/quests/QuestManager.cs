/// <summary>The player's quests.</summary>
public class QuestManager : SingletonManagerBase<QuestManager>
{
    /// <summary>The player has finished that quest.</summary>
    public bool GetQuestCompleted(string inQuestDefID) => false;

    /// <summary>The player is in the middle of a quest of this level, which ends when they leave.</summary>
    public static bool IsOnSocialExpanseQuest() => false;

    /// <summary>What the server calls by that id in the loaded levels.</summary>
    public static NetworkedObjectInfo? GetWorldObject(string uuid) => Objects.All<NetworkedObjectInfo>(inactive: true).Find(known => known.uuid == uuid);

    /// <summary>A level with places and things for quests has come.</summary>
    public void SetupNetworkedScene(NetworkedScene inScene) { }
}
