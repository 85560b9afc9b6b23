/// <summary>The colours that a model has until somebody chooses others.</summary>
[ChartComponent("Default Colors")]
public class DefaultColorsDefComponent : DefComponent
{
    [ChartList, ChartHSV] public List<HSVColor> defaultColors = [];

    /// <summary>On a material of the renderer's own.</summary>
    public void ApplyColorsToRenderer(Visual renderer)
    {
        if (renderer.OwnMaterial() is { } material)
            ApplyColorsToMaterial(material);
    }

    public void ApplyColorsToMaterial(Material material) => material.SetColors([.. defaultColors]);
}

/// <summary>Players may colour it.</summary>
[ChartComponent("Colorable")]
public class ColorableDefComponent : DefComponent, IItemDefComponent
{
    [ChartHSV] public HSVColor color1HSVDefault;
    [ChartHSV] public HSVColor color2HSVDefault;
    [ChartHSV] public HSVColor color3HSVDefault;
    [ChartHSV] public HSVColor color4HSVDefault;

    /// <summary>How many of the four it uses.</summary>
    [ChartInt] public int channelCount;

    public void OnClientOnlyItemCreated(Item item) => item.AddComponent<ColorableItemComponent>(false);
}
