/// <summary>Names a text for a def.</summary>
public abstract class LocalizedStringDefComponent : DefComponent
{
    [ChartDef("Localization", "LocalizationTemplate")] public string localizedDefID = "";

    public virtual string LocalizedName => LocalizationChartData.GetDefWithDefID(localizedDefID)?.localizedString ?? "Name Missing";
}

[ChartComponent("Localized Name")]
public class LocalizedNameDefComponent : LocalizedStringDefComponent
{
    /// <summary>Names of rarer things are links, which labels colour by their kind.</summary>
    public override string LocalizedName => GetComponent<RarityDefComponent>()?.rarity switch
    {
        Rarity.Uncommon => Link("cool"),
        Rarity.Rare => Link("rare"),
        Rarity.Epic => Link("epic"),
        _ => LocalizedNameUnstyled,
    };

    public string LocalizedNameUnstyled => base.LocalizedName;

    private string Link(string kind) => $"<link=\"rarity_{kind}\">{LocalizedNameUnstyled}</link>";
}

[ChartComponent("Localized Description")]
public class LocalizedDescriptionDefComponent : LocalizedStringDefComponent
{
    /// <summary>In the description of a dye {0} stands for its colour.</summary>
    public override string LocalizedName => GetComponent<ColorDefComponent>() is { } color ? string.Format(base.LocalizedName, "#" + ColorUtils.ColorToHex(color.color.Color)) : base.LocalizedName;

    public string Description => LocalizedName;
}

[ChartComponent("Localized Detailed Description")]
public class LocalizedDetailedDescriptionDefComponent : LocalizedDescriptionDefComponent;

/// <summary>A def of a bundle with a column for its name.</summary>
public class LocalizedNameBundledDef : BundledDef
{
    public string localizedNameID = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        localizedNameID = LoadString("LocalizedName");
    }
}

/// <summary>The ids of texts for a scene object.</summary>
public class TextLocalization : BehaviourBase
{
    [RootSelector("Localization", "LocalizationChartData")] public string localizationDefID = "";
    [RootSelector("System Localization", "SystemLocalizationChartData")] public string systemLocalizationDefID = "";
}
