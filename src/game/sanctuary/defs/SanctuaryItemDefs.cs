public enum SanctuaryItemCategory
{
    None = 0,
    Furniture = 2,
    Decor = 3,
    Lighting = 4,
    Misc = 5,
    Wallpaper = 10,
    Flooring = 15,
    Trim = 20,
    Ceiling = 25,
    GreenHouse = 30,
    Seed = 35,
}

/// <summary>The category in which players find an object for their home.</summary>
[ChartComponent("Sanctuary Item Category")]
public class SanctuaryItemCategoryDefComponent : DefComponent
{
    [ChartEnum] public SanctuaryItemCategory category;
}

/// <summary>Loads the model of a piece of furniture.</summary>
[ChartComponent("Sanctuary Item Get Model")]
public class SanctuaryItemGetModelDefComponent : GetModelDefComponent;
