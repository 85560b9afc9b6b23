/// <summary>A row for one decal of the creature.</summary>
public class UI_LazyListItem_DecalEntry : UI_LazyListItem<ActorInfoDecalEntry>
{
    [Authored] private Picture _decalIconImage;
    [Authored] private KxTextLabel? _nameText;

    /// <summary>A switch that shows or hides the decal.</summary>
    [Authored] private TamselButton? _isVisible;

    public override void Setup(Action<UI_LazyListItem<ActorInfoDecalEntry>> inOnClicked, ActorInfoDecalEntry inData,
        UI_LazyItemList<ActorInfoDecalEntry> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        if (_nameText.Exists())
            _nameText.Text = DecalPictures.NameOf(inData.defID);
        DecalPictures.Show(_decalIconImage, inData.defID, inData.color1HSV);
        // Asks the look and not the entry, as an enabled decal can still be hidden while the
        // default decals are switched off. Without an edited look, the switch is off.
        _isVisible.OrNull()?.SetIsOnNoNotify(UI_Stage_Avatar.EditedLook?.Shows(inData) == true);
    }

    [Callable]
    public void ToggleBtnClicked_ShowHide(bool inOn)
    {
        if (Data is null || UI_Stage_Avatar.EditedLook is not { } look || look.GetDecalBodyPart(Data) is not { } part)
            return;
        look.SetDecalEnabled(inOn, Data, part);
        // A default decal can be enabled and yet not shown, because the default decals are off as
        // a group. The list then switches the group on and shows those rows again.
        if (inOn && !look.Shows(Data))
            (ItemList as UI_LazyItemList_DecalEntry).OrNull()?.ToggleBtnClicked_ShowDefaultDecals(true);
    }

    [Callable]
    public void BtnClicked_Remove()
    {
        // Leaves the row itself alone. The list listens to OnDecalRemoved and takes it away.
        if (Data is not null)
            UI_Stage_Avatar.EditedLook?.RemoveDecal(Data);
    }

    /// <summary>Rows show no selection, since a click opens the editor.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }
}

/// <summary>Names and pictures of decals for lists.</summary>
internal static class DecalPictures
{
    /// <summary>
    /// Prefers the localized name, then the name of the def. An unknown ID gives an empty text.
    /// </summary>
    internal static string NameOf(string defId) =>
        BaseDef.GetDef(defId, true) is { } def ? def.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? def.defName : "";

    internal static void Show(Picture image, string defId, HSVColor color)
    {
        string? path = BaseDef.GetDefComponent<BundleIDDefComponent>(defId, true)?.BundleID;
        image.Sprite = path is null ? null : ActorCacheManager.instance.OrFail().GetDecalSpriteByBundlePath(path);
        // Without a path or a sprite the picture is turned off, so that no blank area shows in the
        // color of the decal.
        image.Enabled = image.Sprite.Exists();
        image.Color = color.Color;
    }
}
