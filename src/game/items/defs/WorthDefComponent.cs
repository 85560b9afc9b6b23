/// <summary>What a thing is worth in likes. Players never see it. The content's prices are checked with it.</summary>
[ChartComponent("Worth")]
public class WorthDefComponent : DefComponent
{
    [ChartInt] public int worth;
}
