using System.Text.Json.Nodes;

/// <summary>A look of the player's home: its house, its island and all objects in it.</summary>
public class SanctuaryLookItemComponent : InfoItemComponent<SanctuaryInfo>
{
    private const string PlacementKey = "placementInfo";

    private SanctuaryClassDefComponent? _classDefComponent;

    public bool IsPrimaryLook => item.HasComponent<PrimaryLookItemComponent>();

    public string? Name
    {
        get => item.GetComponent<NameItemComponent>()?.value;
        set => item.GetComponent<NameItemComponent>()?.value = value ?? "";
    }

    public bool IsEmpty => string.IsNullOrEmpty(Name);

    public SanctuaryClassDefComponent? ClassDefComponent
    {
        get
        {
            string? id = item.GetDefComponent<SanctuaryLookDefComponent>()?.sanctuaryClassDefID;
            return _classDefComponent is not null && _classDefComponent.defID == id
                ? _classDefComponent
                : _classDefComponent = CraftableItemChartData.GetDefComponentWithDefID<SanctuaryClassDefComponent>(id, true);
        }
    }

    public HouseItemComponent? GetHouseItem() => UserManager.Me?.Inventory.GetById(info.houseInvId)?.GetComponent<HouseItemComponent>();
    public IslandItemComponent? GetIslandItem() => UserManager.Me?.Inventory.GetById(info.islandInvId)?.GetComponent<IslandItemComponent>();

    public override ItemComponent ParseJsonOverride(JsonNode? jsonData)
    {
        ReadFields(jsonData);
        if (jsonData?["info"]?[PlacementKey] is { } placement)
            info.placementInfo = new PlacementInfo { placement = new Inventory(placement) };
        return this;
    }

    public override JsonNode ToJsonOverride()
    {
        var json = WriteFields();
        if (info.placementInfo is { } placed)
            json["info"]![PlacementKey] = placed.placement.ToJson();
        return json;
    }
}

/// <summary>The data of a home's look.</summary>
public class SanctuaryInfo : BaseInfo
{
    public string houseDefID = "";
    public string islandDefID = "";

    // Saved looks have these ids under both spellings.
    public string houseDefId = "";
    public string islandDefId = "";

    public string houseInvId = "";
    public string islandInvId = "";
    public string classInvId = "";

    [Runtime] public PlacementInfo? placementInfo;
}

/// <summary>All objects in a home, with their places.</summary>
public class PlacementInfo
{
    public Inventory placement = new();
}
