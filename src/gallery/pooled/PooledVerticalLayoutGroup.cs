/// <summary>Lays out entries below each other, without any motion. All entries share the free space by their flexible sizes.</summary>
public class PooledVerticalLayoutGroup : VerticalLazyLayoutGroup
{
    protected override bool SharesSpace(int axis) => true;
}
