/*
 * Starts the game with its built-in fake server, checks the inventory that this hands out, travels
 * to another land and home, and finally starts over. No login ever happens, so progress is seen
 * from the levels alone.
 */
using Tamsel.Protocol;

namespace Tamsel.World.Tests;

/// <summary>Playing without any server, as developers can.</summary>
public class OfflineTests : WorldTest
{
    [Fact]
    public void Walk_from_land_to_land_and_home()
    {
        // The real server and its address go first, so that the game can't connect to it. The
        // content then comes from the assets folder.
        Server.Dispose();
        ServerAddress.Current = null;
        InstalledContent.Folder = Assets.FindFolder();
        Runtime_FakeServer.Runtime_FakeServer_Init("island");
        UntilIn(Island);
        Assert.True(NetworkManager.IsFakeServer);
        Assert.False(NetworkManager.IsLoggedIn);

        var things = UserManager.Me!.Inventory;
        Assert.All(things.GetAllOfType(ItemType.Currency), static money => Assert.Equal(999999, money.GetComponent<QuantityItemComponent>()!.value));
        Assert.All(things.GetAllOfType(ItemType.Ingredient),
            static stack => Assert.InRange(stack.GetComponent<QuantityItemComponent>()!.value, 10, 999));
        Assert.NotEmpty(things.GetAllOfType(ItemType.Clothing));

        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        UntilIn(LevelDefDefines.MARKETPORT);
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Assert.True(SanctuaryManager.mySanctuary);
        Assert.True(SanctuaryManager.sanctuaryHasLoaded);

        // Starting over leads back to the level, since nobody can log in.
        CoreSharedUtils.CoreReset(SplashError.NONE, ErrorCode.None);
        // The flag falls between the old game and the new one. Waiting for that makes sure that
        // the island below belongs to the new game.
        Until(static () => !NetworkManager.IsFakeServer, what: "the end of the old game");
        UntilIn(Island);
        ExpectErrors("Reset: NONE");
    }
}
