// Things that the server hides in a level, such as the acorns of a day.
public partial class QuestManager
{
    /// <summary>What the server has said before the level was there.</summary>
    private RecievedQuestSetupGroupObjects? _hidden;

    /// <summary>Called when a level was loaded that has places and objects for quests.</summary>
    public void SetupNetworkedScene(NetworkedScene inScene)
    {
        UpdateSceneNetworkedObjectInfos();
        if (_hidden is { } known && inScene.groupObjects.Count > 0)
            HandleQuestSetupGroupObjects(known);
    }

    /// <summary>Shows the things of this message. Each group of the level finds its own.</summary>
    public void HandleQuestSetupGroupObjects(RecievedQuestSetupGroupObjects message)
    {
        var groups = Objects.All<NetworkedSceneGroupListObjects>();
        _hidden = groups.Count == 0 ? message : null;
        foreach (var group in groups)
            group.QuestSetupGroupObjects([.. message.Objects.Where(one => one.Type == (int)group.groupType).Select(static one => one.ObjectId)]);
    }
}
