using Tamsel.Protocol;

namespace Tamsel.Offline.Tests;

/// <summary>Playing without any server, as developers can.</summary>
public class OfflineTests : WorldTest
{
    [Fact]
    public void Walk_from_land_to_land_and_home()
    {
        Server.Dispose();
        ServerAddress.Current = null;
        InstalledContent.Folder = Assets.FindFolder();
        Runtime_FakeServer.Runtime_FakeServer_Init("island");
        UntilIn(Island);
        ExpectFramesWithoutGarbage();
        Assert.True(NetworkManager.IsFakeServer);
        Assert.False(NetworkManager.IsLoggedIn);

        var things = UserManager.Me!.Inventory;
        Assert.All(things.GetAllOfType(ItemType.Currency), static money => Assert.Equal(999999, money.GetComponent<QuantityItemComponent>()!.value));
        Assert.All(things.GetAllOfType(ItemType.Ingredient),
            static stack => Assert.InRange(stack.GetComponent<QuantityItemComponent>()!.value, 10, 999));
        Assert.NotEmpty(things.GetAllOfType(ItemType.Clothing));

        Travel(LevelDefDefines.MARKETPORT);
        ExpectFramesWithoutGarbage();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Assert.True(SanctuaryManager.mySanctuary);
        Assert.True(SanctuaryManager.sanctuaryHasLoaded);
        ExpectFramesWithoutGarbage();

        // Starting over leads back to the level, since nobody can log in.
        CoreSharedUtils.CoreReset(SplashError.NONE, ErrorCode.None);
        Until(static () => !NetworkManager.IsFakeServer, what: "the end of the old game");
        UntilIn(Island);
    }

    /// <summary>While the player stands still, most frames allocate nothing. The others begin something, such as a sound or a tween.</summary>
    private static void ExpectFramesWithoutGarbage()
    {
        int clean = 0;
        // At first, things of the level may still be loading.
        for (int round = 0; round < 10 && clean < 30; round++)
        {
            Run(1);
            clean = 0;
            for (int i = 0; i < 60; i++)
            {
                long before = GC.GetAllocatedBytesForCurrentThread();
                GameLoop.Frame(0.02f);
                clean += GC.GetAllocatedBytesForCurrentThread() == before ? 1 : 0;
            }
        }
        Assert.InRange(clean, 30, 60);
    }
}
