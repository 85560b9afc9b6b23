/*
 * Runs the client over a SlowLink, a line to the server that can be held or silenced, and checks
 * how requests, settings and movement come out. What is sent while IsHeld is set goes on once it
 * is cleared, whereas what falls into IsSilent is not answered later. Tests of the game connection
 * mostly start with ArriveOverLine, and those of web requests point serviceApiHost at a link of
 * their own. A link must be in place before the requests that it is to delay.
 */
using Tamsel.Protocol;

namespace Tamsel.World.Tests;

/// <summary>The line stands still for a while and then goes on with nothing lost, as in a tunnel or with a busy disk.</summary>
public class LateAnswerTests : WorldTest
{
    private const string Wool = "50000";

    /// <summary>
    /// The address is changed before Arrive, because the connection made there must already run
    /// through the link. The caller owns the link and disposes of it.
    /// </summary>
    private SlowLink ArriveOverLine()
    {
        var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        Run(1);
        return line;
    }

    [Theory]
    [InlineData(3)]
    [InlineData(12)]
    [InlineData(20)]
    public void Each_request_gets_its_own_answer(float seconds)
    {
        using var line = ArriveOverLine();
        string friend = OnServer(() => Part<People>().FindByName("Friend"))!;
        line.IsHeld = true;
        var known = RelationshipManager.SearchForPlayer("Friend");
        var unknown = RelationshipManager.SearchForPlayer("nobody at all");
        // Two requests of one kind for different players: the check with NotSame shows that one
        // answer doesn't serve both.
        var (theirs, own) = (TradeXtHandler.TradeListRequest(friend), TradeXtHandler.TradeListRequest(UserManager.Me!.UUID));
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 2);
        Run(seconds);
        // Waiting alone must not end a request: even after 20 seconds on a held line both are
        // still open.
        Assert.False(known.IsCompleted || purchase.IsCompleted);
        line.IsHeld = false;
        Assert.Equal((friend, null), (Await(known), Await(unknown)));
        Assert.NotSame(Await(theirs), Await(own));
        Assert.Equal(2, Await(purchase)?.PurchaseCount);
        Assert.True(NetworkManager.IsLoggedIn);
    }

    [Fact]
    public void A_request_that_the_server_fails_on_ends_soon_and_leaves_the_next_one_its_answer()
    {
        using var line = ArriveOverLine();
        // This request never reaches the server.
        var lost = ServerAnswers.Await<BuyItemResponse>();
        // On a working line the wait ends between 9 and 11 seconds: it is open after 9 and gives
        // null after 11. On a held line, as in the test above, it lasts longer.
        Run(9);
        Assert.False(lost.IsCompleted);
        Run(2);
        Assert.Null(Await(lost));
        // This purchase waits for the same kind of answer, which a leftover of the lost wait could
        // otherwise take.
        Assert.Equal(1, Await(ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 1))?.PurchaseCount);
    }

    [Fact]
    public void After_a_lost_line_players_read_that_nobody_knows()
    {
        using var line = ArriveOverLine();
        line.IsSilent = true;
        // A new connection over the silent line would fail too, so the way back leads straight to
        // the server.
        ServerAddress.Current = Server.Address;
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 1);
        Run(20);
        // Nobody can tell yet whether the server sold anything, so the purchase stays open. It
        // ends with null only after the connection is given up.
        Assert.False(purchase.IsCompleted);
        Until(() => !NetworkManager.IsLoggedIn, 20, "the loss");
        UntilReturned();
        Assert.Null(Await(purchase));
    }

    [Fact]
    public void Nobody_waits_for_an_answer_to_a_request_that_has_become_too_old()
    {
        using var line = ArriveOverLine();
        line.IsHeld = true;
        Until(() => !NetworkManager.IsLoggedIn, 60, "the loss");
        Run(1);
        // The purchase is asked for after the loss and then left for 25 seconds. Only its end is
        // checked, not its result.
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 1);
        Run(25);
        line.IsHeld = false;
        UntilReturned();
        Run(5);
        Assert.True(purchase.IsCompleted);
    }

    [Fact]
    public void Following_a_friend_succeeds_when_the_line_goes_on()
    {
        Arrive();
        string friend = OnServer(() => Part<People>().FindByName("Friend"))!;
        // Following goes over the web address, so the game line stays direct and only this link is
        // held, from its creation on.
        using var web = new SlowLink(Server.Address.Web, TimeSpan.Zero, ServerTime) { IsHeld = true };
        NetworkManager.Environment!.serviceApiHost = $"http://{ServerAddress.Host}:{web.Port}";
        var follow = RelationshipManager.FollowUser(friend);
        Run(12);
        web.IsHeld = false;
        Until(() => follow.IsCompleted, what: "the answer");
        Run(1);
        Assert.True(RelationshipManager.UserIsFollowed(friend));
        // Twelve seconds without an answer must not have been told as a failure, so neither popup
        // may be there.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists() || CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());
        ForgetErrors();
    }

    [Fact]
    public void Nobody_reads_that_settings_are_not_stored_while_they_still_can_be()
    {
        using var line = ArriveOverLine();
        using var web = new SlowLink(Server.Address.Web, TimeSpan.Zero, ServerTime) { IsHeld = true };
        NetworkManager.Environment!.serviceApiHost = $"http://{ServerAddress.Host}:{web.Port}";
        line.IsHeld = true;
        var settings = GameSettingsManager.instance!;
        // The tests below show that trading privacy goes over the game line and voice chat privacy
        // over the web. Both links are therefore held, and let go together.
        settings.TradingPrivacy = settings.VoiceChatPrivacy = PrivacySetting.PrivacyLevel.NoOne;
        settings.ApplySettings();
        Run(18);
        web.IsHeld = line.IsHeld = false;
        Until(() => !settings.HasChanges, what: "the server's confirmation");
        Run(1);
        Assert.False(CoreWindowManager.IsPopupInFront);
        ForgetErrors();
    }

    [Fact]
    public void Settings_that_are_changed_back_while_the_line_stands_still_stay_so()
    {
        using var line = ArriveOverLine();
        List<long> stored = [];
        // The event carries only the player and the variable, so the handler fetches the value
        // that was just stored.
        OnServer(() => Part<UserVars>().ValueChanged += (player, variable) =>
        {
            if (variable == UserVars.TradePrivacy)
                stored.Add(Part<UserVars>().Get(player, variable));
        });
        line.IsHeld = true;
        var settings = GameSettingsManager.instance!;
        foreach (var level in new[] { PrivacySetting.PrivacyLevel.NoOne, PrivacySetting.PrivacyLevel.Everyone })
        {
            settings.TradingPrivacy = level;
            settings.ApplySettings();
            // The line is held throughout, so the second choice is applied before any answer to
            // the first.
            Run(3);
        }
        line.IsHeld = false;
        // The server answers requests in their order, so it has stored the settings when this one is answered.
        Await(RelationshipManager.SearchForPlayer("Friend"));
        // NoOne is stored as 2 and Everyone as 0. Without the 0 the server would keep the choice
        // that the player took back.
        Assert.Equal([2, 0], OnServer(() => stored));
    }

    /// <summary>The server may have stored the first choice, although its answer never came.</summary>
    [Fact]
    public void Who_may_call_is_sent_again_after_a_choice_without_an_answer()
    {
        Arrive();
        using var web = new SlowLink(Server.Address.Web, TimeSpan.Zero, ServerTime) { IsSilent = true };
        NetworkManager.Environment!.serviceApiHost = $"http://{ServerAddress.Host}:{web.Port}";
        var settings = GameSettingsManager.instance!;
        foreach (var level in new[] { PrivacySetting.PrivacyLevel.NoOne, PrivacySetting.PrivacyLevel.Everyone })
        {
            settings.VoiceChatPrivacy = level;
            settings.ApplySettings();
        }
        Until(static () => CoreWindowManager.IsPopupInFront, 60, "the message that it wasn't stored");
        // HasChanges must stay set even if Everyone was the setting before. Otherwise
        // ApplySettings would have nothing to send, and the server might keep NoOne.
        Assert.True(settings.HasChanges);
        web.IsSilent = false;
        settings.ApplySettings();
        Until(() => !settings.HasChanges, what: "the server's confirmation");
        ForgetErrors();
    }

    [Fact]
    public void Whoever_walks_on_meanwhile_has_arrived_when_the_line_goes_on()
    {
        using var line = ArriveOverLine();
        line.IsHeld = true;
        // Ten turns of 1.5 seconds, forwards and back, make 15 seconds of movement that the server
        // hears of only later.
        for (int turn = 0; turn < 10; turn++)
        {
            var key = turn % 2 == 0 ? Key.W : Key.S;
            Hand.Hold(key);
            Run(1.5f);
            Hand.LetGo(key);
        }
        line.IsHeld = false;
        // Half a second has to be enough for the server to take in those 15 seconds.
        Run(0.5f);
        // Otherwise they could neither use anything nor enter the next step of a quest.
        OnServer(player =>
        {
            Assert.InRange(Vector3.Distance(Avatar_Local.instance!.Transform.Position, player.Place.Position), 0, 1);
            Assert.True(Part<Moves>().HasArrived(player));
        });
    }

    [Fact]
    public void A_request_ends_when_the_game_starts_over()
    {
        using var line = ArriveOverLine();
        line.IsSilent = true;
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 1);
        Run(1);
        // The line is still silent, so no answer can end the wait. StartOver has to do it.
        NetworkManager.instance!.StartOver();
        Run(2);
        Assert.True(purchase.IsCompleted);
        ForgetErrors();
    }
}
