/// <summary>The colours of a model until players choose others.</summary>
[ChartComponent("Default Colors"), ChartOptional]
public class DefaultColorsDefComponent : DefComponent
{
    [ChartList, ChartHSV] public List<HSVColor> defaultColors = [];

    /// <summary>Colours the renderer. It gets its own copy of the material, so that others keep their colours.</summary>
    [NotYetUsed("For things that show their first colours.")]
    public void ApplyColorsToRenderer(Visual renderer)
    {
        if (renderer.OwnMaterial() is { } material)
            ApplyColorsToMaterial(material);
    }

    public void ApplyColorsToMaterial(Material material) => material.SetColors([.. defaultColors]);
}

/// <summary>Marks items that players can dye.</summary>
[ChartComponent("Colorable"), ChartOptional]
public class ColorableDefComponent : DefComponent, IItemDefComponent
{
    [ChartHSV] public HSVColor color1HSVDefault;
    [ChartHSV] public HSVColor color2HSVDefault;
    [ChartHSV] public HSVColor color3HSVDefault;
    [ChartHSV] public HSVColor color4HSVDefault;

    /// <summary>How many of the four colours the item uses.</summary>
    [ChartInt] public int channelCount;

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<ColorableItemComponent>(false);
}
