/*
 * Serves the product list, the pictures and the payment pages over HTTP. MakePage turns a product
 * id into a row in "payments" and a link with a random ticket; opening the link runs Look, and
 * sending its form runs Pay, which marks the row as paid and stores the gifts. The table holds
 * only the ticket's hash, so each request hashes its ticket before searching. Work on accounts,
 * payments and gifts runs inside turns.TakeForWeb, and the answers are written after it.
 */
using System.Net;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Tamsel.Server;

/// <summary>
/// Lists the products that would cost real money, and shows a payment page for them. The page takes no money, and says so. What it gives is
/// real, and comes once for each payment.
/// </summary>
[ServerPart]
internal sealed class StorePage(Turns turns, Store store, Tokens tokens, Players players, Goods goods, StoredGifts gifts, WorldFacts facts,
    Settings settings, TimeProvider time) : IWebPart
{
    private const string PicturePath = "/s/pictures/";
    private const int MaxOpenPages = 20;

    /// <summary>
    /// Open and Look use the same edge: a page made at second 1000 still opens at 4599 and has
    /// ended at 4600.
    /// </summary>
    private static readonly TimeSpan _pageLifetime = TimeSpan.FromHours(1);

    /// <summary>
    /// Look returns the first three states. NoRoom comes only from Pay and leaves the row unpaid,
    /// so the player can make room and send the page again.
    /// </summary>
    private enum Payment { Open, Paid, Ended, NoRoom }

    private readonly List<StoreProduct> _products = StoreProduct.ReadAll();

    private long Now => time.GetUtcNow().ToUnixTimeSeconds();

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("/s/{platform}/products", List);
        routes.MapGet($"{PicturePath}{{name}}", SendPicture);
        routes.MapPost("/generate_url", MakePage);
        // GET only shows the state of the page; the gift needs a POST, so loading the link again
        // gives nothing.
        routes.MapGet("/pay/{ticket}", request => Answer(request, pays: false));
        routes.MapPost("/pay/{ticket}", request => Answer(request, pays: true));
    }

    private async Task List(HttpContext request)
    {
        string token = request.Token();
        // Null stands for an unknown token, an empty set for a player who has bought nothing; only
        // the first is refused.
        var bought = await turns.TakeForWeb(() => tokens.AccountOf(TokenKind.Account, token) is { } owner ? BoughtBy(owner) : null);
        if (bought is null)
        {
            await request.RefuseStranger();
            return;
        }
        // Products whose thing is not in the content are left out. Open repeats this test, since a
        // client can send any id.
        await request.Answer(new JsonArray([.. _products.Where(product => facts.Things.ContainsKey(product.Gives)).Select(product => new JsonObject
        {
            ["product"] = Describe(request, product), ["purchased"] = bought.Contains(product.Id),
        })]));
    }

    /// <summary>
    /// Pages that were opened but not paid don't count as bought.
    /// </summary>
    private HashSet<string> BoughtBy(string owner) =>
        [.. store.List("SELECT DISTINCT product FROM payments WHERE owner = ? AND paid = 1", row => row.GetString(0), owner)];

    private JsonObject Describe(HttpContext request, StoreProduct product) => new()
    {
        ["uuid"] = product.Id,
        ["platform_product_id"] = product.Id,
        ["title"] = request.Choose(product.Title),
        ["short_description"] = request.Choose(product.About),
        ["image"] = request.LinkTo($"{PicturePath}{product.Picture}", settings, ""),
        ["prices"] = new JsonObject { ["USD"] = new JsonObject { ["humanize"] = request.Choose(product.Price) } },
        ["consumable"] = product.CanBeRepeated,
        ["def_id"] = product.Gives,
        ["rewards"] = new JsonArray([.. product.Holds.Select(line => new JsonObject { ["description"] = request.Choose(line.Text) })]),
    };

    private Task SendPicture(HttpContext request)
    {
        string name = request.Path("name");
        // Only names that some product lists as its picture reach the resource lookup, because the
        // assembly holds other resources too, such as "products.json".
        if (!_products.Exists(product => product.Picture == name))
        {
            request.Response.StatusCode = StatusCodes.Status404NotFound;
            return Task.CompletedTask;
        }
        return Results.Stream(typeof(StorePage).Assembly.GetManifestResourceStream(name)!, "image/png").ExecuteAsync(request);
    }

    private async Task MakePage(HttpContext request)
    {
        var body = await request.Body();
        string token = request.Token(), id = body.Text("product_id");
        // 32 random bytes give 64 hex digits. This plain text goes only into the link; Open stores
        // its hash.
        string ticket = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        // The first flag tells whether the token belongs to an account, the second whether a page
        // was made, so that the two failures get different answers.
        var (isKnown, isMade) = await turns.TakeForWeb(() =>
            tokens.AccountOf(TokenKind.Account, token) is not { } owner ? (false, false) : (true, Open(owner, id, ticket)));
        if (!isKnown)
            await request.RefuseStranger();
        else if (!isMade)
            await request.Refuse("not_available");
        else
            await request.Answer(new JsonObject { ["payment_url"] = request.LinkTo($"/pay/{ticket}", settings, body.Text("language")) });
    }

    private bool Open(string owner, string id, string ticket)
    {
        if (_products.Find(product => product.Id == id) is not { } product || !facts.Things.ContainsKey(product.Gives) || !CanBuy(owner, product))
            return false;
        // Removes the player's ended pages, and makes room for the new one. OFFSET 19 finds the
        // 20th newest unpaid row; it and older ones go, so 20 open pages become 19 and the insert
        // makes 20 again. With fewer than 20 the subquery is NULL and only the age counts. Paid
        // rows stay, as BoughtBy needs them.
        store.Run("""
            DELETE FROM payments WHERE owner = ? AND paid = 0 AND (made <= ? OR rowid <=
                (SELECT rowid FROM payments WHERE owner = ? AND paid = 0 ORDER BY rowid DESC LIMIT 1 OFFSET ?))
            """, owner, Now - (long)_pageLifetime.TotalSeconds, owner, MaxOpenPages - 1);
        store.Run("INSERT INTO payments (ticket, owner, product, made) VALUES (?, ?, ?, ?)", Hash(ticket), owner, id, Now);
        return true;
    }

    /// <summary>
    /// Asked when a page is made and again when it is looked at or paid, because a player can have
    /// several pages open for one product.
    /// </summary>
    private bool CanBuy(string owner, StoreProduct product) => product.CanBeRepeated || !BoughtBy(owner).Contains(product.Id);

    private async Task Answer(HttpContext request, bool pays)
    {
        string ticket = Hash(request.Path("ticket"));
        // Pay checks, marks and gives within a single turn; splitting it would let another request
        // come between the check and the mark.
        var (state, product) = await turns.TakeForWeb(() => pays ? Pay(ticket) : Look(ticket, out _));
        // The product is set only in the state Open, which Pay does not return, so a POST ends in
        // one of the messages.
        await request.ShowPage(state == Payment.Open ? AskToPay(request, product!) : $"<p>{request.Translate(state switch
        {
            Payment.Paid => "Paid",
            Payment.NoRoom => "PaymentNoRoom",
            _ => "PaymentEnded",
        })}</p>");
    }

    /// <summary>
    /// The form has no action, so the browser posts to the page's own address, which carries the
    /// ticket.
    /// </summary>
    private static string AskToPay(HttpContext request, StoreProduct product) => $"""
        <p>{WebUtility.HtmlEncode(request.Translate("PayQuestion", request.Choose(product.Title), request.Choose(product.Price)))}</p>
        <form method="post"><button autofocus>{request.Translate("Pay")}</button></form>
        """;

    private (Payment State, StoreProduct? Product) Look(string ticket, out string owner)
    {
        // The age limit applies only to unpaid rows, so a paid page keeps saying so after its
        // hour. Without a row, no product matches and the page counts as ended.
        var found = store.First("SELECT owner, product, paid FROM payments WHERE ticket = ? AND (paid = 1 OR made > ?)",
            row => (Owner: row.GetString(0), Product: row.GetString(1), IsPaid: row.GetInt32(2) == 1),
            ticket, Now - (long)_pageLifetime.TotalSeconds);
        owner = found.Owner ?? "";
        if (found.IsPaid)
            return (Payment.Paid, null);
        var product = _products.Find(product => product.Id == found.Product);
        // A second page for the same product may have been paid meanwhile.
        return product is not null && CanBuy(owner, product) ? (Payment.Open, product) : (Payment.Ended, null);
    }

    /// <summary>Gives the player the product as a gift. If the page is sent again, nothing more happens.</summary>
    private (Payment, StoreProduct?) Pay(string ticket)
    {
        var (state, product) = Look(ticket, out string owner);
        if (state != Payment.Open)
            return (state, null);
        var things = facts.Things[product!.Gives].Yields;
        // Room is checked for all things of a pack before the first write, so a refusal gives no
        // part of it and leaves the payment open.
        if (!things.TrueForAll(thing => goods.HasRoom(owner, thing.Item, thing.Count)))
            return (Payment.NoRoom, null);
        // From here on, Look finds the row paid, and a repeated POST returns above without adding
        // gifts.
        store.Run("UPDATE payments SET paid = 1 WHERE ticket = ?", ticket);
        List<Item> bought = [.. things.Select(thing => gifts.Add(owner, thing, GiftFromType.IAP))];
        // If the player is not found here, the gifts are stored all the same and only the push is
        // left out.
        if (players.Find(owner) is { } player)
            StoredGifts.Push(player, bought);
        return (Payment.Paid, null);
    }

    /// <summary>
    /// Without a salt, equal tickets give equal hashes, which the search by ticket needs. A change
    /// here would make stored payments unreachable through their links.
    /// </summary>
    private static string Hash(string ticket) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(ticket)));
}
