// The kinds of definitions for seasons and experience. Each field names a component that such a definition has.

[ChartTemplate("Season Pass", "SeasonPass/", "CraftableItem")]
public class SeasonPassTemplate : ChartTemplateBase
{
    public ItemDefComponent? itemDefComponent;
    /// <summary>
    /// Refers to tiers and challenges, which are definitions of their own with the templates below.
    /// </summary>
    public SeasonPassDefComponent? seasonPassDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public LocalizedDescriptionDefComponent? localizedDescriptionDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
    public UniqueDefComponent? uniqueDefComponent;
}

/// <summary>
/// SeasonPassDefComponent.tiers names this class in a string, so a rename here must be repeated
/// there by hand; the compiler won't notice.
/// </summary>
[ChartTemplate("Season Pass Tier", "SeasonPass/Tier/", "CraftableItem")]
public class SeasonPassTierTemplate : ChartTemplateBase
{
    public SeasonPassTierDefComponent? tierDefComponent;
}

/// <summary>
/// Also named in a string, by SeasonPassDefComponent.challenges.
/// </summary>
[ChartTemplate("Season Pass Challenge", "SeasonPass/Challenge/", "CraftableItem")]
public class SeasonPassChallengeTemplate : ChartTemplateBase
{
    public SeasonPassChallengeDefComponent? challengeDefComponent;
    /// <summary>
    /// Holds the week in which the challenge appears, apart from the challenge's own points and
    /// actions.
    /// </summary>
    public SeasonWeekDefComponent? weekDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
}

[ChartTemplate("XP", "XP/", "CraftableItem")]
public class XPTemplate : ChartTemplateBase
{
    /// <summary>
    /// Brings the counted actions too, which it inherits from AchievementDefComponent.
    /// </summary>
    public XpDefComponent? xpDefComponent;
    public LocalizedNameDefComponent? localizedNameDefComponent;
    public AvailabilityDefComponent? availabilityDefComponent;
}

[ChartTemplate("XP Level", "XP/Level/", "CraftableItem")]
public class XpLevelTemplate : ChartTemplateBase
{
    /// <summary>
    /// Level number, required experience and reward all sit in this one component.
    /// </summary>
    public XpLevelDefComponent? levelDefComponent;
}

[ChartTemplate("Item Vazozor", "Vazozor/", "CraftableItem")]
public class VazozorTemplate : ChartTemplateBase
{
    /// <summary>
    /// The component has no fields of its own, so it can only mark a definition by being there.
    /// </summary>
    public VazozorDefComponent? vazozorDefComponent;
}
