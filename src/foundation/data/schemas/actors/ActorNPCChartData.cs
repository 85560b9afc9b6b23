/// <summary>The game's own characters: creatures without a player.</summary>
public class ActorNPCChartData : ChartDataObject<BaseDef, ActorNPCChartData>
{
    public override bool SortInEditor => true;
}
