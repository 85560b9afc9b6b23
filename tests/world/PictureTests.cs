/*
 * Draws a creature into a picture of the interface, travels to another land and checks that the
 * creature behind the picture still exists.
 */
namespace Tamsel.World.Tests;

/// <summary>Pictures of creatures in the interface.</summary>
public class PictureTests : WorldTest
{
    [Fact]
    public void A_creature_stays_in_its_picture_while_the_player_travels()
    {
        Arrive();
        var picture = new SceneObject("Face", rect: true).Add<TexturePicture>();
        // Without this the picture itself would go with the old scene, and the test would say
        // nothing about the creature in it.
        picture.SceneObject.KeepAcrossScenes();
        var icons = IconManager.instance!;
        icons.AssignIconToRawImage(null, ActorNPCChartData.GetDefWithDefID(ActorNPCDefDefines.ACTOR_ICON_HUD),
            UserManager.Me!.ActiveAvatarAppearance, picture, in3DAnimationType: Icon3DAnimationType.Updating, inForce3D: true);
        Until(() => icons.GetIconTargetFromRawImage(picture).Exists());
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        UntilIn(LevelDefDefines.MARKETPORT);
        Run(1);
        Assert.True(icons.GetIconTargetFromRawImage(picture).Exists());
    }
}
