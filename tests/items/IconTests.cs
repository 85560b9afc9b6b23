/*
 * Asks IconManager for updating 3D pictures and looks at the icon target behind them. One test
 * travels to another level and expects the target to live on; the other checks that a target stays
 * active only for a model that moves.
 */
namespace Tamsel.Items.Tests;

/// <summary>Pictures of creatures in the interface.</summary>
public class IconTests : WorldTest
{
    [Fact]
    public void A_creature_stays_in_its_picture_while_the_player_travels()
    {
        Arrive();
        var picture = new SceneObject("Face", rect: true).Add<TexturePicture>();
        // Without this the picture would go with the old scene, and the test would say nothing
        // about its target.
        picture.SceneObject.KeepAcrossScenes();
        var icons = IconManager.instance!;
        icons.AssignIconToRawImage(null, ActorNPCChartData.GetDefWithDefID(ActorNPCDefDefines.ACTOR_ICON_HUD),
            UserManager.Me!.ActiveAvatarAppearance, picture, in3DAnimationType: Icon3DAnimationType.Updating, inForce3D: true);
        Until(() => icons.GetIconTargetFromRawImage(picture).Exists());
        Travel(LevelDefDefines.MARKETPORT);
        // Leaves time for a late cleanup after the journey to show itself.
        Run(1);
        Assert.True(icons.GetIconTargetFromRawImage(picture).Exists());
    }

    [Fact]
    public void Models_that_never_move_are_drawn_once()
    {
        Arrive();
        Assert.False(IsDrawnAgain(CraftableItemChartData.GetDefWithDefName("Clothing_SailorCap")!, null));
        Assert.True(IsDrawnAgain(ActorNPCChartData.GetDefWithDefID(ActorNPCDefDefines.ACTOR_ICON_HUD)!, UserManager.Me!.ActiveAvatarAppearance));
    }

    /// <summary>
    /// Both models are requested as Updating, so a different result comes from the model itself.
    /// The texture shows that drawing has begun; a second later the target's Active tells whether
    /// it still goes on.
    /// </summary>
    private bool IsDrawnAgain(BaseDef thing, BaseInfo? look)
    {
        var picture = new SceneObject("Thing", rect: true).Add<TexturePicture>();
        IconManager.instance!.AssignIconToRawImage(null, thing, look, picture, in3DAnimationType: Icon3DAnimationType.Updating, inForce3D: true);
        Until(() => picture.Texture.Exists());
        Run(1);
        return IconManager.instance!.GetIconTargetFromRawImage(picture)!.Active;
    }
}
