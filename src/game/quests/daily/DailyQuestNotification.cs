/// <summary>Tells the player about a daily quest. The counts come from the variables "currentCount" and "totalCount".</summary>
public sealed class DailyQuestNotification : NetworkActionTask<Blackboard>
{
    public enum ENotificationType { Start = 0, Complete = 1, Progress = 2, BasicNotification = 3 }

    private const string Placeholder = "This is a dialogue text...";
    private const int SummaryLength = 25;

    public ENotificationType notificationType;
    public Statement questPrefix = new(Placeholder), questStarted = new(Placeholder), questCompleted = new(Placeholder);
    public Statement questName = new(Placeholder), progress = new(Placeholder), basicNotification = new(Placeholder);

    /// <summary>
    /// Math.Min keeps the range inside shorter names: one of 10 characters is shown whole, one of
    /// 40 is cut to 25.
    /// </summary>
    public override string Info => questName.text.Length == 0
        ? $"DailyQuestNotification is missing it's quest name refID in {AgentObject.Name}"
        : $"Daily Quest Notification({notificationType}): {questName.text[..Math.Min(SummaryLength, questName.text.Length)]}";

    protected override void OnExecute()
    {
        // The counts are read from the agent's blackboard, or from Board if there is no agent.
        var board = Agent.OrNull() ?? Board;
        // TrimStart works on the first part alone and removes the space that an empty prefix
        // leaves. With no prefix, the name "Fish", the progress text "{0} of {1}" and the counts 2
        // and 5, the result is "Fish: 2 of 5".
        string text = $"{questPrefix.text} {questName.text}".TrimStart() + notificationType switch
        {
            ENotificationType.Start => " " + questStarted.text,
            ENotificationType.Complete => " " + questCompleted.text,
            ENotificationType.Progress => ": " + string.Format(progress.text, board.Get<int>("currentCount"), board.Get<int>("totalCount")),
            _ => ": " + basicNotification.text,
        };
        // Start, progress and completion of a quest share its name as their topic, while a basic
        // notification has none.
        string? topic = notificationType == ENotificationType.BasicNotification ? null : questName.text;
        var notification = new Notification(text, null).SetIsLogged().SetTopic(topic);
        // The progress follows from what the player does.
        if (notificationType is ENotificationType.Progress or ENotificationType.Complete)
            notification.SetIsOwnStep();
        NotificationManager.instance.OrFail().AddSystemNotification(notification);
        EndAction();
    }
}
