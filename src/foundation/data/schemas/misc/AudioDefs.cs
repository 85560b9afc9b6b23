/// <summary>
/// Declares charts of plain defs for audio and dialogues, and a component holding one bundle.
/// </summary>
public class AudioChartData : ChartDataObject<BaseDef, AudioChartData>;

[ChartComponent("Audio")]
public class AudioDefComponent : DefComponent
{
    [ChartBundle] public ChartBundle bundle = new();
}

public class DialogChartData : ChartDataObject<BaseDef, DialogChartData>;
