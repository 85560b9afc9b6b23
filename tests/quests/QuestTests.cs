/*
 * Feeds commands of the server to the one QuestManager and checks what becomes of quests, objects
 * and talks. A command goes through Tell, which writes it to text fields and reads it back, so
 * that both directions of the message format are covered as well. StartGame comes first in each
 * test, since the manager is reached through its static instance. The messages that follow from
 * the commands are gathered in _heard by the listeners that Hear adds.
 */
namespace Tamsel.Quests.Tests;

/// <summary>Quests as the game server changes them.</summary>
public class QuestTests : GameTest
{
    /// <summary>
    /// Names of the message types in the order of their arrival. xUnit makes a new instance of the
    /// class for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> _heard = [];

    private static QuestManager Manager => QuestManager.instance!;

    private static QuestDefObjective Objective(params int[] targets) =>
        new() { tasks = [.. targets.Select(static target => new QuestDefTask { targetProgress = target })] };

    /// <summary>Sends a command through its text form, as the server does.</summary>
    private static void Tell(RecievedQuestCommandMessage message)
    {
        var fields = new XtWriter(XtCmd.QuestCommand);
        message.Write(fields);
        Manager.HandleCommand(new RecievedQuestCommandMessage(new XtReader(fields.Data, 0)));
    }

    private void Hear<T>() where T : QuestMessage => CoreMessageManager.AddListener<T>(_ => _heard.Add(typeof(T).Name));

    [Fact]
    public void The_server_changes_main_and_side_quests()
    {
        StartGame();
        Hear<PrimaryQuestUpdatedMessage>();
        Hear<SecondaryQuestAddedMessage>();
        Hear<SecondaryQuestUpdatedMessage>();
        Manager.PrimaryQuestAdd(new QuestDefComponent
        {
            primaryObjectives = [Objective(1), Objective(3, 1), new QuestDefObjective { isFinalObjective = true }],
            secondaryObjectiveLists = [new(), new() { objectives = [Objective(2)] }],
            summaryJson = """{"summaryTallies":{"secrets":{"targetMax":4}}}""",
        });
        // Objective 1 has tasks with the targets 3 and 1. Task 0 starts at 2, and the entry for
        // task 7, which doesn't exist, changes nothing. One step for task 1 then meets its target,
        // hence (2, false) and (1, true).
        Tell(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Index = 1, Tasks = [(0, 2), (7, 1)] });
        Tell(new RecievedQuestCommandMessage(EQuestCMD.TASK_PROGRESS) { Index = 1, Value = 1 });
        var tasks = Manager.PrimaryQuest!.CurrentObjective.Tasks;
        Assert.Equal([(2, false), (1, true)], tasks.Select(static task => (task.CurrentProgress, task.IsCompleted)));

        Tell(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Key = 1, Value = 2, Tasks = [(0, 1)] });
        Tell(new RecievedQuestCommandMessage(EQuestCMD.TASK_PROGRESS) { Key = 1, Value = 1 });
        // 1 of the target 2 gives 0.5.
        Assert.Equal(0.5f, Manager.SecondaryQuests.Single().CurrentObjective.NormalizedProgress);
        Assert.Equal(
            ["PrimaryQuestUpdatedMessage", "PrimaryQuestUpdatedMessage", "SecondaryQuestAddedMessage", "SecondaryQuestUpdatedMessage"], _heard);

        // Nothing of this exists.
        Tell(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Key = 5 });
        Tell(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Index = 9 });
        Tell(new RecievedQuestCommandMessage(EQuestCMD.TASK_PROGRESS) { Key = 0 });
        Tell(new RecievedQuestCommandMessage(EQuestCMD.ASK) { ObjectId = "nobody" });
        Assert.Equal(4, _heard.Count);

        // 3 of 4 secrets make 0.75, and 0.875 is the mean of that and 1.
        Tell(new RecievedQuestCommandMessage(EQuestCMD.SUMMARY_TALLY) { Index = (int)QuestSummary.TallyType.Secrets, Value = 3 });
        Assert.Equal(0.875f, QuestManager.questSummary!.GetNormalizedProgress(true));
        // Objective 2 is the final one, so reaching it completes the quest.
        Tell(new RecievedQuestCommandMessage(EQuestCMD.GIVE_OBJECTIVE) { Index = 2 });
        Assert.True(Manager.PrimaryQuest.IsCompleted);
    }

    [Fact]
    public void An_object_that_appears_late_has_the_newest_state()
    {
        StartGame();
        void Tell(int state) => QuestTests.Tell(new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = "late", Value = state });
        NetworkedObjectInfo Appear() => new SceneObject("Late").Add<NetworkedObjectInfo>(static info =>
            (info.uuid, info.actorType) = ("late", NetworkedObjectInfo.EActorType.variable));

        Tell(1);
        var late = Appear();
        Frames(3);
        Assert.Equal(1, late.State);

        // State 2 comes while no object has the id, so it must be kept for the next one. State 3
        // then has to win over the kept 2.
        late.SceneObject.DestroyNow();
        Tell(2);
        late = Appear();
        // The state arrives when the object has just been created and hasn't run its first frame.
        Tell(3);
        Frames(3);
        Assert.Equal(3, late.State);
    }

    [Fact]
    public void The_server_begins_a_talk_by_its_number()
    {
        StartGame();
        var speaker = new SceneObject("Speaker").Add<NetworkedObjectInfo>(static info => info.uuid = "speaker").SceneObject;
        var talks = new[] { "First", "Second" }.Select(name => new SceneObject(name, speaker)
            .Add<DialogueTreeController>(static talk => talk.Steps = new LineNode())).ToList();
        // Numbers of talks start at 0, so 1 means the second. The 2 below has no talk and must
        // pass without an exception.
        Tell(new RecievedQuestCommandMessage(EQuestCMD.ASK) { ObjectId = "speaker", Value = 1 });
        Assert.Equal([false, true], talks.Select(static talk => talk.IsRunning));
        Tell(new RecievedQuestCommandMessage(EQuestCMD.ASK) { ObjectId = "speaker", Value = 2 });
    }
}
