/// <summary>One piece of clothing that a look wears.</summary>
[Authored]
public partial class ActorInfoClothingItem
{
    /// <summary>The item of the inventory that it comes from; "-1" if none.</summary>
    public string itemInvID = "-1";
    public string clothingItemDefID = "";
    public bool attached;

    [Authored] private HSVColor _clothingColor1HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor2HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor3HSV = new(0.5f, 0.5f, 0.5f);
    [Authored] private HSVColor _clothingColor4HSV = new(0.5f, 0.5f, 0.5f);
}
