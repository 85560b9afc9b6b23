/// <summary>The parts that the player may put on one place of the creature's body.</summary>
public class UI_LazyItemList_BodyPart : UI_LazyItemList<ActorBodyPartDefComponent>
{
    [Authored] private UI_LazyListItem_BodyPart _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_BodyPart? _detailPanelReference;

    /// <summary>The place.</summary>
    [Authored, ChartDef("ActorBodyPartNode")] private string _bodyPartNodeDefId = "";

    private readonly List<ActorBodyPartDefComponent> _dataItems = [];

    private static ActorInfo? Look => UI_Stage_Avatar.instance.OrNull()?.CurrentLook?.ClonedInfo;

    protected override void OnDisable()
    {
        OnItemSelected -= OnBodyPartSelected;
        ClearAllData();
        _dataItems.Clear();
    }

    public override void Setup()
    {
        OnItemSelected -= OnBodyPartSelected;
        OnItemSelected += OnBodyPartSelected;
        if (_dataItems.Count == 0 && Look is { ClassDefComponent: { } species })
            _dataItems.AddRange(Choices(species).OrderBy(static part => !part.blank));
        base.Setup();
    }

    /// <summary>To have nothing there is always possible.</summary>
    private IEnumerable<ActorBodyPartDefComponent> Choices(ActorClassDefComponent species) => UI_CustomizationControl.DesignMode
        ? species.GetBodyPartsForNode(_bodyPartNodeDefId)
        : species.GetBodyPartsForNode(_bodyPartNodeDefId).Where(static part => part.blank)
            .Union(species.GetAllOwnedBodyPartsForActorByNode(species.defID, _bodyPartNodeDefId));

    public void OnBodyPartSelected(ActorBodyPartDefComponent? inDef)
    {
        if (inDef is null)
            return;
        Look?.SetBodyPart(inDef);
        foreach (var part in _dataItems)
            RowOf(part).OrNull()?.Refresh();
    }

    protected override List<ActorBodyPartDefComponent> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<ActorBodyPartDefComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<ActorBodyPartDefComponent>? GetDetailPanelReference() => _detailPanelReference;

    /// <summary>They stay as they were collected.</summary>
    protected override void SortData() { }
}

/// <summary>Knows which part was chosen.</summary>
public class UI_LazyListItemDetailPanel_BodyPart : UI_LazyListItemDetailPanel<ActorBodyPartDefComponent>;
