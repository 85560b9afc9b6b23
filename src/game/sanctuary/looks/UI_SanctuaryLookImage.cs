/// <summary>Shows the house of a look.</summary>
public class UI_SanctuaryLookImage : UI_LookImage<SanctuaryLookItemComponent>
{
    protected override void AssignIcon(IconManager icons, SanctuaryLookItemComponent look, TexturePicture image)
    {
        // A look without a house, or whose house has no item, assigns nothing, so this method
        // leaves the image unchanged.
        if (look.GetHouseItem()?.item is { } house)
            icons.AssignIconToRawImage(house, null, look.info, image);
    }
}
