using System.Text.Json.Nodes;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>Base of tests that need a logged-in player with items.</summary>
public abstract class ItemsTest : NetTest
{
    protected static MyUserInfo Me => UserManager.Me!;

    protected void Enter(string email = SeedAccounts.Ready, Action<GameCore>? fill = null)
    {
        StartGame(core =>
        {
            core.userManager = Template<UserManager>("login/UserManager");
            core.inventoryHelperManager = Template<InventoryHelperManager>("items/InventoryHelperManager");
            core.gameSettingsManager = Template<GameSettingsManager>("settings/GameSettingsManager");
            fill?.Invoke(core);
        });
        LogInWithItems(email);
    }

    /// <summary>Starts the whole game with its interface, but without a level, and logs in.</summary>
    protected void EnterMain()
    {
        Scenes.Load("Main");
        Until(() =>
        {
            // Stops the game from going on to the main menu.
            RoomManager.instance.OrNull()?.StopAllRoutines();
            return Core.Loaded;
        });
        LogInWithItems(SeedAccounts.Ready);
    }

    protected void LogInWithItems(string email)
    {
        Assert.Equal(LoginStatus.Success, Await(LoginHelper.Login(email, PasswordOf(email))).Status);
    }

    /// <summary>Changes the player's items on the server.</summary>
    private protected void OnServer(Action<Player, Tamsel.Server.Items> work) =>
        OnServer(() => work(Part<Players>().Find(NetworkManager.UUID!)!, Part<Tamsel.Server.Items>()));

    private protected static JsonObject Amount(int quantity) => new() { ["Quantity"] = new JsonObject { ["quantity"] = quantity } };
}
