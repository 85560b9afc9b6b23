public partial class AudioChartData : ChartDataObject<BaseDef, AudioChartData>;

[ChartComponent("Audio")]
public partial class AudioDefComponent : DefComponent
{
    [ChartBundle] public ChartBundle bundle = new();
}

public partial class DialogChartData : ChartDataObject<BaseDef, DialogChartData>;
