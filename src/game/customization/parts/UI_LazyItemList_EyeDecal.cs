/// <summary>The shapes of eyes or pupils that the player can choose.</summary>
public class UI_LazyItemList_EyeDecal : UI_LazyItemList_CreatureChoices<BaseDef>
{
    /// <summary>
    /// The values start at 1, so a stored 0 is neither kind, and FindChoices then gives an empty
    /// list.
    /// </summary>
    public enum EyeDecalType { Eye = 1, Pupil = 2 }

    [Authored] private UI_LazyListItem_EyeDecal _itemTemplateReference;
    [Authored] private UI_LazyListItemDetailPanel_EyeDecal? _detailPanelReference;
    [Authored] private EyeDecalType _eyeDecalType = EyeDecalType.Eye;

    /// <summary>The standard pupil comes first.</summary>
    protected override IEnumerable<BaseDef> FindChoices(ActorInfo look)
    {
        IEnumerable<BaseDef> choices = _eyeDecalType switch
        {
            EyeDecalType.Eye => look.EyeShapeDefs,
            EyeDecalType.Pupil => look.EyePupilDefs,
            _ => [],
        };
        // False sorts before true, and OrderBy keeps equal keys in their order. The list A,
        // standard, B has the keys true, false, true and becomes standard, A, B. A list without
        // the standard pupil stays as it was.
        return choices.OrderBy(static def => def.defID != CraftableItemDefDefines.EYEPUPIL_STANDARD);
    }

    protected override void Apply(BaseDef? choice) => OnDecalSelected(choice);

    public void OnDecalSelected(BaseDef? inDef)
    {
        // No choice leaves the creature's shape alone; it does not remove it.
        if (inDef is null)
            return;
        if (_eyeDecalType == EyeDecalType.Pupil)
            UI_Stage_Avatar.EditedLook?.SetPupilShape(inDef);
        else
            UI_Stage_Avatar.EditedLook?.SetEyeShape(inDef);
        // The rows read their mark from the look, so they are refreshed after the change: the old
        // shape's row loses its mark and the new one gains it.
        RefreshRows();
    }

    protected override UI_LazyListItem<BaseDef> GetListItemPrefab() => _itemTemplateReference;
    protected override UI_LazyListItemDetailPanel<BaseDef>? GetDetailPanelReference() => _detailPanelReference;
}

/// <summary>Keeps the chosen shape. Shows nothing.</summary>
public class UI_LazyListItemDetailPanel_EyeDecal : UI_LazyListItemDetailPanel<BaseDef>;
