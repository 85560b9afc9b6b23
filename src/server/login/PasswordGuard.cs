using System.Security.Cryptography;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Keeps others from guessing a player's password, and from locking the player out. After many wrong passwords for an account, the right
/// one alone no longer lets anybody in. But whoever sends it gets an e-mail with a link. After the link is opened, their game may log in,
/// and has attempts of its own.
/// </summary>
[ServerPart]
internal sealed class PasswordGuard(Emails emails, Settings settings, TimeProvider time) : IWebPart
{
    internal const int WrongPasswordsPerHour = 20;

    private const int MaxLinks = 1000, MaxConfirmed = 10_000;
    private const string Path = "/a/confirm_login/";

    private readonly HourlyLimit _attempts = new(time, WrongPasswordsPerHour);
    private readonly Lock _gate = new();

    /// <summary>The links in e-mails, and what each one confirms: an account with a game (see <see cref="GameOf"/>). The oldest first.</summary>
    private readonly OrderedDictionary<string, string> _links = [];

    /// <summary>The accounts and games that were confirmed by a link (see <see cref="GameOf"/>). The oldest first.</summary>
    private readonly OrderedDictionary<string, bool> _confirmed = [];

    /// <summary>Counts an attempt before its password is checked: many checks could run at once.</summary>
    /// <param name="client">The game's token.</param>
    /// <returns>False after too many attempts. The player must not get in then, not even with the right password.</returns>
    public bool TryAttempt(string email, string client) => _attempts.TryTake(KeyOf(email, client));

    /// <summary>The password was right, so the attempt doesn't count.</summary>
    public void Forgive(string email, string client) => _attempts.GiveBack(KeyOf(email, client));

    /// <summary>The owner has chosen a new password, and must get in with it. The wrong ones were meant for the old one.</summary>
    public void ForgetAttempts(string email) => _attempts.Forget(Accounts.EmailKey(email));

    private string KeyOf(string email, string client)
    {
        string game = GameOf(email, client);
        lock (_gate)
            return _confirmed.ContainsKey(game) ? game : Accounts.EmailKey(email);
    }

    /// <summary>A key for one game's attempts for one account. It contains a space, so it differs from the key of any address.</summary>
    private static string GameOf(string email, string client) => $"{Accounts.EmailKey(email)} {client}";

    /// <summary>Sends the account's owner a link, because somebody has entered the right password after too many wrong ones.</summary>
    public void SendLink(HttpContext request, string email, string client)
    {
        string link = RandomNumberGenerator.GetHexString(64, lowercase: true);
        lock (_gate)
            Add(_links, link, GameOf(email, client), MaxLinks);
        emails.Send(email, request.Translate("GuardSubject"), request.Translate("GuardLetter", request.LinkTo(Path + link, settings)));
    }

    private static void Add<T>(OrderedDictionary<string, T> list, string key, T value, int max)
    {
        if (list.Count >= max)
            list.RemoveAt(0);
        list[key] = value;
    }

    public void Map(IEndpointRouteBuilder routes)
    {
        // Some mail programs open links by themselves, so only the button counts.
        routes.MapGet(Path + "{link}", request =>
            request.ShowPage($"""<form method="post"><button>{request.Translate("ItWasMe")}</button></form>"""));
        routes.MapPost(Path + "{link}", request =>
            request.ShowPage($"<p>{request.Translate(Confirm(request.Path("link")) ? "GoBack" : "GuardLinkEnded")}</p>"));
    }

    private bool Confirm(string link)
    {
        lock (_gate)
        {
            if (!_links.Remove(link, out string? game))
                return false;
            Add(_confirmed, game, true, MaxConfirmed);
            // The game may have been confirmed before, and have used up its attempts since.
            _attempts.Forget(game);
            return true;
        }
    }
}
