/// <summary>Words by which lists can be narrowed to some of their entries.</summary>
[ChartComponent("Filter")]
public class FilterDefComponent : DefComponent
{
    private const string Shell = "8372";

    [ChartList, ChartDef("Localization", "LocalizationTemplate")] public List<string> localizedFilterDefIds = [];
    private List<string>? _filters;

    /// <summary>Its own ones, then those that follow from the def's other components.</summary>
    public List<string> Filters
    {
        get
        {
            if (_filters is not null)
                return _filters;
            _filters = [.. localizedFilterDefIds.Select(id => LocalizationChartData.GetDefWithDefID(id, true)?.localizedString).OfType<string>().Where(text => text.Length > 0)];
            foreach (string? id in AutomaticFilters())
            {
                if (id is not null && LocalizationChartData.GetDefWithDefID(id, true) is { } text)
                    _filters.Add(text.localizedString);
            }
            return _filters;
        }
    }

    private IEnumerable<string?> AutomaticFilters()
    {
        yield return GetComponent<ActorClothingDefComponent>()?.attachNodeGroupDefID switch
        {
            "1364" => "15078",
            "654" => "15079",
            "13958" => "15080",
            "630" => "15081",
            "1788" => "15082",
            "628" => "15083",
            "643" => "15084",
            "634" => "15085",
            "640" => "15086",
            "13960" => "15087",
            "13959" => "15088",
            "649" => "15089",
            _ => null,
        };
        yield return GetComponent<ItemDefComponent>()?.itemType switch
        {
            ItemType.Clothing => "15815",
            ItemType.Furniture => "15816",
            ItemType.Ingredient => "15814",
            ItemType.Dye => "15817",
            ItemType.Currency when defID == Shell => "15820",
            _ => null,
        };
        yield return GetComponent<ColorDefComponent>() is not { } color ? null : color.color.V < 0.5f ? "15850" : "15849";
        yield return GetComponent<RarityDefComponent>()?.rarity switch
        {
            Rarity.Common => "16976",
            Rarity.Uncommon => "16977",
            Rarity.Rare => "16978",
            Rarity.Epic => "16979",
            _ => null,
        };
    }
}
