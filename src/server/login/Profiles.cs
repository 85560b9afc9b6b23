/*
 * Serves the web requests about a player's own profile, settings and name, and about the names of
 * others. Each handler reads the path or body first, then does its token check and its work on
 * accounts inside one turn, and writes the answer only after that turn. The turn hands back a
 * plain result, such as an account, a flag or an error key, which decides between answer and
 * refusal. Names travel percent-encoded in JSON.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>Answers questions about players: their own profile, and the names of others.</summary>
[ServerPart]
internal sealed class Profiles(Turns turns, Accounts accounts, People people, Tokens tokens, Players players) : IWebPart
{
    /// <summary>
    /// Limits the lookups of one request, since all of them run in a single turn.
    /// </summary>
    private const int MaxNames = 1000;

    /// <summary>Who may call a player.</summary>
    private static readonly string[] _audiences = ["everybody", "following", "nobody"];

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/u/user", async request => await (await turns.TakeForWeb(() => FindSender(request)) is { } account
            ? request.Answer(Describe(account)) : request.RefuseStranger()));
        routes.MapPost("/u/settings", ChangeSettings);
        routes.MapPost("/i/display_names", FindNames);
        routes.MapPost("/dn/validate/{name}", ValidateName);
        routes.MapPost("/dn/update_display_name", Rename);
    }

    /// <summary>
    /// Looks up the account by the request's token, which must be of the kind Account; a client
    /// token finds nobody here. It reads the store, so callers run it inside their turn.
    /// </summary>
    private Account? FindSender(HttpContext request) => accounts.ByUuid(tokens.AccountOf(TokenKind.Account, request.Token()));

    /// <summary>
    /// A birthday or gender that was not given goes out as empty text, not as null. The name is
    /// escaped, so "Ann B" is sent as "Ann%20B".
    /// </summary>
    private static JsonObject Describe(Account account) => new()
    {
        ["uuid"] = account.Uuid,
        ["language"] = account.Language,
        ["country_code"] = account.Country,
        ["birthday"] = account.Birthday ?? "",
        ["gender"] = account.Gender ?? "",
        ["username"] = account.Email,
        ["display_name"] = Uri.EscapeDataString(account.Name),
        ["privacy"] = new JsonObject { ["voice_chat"] = account.VoiceChat },
        ["enhanced_customization"] = true,
    };

    private async Task ChangeSettings(HttpContext request)
    {
        // A missing or malformed "privacy" gives empty text, which is not in the list of audiences
        // and is refused below like any other unknown value.
        string audience = (await request.Body())["privacy"] is JsonObject privacy ? privacy.Text("voice_chat") : "";
        if (!_audiences.Contains(audience))
        {
            await request.Refuse("unknown");
            return;
        }
        bool isKnown = await turns.TakeForWeb(() =>
        {
            if (FindSender(request) is not { } account)
                return false;
            accounts.SetVoiceChat(account.Uuid, audience);
            return true;
        });
        await (isKnown ? request.Answer(new JsonObject { ["voice_chat"] = audience }) : request.RefuseStranger());
    }

    private async Task FindNames(HttpContext request)
    {
        var asked = (await request.Body())["uuids"] as JsonArray ?? [];
        // Entries that are not strings are dropped. Duplicates go before the limit is applied, so
        // they don't use it up: of 1200 different ids the first 1000 are looked up, and the other
        // 200 appear in neither list of the answer.
        string[] uuids =
            [.. asked.Where(uuid => uuid?.GetValueKind() == JsonValueKind.String).Select(uuid => (string)uuid!).Distinct().Take(MaxNames)];
        var found = new JsonArray();
        var missing = new JsonArray();
        bool isGenuine = await turns.TakeForWeb(() =>
        {
            // Either kind of token will do, because names can be asked for before login as well as
            // after it.
            if (!tokens.IsValid(TokenKind.Client, request.Token()) && FindSender(request) is null)
                return false;
            foreach (string uuid in uuids)
            {
                if (people.NameOf(uuid) is { } name)
                    found.Add(new JsonObject { ["uuid"] = uuid, ["display_name"] = Uri.EscapeDataString(name) });
                else
                    missing.Add(uuid);
            }
            return true;
        });
        await (isGenuine ? request.Answer(new JsonObject { ["found"] = found, ["not_found"] = missing }) : request.RefuseStranger());
    }

    private async Task ValidateName(HttpContext request)
    {
        string name = request.Path("name");
        // A broken name rule wins over a taken name, which is only looked up if the rules are met.
        // The error counts only for a genuine client; the token is judged first below.
        var (isGenuine, error) = await turns.TakeForWeb(() => (tokens.IsValid(TokenKind.Client, request.Token()),
            accounts.CheckName(name) ?? (accounts.IsNameTaken(name) ? "display_name_already_taken" : null)));
        await (!isGenuine ? request.RefuseStranger()
            : error is not null ? request.Refuse(error)
            : request.Answer(new JsonObject { ["error"] = "" }));
    }

    private async Task Rename(HttpContext request)
    {
        var body = await request.Body();
        string name = Uri.UnescapeDataString(body.Text("new_display_name"));
        string key = body.Text("cached_action_key");
        // The checks and the change share one turn, so that the name can't be taken between them.
        string? error = await turns.TakeForWeb(() => Rename(FindSender(request), name, key));
        await (error is null ? request.Answer(new JsonObject { ["error"] = "" }) : request.Refuse(error));
    }

    /// <returns>The key of the error; null if the account has the new name.</returns>
    private string? Rename(Account? account, string name, string key)
    {
        // The key must be a valid Rename token of the same account that sends the request. A key
        // made for another account is refused, as is a missing login.
        if (account is null || tokens.AccountOf(TokenKind.Rename, key) != account.Uuid)
            return "not_authorized";
        if (accounts.CheckName(name) is { } error)
            return error;
        // Case is ignored, so "anna" can't become "Anna" this way.
        if (name.Equals(account.Name, StringComparison.OrdinalIgnoreCase))
            return "same_as_old_display_name";
        if (accounts.IsNameTaken(name, except: account.Uuid))
            return "new_displayname_already_exists";
        // The stored name changes first, then that of the player object if there is one. The key
        // ends last and only on success, so after a refused name the player can try another with
        // the same key.
        accounts.Rename(account.Uuid, name);
        players.Find(account.Uuid)?.Name = name;
        tokens.End(key);
        return null;
    }
}
