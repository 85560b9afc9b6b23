/// <summary>A row for one body part. The part that the creature has is marked.</summary>
public class UI_LazyListItem_BodyPart : UI_LazyListItem<ActorBodyPartDefComponent>
{
    [Authored] private UI_ItemImage _itemImage;
    [Authored] private KxTextLabel _nameText;

    public override void Setup(Action<UI_LazyListItem<ActorBodyPartDefComponent>> inOnClicked, ActorBodyPartDefComponent inData,
        UI_LazyItemList<ActorBodyPartDefComponent> inItemList)
    {
        base.Setup(inOnClicked, inData, inItemList);
        SceneObject.Name = inData.defName;
        _itemImage.Setup(inData.def, inInfo: UI_Stage_Avatar.EditedLook);
        Refresh();
    }

    public override void Refresh()
    {
        base.Refresh();
        if (Data is null)
            return;
        var worn = UI_Stage_Avatar.EditedLook?.GetAttachedBodyPartForNode(Data.bodyPartNodeDefID);
        Button.OrNull()?.SetIsOnNoNotify(worn?.bodyPartDefID == Data.defID);
        _nameText.Text = Data.GetComponent<LocalizedNameDefComponent>()?.LocalizedName ?? Data.defName;
    }

    /// <summary>Does nothing: the creature's part is marked, not the clicked one.</summary>
    public override void MarkAsSelected(bool inIsSelected) { }
}
