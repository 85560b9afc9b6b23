using System.Text.Json.Nodes;

/// <summary>A look of the player's home: its house, its island and all objects in it.</summary>
public class SanctuaryLookItemComponent : InfoItemComponent<SanctuaryInfo>, ISavedLook<SanctuaryLookItemComponent>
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

    /// <summary>The name of the room in which a thing is. Empty if the thing isn't in the home.</summary>
    public string NameOfRoomWith(Item thing)
    {
        if (info.placementInfo?.placement.GetById(thing.Id)?.GetComponent<PlacedItemComponent>() is not { } placed)
            return "";
        // Coverings have the number of their room, other things that of their surface.
        int room = placed.gridId is >= 0 and < SanctuaryLimits.SurfacesPerRoom ? placed.gridId : SanctuaryLimits.RoomOfSurface(placed.gridId);
        if (room == SanctuaryLimits.Garden)
            return LocalizationChartData.GetString(LocalizationDefDefines.SANCTUARY_OUTSIDE);
        return GetHouseItem()?.roomData.Find(data => data.roomIndex == room)?.roomName is { Length: > 0 } name
            && !SanctuaryController.IsFirstName(name, room) ? name
            : LocalizationChartData.Format(LocalizationDefDefines.SANCTUARY_ROOM, (char)('A' + room));
    }

    /// <summary>Gives another look the same house and objects.</summary>
    [NotYetUsed("For copies of a saved home.")]
    public void CopyOver(SanctuaryLookItemComponent otherItem)
    {
        otherItem.ReadFields(WriteFields());
        if (info.placementInfo is { } placed)
            otherItem.info.placementInfo = new PlacementInfo { placement = new Inventory(placed.placement.ToJson()) };
    }

    /// <summary>Saves a copy of the home's look under a name.</summary>
    /// <returns>Whether the server has saved it.</returns>
    public async Task<bool> SaveLookToSlot(SanctuaryLookItemComponent inTargetSlot, string? inSaveSlotName)
    {
        if (!IsPrimaryLook)
            Dbg.LogError("Error: Can Only save primary looks to slots!");
        else if (inTargetSlot.IsPrimaryLook)
            Dbg.LogError("Error: Can't save a primary look into another primary look");
        else if (string.IsNullOrEmpty(inSaveSlotName))
            Dbg.LogError("Error: Save Slot must be given a name!");
        else if (inTargetSlot.Name == inSaveSlotName && SanctuaryController.instance.OrNull() is not { IsSaving: true }
            && JsonNode.DeepEquals(inTargetSlot.ToJsonOverride(), ToJsonOverride()))
            return true;
        else
        {
            // The server copies the look, and sends the slot with it. So a refusal leaves the slot as it was.
            return await SanctuaryXtHandler.RequestSanctuaryLookSave(inTargetSlot, inSaveSlotName) is { Success: true };
        }
        return false;
    }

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
    [ChartDef("CraftableItem")] public string houseDefID = "";
    [ChartDef("CraftableItem")] public string islandDefID = "";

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
