/// <summary>The filters that find this item in lists.</summary>
[ChartComponent("Filter")]
public class FilterDefComponent : DefComponent
{
    [ChartList, ChartDef("Localization", "LocalizationTemplate")] public List<string> localizedFilterDefIds = [];
    /// <summary>
    /// Stays null until Filters is first read, then holds that one result. Nothing in this class
    /// clears it, so a change to localizedFilterDefIds after the first read has no effect on the
    /// texts.
    /// </summary>
    private List<string>? _filters;

    /// <summary>The filters as texts: first the ones above, then those that follow from the definition's other components.</summary>
    public List<string> Filters
    {
        get
        {
            if (_filters is not null)
                return _filters;
            // An id without a definition or without a text becomes null and is dropped by OfType,
            // and empty texts are dropped by Where. The authored order is kept and duplicates stay
            // in the list.
            _filters = [.. localizedFilterDefIds.Select(id => LocalizationChartData.GetDefWithDefID(id, true)?.localizedString)
                .OfType<string>().Where(text => text.Length > 0)];
            foreach (string? id in AutomaticFilters())
            {
                // AutomaticFilters yields null for each rule that doesn't apply, so the null check
                // must come before the lookup.
                if (id is not null && LocalizationChartData.GetDefWithDefID(id, true)?.localizedString is { } text)
                    _filters.Add(text);
            }
            return _filters;
        }
    }

    /// <summary>
    /// Yields one result per rule, null where the component is missing or its value has no case.
    /// The order of the yields is the order in Filters. For example, furniture with the category
    /// Lighting and the rarity Rare gives FILTER_LIGHTS, FILTER_FURNITURE, RARITY_RARE, with null
    /// for clothing and colour.
    /// </summary>
    private IEnumerable<string?> AutomaticFilters()
    {
        yield return GetComponent<ActorClothingDefComponent>()?.attachNodeGroupDefID switch
        {
            ActorAttachNodeGroupDefDefines.BACK => LocalizationDefDefines.FILTER_BACK,
            ActorAttachNodeGroupDefDefines.BODY => LocalizationDefDefines.FILTER_BODY,
            ActorAttachNodeGroupDefDefines.EAR => LocalizationDefDefines.FILTER_EARS,
            ActorAttachNodeGroupDefDefines.FACE => LocalizationDefDefines.FILTER_FACE,
            ActorAttachNodeGroupDefDefines.FXATTACHMENT => LocalizationDefDefines.FILTER_EFFECTS,
            ActorAttachNodeGroupDefDefines.HEAD => LocalizationDefDefines.FILTER_HEAD,
            ActorAttachNodeGroupDefDefines.LEGS => LocalizationDefDefines.FILTER_LEGS,
            ActorAttachNodeGroupDefDefines.NECK => LocalizationDefDefines.FILTER_NECK,
            ActorAttachNodeGroupDefDefines.NECKLACE => LocalizationDefDefines.FILTER_NECKLACE,
            ActorAttachNodeGroupDefDefines.POINTOFTAIL => LocalizationDefDefines.FILTER_TIPOFTAIL,
            ActorAttachNodeGroupDefDefines.SHOULDER => LocalizationDefDefines.FILTER_SHOULDERS,
            ActorAttachNodeGroupDefDefines.TAIL => LocalizationDefDefines.FILTER_TAIL,
            _ => null,
        };
        // Wallpaper and flooring share one filter. The general FILTER_FURNITURE doesn't come from
        // here but from the item type below.
        yield return GetComponent<SanctuaryItemCategoryDefComponent>()?.category switch
        {
            SanctuaryItemCategory.Furniture => LocalizationDefDefines.FILTER_FURNITUREPIECES,
            SanctuaryItemCategory.Decor => LocalizationDefDefines.FILTER_DECORATION,
            SanctuaryItemCategory.Lighting => LocalizationDefDefines.FILTER_LIGHTS,
            SanctuaryItemCategory.Misc => LocalizationDefDefines.FILTER_OTHERFURNITURE,
            SanctuaryItemCategory.Wallpaper or SanctuaryItemCategory.Flooring => LocalizationDefDefines.FILTER_WALLSANDFLOORS,
            _ => null,
        };
        // Among currencies only the lockpick has a filter. The guard compares this definition's
        // own id, and other currencies fall through to null.
        yield return GetComponent<ItemDefComponent>()?.itemType switch
        {
            ItemType.Clothing => LocalizationDefDefines.FILTER_CLOTHING,
            ItemType.Furniture => LocalizationDefDefines.FILTER_FURNITURE,
            ItemType.Ingredient => LocalizationDefDefines.FILTER_INGREDIENTS,
            ItemType.Dye => LocalizationDefDefines.FILTER_DYES,
            ItemType.Currency when defID == CraftableItemDefDefines.CURRENCY_LOCKPICK => LocalizationDefDefines.FILTER_LOCKPICKS,
            _ => null,
        };
        // The null case must stay first, because the last case would otherwise match a missing
        // component and list colourless items under light colours. The limit itself counts as
        // light: V = 0.49 is dark, V = 0.5 is light.
        yield return GetComponent<ColorDefComponent>() switch
        {
            null => null,
            { color.V: < 0.5f } => LocalizationDefDefines.FILTER_DARKCOLORS,
            _ => LocalizationDefDefines.FILTER_LIGHTCOLORS,
        };
        yield return GetComponent<RarityDefComponent>()?.rarity switch
        {
            Rarity.Common => LocalizationDefDefines.RARITY_COMMON,
            Rarity.Uncommon => LocalizationDefDefines.RARITY_UNCOMMON,
            Rarity.Rare => LocalizationDefDefines.RARITY_RARE,
            Rarity.Epic => LocalizationDefDefines.RARITY_EPIC,
            _ => null,
        };
    }
}
