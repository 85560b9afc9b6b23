/// <summary>A picture of its own, other than that of its def.</summary>
public class IconItemComponent : ItemComponent
{
    public string defId = "";

    public ImageDefComponent? ImageDef { get; private set; }

    public override void OnLoaded() => ImageDef = ImageChartData.GetDefComponentWithDefID<ImageDefComponent>(defId, true);
}
