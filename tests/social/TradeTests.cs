using Tamsel.ChatVoice.Tests;

namespace Tamsel.Social.Tests;

/// <summary>Trades between two players. Most tests use clients without a game, because these can do what an honest game never does.</summary>
public class TradeTests : ChatTest
{
    private const string Hat = "42160", Armchair = "42165", Coral = "42151", Leaf = "42153", Likes = "2327";

    /// <summary>Stands in every new home.</summary>
    private const string Toadstool = "52624";

    private string _meId = "", _friendId = "";
    private Guest _me = null!, _friend = null!;

    private T OnServer<T>(Func<Tamsel.Server.Items, T> work) => OnServer(() => work(Part<Tamsel.Server.Items>()));

    private string IdOf(string owner, string thing) => OnServer(items => items.FindByDef(owner, Part<WorldFacts>().Things[thing].Type, thing)!.Id);

    private int CountOf(string owner, string thing) =>
        OnServer(items => items.Of(owner, Part<WorldFacts>().Things[thing].Type).Where(item => item.DefId == thing).Sum(item => item.Quantity));

    private (int, int) Both(string thing) => (CountOf(_meId, thing), CountOf(_friendId, thing));

    private string UuidOf(string name) => OnServer(() => Part<People>().FindByName(name)!);

    /// <summary>Everything that the two own. Nothing may appear or vanish.</summary>
    private string Belongings => string.Join('\n', new[] { _meId, _friendId }.SelectMany(owner => OnServer(items =>
        items.WithComponent(owner, "Tradable").Select(item => $"{owner} {item.DefId} {item.Quantity}").Order().ToArray())));

    private void Begin()
    {
        StartGame();
        (_me, _friend) = (Visitor(SeedAccounts.Ready), Visitor());
        (_meId, _friendId) = (UuidOf("Ready"), UuidOf("Friend"));
        _me.Send(XtCmd.TradeInitiate, _friendId);
        Assert.Equal(_meId, Expect(_friend, XtCmd.TradeInitiate).ReadString());
        _friend.Send(XtCmd.TradeInitiateAccept);
        Expect(_me, XtCmd.TradeInitiateAccept);
    }

    private bool Offer(Guest guest, string itemId, int count = 1, bool isAdding = true)
    {
        guest.Send(XtCmd.TradeAddRemoveItem, isAdding ? "1" : "0", itemId, $"{count}");
        // News of the other player's offers have the same command and may come first.
        TradeOfferMessage answer;
        do
            answer = new TradeOfferMessage(Expect(guest, XtCmd.TradeAddRemoveItem));
        while (answer.Success && answer.UserId != (guest == _me ? _meId : _friendId));
        return answer.Success;
    }

    private void BeReady()
    {
        SetReady(_me);
        SetReady(_friend);
    }

    /// <summary>One of the two is ready, and both know it.</summary>
    private void SetReady(Guest guest)
    {
        _me.Pump().Received.Clear();
        _friend.Pump().Received.Clear();
        guest.Send(XtCmd.TradeReady, "1");
        Assert.True(Expect(_me, XtCmd.TradeReady).ReadSuccess());
        Assert.True(Expect(_friend, XtCmd.TradeReady).ReadSuccess());
    }

    private void Agree()
    {
        _me.Send(XtCmd.TradeReadyAccept);
        Assert.True(Expect(_me, XtCmd.TradeReadyAccept).Skip(1).ReadBool());
        _friend.Send(XtCmd.TradeReadyAccept);
    }

    [Fact]
    public void What_both_have_agreed_to_changes_hands()
    {
        Begin();
        string hat = IdOf(_meId, Hat);
        Assert.True(Offer(_me, hat));
        Assert.True(Offer(_me, IdOf(_meId, Leaf), 5));
        Assert.True(Offer(_friend, IdOf(_friendId, Armchair)));
        BeReady();
        Agree();
        foreach (var guest in new[] { _me, _friend })
        {
            var answer = Expect(guest, XtCmd.TradeReadyAccept);
            Assert.True(answer.ReadSuccess());
            Assert.False(answer.ReadBool());
        }
        Assert.Equal(((0, 2), (7, 17), (2, 0)), (Both(Hat), Both(Leaf), Both(Armchair)));
        // The very same hat, with its colours.
        Assert.NotNull(OnServer(items => items.Find(_friendId, hat)));
    }

    [Fact]
    public void Whoever_cheats_gains_nothing()
    {
        Begin();
        string before = Belongings, hat = IdOf(_meId, Hat), foreign = IdOf(_friendId, Hat), dye = IdOf(_meId, Coral);
        // Nothing to agree to yet.
        _me.Send(XtCmd.TradeReadyAccept);
        Assert.False(Expect(_me, XtCmd.TradeReadyAccept).ReadSuccess());
        foreach (var (item, count) in new[]
        {
            (foreign, 1), ("nothing", 1), (dye, 0), (dye, -1), (dye, 4), (hat, 2), (IdOf(_meId, Likes), 10), (IdOf(_meId, Toadstool), 1),
        })
            Assert.False(Offer(_me, item, count), $"{item} {count}");
        Assert.True(Offer(_me, hat));
        Assert.False(Offer(_me, hat));
        Assert.True(Offer(_friend, IdOf(_friendId, Armchair)));

        // The friend is ready, and the offer gets worse: the friend must look again.
        SetReady(_friend);
        Assert.True(Offer(_me, hat, isAdding: false));
        SetReady(_me);
        _me.Send(XtCmd.TradeReadyAccept);
        Assert.False(Expect(_me, XtCmd.TradeReadyAccept).ReadSuccess());

        // Once both are ready, nobody can change an offer, or agree for the other.
        Assert.True(Offer(_me, hat));
        BeReady();
        Assert.False(Offer(_me, hat, isAdding: false));
        for (int i = 0; i < 2; i++)
            _me.Send(XtCmd.TradeReadyAccept);
        Assert.True(Expect(_me, XtCmd.TradeReadyAccept).ReadSuccess());
        Assert.False(Expect(_me, XtCmd.TradeReadyAccept).ReadSuccess());
        Assert.Equal(before, Belongings);

        // After the end there is nothing left to take.
        _friend.Send(XtCmd.TradeExit);
        Expect(_me, XtCmd.TradeExit);
        foreach (var command in new[] { XtCmd.TradeReadyAccept, XtCmd.TradeReady, XtCmd.TradeAddRemoveItem })
        {
            _me.Send(command, "1", hat, "1");
            Assert.False(Expect(_me, command).ReadSuccess());
        }
        Assert.Equal(before, Belongings);
    }

    [Theory]
    [InlineData("dyed", "ITEM_NOT_AVAIL")]
    [InlineData("gone", "ITEM_NOT_AVAIL")]
    [InlineData("full", "INVENTORY_FULL")]
    public void If_something_is_wrong_everybody_keeps_everything(string trouble, string reason)
    {
        Begin();
        string hat = IdOf(_meId, Hat);
        Offer(_me, hat);
        Offer(_me, IdOf(_meId, Leaf), 5);
        Offer(_friend, IdOf(_friendId, Armchair));
        BeReady();
        OnServer(() =>
        {
            var items = Part<Tamsel.Server.Items>();
            var item = items.Find(trouble == "full" ? _friendId : _meId, trouble == "full" ? IdInTurn(items, _friendId, Leaf) : hat)!;
            if (trouble == "gone")
                items.Remove(item);
            else if (trouble == "full")
                item.Quantity = Tamsel.Server.Items.MaxQuantity;
            else
                item.Components["Colorable"]!["color1HSV"] = new System.Text.Json.Nodes.JsonObject { ["h"] = 0.5 };
            items.Save(item);
        });
        string before = Belongings;
        Agree();
        foreach (var guest in new[] { _me, _friend })
            Assert.Equal(reason, Expect(guest, XtCmd.TradeInitiateFail).ReadString());
        Assert.Equal(before, Belongings);
    }

    private static string IdInTurn(Tamsel.Server.Items items, string owner, string dye) => items.FindByDef(owner, ItemType.Dye, dye)!.Id;

    [Fact]
    public void Nobody_waits_for_a_player_who_has_gone()
    {
        Begin();
        // The request was withdrawn just before the answer.
        _me.Send(XtCmd.TradeExit);
        Expect(_friend, XtCmd.TradeExit);
        _friend.Send(XtCmd.TradeInitiateAccept);
        Expect(_friend, XtCmd.TradeInitiateCancel);
        _me.Send(XtCmd.TradeInitiate, _friendId);
        Expect(_friend, XtCmd.TradeInitiate);
        _friend.Send(XtCmd.TradeInitiateAccept);
        Expect(_me, XtCmd.TradeInitiateAccept);
        _friend.Dispose();
        var end = Expect(_me, XtCmd.TradeInitiateFail);
        Assert.Equal(("USER_NOT_AVAIL", _friendId), (end.ReadString(), end.ReadString()));
        _me.Send(XtCmd.TradeInitiate, _friendId);
        Assert.Equal("USER_NOT_AVAIL", Expect(_me, XtCmd.TradeInitiateFail).ReadString());
    }

    [Fact]
    public void Whoever_plays_or_decorates_is_neither_asked_nor_taken_away()
    {
        const string quest = "53801";
        StartGame();
        (_me, _friend) = (Visitor(SeedAccounts.Ready), Visitor());
        _friendId = UuidOf("Friend");
        bool IsAsked()
        {
            _me.Send(XtCmd.TradeInitiate, _friendId);
            _me.Send(XtCmd.SyncClock);
            Expect(_me, XtCmd.SyncClock);
            bool isRefused = _me.Take(XtCmd.TradeInitiateFail) is not null;
            _me.Send(XtCmd.TradeInitiateCancel);
            _me.Send(XtCmd.GroupTeamInvite, _friendId);
            _me.Send(XtCmd.SyncClock);
            Expect(_me, XtCmd.SyncClock);
            Assert.Equal(isRefused, _me.Take(XtCmd.GroupTeamInviteReject) is not null);
            return !isRefused;
        }
        // Brings the leader to a level, and calls the party there. The server tells the leader about members who can't come.
        void Gather(bool comesAlong, XtCmd join = XtCmd.RoomJoin, string level = LevelDefDefines.MARKETPORT)
        {
            _me.Send(join, level, "0");
            _me.Send(XtCmd.GroupTeamQuest, quest);
            _me.Send(XtCmd.SyncClock);
            Expect(_me, XtCmd.SyncClock);
            Assert.Equal(comesAlong, _me.Take(XtCmd.GroupTeamInviteReject) is null);
        }
        _me.Send(XtCmd.GroupTeamCreate, quest);
        _me.Send(XtCmd.GroupTeamAnnounce, "2", quest);
        Assert.True(IsAsked());

        // A quick game has begun, or the home is being decorated.
        _friend.Send(XtCmd.FacilitatorSetBusy, $"{(int)NotificationStatus.Minigame}");
        Expect(_friend, XtCmd.FacilitatorSetBusy);
        Assert.False(IsAsked());
        _friend.Send(XtCmd.GroupTeamJoin, UuidOf("Ready"));
        Expect(_friend, XtCmd.GroupTeamJoin);
        Gather(comesAlong: false);
        Assert.Equal(Island, OnServer("Friend", static player => player.Room!.LevelDefId));

        // Large games have levels of their own.
        _friend.Send(XtCmd.FacilitatorSetBusy, "0");
        _friend.Send(XtCmd.MinigameJoin, LevelDefDefines.TOBOGGANRUN);
        Expect(_friend, XtCmd.RoomJoin);
        Gather(comesAlong: false);
        Assert.Equal(LevelDefDefines.TOBOGGANRUN, OnServer("Friend", static player => player.Room!.LevelDefId));
        _friend.Send(XtCmd.RoomJoin, Island, "0");
        Expect(_friend, XtCmd.RoomJoin);
        Gather(comesAlong: true);
        Assert.Equal(LevelDefDefines.MARKETPORT, OnServer("Friend", static player => player.Room!.LevelDefId));

        // If the leader plays a small game, the party isn't brought there.
        Gather(comesAlong: false, XtCmd.MinigameJoin, LevelDefDefines.TOBOGGANRUN);
        Assert.Equal(LevelDefDefines.MARKETPORT, OnServer("Friend", static player => player.Room!.LevelDefId));
    }

    /// <summary>Both may ask each other in the same moment. Then each client may make a conversation, or wait for the other's.</summary>
    [Fact]
    public void Nothing_that_is_said_in_a_trade_is_lost()
    {
        ArriveInTalk();
        CoreGlobalSettingsManager.coreInstance!.language = Language.French;
        // All lists of messages share one row, whose text players can enlarge.
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        chat.SetTextSize(40);
        _friend = Visitor();
        var talker = Talk();
        _friend.Send(XtCmd.TradeInitiate, Me);
        Until(() => TradeManager.instance!.CurrentTrade is not null);
        // The first line comes before the window is there. The friend's client writes it in English.
        string[] participants = [talker.Uuid, Me];
        talker.Send(new { cmd = "conversations.create", title = "Trade Chat", conversationType = "transient", participants });
        Until(() => talker.Last("conversations.create") is not null);
        talker.Say("Initiating Trade Chat...", (string)talker.Last("conversations.create")!["conversationId"]!);
        Until(() => TradeManager.instance!.CurrentTrade!.chatConversationId.Length > 0);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        UI_ChatPanel_Trade? panel = null;
        Until(() => (panel = CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull()?.GetInChildren<UI_ChatPanel_Trade>()).Exists());
        panel!.SubmitChat("Hi!");
        Until(() => (string?)talker.Last("chat.postMessage")?["message"] == "Hi!");
        string[] Lines() => [.. panel.GetInChildren<UI_LazyItemList_ChatEntry>()!.DataItems.Select(Shown)];
        Until(() => Lines() is ["Ouverture de la discussion...", "Hi!"]);
        var rows = panel.GetInChildren<UI_LazyItemList_ChatEntry>()!;
        Until(() => panel.GetInChildren<ScrollView>()!.Content!.Height < 2 * rows.GetItemSize(rows.DataItems[0]).Y + 20,
            what: "lines of one row each");
        Assert.True(rows.GetItemSize(rows.DataItems[0]).Y > 40);
        chat.SetTextSize(22);

        // In the next trade, the player writes before anybody has made a conversation.
        _friend.Send(XtCmd.TradeExit);
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_TradeLobby>().Exists());
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(() => (panel = CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull()?.GetInChildren<UI_ChatPanel_Trade>()).Exists());
        panel.SubmitChat("Again?");
        Until(() => (string?)talker.Last("chat.postMessage")?["message"] == "Again?");
        Until(() => Lines() is ["Again?"]);
        // Whoever writes too fast has to wait, but each line arrives.
        for (int i = 1; i <= 7; i++)
            panel.SubmitChat($"{i}");
        Until(() => (string?)talker.Last("chat.postMessage")?["message"] == "7", what: "the last line");

        // The player can write the next line at once. Escape first ends the writing, and then the trade.
        var line = panel.GetInChildren<InputField>()!;
        Until(static () => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
        line.Activate();
        Press(Key.Enter);
        Assert.True(line.IsEditing);
        Press(Key.Escape);
        Run(0.5f);
        Assert.False(line.IsEditing);
        Assert.NotNull(TradeManager.instance!.CurrentTrade);
        Press(Key.Escape);
        Assert.Null(TradeManager.instance.CurrentTrade);
    }

    [Fact]
    public void A_trade_list_that_did_not_come_can_be_asked_for_again()
    {
        ArriveInTalk();
        string friend = UuidOf("Friend");
        UI_Window_SendTradeRequest.OpenWindow(friend);
        Until(() => CoreWindowManager.GetWindow<UI_Window_SendTradeRequest>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_SendTradeRequest>()!;
        bool Shows(string name) => window.SceneObject.FindBelow(name)!.Active;
        Until(() => Shows("None") && !Shows("NotLoaded"));

        // What is sent without a connection gets no answer.
        LoseConnection();
        window.Setup(friend).FireAndForget();
        UntilReturned();
        Until(() => Shows("NotLoaded"));
        Assert.False(Shows("None"));
        Press("UI_Window_SendTradeRequest/RetryButton");
        Until(() => Shows("None") && !Shows("NotLoaded"));
    }

    [Fact]
    public void A_player_whose_connection_was_lost_in_a_trade_hears_of_it_afterwards()
    {
        BeginInGame();
        LoseConnection();
        // Without a connection, the window could not be downloaded.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OkPopup)));
        UntilReturned();
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the news");
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_TradeLobby)));
    }

    [Fact]
    public void The_windows_follow_both_players()
    {
        ArriveInTalk();
        _friend = Visitor();
        (_meId, _friendId) = (Me, UuidOf("Friend"));
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
        var trade = TradeManager.instance!.CurrentTrade!;
        var lobby = CoreWindowManager.GetWindow<UI_Window_TradeLobby>()!.SceneObject;
        Assert.Equal("Friend", lobby.FindBelow("Title")!.Get<KxTextLabel>()!.Text);
        Assert.Equal([UserManager.Me!.Name, "Friend"],
            new[] { "Me", "Them" }.Select(side => lobby.FindBelow(side)!.FindBelow("Who")!.Get<KxTextLabel>()!.Text));
        // Late clicks in the windows of the request, which are still closing, don't end the trade.
        TradeManager.instance.RejectTradeRequest();
        TradeManager.instance.CancelTradeRequest();
        Offer(_friend, IdOf(_friendId, Armchair));
        Until(() => trade.itemsToReceive.Count == 1);

        // A pile asks how many.
        Press("UI_Window_TradeLobby/AddButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeLobbyInventory>().OrNull() is { IsOpen: true });
        UI_LazyListItem_TradeLobbyInventory? leaves = null;
        Until(() => (leaves = CoreWindowManager.GetWindow<UI_Window_TradeLobbyInventory>()!.SceneObject
            .GetAllInChildren<UI_LazyListItem_TradeLobbyInventory>().Find(row => row.Data?.defID == Leaf)).Exists());
        leaves!.Button!.Click();
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>().OrNull() is { IsOpen: true });
        var quantity = CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>()!;
        quantity.ChosenQuantity = 500;
        Assert.Equal(12, quantity.ChosenQuantity);
        quantity.ChosenQuantity = 2;
        Press("UI_Window_TradeItemQuantity/OkButton");
        Expect(_friend, XtCmd.TradeAddRemoveItem);
        UI_Window_TradeLobbyInventory.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_TradeLobbyInventory>().Exists());

        // A change takes back that the player was ready.
        Press("UI_Window_TradeLobby/AgreeButton");
        // The game shows it at once. The server must know it, too, before the friend changes the offer.
        Assert.True(Expect(_friend, XtCmd.TradeReady).ReadSuccess());
        Assert.True(trade.readyStatusMe);
        Offer(_friend, IdOf(_friendId, Hat));
        Until(() => !trade.readyStatusMe && trade.itemsToReceive.Count == 2);

        // After a "no" both are back at their offers.
        _friend.Send(XtCmd.TradeReady, "1");
        Until(() => trade.readyStatusThem);
        Press("UI_Window_TradeLobby/AgreeButton");
        Until(() => trade.isConfirming);
        Press("UI_Window_TradeConfirmation/BackButton");
        Until(() => trade is { isConfirming: false, readyStatusMe: false, readyStatusThem: false });

        // Whoever takes back too late that they are ready sees the question all the same.
        Press("UI_Window_TradeLobby/AgreeButton");
        Assert.True(Expect(_friend, XtCmd.TradeReady).ReadSuccess());
        OnServer("Friend", player => Part<Tamsel.Server.Trades>().SetReady(player, new TradeReadyRequest(true)));
        TradeManager.instance.SetReadyState(false);
        Until(() => trade.isConfirming);
        Press("UI_Window_TradeConfirmation/BackButton");
        Until(() => trade is { isConfirming: false, readyStatusMe: false, readyStatusThem: false });
        while (_friend.Take(XtCmd.TradeReady) is not null) { }

        // Whoever is ready first may still write something. Its Enter doesn't agree to the swap.
        Press("UI_Window_TradeLobby/AgreeButton");
        Assert.True(Expect(_friend, XtCmd.TradeReady).ReadSuccess());
        var field = CoreWindowManager.GetWindow<UI_Window_TradeLobby>()!.GetInChildren<InputField>()!;
        field.Activate();
        Hand.Type("Wait, ");
        Frames(2);
        _friend.Send(XtCmd.TradeReady, "1");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeConfirmation>().OrNull() is { IsOpen: true });
        Run(1);
        Press(Key.Enter);
        Run(0.5f);
        Assert.Null(trade.isAcceptedByMe);
        Press("UI_Window_TradeConfirmation/BackButton");
        Until(() => trade is { isConfirming: false, readyStatusMe: false, readyStatusThem: false });
        Assert.Equal("Wait, ", field.Text);

        // The other player may never answer, so the player can take a "yes" back.
        _friend.Send(XtCmd.TradeReady, "1");
        Until(() => trade.readyStatusThem);
        Press("UI_Window_TradeLobby/AgreeButton");
        Press("UI_Window_TradeConfirmation/SwapButton");
        Run(0.5f);
        Press(Key.Escape);
        Until(() => trade is { isConfirming: false, readyStatusMe: false, readyStatusThem: false });
        _friend.Send(XtCmd.TradeReady, "1");
        Until(() => trade.readyStatusThem);
        Press("UI_Window_TradeLobby/AgreeButton");
        Press("UI_Window_TradeConfirmation/SwapButton");
        _friend.Send(XtCmd.TradeReadyAccept);
        Press("UI_Window_TradeComplete/OkButton");
        Until(() => UserManager.Me!.Inventory.GetItemCount(Armchair) == 2 && UserManager.Me.Inventory.GetItemCount(Leaf) == 10);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_TradeLobby>().Exists());
        Assert.False(CoreWindowManager.GetWindow<UI_Window_TradeConfirmation>().Exists());
        Assert.Null(TradeManager.instance!.CurrentTrade);

        // If the other player leaves, so does the window.
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
        _friend.Send(XtCmd.TradeExit);
        Press("UI_Window_OkPopup/OkButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_TradeLobby>().Exists());
    }

    [Fact]
    public void At_most_99_pieces_are_offered_and_the_button_for_more_says_so()
    {
        BeginInGame();
        var pile = new Inventory().AddClientOnlyItem(ItemType.Ingredient, CraftableItemChartData.GetDefWithDefID(Leaf), 150);
        UI_Window_TradeItemQuantity.OpenWindow(pile, static _ => { });
        Until(static () => CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>().OrNull() is { IsOpen: true });
        var quantity = CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>()!;
        quantity.ChosenQuantity = 98;
        Press("UI_Window_TradeItemQuantity/MoreButton");
        Run(1);
        Assert.Equal((99, false), (quantity.ChosenQuantity, Hand.Press("UI_Window_TradeItemQuantity/MoreButton")));
        Press("UI_Window_TradeItemQuantity/LessButton");
        Run(1);
        Assert.Equal((98, true), (quantity.ChosenQuantity, Hand.Press("UI_Window_TradeItemQuantity/MoreButton")));
        var number = quantity.GetInChildren<InputField>()!;
        number.Activate();
        number.Text = "";
        number.Deactivate();
        Assert.Equal($"{quantity.ChosenQuantity}", number.Text);
        number.Activate();
        Hand.Type("120");
        Frames(2);
        number.Deactivate();
        Assert.Equal(99, quantity.ChosenQuantity);

        // The trade ends while the window is loading again.
        quantity.Close();
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>().Exists());
        UI_Window_TradeItemQuantity.OpenWindow(pile, static _ => { });
        TradeManager.instance!.ExitTrade();
        Run(2);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_TradeItemQuantity>().Exists());
    }

    [Fact]
    public void Things_whose_price_an_author_has_removed_are_not_offered()
    {
        BeginInGame();
        OnServer(() =>
        {
            var things = (Dictionary<string, ThingKindFacts>)Part<WorldFacts>().Things;
            things[Hat] = things[Hat] with { Cost = [] };
        });
        // This player still has the old content. They hear why the hat comes back.
        var hat = UserManager.Me!.Inventory.GetItemByDefId(Hat)!;
        TradeManager.instance!.AddItemToTrade(hat, 1);
        Press("UI_Window_OkPopup/OkButton");
        Assert.Empty(TradeManager.instance.CurrentTrade!.itemsToGive);

        var tradable = hat.GetComponent<TradableItemComponent>()!;
        var price = hat.GetDefComponent<PurchaseableDefComponent>()!.Cost;
        var before = price.ToArray();
        Assert.True(tradable.CanBeOffered);
        price.Clear();
        bool canBeOffered = tradable.CanBeOffered;
        price.AddRange(before);
        Assert.False(canBeOffered);
    }

    [Fact]
    public void Nobody_waits_in_a_trade_with_a_player_whose_request_was_lost()
    {
        ArriveInTalk();
        _friend = Visitor();
        // The connection may break again before a delayed request is sent. The game has forgotten it then.
        TradeXtHandler.RequestTradeRequest(UuidOf("Friend"), static _ => { }, static _ => { }).FireAndForget();
        Expect(_friend, XtCmd.TradeInitiate);
        _friend.Send(XtCmd.TradeInitiateAccept);
        Expect(_friend, XtCmd.TradeExit);
    }

    /// <summary>Players try a trade with the cheapest thing that they have.</summary>
    [Fact]
    public void Residents_who_trade_have_something_for_a_single_berry()
    {
        StartGame();
        var facts = Part<WorldFacts>();
        int least = facts.Things.Values.Where(static thing => thing.Type == ItemType.Ingredient).Min(static thing => thing.Worth);
        Assert.All(facts.Levels.Values.SelectMany(static level => level.Residents).Where(static resident => resident.Goods.Count > 0),
            resident => Assert.True(resident.Goods.Min(thing => facts.Things[thing].Worth) <= least));
    }

    [Fact]
    public void Nobody_is_shown_lock_picks_that_are_used_up()
    {
        Begin();
        string picks = IdOf(_meId, Goods.Lockpicks);
        int count = CountOf(_meId, Goods.Lockpicks);
        OnServer("Ready", player => Part<Tamsel.Server.TradeLists>().Update(player, new TradeListUpdateResponse(picks, true)));
        Assert.Contains(picks, Shown());
        OnServer("Ready", player => Part<Goods>().Take(player, Goods.Lockpicks, count));
        Assert.DoesNotContain(picks, Shown());

        string Shown()
        {
            _friend.Send(XtCmd.TradeList, _meId);
            return new ItemsMessage(Expect(_friend, XtCmd.TradeList)).ItemsJson.ToJsonString();
        }
    }

    /// <summary>Authors give things a price, or take it away, long after players have got them.</summary>
    [Fact]
    public void Things_can_be_traded_while_they_have_a_price()
    {
        const string gift = "50332";
        StartGame();
        var things = (Dictionary<string, ThingKindFacts>)Part<WorldFacts>().Things;
        string friend = UuidOf("Friend");
        OnServer(() => Part<Goods>().Give(friend, gift, 1));
        Assert.False(IsTradable());
        things[gift] = things[gift] with { Cost = [new AmountFacts(Goods.Likes, 50)] };
        Assert.True(IsTradable());
        OnServer(items =>
        {
            var item = items.FindByDef(friend, ItemType.Clothing, gift)!;
            item.Components["Tradable"]!["isInTradeList"] = true;
            items.Save(item);
            return true;
        });
        things[gift] = things[gift] with { Cost = [] };
        Assert.False(IsTradable());
        things[gift] = things[gift] with { Cost = [new AmountFacts(Goods.Likes, 50)] };
        Assert.True(IsTradable());
        Assert.True(OnServer(items => (bool?)items.FindByDef(friend, ItemType.Clothing, gift)!.Components["Tradable"]!["isInTradeList"]));

        bool IsTradable()
        {
            Visitor().Dispose();
            return OnServer(items => items.FindByDef(friend, ItemType.Clothing, gift)!.Components.ContainsKey("Tradable"));
        }
    }

    /// <summary>Otherwise players could sell it, and would get it once more if the author puts it back.</summary>
    [Fact]
    public void Furniture_of_a_home_stays_so_if_new_homes_no_longer_have_it()
    {
        StartGame();
        string friend = UuidOf("Friend");
        Visitor().Dispose();
        // Older versions of the game have stored it like this.
        var items = Part<Tamsel.Server.Items>();
        OnServer(() => items.Of(friend, ItemType.Furniture).ForEach(thing =>
        {
            thing.Components.Remove("OfHome");
            items.Save(thing);
        }));
        Visitor().Dispose();
        int before = CountForTrade();
        var furniture = (Dictionary<string, FurnitureFacts>)Part<WorldFacts>().Furniture;
        foreach (var (id, thing) in furniture)
            furniture[id] = thing with { Place = null };
        Visitor().Dispose();
        Assert.Equal(before, CountForTrade());

        int CountForTrade() => OnServer(() => items.Of(friend, ItemType.Furniture).Count(static thing => thing.Components.ContainsKey("Tradable")));
    }

    [Fact]
    public void A_trade_is_not_hidden_by_what_was_open_before()
    {
        ArriveInTalk();
        Until(static () => SeasonPassManager.instance.OrNull()?.SeasonPass is not null);
        _friend = Visitor();
        var season = SeasonPassManager.instance!.SeasonPass!;
        UI_Window_SeasonPassTier.OpenWindow(season.Tiers[0]);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>().OrNull() is { IsOpen: true });
        UI_Window_AstralShopItemDetails.OpenWindow(season.PurchaseDef, null, true);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().OrNull() is { IsOpen: true });
        UI_Window_SimpleItemList.OpenWindow("Pack", []);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SimpleItemList>().OrNull() is { IsOpen: true });
        UI_Window_SelectDecal.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SelectDecal>().OrNull() is { IsOpen: true });
        UI_Window_CasualGameConfirmation.OpenWindow(null);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().OrNull() is { IsOpen: true });
        UI_Window_CustomizerUpsell.OpenWindow(season.PurchaseDef!);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_CustomizerUpsell>().OrNull() is { IsOpen: true });
        UI_Window_ChatFilterInfo.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ChatFilterInfo>().OrNull() is { IsOpen: true });
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_SeasonPassTier>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_CustomizerUpsell>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_ChatFilterInfo>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_SimpleItemList>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_SelectDecal>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_CasualGameConfirmation>().Exists()
            && !CoreWindowManager.GetWindow<UI_Window_AstralShopItemDetails>().Exists(), what: "the windows to close");
    }

    /// <summary>The player trades with a friend, and sees both offers.</summary>
    private void BeginInGame()
    {
        ArriveInTalk();
        _friend = Visitor();
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
    }

    [Fact]
    public void Keys_take_back_what_was_offered()
    {
        BeginInGame();
        var trade = TradeManager.instance!.CurrentTrade!;
        TradeManager.instance.AddItemToTrade(UserManager.Me!.Inventory.GetItemByDefId(Hat)!, 1);
        Until(() => trade.itemsToGive.Count == 1);
        Run(1);
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_TradeLobby>()!.SceneObject.FindBelow("AddButton")!);
        Press(Key.RightArrow);
        Press(Key.Enter);
        Until(() => trade.itemsToGive.Count == 0, what: "the hat to come back");
    }

    /// <summary>On a slow line, the question opens before the player hears that the change came too late.</summary>
    [Fact]
    public void Whoever_takes_a_thing_back_too_late_sees_that_it_is_still_part_of_the_swap()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.FromSeconds(1), ServerTime);
        Tamsel.Protocol.ServerAddress.Current = Server.Address with { Game = line.Port };
        ArriveInTalk();
        _friend = Visitor();
        _friendId = UuidOf("Friend");
        _friend.Send(XtCmd.TradeInitiate, Me);
        Press("UI_Window_ReceiveTradeRequest/AcceptButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeLobby>().OrNull() is { IsOpen: true });
        var manager = TradeManager.instance!;
        var trade = manager.CurrentTrade!;
        manager.AddItemToTrade(UserManager.Me!.Inventory.GetItemByDefId(Hat)!, 1);
        Offer(_friend, IdOf(_friendId, Armchair));
        Until(() => trade.itemsToReceive.Count == 1);
        Run(2);
        manager.SetReadyState(true);
        Run(2);
        OnServer("Friend", player => Part<Tamsel.Server.Trades>().SetReady(player, new TradeReadyRequest(true)));
        manager.RemoveItemFromTrade(trade.itemsToGive[0]);
        Until(() => CoreWindowManager.GetWindow<UI_Window_TradeConfirmation>().OrNull() is { IsOpen: true }, what: "the question");
        Run(1);
        var mine = CoreWindowManager.GetWindow<UI_Window_TradeConfirmation>()!.GetInChildren<UI_LazyItemList_ReadonlyItemList>()!;
        Assert.Equal(Hat, Assert.Single(mine.DataItems).defID);
    }

    /// <summary>The request of somebody else is still on its way when the player asks. The server declines it.</summary>
    [Fact]
    public void Players_trade_with_whom_they_asked_although_another_one_asked_at_the_same_moment()
    {
        ArriveInTalk();
        _friend = Visitor();
        var other = Visitor(SeedAccounts.New);
        (_meId, _friendId) = (Me, Other("Friend").User!.UUID);
        Other("New");
        // No frame passes between the two, so the game hears of the first request only after it has sent its own.
        OnServer("New", player => Part<Tamsel.Server.Trades>().Ask(player, new PlayerRequest(_meId)));
        TradeManager.instance!.InviteUserToTrade(_friendId).FireAndForget();
        Expect(_friend, XtCmd.TradeInitiate);
        Expect(other, XtCmd.TradeInitiateReject);
        _friend.Send(XtCmd.TradeInitiateAccept);
        Until(static () => TradeManager.instance!.CurrentTrade is { isStarted: true }, what: "the trade");
        Assert.Equal(_friendId, TradeManager.instance!.CurrentTrade!.targetUser.UUID);
    }

    [Fact]
    public void Escape_closes_nothing_behind_a_request_that_waits_for_its_answer()
    {
        ArriveInTalk();
        _friend = Visitor();
        UI_Window_Social.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        TradeManager.instance!.InviteUserToTrade(UuidOf("Friend")).FireAndForget();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_WaitingForTradeInviteResponse>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press(Key.Escape);
        Run(0.5f);
        Assert.NotNull(TradeManager.instance!.CurrentTrade);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
    }

    /// <summary>Players have some of the things that residents trade.</summary>
    [Theory]
    [InlineData("50301")]
    [InlineData("50426")]
    public void Residents_offer_something_else_than_they_get(string thing)
    {
        StartGame();
        _me = Visitor(SeedAccounts.Ready);
        (_meId, _friendId) = (UuidOf("Ready"), UuidOf("Latte"));
        OnServer(() => Part<Goods>().Give(_meId, thing, 1));
        _me.Send(XtCmd.TradeInitiate, _friendId);
        Expect(_me, XtCmd.TradeInitiateAccept);
        Assert.True(Offer(_me, IdOf(_meId, thing)));
        Assert.NotEqual(thing, (string?)Expect(_me, XtCmd.TradeAddRemoveItem).Skip(4).ReadJsonCompressed()!["defId"]);
    }

    /// <summary>Some players give change.</summary>
    [Fact]
    public void Whoever_gives_and_gets_the_same_thing_hears_how_many_are_left()
    {
        Begin();
        Assert.True(Offer(_me, IdOf(_meId, Leaf), 5));
        Assert.True(Offer(_friend, IdOf(_friendId, Leaf), 2));
        BeReady();
        Agree();
        Expect(_friend, XtCmd.TradeReadyAccept);
        _friend.Send(XtCmd.SyncClock);
        Expect(_friend, XtCmd.SyncClock);
        var told = new List<System.Text.Json.Nodes.JsonNode?>();
        while (_friend.Take(XtCmd.ItemListResponse) is { } list)
            told.AddRange(list.ReadJsonCompressed()!.AsArray());
        var last = told.FindLast(static item => (string?)item!["defId"] == Leaf)!;
        Assert.Equal(CountOf(_friendId, Leaf), (int)last["components"]!["Quantity"]!["quantity"]!);
    }

    /// <summary>Requests wait for the end of a film. Many talks go on in the same moment.</summary>
    [Fact]
    public void A_talk_that_goes_on_behind_a_request_leaves_it_the_keys()
    {
        ArriveInTalk();
        _friend = Visitor();
        _friend.Send(XtCmd.TradeInitiate, Me);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ReceiveTradeRequest>().OrNull() is { IsOpen: true });
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true });
        Assert.True(CoreWindowManager.GetWindow<UI_Window_ReceiveTradeRequest>()!.IsFocused);
    }

    /// <summary>Residents give these things for plants, which grow again. If they brought many likes, players would get rich without end.</summary>
    [Fact]
    public void What_residents_trade_brings_few_likes_when_it_is_taken_apart()
    {
        StartGame();
        var things = Part<WorldFacts>().Things;
        Assert.All(Part<WorldFacts>().Levels.Values.SelectMany(static level => level.Residents).SelectMany(static resident => resident.Goods)
            .Where(thing => things[thing].Type != ItemType.Ingredient), thing => Assert.True(
                10 * things[thing].Cost.Where(static cost => cost.Item == Likes).Sum(static cost => ShopLimits.RecycleCount(cost.Count))
                <= things[thing].Worth, thing));
    }
}
