using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Keeps whom each player follows, likes best and blocks.</summary>
[ServerPart]
internal sealed class Relations(Turns turns, Store store, Tokens tokens, People people, TimeProvider time) : IWebPart
{
    /// <summary>How many others a player can follow, and how many they can block.</summary>
    internal const int MaxOthers = 1000;

    private const int MaxPageSize = 100, MaxPage = 1_000_000;

    /// <summary>
    /// Changes a relation of one player to another. Returns the key of the error; null if it worked. Clients repeat a request that got no answer, so
    /// it also works if the relation is like that already.
    /// </summary>
    private delegate string? Change(string player, string other);

    /// <summary>The first player has blocked the second one, or does so no longer.</summary>
    public event Action<string, string>? BlockChanged;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/r/follow/{uuid}", request => Handle(request, StatusCodes.Status201Created, Follow));
        routes.MapDelete("/r/follow/{uuid}", request => Handle(request, StatusCodes.Status200OK, Unfollow));
        routes.MapPost("/r/favorite/{uuid}", request => Handle(request, StatusCodes.Status201Created, (me, other) => SetFavorite(me, other, true)));
        routes.MapDelete("/r/favorite/{uuid}", request => Handle(request, StatusCodes.Status200OK, (me, other) => SetFavorite(me, other, false)));
        routes.MapPost("/r/block/{uuid}", request => Handle(request, StatusCodes.Status201Created, Block, DescribeBlock));
        routes.MapDelete("/r/block/{uuid}", request => Handle(request, StatusCodes.Status200OK, Unblock));
        routes.MapGet("/r/block/{uuid}", TellOfBlock);
        routes.MapGet("/r/followings", request => SendList(request, ListFollowings));
        routes.MapGet("/r/followers", request => SendList(request, uuid =>
            ListFollowers(uuid, ReadNumber(request, "page", 1, MaxPage), ReadNumber(request, "limit", MaxPageSize, MaxPageSize))));
    }

    private string? FindSender(HttpContext request) => tokens.AccountOf(TokenKind.Account, request.Token());

    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    private static string WriteDate(long milliseconds) =>
        DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    /// <param name="request">The request. Its path names the other player.</param>
    /// <param name="success">The status of the answer if the change worked.</param>
    /// <param name="change">The change.</param>
    /// <param name="describe">Writes the new relation into the answer, for the player and the other one.</param>
    private async Task Handle(HttpContext request, int success, Change change, Func<string, string, JsonObject>? describe = null)
    {
        string other = request.Path("uuid");
        var (isKnown, error, answer) = await turns.TakeForWeb<(bool, string?, JsonObject?)>(() =>
        {
            if (FindSender(request) is not { } player)
                return (false, null, null);
            string? error = other == player || people.NameOf(other) is null ? "not_found" : change(player, other);
            return (true, error, error is null ? describe?.Invoke(player, other) : null);
        });
        await (!isKnown ? request.RefuseStranger() : error is null ? request.Answer(answer ?? [], success) : request.Refuse(error));
    }

    private string? Follow(string player, string other)
    {
        if (!IsFollowing(player, other) && IsFull(FollowedBy(player)))
            return "too_many";
        if (HasBlocked(other, player))
            return "not_allowed";
        store.Run("INSERT OR IGNORE INTO follows (uuid, followed, made, changed) VALUES (?, ?, ?, ?)", player, other, Now, Now);
        return null;
    }

    private string? Unfollow(string player, string other)
    {
        store.Run("DELETE FROM follows WHERE uuid = ? AND followed = ?", player, other);
        return null;
    }

    private string? SetFavorite(string player, string other, bool isFavorite) =>
        store.Run("UPDATE follows SET favorite = ?, changed = ? WHERE uuid = ? AND followed = ?", isFavorite, Now, player, other) > 0
            ? null : "not_followed";

    private string? Block(string player, string other)
    {
        if (!HasBlocked(player, other) && IsFull(store.List("SELECT blocked FROM blocks WHERE uuid = ?", static row => row.GetString(0), player)))
            return "too_many";
        store.Run("INSERT OR IGNORE INTO blocks (uuid, blocked, made) VALUES (?, ?, ?)", player, other, Now);
        turns.Tell(BlockChanged, hear => hear(player, other));
        return null;
    }

    private string? Unblock(string player, string other)
    {
        store.Run("DELETE FROM blocks WHERE uuid = ? AND blocked = ?", player, other);
        turns.Tell(BlockChanged, hear => hear(player, other));
        return null;
    }

    /// <summary>Residents whom the content no longer has don't count: players don't see them, and couldn't remove them.</summary>
    private bool IsFull(List<string> others) =>
        others.Count >= MaxOthers && others.Count(uuid => people.NameOf(uuid) is not null) >= MaxOthers;

    public bool HasBlocked(string player, string other) =>
        store.First("SELECT 1 FROM blocks WHERE uuid = ? AND blocked = ?", row => true, player, other);

    public bool IsFollowing(string player, string other) =>
        store.First("SELECT 1 FROM follows WHERE uuid = ? AND followed = ?", row => true, player, other);

    /// <summary>Those who follow a player, without the ones whom the player has blocked: blocking doesn't end their follow.</summary>
    public List<string> FollowersOf(string player) => store.List("""
        SELECT uuid FROM follows WHERE followed = ? AND NOT EXISTS
          (SELECT 1 FROM blocks WHERE blocks.uuid = follows.followed AND blocks.blocked = follows.uuid)
        """, row => row.GetString(0), player);

    public List<string> FollowedBy(string player) =>
        store.List("SELECT followed FROM follows WHERE uuid = ? ORDER BY made", row => row.GetString(0), player);

    private async Task TellOfBlock(HttpContext request)
    {
        string other = request.Path("uuid");
        var (isKnown, block) = await turns.TakeForWeb(() => FindSender(request) is { } player
            ? (true, HasBlocked(player, other) ? DescribeBlock(player, other) : null) : (false, null));
        await (!isKnown ? request.RefuseStranger()
            : block is null ? request.Refuse("not_found", StatusCodes.Status404NotFound) : request.Answer(block));
    }

    /// <summary>Clients hide what the blocked player has said since this time. Messages carry the server's time, too.</summary>
    private JsonObject DescribeBlock(string player, string other) => new()
    {
        ["created_at"] = WriteDate(
            store.First("SELECT made FROM blocks WHERE uuid = ? AND blocked = ?", static row => row.GetInt64(0), player, other)),
    };

    private async Task SendList(HttpContext request, Func<string, JsonArray> list)
    {
        var found = await turns.TakeForWeb(() => FindSender(request) is { } player ? list(player) : null);
        await (found is not null ? request.Answer(found) : request.RefuseStranger());
    }

    private JsonArray ListFollowings(string player) =>
        Describe("SELECT followed, favorite, made, changed FROM follows WHERE uuid = ? ORDER BY made", player);

    private JsonArray ListFollowers(string player, int page, int size) =>
        Describe("""
            SELECT f.uuid, coalesce(mine.favorite, 0), f.made, f.changed
            FROM follows f LEFT JOIN follows mine ON mine.uuid = f.followed AND mine.followed = f.uuid
            WHERE f.followed = ? ORDER BY f.made, f.uuid LIMIT ? OFFSET ?
            """, player, size, (page - 1) * size);

    /// <summary>Leaves out residents whom the content no longer has. Clients would show them without a name, and couldn't remove them.</summary>
    private JsonArray Describe(string sql, params ReadOnlySpan<object?> values) => new([.. store.List(sql, row => (JsonNode)new JsonObject
    {
        ["uuid"] = row.GetString(0), ["favorite"] = row.GetBoolean(1),
        ["created_at"] = WriteDate(row.GetInt64(2)), ["updated_at"] = WriteDate(row.GetInt64(3)),
    }, values).Where(relation => people.NameOf((string)relation["uuid"]!) is not null)]);

    private static int ReadNumber(HttpContext request, string name, int byDefault, int max) =>
        int.TryParse(request.Request.Query[name], CultureInfo.InvariantCulture, out int number) ? Math.Clamp(number, 1, max) : byDefault;
}
