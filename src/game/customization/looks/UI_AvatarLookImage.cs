/// <summary>Shows a creature with a certain look.</summary>
public class UI_AvatarLookImage : UI_LookImage<AvatarLookItemComponent>
{
    protected override void AssignIcon(IconManager icons, AvatarLookItemComponent look, TexturePicture image)
    {
        var shown = look.info;
        // The player may have dyed the clothes since the look was saved. It comes back in their present colours. Only a copy gets them here:
        // the mirror saves a creature's new colours if they differ from those in its look.
        if (UserManager.Me is { } me && look != me.ActiveAvatarLookItem)
        {
            shown = shown.Clone<ActorInfo>();
            shown.SyncInventoryItems(me.Inventory);
        }
        icons.AssignIconToRawImage(null, BaseDef.GetDef(ActorNPCDefDefines.ACTOR_ICON_HUD), shown, image,
            Icon3DTextureSize.Medium, Icon3DAnimationType.Updating);
    }
}
