/// <summary>Not built yet: will keep the player's quests. Other features already ask about them.</summary>
public class QuestManager : SingletonManagerBase<QuestManager>
{
    /// <summary>True if the player has finished the quest.</summary>
    public bool GetQuestCompleted(string inQuestDefID) => false;

    /// <summary>True if the player has begun a quest that ends when they leave the level.</summary>
    public static bool IsOnSocialExpanseQuest() => false;

    /// <summary>Finds an object of the loaded levels by the id that the server uses for it.</summary>
    public static NetworkedObjectInfo? GetWorldObject(string uuid) =>
        Objects.All<NetworkedObjectInfo>(inactive: true).Find(known => known.uuid == uuid);

    /// <summary>Called when a level was loaded that has places and objects for quests.</summary>
    public void SetupNetworkedScene(NetworkedScene inScene) { }
}
