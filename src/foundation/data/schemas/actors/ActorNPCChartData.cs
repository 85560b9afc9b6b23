/// <summary>Creatures that no player steers.</summary>
public class ActorNPCChartData : ChartDataObject<BaseDef, ActorNPCChartData>
{
    public override bool SortInEditor => true;
}
