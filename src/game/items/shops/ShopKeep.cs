/// <summary>The keeper of a shop, or the sign at the stall, which does the same.</summary>
public class ShopKeep : Interaction
{
    [ChartDef("Shop", Needs = typeof(ShopContentDefComponent))] public string shopKeepDefId = "";
}
