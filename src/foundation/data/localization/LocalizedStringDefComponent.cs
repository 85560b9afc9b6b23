/// <summary>Gives a def a translated text, such as its name or its description.</summary>
public abstract class LocalizedStringDefComponent : DefComponent
{
    [ChartDef("Localization", "LocalizationTemplate")] public string localizedDefID = "";

    public virtual string LocalizedName => LocalizationChartData.GetDefWithDefID(localizedDefID)?.localizedString ?? "Name Missing";
}

[ChartComponent("Localized Name")]
public class LocalizedNameDefComponent : LocalizedStringDefComponent
{
    /// <summary>
    /// The name. Names of uncommon, rare and epic things are written as links, because labels colour links by their kind.
    /// </summary>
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
    /// <summary>The description. In descriptions of dyes, {0} is replaced by the colour.</summary>
    public override string LocalizedName => GetComponent<ColorDefComponent>() is { } color
        ? string.Format(base.LocalizedName, "#" + ColorUtils.ColorToHex(color.color.Color))
        : base.LocalizedName;

    public string Description => LocalizedName;
}

[ChartComponent("Localized Detailed Description")]
public class LocalizedDetailedDescriptionDefComponent : LocalizedDescriptionDefComponent;

/// <summary>A def with columns for its bundle and for the id of its name.</summary>
[NotYetUsed("For charts with columns for each setting. The charts so far keep settings in components.")]
public class LocalizedNameBundledDef : BundledDef
{
    public string localizedNameID = "";

    public override void LoadEntry()
    {
        base.LoadEntry();
        localizedNameID = LoadString("LocalizedName");
    }
}

/// <summary>Stores ids of texts on a scene object.</summary>
[NotYetUsed("For objects that hold texts for other code. Labels have an id of their own.")]
public class TextLocalization : BehaviourBase
{
    [RootSelector("Localization", "LocalizationChartData")] public string localizationDefID = "";
    [RootSelector("System Localization", "SystemLocalizationChartData")] public string systemLocalizationDefID = "";
}
