/// <summary>A row for one shape of eyes or pupils. The shape that the creature has is marked.</summary>
public class UI_LazyListItem_EyeDecal : UI_LazyListItem<BaseDef>
{
    [Authored] private Picture _iconImage;
    [Authored] private KxTextLabel? _nameText;

    public override void Setup(Action<UI_LazyListItem<BaseDef>> inOnClicked, BaseDef inData, UI_LazyItemList<BaseDef> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        SceneObject.Name = inData.defName;
        string? path = inData.GetComponent<BundleIDDefComponent>()?.BundleID;
        var shape = path is null or "" or "-1" ? null : ActorCacheManager.instance.OrFail().GetDecalSpriteByBundlePath(path);
        ShowPicture(inData, shape);
        if (inData.GetComponent<Icon2DDefComponent>()?.IconImageDef is { } icon)
        {
            CoreSharedUtils.SetIconUsingImageDefComponent(icon, _iconImage, CoreSharedUtils.EImageQuality.HQ,
                loaded => ShowPicture(inData, loaded.OrNull() ?? shape), setSprite: false);
        }
        Refresh();
    }

    /// <summary>An icon may come when the row shows another shape already.</summary>
    private void ShowPicture(BaseDef shape, Sprite? picture)
    {
        if (this.Exists() && Data == shape)
            (_iconImage.Sprite, _iconImage.Enabled) = (picture, picture.Exists());
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Data is null)
            return;
        var look = UI_Stage_Avatar.EditedLook;
        Button.OrNull()?.SetIsOnNoNotify(look is not null && (Data.defID == look.eyeShapeDefID || Data.defID == look.eyePupilDefID));
        if (_nameText.Exists())
            _nameText.Text = Data.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? Data.defName;
    }

    /// <summary>Does nothing: the creature's shape is marked, not the clicked one.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }
}
