/// <summary>A piece of clothing in a look.</summary>
[Authored]
public class ActorInfoClothingItem
{
    /// <summary>The id of the item in the player's inventory; "-1" if there is none.</summary>
    public string itemInvID = "-1";
    [ChartDef("CraftableItem")] public string clothingItemDefID = "";
    public bool attached;

    [Authored] private HSVColor _clothingColor1HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor2HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor3HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor4HSV = new(0.5f, 0.5f, 0.5f);

    /// <summary>
    /// DefOf compares the id of this definition with clothingItemDefID, so a changed id is looked
    /// up again on the next read.
    /// </summary>
    private ActorClothingDefComponent? _clothingDefComponent;

    /// <summary>
    /// Must be declared because the constructor below removes the implicit one. An item made this
    /// way has no inventory id and four grey colours.
    /// </summary>
    public ActorInfoClothingItem() { }

    /// <summary>
    /// An item without a definition id gets an empty string, so clothingItemDefID isn't null here.
    /// The piece starts unattached; the caller has to set attached.
    /// </summary>
    public ActorInfoClothingItem(ColorableItemComponent inItem)
    {
        (itemInvID, clothingItemDefID) = (inItem.item.Id, inItem.item.defID ?? "");
        CopyColors(inItem);
    }

    /// <summary>
    /// Copies the colours once. If the item is given others later, this has to be called again, and
    /// the look has to be marked dirty separately.
    /// </summary>
    public void CopyColors(ColorableItemComponent inItem)
    {
        _clothingColor1HSV = inItem.color1HSV;
        _clothingColor2HSV = inItem.color2HSV;
        _clothingColor3HSV = inItem.color3HSV;
        _clothingColor4HSV = inItem.color4HSV;
    }

    /// <summary>
    /// Takes over only the colours. The ids and attached stay, so a piece can borrow the colours of
    /// a different one.
    /// </summary>
    public void CopyColors(ActorInfoClothingItem inEntry)
    {
        _clothingColor1HSV = inEntry._clothingColor1HSV;
        _clothingColor2HSV = inEntry._clothingColor2HSV;
        _clothingColor3HSV = inEntry._clothingColor3HSV;
        _clothingColor4HSV = inEntry._clothingColor4HSV;
    }

    // Changing these doesn't update any creature. Call ActorInfo.SetDirty afterwards.
    public HSVColor ClothingColor1HSV { get => _clothingColor1HSV; set => _clothingColor1HSV = value; }
    public HSVColor ClothingColor2HSV { get => _clothingColor2HSV; set => _clothingColor2HSV = value; }
    public HSVColor ClothingColor3HSV { get => _clothingColor3HSV; set => _clothingColor3HSV = value; }
    public HSVColor ClothingColor4HSV { get => _clothingColor4HSV; set => _clothingColor4HSV = value; }

    public ActorClothingDefComponent? ClothingDefComponent => ActorInfo.DefOf(ref _clothingDefComponent, clothingItemDefID);

    /// <summary>
    /// Needed when a definition is exchanged under the same id, since DefOf notices only a
    /// different id and would keep returning the old component.
    /// </summary>
    [NotYetUsed("For authoring tools that exchange definitions while the game runs.")]
    public void ResetCaches() => _clothingDefComponent = null;
}
