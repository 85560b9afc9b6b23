using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Who follows whom, whom they like best, and whom they do not want to hear.</summary>
[ServerPart]
internal sealed class Relations(Turns turns, Store store, Tokens tokens, People people, TimeProvider time) : IWebPart
{
    private const int MostFollows = 1000, MostBlocks = 1000, LargestPage = 100;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("/r/follow/{uuid}", request => Change(request, StatusCodes.Status201Created, Follow));
        routes.MapDelete("/r/follow/{uuid}", request => Change(request, StatusCodes.Status200OK, (me, other) => Drop("DELETE FROM follows WHERE uuid = ? AND followed = ?", me, other)));
        routes.MapPost("/r/favorite/{uuid}", request => Change(request, StatusCodes.Status201Created, (me, other) => SetFavorite(me, other, true)));
        routes.MapDelete("/r/favorite/{uuid}", request => Change(request, StatusCodes.Status200OK, (me, other) => SetFavorite(me, other, false)));
        routes.MapPost("/r/block/{uuid}", request => Change(request, StatusCodes.Status201Created, Block));
        routes.MapDelete("/r/block/{uuid}", request => Change(request, StatusCodes.Status200OK, (me, other) => Drop("DELETE FROM blocks WHERE uuid = ? AND blocked = ?", me, other)));
        routes.MapGet("/r/block/{uuid}", TellOfBlock);
        routes.MapGet("/r/followings", request => List(request, Followings));
        routes.MapGet("/r/followers", request => List(request, uuid => Followers(uuid, Number(request, "page", 1), Number(request, "limit", LargestPage))));
    }

    private string? Own(HttpContext request) => tokens.AccountOf(TokenKind.Account, request.Token());

    private long Now => time.GetUtcNow().ToUnixTimeMilliseconds();

    private static string Date(long milliseconds) =>
        DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).UtcDateTime.ToString("yyyy-MM-ddTHH:mm:ss.fffZ", CultureInfo.InvariantCulture);

    // --- Changing -----------------------------------------------------------------------------------------------

    /// <param name="change">Gets the player and the other; returns what is in the way.</param>
    private Task Change(HttpContext request, int success, Func<string, string, string?> change)
    {
        string other = request.Path("uuid");
        var (known, error) = turns.Take(() => Own(request) is not { } me ? (false, null)
            : other == me || people.NameOf(other) is null ? (true, "not_found")
            : (true, change(me, other)));
        return !known ? request.RefuseStranger() : error is null ? request.Answer([], success) : request.Refuse(error);
    }

    private string? Follow(string me, string other)
    {
        if (Count("follows", me) >= MostFollows)
            return "too_many";
        if (HasBlocked(other, me))
            return "not_allowed";
        store.Run("INSERT OR IGNORE INTO follows (uuid, followed, made, changed) VALUES (?, ?, ?, ?)", me, other, Now, Now);
        return null;
    }

    private string? SetFavorite(string me, string other, bool favorite) =>
        store.Run("UPDATE follows SET favorite = ?, changed = ? WHERE uuid = ? AND followed = ?", favorite, Now, me, other) > 0 ? null : "not_followed";

    private string? Block(string me, string other)
    {
        if (Count("blocks", me) >= MostBlocks)
            return "too_many";
        store.Run("INSERT OR IGNORE INTO blocks (uuid, blocked, made) VALUES (?, ?, ?)", me, other, Now);
        return null;
    }

    private string? Drop(string sql, string me, string other)
    {
        store.Run(sql, me, other);
        return null;
    }

    private int Count(string table, string me) => store.First($"SELECT count(*) FROM {table} WHERE uuid = ?", row => row.GetInt32(0), me);

    // --- Asking -------------------------------------------------------------------------------------------------

    public bool HasBlocked(string uuid, string other) => store.First("SELECT 1 FROM blocks WHERE uuid = ? AND blocked = ?", row => true, uuid, other);

    public List<string> FollowersOf(string uuid) => store.List("SELECT uuid FROM follows WHERE followed = ?", row => row.GetString(0), uuid);

    public List<string> FollowedBy(string uuid) => store.List("SELECT followed FROM follows WHERE uuid = ? ORDER BY made", row => row.GetString(0), uuid);

    private Task TellOfBlock(HttpContext request)
    {
        string other = request.Path("uuid");
        var (known, made) = turns.Take(() => Own(request) is { } me
            ? (true, store.First("SELECT made FROM blocks WHERE uuid = ? AND blocked = ?", row => row.GetInt64(0), me, other))
            : (false, 0));
        return !known ? request.RefuseStranger()
            : made == 0 ? request.Refuse("not_found", StatusCodes.Status404NotFound)
            : request.Answer(new JsonObject { ["created_at"] = Date(made) });
    }

    private Task List(HttpContext request, Func<string, JsonArray> list)
    {
        if (turns.Take(() => Own(request) is { } me ? list(me) : null) is not { } found)
            return request.RefuseStranger();
        request.Response.ContentType = "application/json";
        return request.Response.WriteAsync(found.ToJsonString(), request.RequestAborted);
    }

    private JsonArray Followings(string me) => Describe("SELECT followed, favorite, made, changed FROM follows WHERE uuid = ? ORDER BY made", me);

    /// <summary>With whom of them the player likes best.</summary>
    private JsonArray Followers(string me, int page, int size) =>
        Describe("""
            SELECT f.uuid, coalesce(mine.favorite, 0), f.made, f.changed FROM follows f LEFT JOIN follows mine ON mine.uuid = f.followed AND mine.followed = f.uuid
            WHERE f.followed = ? ORDER BY f.made, f.uuid LIMIT ? OFFSET ?
            """, me, size, (page - 1) * size);

    private JsonArray Describe(string sql, params ReadOnlySpan<object?> values) => new([.. store.List(sql, row => (JsonNode)new JsonObject
    {
        ["uuid"] = row.GetString(0), ["favorite"] = row.GetBoolean(1), ["created_at"] = Date(row.GetInt64(2)), ["updated_at"] = Date(row.GetInt64(3)),
    }, values)]);

    private static int Number(HttpContext request, string name, int usual) =>
        int.TryParse(request.Request.Query[name], CultureInfo.InvariantCulture, out int number) ? Math.Clamp(number, 1, name == "limit" ? LargestPage : 1_000_000) : usual;
}
