using System.Text.Json;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>What is known of players, to themselves and to others.</summary>
[ServerPart]
internal sealed class Profiles(Turns turns, Accounts accounts, People people, Tokens tokens, Players players) : IWebPart
{
    private const int MostNames = 500;
    private static readonly string[] _audiences = ["everybody", "following", "nobody"];

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/u/user", request => turns.Take(() => Own(request)) is { } account ? request.Answer(Profile(account)) : request.RefuseStranger());
        routes.MapPost("/u/settings", Change);
        routes.MapPost("/i/display_names", Names);
        routes.MapPost("/dn/validate/{name}", Validate);
        routes.MapPost("/dn/update_display_name", Rename);
    }

    private Account? Own(HttpContext request) => accounts.ByUuid(tokens.AccountOf(TokenKind.Account, request.Token()));

    private static JsonObject Profile(Account account) => new()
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

    private async Task Change(HttpContext request)
    {
        string who = (await request.Body())["privacy"] is JsonObject privacy ? privacy.Text("voice_chat") : "";
        if (!_audiences.Contains(who))
        {
            await request.Refuse("unknown");
            return;
        }
        bool known = turns.Take(() =>
        {
            if (Own(request) is not { } account)
                return false;
            accounts.SetVoiceChat(account.Uuid, who);
            return true;
        });
        await (known ? request.Answer(new JsonObject { ["voice_chat"] = who }) : request.RefuseStranger());
    }

    // --- Display names ------------------------------------------------------------------------------------------

    private async Task Names(HttpContext request)
    {
        var asked = (await request.Body())["uuids"] as JsonArray ?? [];
        string[] uuids = [.. asked.Where(uuid => uuid?.GetValueKind() == JsonValueKind.String).Select(uuid => (string)uuid!).Distinct().Take(MostNames)];
        var found = new JsonArray();
        var missing = new JsonArray();
        bool genuine = turns.Take(() =>
        {
            if (!tokens.IsValid(TokenKind.Client, request.Token()) && Own(request) is null)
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
        await (genuine ? request.Answer(new JsonObject { ["found"] = found, ["not_found"] = missing }) : request.RefuseStranger());
    }

    private Task Validate(HttpContext request)
    {
        string name = request.Path("name");
        var (genuine, error) = turns.Take(() => (tokens.IsValid(TokenKind.Client, request.Token()),
            NameRules.OfName(name) ?? (accounts.IsNameTaken(name) ? "display_name_already_taken" : null)));
        return !genuine ? request.RefuseStranger()
            : error is not null ? request.Refuse(error)
            : request.Answer(new JsonObject { ["error"] = "" });
    }

    private async Task Rename(HttpContext request)
    {
        var body = await request.Body();
        string name = Uri.UnescapeDataString(body.Text("new_display_name"));
        string key = body.Text("cached_action_key");
        string? error = turns.Take(() =>
        {
            if (Own(request) is not { } account || tokens.AccountOf(TokenKind.Rename, key) != account.Uuid)
                return "not_authorized";
            string? problem = NameRules.OfName(name)
                ?? (name.Equals(account.Name, StringComparison.OrdinalIgnoreCase) ? "same_as_old_display_name" : null)
                ?? (accounts.IsNameTaken(name, account.Uuid) ? "new_displayname_already_exists" : null);
            if (problem is not null)
                return problem;
            accounts.Rename(account.Uuid, name);
            players.Find(account.Uuid)?.Name = name;
            tokens.End(key);
            return null;
        });
        await (error is null ? request.Answer(new JsonObject { ["error"] = "" }) : request.Refuse(error));
    }
}
