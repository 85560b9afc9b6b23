using System.Text.Json;
using System.Text.Json.Nodes;
using System.Xml.Linq;
using Microsoft.Extensions.Logging;
using Server;

namespace Tamsel.Server;

/// <summary>Logs players in to the game. They prove themselves with the token of their account.</summary>
[ServerPart]
internal sealed class GameLogin(Turns turns, Accounts accounts, Tokens tokens, Players players, StoredLooks storedLooks, Looks looks,
    ListedValues lists, Starters starters, Goods goods, Shops shops, Homes homes, PlayerQuests quests, QuestLog questLog, Experience experience,
    WorldFacts facts, Settings settings, TimeProvider time, ILogger<GameLogin> log)
{
    private const string Zone = "kxLogin";
    private static readonly DateTimeOffset _epoch = new(2015, 1, 1, 0, 0, 0, TimeSpan.Zero);
    private static readonly JsonSerializerOptions _withFields = new() { IncludeFields = true };

    // The server may notice the end of a player's last connection a moment after the player comes back.
    private const int TriesWhileInUse = 20;
    private static readonly TimeSpan _retryDelay = TimeSpan.FromMilliseconds(50);

    /// <summary>Begins anywhere, because sessions of the last server may go on in this one.</summary>
    private int _lastSession = Random.Shared.Next(1, int.MaxValue / 2);

    /// <summary>Answers a login. After a refusal, the client closes the connection itself.</summary>
    public async Task Handle(Session session, XElement login)
    {
        if (login.Attribute("z")?.Value != Zone)
            throw new FormatException("A login for another game.");
        var name = LoginName.Read(login.Element("nick")?.Value ?? "");
        string token = login.Element("pword")?.Value ?? "";
        var status = turns.Take(() => TryEnter(session, name, token));
        for (int tries = 1; status == LoginStatus.Error_InUse && tries < TriesWhileInUse; tries++)
        {
            await Task.Delay(_retryDelay, time, session.Closed);
            status = turns.Take(() => TryEnter(session, name, token));
        }
        if (status == LoginStatus.Success)
            return;
        log.LogDebug("A login was refused: {Status}", status);
        session.Post(WriteReply(new JsonObject { ["_cmd"] = "login", ["status"] = 0, ["statusId"] = (int)status }));
    }

    private LoginStatus TryEnter(Session session, LoginName name, string token)
    {
        if (settings.RequiredClientVersion is { Length: > 0 } required && required != name.Version)
        {
            log.LogInformation("A game of version \"{Version}\" may not log in: \"RequiredClientVersion\" in settings.json is \"{Required}\"",
                PlayerText.Clean(name.Version.Length <= 20 ? name.Version : name.Version[..20]), required);
            return LoginStatus.Error_ClientVersionMismatch;
        }
        if (tokens.AccountOf(TokenKind.Account, token) is not { } uuid || uuid != name.Uuid || accounts.ByUuid(uuid) is not { } account)
            return LoginStatus.Error_InvalidLogin;
        if (account.IsSuspended)
            return LoginStatus.Error_Suspended;
        if (account.MustRename)
            return LoginStatus.Rename_Required;
        if (players.Find(uuid) is { } other)
        {
            // A client that knows the running session's number moves it to this connection.
            if (name.SessionId != other.SessionId)
                return LoginStatus.Error_InUse;
            players.Leave(other);
            other.Session.Finish();
        }

        // The number stays the same: the next connection may be lost as well, before the client hears of a new one.
        var player = new Player(session, turns, account, name.SessionId != 0 ? name.SessionId : ++_lastSession)
        {
            FormerSessionId = name.SessionId, Language = name.LanguageCode,
            IsDeveloper = settings.IsDeveloper(account.Email), Moves = new MoveHistory(time), Clock = new ClientClock(turns, time),
            Content = facts.Copy(),
        };
        (session.Player, session.LastActivity) = (player, time.GetTimestamp());
        Prepare(() => starters.GiveBodyPartsTo(player.Uuid));
        Prepare(() => starters.GiveGesturesTo(player.Uuid));
        Prepare(() => goods.FollowPrices(player.Uuid));
        Prepare(() => shops.CompletePacks(player.Uuid));
        Prepare(() => homes.GiveTo(player.Uuid));
        // After a repaired connection, players may still see the end of their last quest, and their game still uses the content from its start.
        if (!player.IsReturning)
        {
            Prepare(() => quests.GiveFirst(account));
            Prepare(() => storedLooks.FollowContent(player.Uuid));
            Prepare(() => lists.FollowContent(player.Uuid));
        }
        Prepare(() => questLog.GiveTo(player.Uuid));
        Prepare(() => quests.Complete(player.Uuid));
        Prepare(() => experience.Complete(player.Uuid));
        looks.Dress(player);
        player.Send(Session.ToFrame(SystemMessage.Text("logOK", 0, $"<login id='{account.Number}' n='{account.Number}' />")));
        var data = JsonSerializer.SerializeToNode(Describe(accounts.ByUuid(uuid)!, player), _withFields);
        player.Send(Session.ToFrame(WriteReply(new JsonObject { ["_cmd"] = "login", ["status"] = 1, ["params"] = data })));
        players.Enter(player);
        player.Send(XtCmd.LoginComplete, new ServerMessage());
        return LoginStatus.Success;

        // A mistake in the content of one feature must not lock the players out.
        void Prepare(Action give) => turns.Attempt(give, () => $"A part of the login of {account.Name}");
    }

    private LoginData Describe(Account account, Player player) => new()
    {
        activeLookId = account.Look,
        avatarInvId = account.Number,
        sanctuaryLookId = account.HomeLook,
        pendingFlags = (int)account.Flags,
        inventoryMaxes = new() { [$"{(int)ItemType.AvatarLook}"] = 50 },
        userId = account.Number,
        sessionId = player.SessionId,
        orlenneTime = (long)(time.GetUtcNow() - _epoch).TotalSeconds,
        idleSeconds = (int)settings.IdleTime.TotalSeconds,
    };

    private static string WriteReply(JsonObject content) =>
        new JsonObject { ["t"] = "xt", ["b"] = new JsonObject { ["o"] = content } }.ToJsonString();
}
