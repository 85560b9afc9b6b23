/// <summary>Shapes of eyes, or of pupils, to choose from.</summary>
public class UI_LazyItemList_EyeDecal : UI_LazyItemList<BaseDef>
{
    public enum EyeDecalType { Eye = 1, Pupil = 2 }

    /// <summary>Stands before all others.</summary>

    [Authored] private UI_LazyListItem_EyeDecal _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_EyeDecal? _detailPanelReference;
    [Authored] private EyeDecalType _eyeDecalType = EyeDecalType.Eye;

    private readonly List<BaseDef> _dataItems = [];

    private static ActorInfo? Look => UI_Stage_Avatar.instance.OrNull()?.CurrentLook?.ClonedInfo;

    public bool DesignerMode => UI_CustomizationControl.DesignMode;

    protected override void OnDisable()
    {
        OnItemSelected -= OnDecalSelected;
        ClearAllData();
        _dataItems.Clear();
    }

    public override void Setup()
    {
        OnItemSelected -= OnDecalSelected;
        OnItemSelected += OnDecalSelected;
        if (_dataItems.Count == 0 && Look is { } look)
        {
            var choices = _eyeDecalType switch { EyeDecalType.Eye => look.EyeShapeDefs, EyeDecalType.Pupil => look.EyePupilDefs, _ => [] };
            _dataItems.AddRange(choices.OrderBy(static def => def.defID != CraftableItemDefDefines.EYEPUPIL_STANDARD));
        }
        base.Setup();
    }

    public void OnDecalSelected(BaseDef? inDef)
    {
        if (inDef is null)
            return;
        if (_eyeDecalType == EyeDecalType.Pupil)
            Look?.SetPupilShape(inDef);
        else
            Look?.SetEyeShape(inDef);
        foreach (var def in _dataItems)
            RowOf(def).OrNull()?.Refresh();
    }

    protected override List<BaseDef> GetDataItems() => _dataItems;
    protected override UI_LazyListItem<BaseDef> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<BaseDef>? GetDetailPanelReference() => _detailPanelReference;

    /// <summary>They stay as they were collected.</summary>
    protected override void SortData() { }
}

/// <summary>Knows which shape was chosen.</summary>
public class UI_LazyListItemDetailPanel_EyeDecal : UI_LazyListItemDetailPanel<BaseDef>;
