public class QuestChartData : ChartDataObject<BaseDef, QuestChartData>;

public class ObjectiveChartData : ChartDataObject<BaseDef, ObjectiveChartData>;

public class TaskChartData : ChartDataObject<BaseDef, TaskChartData>;
