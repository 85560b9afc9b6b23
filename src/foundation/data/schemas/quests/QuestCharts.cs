public partial class QuestChartData : ChartDataObject<BaseDef, QuestChartData>;

public partial class ObjectiveChartData : ChartDataObject<BaseDef, ObjectiveChartData>;

public partial class TaskChartData : ChartDataObject<BaseDef, TaskChartData>;
