public class QuestChartData : ChartDataObject<BaseDef, QuestChartData>;

public class ObjectiveChartData : ChartDataObject<BaseDef, ObjectiveChartData>;

public class TaskChartData : ChartDataObject<BaseDef, TaskChartData>;

public class DailyQuestChartData : ChartDataObject<BaseDef, DailyQuestChartData>;

/// <summary>Quests that players can only do for some days.</summary>
public class QueensQuestEventChartData : ChartDataObject<BaseDef, QueensQuestEventChartData>;

/// <summary>Reminders that the device shows while the game is closed.</summary>
public class NotificationChartData : ChartDataObject<BaseDef, NotificationChartData>;
