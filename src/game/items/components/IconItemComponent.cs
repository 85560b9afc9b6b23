/// <summary>Gives an item its own icon instead of its definition's.</summary>
public class IconItemComponent : ItemComponent
{
    public string defId = "";

    public ImageDefComponent? ImageDef { get; private set; }

    public override void OnLoaded() => ImageDef = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(defId, true);
}
