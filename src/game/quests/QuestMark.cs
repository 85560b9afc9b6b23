/// <summary>
/// Shows an object while the player has something to do there for a quest. It can also be found while another quest is the main quest, but then
/// no sign leads there.
/// </summary>
public class QuestMark : ManagedBehaviour
{
    [ChartDef("Quest")] public string questID = "";

    /// <summary>-1 for the main objectives, else the list of a side quest.</summary>
    public int questObjectiveListIndex = RecievedQuestCommandMessage.PrimaryKey;

    /// <summary>The first and the last objective for which the object is there. -1 is the time before a side quest has begun.</summary>
    public int firstObjective, lastObjective;

    /// <summary>Hides the object as soon as this task of the objective is done. -1 for no task.</summary>
    public int taskIndex = -1;

    /// <summary>Whether the object only leads players to a place. It is there for the main quest then, as <see cref="_sign"/> is.</summary>
    public bool leadsThere;

    /// <summary>What to show. It must not be the object that has this component.</summary>
    [Authored] private SceneObject _marked;

    /// <summary>The part that floats over the place. It hides as a <see cref="QuestSign"/> does.</summary>
    [Authored] private SceneObject? _sign;

    /// <summary>Up to this distance from the camera, the sign has its own size. Further away it grows, so that players still see it.</summary>
    private const float SignDistance = 8, LargestSign = 4;

    /// <summary>Nearer to the camera than this, the sign is gone. It shrinks on the way there, so that it never covers the picture.</summary>
    private const float NearestSign = 1.5f;

    protected override void MStart()
    {
        base.MStart();
        this.Listen<PrimaryQuestAddedMessage>(_ => Refresh());
        this.Listen<PrimaryQuestUpdatedMessage>(_ => Refresh());
        this.Listen<PrimaryQuestRemovedMessage>(_ => Refresh());
        this.Listen<SecondaryQuestAddedMessage>(_ => Refresh());
        this.Listen<SecondaryQuestUpdatedMessage>(_ => Refresh());
        this.Listen<InventoryItemChangedEvent>(changed =>
        {
            if (changed.Item.defID == questID)
                Refresh();
        });
        Refresh();
    }

    protected override void MUpdate()
    {
        base.MUpdate();
        if (!_marked.Active || !_sign.Exists() || PlayerCamera.instance.OrNull()?.CachedCamera.OrNull() is not { } camera)
            return;
        _sign.SetActive(QuestSign.AreShown);
        float distance = Vector3.Distance(camera.Transform.Position, _sign.Transform.Position);
        _sign.Transform.LocalScale = new Vector3(Math.Clamp(distance / SignDistance, 1, LargestSign) * Maths.Clamp01(distance / NearestSign - 1));
    }

    private void Refresh()
    {
        if (QuestManager.instance.OrNull() is not { } manager)
            return;
        bool isSide = questObjectiveListIndex != RecievedQuestCommandMessage.PrimaryKey;
        bool isMain = manager.PrimaryQuest is { } main && main.DefId == questID;
        bool isOn = isMain ? !isSide || !manager.PrimaryQuest!.IsCompleted
            : !leadsThere && !_sign.Exists() && manager.ObjectiveOf(questID, RecievedQuestCommandMessage.PrimaryKey) >= 0;
        int now = manager.ObjectiveOf(questID, questObjectiveListIndex);
        _marked.SetActive(isOn && now >= firstObjective && now <= lastObjective && !manager.IsTaskDone(questID, questObjectiveListIndex, taskIndex));
    }
}
