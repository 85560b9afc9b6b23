using System.Text.Json.Nodes;
using System.Text.Json;
using System.Xml.Linq;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Lets players who have a token of their account into the game.</summary>
[ServerPart]
internal sealed class GameLogin(Turns turns, Accounts accounts, Tokens tokens, Players players, Looks looks, Starters starters, Settings settings, TimeProvider time, ILogger<GameLogin> log)
{
    private const string Zone = "kxLogin";
    private static readonly DateTimeOffset _epoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.Zero);
    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };

    /// <summary>How long the player's last connection may take to notice that it has ended.</summary>
    private static readonly TimeSpan _patience = TimeSpan.FromSeconds(1);

    private static readonly TimeSpan _retry = TimeSpan.FromMilliseconds(50);

    private int _lastSession = 1;

    public async Task<bool> Handle(Session session, XElement login)
    {
        if (session.Player is not null || login.Attribute("z")?.Value != Zone)
            throw new FormatException("A login that is none, or a second one.");
        var name = LoginName.Read(login.Element("nick")?.Value ?? "");
        string token = login.Element("pword")?.Value ?? "";
        var status = LoginStatus.Error_InUse;
        for (var start = time.GetTimestamp(); status == LoginStatus.Error_InUse && time.GetElapsedTime(start) < _patience; )
        {
            status = turns.Take(() => TryEnter(session, name, token));
            if (status == LoginStatus.Error_InUse)
                await Task.Delay(_retry, time, session.Closed);
        }
        if (status == LoginStatus.Success)
            return true;
        log.LogInformation("A login was refused: {Status}", status);
        session.Post(Reply(new JsonObject { ["_cmd"] = "login", ["status"] = 0, ["statusId"] = (int)status }));
        return true; // the client closes, once it has read why
    }

    private LoginStatus TryEnter(Session session, LoginName name, string token)
    {
        if (settings.RequiredClientVersion is { Length: > 0 } required && required != name.Version)
            return LoginStatus.Error_ClientVersionMismatch;
        if (tokens.AccountOf(TokenKind.Account, token) is not { } uuid || uuid != name.Uuid || accounts.ByUuid(uuid) is not { } account)
            return LoginStatus.Error_InvalidLogin;
        if (account.IsSuspended)
            return LoginStatus.Error_Suspended;
        if (account.MustRename)
            return LoginStatus.Rename_Required;
        if (players.Find(uuid) is { } other)
        {
            // Only who knows the number of the running session goes on with it.
            if (name.SessionId != other.SessionId)
                return LoginStatus.Error_InUse;
            players.Leave(other);
            other.Session.Finish();
        }

        var player = new Player(session, turns, account, ++_lastSession) { Language = name.LanguageCode };
        (session.Player, session.LastSign) = (player, time.GetTimestamp());
        starters.GiveBodyPartsTo(player.Uuid);
        looks.Dress(player);
        turns.Send(session, SystemMessage.Text("logOK", 0, $"<login id='{account.Number}' n='{account.Number}' />"));
        turns.Send(session, Reply(new JsonObject { ["_cmd"] = "login", ["status"] = 1, ["params"] = JsonSerializer.SerializeToNode(Data(account, player), _withFields) }));
        players.Enter(player);
        // It may come at any time after the login.
        player.Send(XtCmd.LoginComplete, new ServerMessage());
        return LoginStatus.Success;
    }

    private LoginData Data(Account account, Player player) => new()
    {
        activeLookId = account.Look,
        avatarInvId = account.Number,
        sanctuaryLookId = account.HomeLook,
        pendingFlags = (int)account.Flags,
        inventoryMaxes = new() { [$"{(int)ItemType.AvatarLook}"] = 50 },
        userId = account.Number,
        sessionId = player.SessionId,
        orlenneTime = (long)(time.GetUtcNow() - _epoch).TotalSeconds,
    };

    private static string Reply(JsonObject content) =>
        new JsonObject { ["t"] = "xt", ["b"] = new JsonObject { ["o"] = content } }.ToJsonString();
}
