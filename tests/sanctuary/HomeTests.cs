namespace Tamsel.Sanctuary.Tests;

/// <summary>Players go to their homes and through their houses.</summary>
public class HomeTests : WorldTest
{
    private static SanctuaryController Home => SanctuaryController.instance!;
    private static Transform Creature => Avatar_Local.instance!.Transform;

    [Fact]
    public void The_owner_goes_through_the_house()
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Assert.True(Home.hasInitialized && SanctuaryManager.mySanctuary && !Home.isInterior);
        Assert.Equal("My home", Home.sanctuaryName);
        Frames(30);
        Assert.True(Avatar_Local.instance!.IsGrounded, $"{Creature.Position}");

        // Through the door of the house, and out again.
        Creature.Position = Home.portalToInterior!.Transform.Position;
        Until(() => Home.currentRoom.OrNull() is { entry: true }, what: "the entry room");
        Frames(60);
        Assert.True(Avatar_Local.instance.IsGrounded);
        Assert.Equal(PlayerCameraMode.SanctuaryInterior, PlayerCamera.instance!.Mode);
        Creature.Position = Home.currentRoom!.entryData.portal!.Position;
        Until(() => !Home.isInterior, what: "the garden");
        Frames(60);
        Assert.Equal(PlayerCameraMode.WorldExterior, PlayerCamera.instance.Mode);
    }
}
