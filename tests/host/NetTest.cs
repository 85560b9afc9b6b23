/*
 * Gives tests a running game core, connected to the test's server without a scene, and two ways to
 * be a player on it. `LogIn` uses the game's own static network manager, while `Enter` opens a
 * separate `Guest` connection, so one test can have several players. Both first get a user id and
 * token over HTTP through `Authenticate`, then log in on the game connection with them.
 * `StartGame` has to come first, because the web address and the game's connection come from the
 * network manager that it sets up. Waiting goes through `Until`, which asks a condition again and
 * again instead of blocking on it.
 */
using System.Text.Json.Nodes;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.Tests;

/// <summary>Base of tests that need the game's network and the real server, but no scene.</summary>
public abstract class NetTest : GameTest
{
    protected static string Web => NetworkManager.Environment!.serviceApiHost;

    protected void StartGame(Action<GameCore>? fill = null)
    {
        new SceneObject("Core").Add<GameCore>(core =>
        {
            core.messageManager = Template<MessageManager>("core/MessageManager");
            core.globalSettingsManager = Template<GlobalSettingsManager>("core/GlobalSettingsManager");
            core.chartDataManager = Template<ChartDataManager>("data/ChartDataManager");
            core.networkManager = Template<NetworkManager>("net/NetworkManager");
            // Comes after the assignments above, so a test can replace one of these templates as
            // well as add others.
            fill?.Invoke(core);
        });
        Until(() => Core.Loaded);
        NetworkManager.SwitchServer(ServerAddress.Host);
        NetworkManager.InitializeConnections();
    }

    protected static T Template<T>(string path) where T : Component => Assets.Load<SceneObject>(path)!.Get<T>()!;

    /// <summary>
    /// Asks for completion instead of blocking on the task. `GetResult` then throws a failed task's
    /// own exception, not an `AggregateException` around it.
    /// </summary>
    protected T Await<T>(Task<T> task)
    {
        Until(() => task.IsCompleted);
        return task.GetAwaiter().GetResult();
    }

    /// <summary>
    /// Takes the errors of a lost connection off the list. The game wants to show a message about it, but these tests have no interface.
    /// </summary>
    protected void ExpectReset()
    {
        Run(1);
        ExpectError("Server connection lost: Unknown");
        ExpectError("Reset: LOST_SERVER_CONNECTION");
        ExpectError("UI_Reset");
    }


    /// <summary>Gets a client token, as the real game does: by answering the server's challenge.</summary>
    protected string ClientToken()
    {
        var asked = JsonNode.Parse(Await(WebUtils.GetAsync($"{Web}/ca/request-token", false)).body!)!;
        string answer =
            ClientChallenge.Answer((string)asked["challenge"]!, (string)asked["iv"]!, NetworkManager.Environment!.clientKey, ServerTime.GetUtcNow());
        // The answer to the challenge travels in the path, and the body of the response carries
        // the token.
        var answered = Await(WebUtils.PostJsonAsync($"{Web}/ca/auth/test/{answer}", false));
        Assert.True(answered.isSuccess);
        return (string)JsonNode.Parse(answered.body!)!["authorization_key"]!;
    }

    protected (int Status, JsonObject Answer) Post(string path, JsonObject body, string? token = null)
    {
        var headers = new List<KeyValuePair<string, string>> { new("Content-Type", "application/json"), new("Authorization", $"Bearer {token}") };
        var response = Await(WebUtils.PostAsync(Web + path, System.Text.Encoding.UTF8.GetBytes(body.ToJsonString()), headers));
        // A body that is null, empty or doesn't start with a brace gives an empty object, so a
        // test of a refused request can still check the status.
        return (response.status, response.body?.StartsWith('{') == true ? (JsonObject)JsonNode.Parse(response.body)! : []);
    }

    /// <summary>
    /// Asks for a new client token at each call, so one login makes three web requests.
    /// </summary>
    protected (int Status, JsonObject Answer) Authenticate(string email, string password) =>
        Post("/a/authenticate", new JsonObject { ["username"] = email, ["password"] = password }, ClientToken());

    protected string PasswordOf(string email) => SeedAccounts.PasswordOf(email, Path.Combine(DataFolder, "server"));


    protected ServerLoginResponse LogIn(string email = SeedAccounts.Ready)
    {
        var (status, answer) = Authenticate(email, PasswordOf(email));
        Assert.Equal(200, status);
        NetworkManager.UUID = (string)answer["uuid"]!;
        NetworkManager.autoLoginAuthToken = (string)answer["auth_token"]!;
        Assert.True(Await(NetworkManager.ServerConnection!.Connect(null)));
        return Await(NetworkManager.ServerConnection.Login(NetworkManager.UUID, NetworkManager.autoLoginAuthToken, 0));
    }


    private readonly List<Guest> _guests = [];

    protected Guest Connect()
    {
        var guest = new Guest(ServerAddress.Current!.Game);
        // Noted before the wait, so `Dispose` also closes a guest that the server never accepts.
        _guests.Add(guest);
        Until(() => guest.Pump().IsAccepted);
        return guest;
    }

    /// <param name="session">After a lost connection, the number of the player's last session.</param>
    protected Guest Enter(string email, int session = 0)
    {
        var (_, account) = Authenticate(email, PasswordOf(email));
        var guest = Connect();
        guest.LogIn((string)account["uuid"]!, (string)account["auth_token"]!, session);
        // The reply only shows up by pumping, so each check pumps the guest again.
        Until(() => guest.Pump().Reply is not null);
        Assert.Equal(1, (int)guest.Reply!["status"]!);
        return guest;
    }

    protected XtReader Expect(Guest guest, XtCmd cmd)
    {
        // Keeps what the successful `Take` returned. That call removes the command from the guest,
        // so it can't be asked for twice.
        XtReader? command = null;
        Until(() => (command = guest.Take(cmd)) is not null, what: $"{cmd}");
        return command!;
    }

    public override void Dispose()
    {
        _guests.ForEach(guest => guest.Dispose());
        base.Dispose();
    }
}
