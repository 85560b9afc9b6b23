/// <summary>Shows a creature with a certain look.</summary>
public class UI_AvatarLookImage : UI_LookImage<AvatarLookItemComponent>
{
    protected override void AssignIcon(IconManager icons, AvatarLookItemComponent look, TexturePicture image)
    {
        // The player may have dyed the clothes since the look was saved. It comes back in their present colours.
        if (UserManager.Me is { } me && look != me.ActiveAvatarLookItem)
            look.info.SyncInventoryItems(me.Inventory);
        icons.AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_HUD), look.info, image,
            Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }
}
