/// <summary>The body parts that the player can use at one place of the creature's body.</summary>
public class UI_LazyItemList_BodyPart : UI_LazyItemList_CreatureChoices<ActorBodyPartDefComponent>
{
    [Authored] private UI_LazyListItem_BodyPart _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_BodyPart? _detailPanelReference;

    /// <summary>The place of the body.</summary>
    [Authored, ChartDef("ActorBodyPartNode")] private string _bodyPartNodeDefId = "";

    /// <summary>What the player sees here is no longer new. A pair of wings also has a part for the other species.</summary>
    public override void Setup()
    {
        base.Setup();
        foreach (var item in InventoryHelperManager.instance.OrNull()?.UnreadItems.ToArray() ?? [])
        {
            if (item.GetDefComponent<ActorBodyPartDefComponent>()?.bodyPartNodeDefID == _bodyPartNodeDefId)
                item.MarkAsRead();
        }
    }

    /// <summary>The blank part comes first. It stands for "nothing", so players can always choose it.</summary>
    protected override IEnumerable<ActorBodyPartDefComponent> FindChoices(ActorInfo look)
    {
        if (look.ClassDefComponent is not { } species)
            return [];
        var parts = species.GetBodyPartsForNode(_bodyPartNodeDefId);
        return (DesignerMode ? parts : parts.Where(static part => part.blank)
            .Union(species.GetAllOwnedBodyPartsForActorByNode(species.defID, _bodyPartNodeDefId))).OrderBy(static part => !part.blank);
    }

    protected override void Apply(ActorBodyPartDefComponent? choice) => OnBodyPartSelected(choice);

    public void OnBodyPartSelected(ActorBodyPartDefComponent? inDef)
    {
        if (inDef is null)
            return;
        UI_Stage_Avatar.EditedLook?.SetBodyPart(inDef);
        RefreshRows();
    }

    protected override UI_LazyListItem<ActorBodyPartDefComponent> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<ActorBodyPartDefComponent>? GetDetailPanelReference() => _detailPanelReference;
}

/// <summary>Keeps the chosen body part. Shows nothing.</summary>
public class UI_LazyListItemDetailPanel_BodyPart : UI_LazyListItemDetailPanel<ActorBodyPartDefComponent>;
