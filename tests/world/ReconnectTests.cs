/*
 * Cuts the game's connection at awkward moments and checks that players come back to where they
 * were with nothing lost or done twice. ContinueServer lets another server program take over,
 * while LoseConnection ends only the connection and can run an action on the server at that
 * moment. Ending the session inside OnServer cuts it before the server can answer what was just
 * asked. Tests then wait for the return and often compare objects by identity: the same
 * Avatar_Local or SanctuaryController shows that the level wasn't loaded anew.
 */
using Tamsel.Protocol;

namespace Tamsel.World.Tests;

/// <summary>The program that runs the server ends, and another one continues the server.</summary>
public class ReconnectTests : WorldTest
{
    private const string Wool = "50000";

    [Fact]
    public void The_player_stays_in_the_level_and_needs_no_password()
    {
        Arrive();
        using var guest = Visitor();
        // This is the creature that the player sees for the guest. The guest doesn't connect to
        // the new server, so the creature has to go after the return.
        var friend = Other("Friend");
        var resident = Other("Bramble");
        var avatar = Avatar_Local.instance!;
        // Away from the place of arrival, so that a return to that place instead of the old one
        // would be noticed.
        avatar.Teleport(new Vector3(1, 1.6f, -11), Quaternion.Identity);
        Run(1);
        var place = avatar.Transform.Position;
        Until(() => ChatManager.instance!.RoomConversation is not null);
        var talk = ChatManager.instance!.RoomConversation;

        ContinueServer();
        var firstPlace = Vector3.Zero;
        // Subscribed on the new server, before the player is back. If the event never came for
        // this player, firstPlace would stay zero and fail the distance check at the end.
        OnServer(() => Part<Rooms>().Entered += (player, _) => firstPlace = player.Uuid == UserManager.Me!.UUID ? player.Place.Position : firstPlace);
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        Until(() => friend.IsDead, what: "the end of the friend who did not come along");

        Assert.True(NetworkManager.IsLoggedIn);
        Assert.Same(avatar, Avatar_Local.instance);
        Assert.Equal(place, avatar.Transform.Position);
        Assert.True(resident.Exists() && resident.BuildState == ActorBuildState.Built);
        Assert.False(CoreLoadingManager.ProgressScreenIsVisible);
        // The old conversation isn't null either, so only a different object proves that the chat
        // has been joined again.
        Until(() => ChatManager.instance!.RoomConversation is { } room && room != talk, what: "the chat");
        // The others see the player in the same place.
        var player = Part<Players>().Find(UserManager.Me!.UUID)!;
        Assert.InRange(Vector3.Distance(place, player.Place.Position), 0, 0.1f);
        // Checked apart from the present place, since a later move could have corrected a wrong
        // one, and the others would have seen the creature jump.
        Assert.InRange(Vector3.Distance(place, firstPlace), 0, 0.1f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_second_loss_during_the_return_changes_nothing(bool isDuringLogin)
    {
        const string Game = "52000";
        Arrive();
        var avatar = Avatar_Local.instance!;
        avatar.Teleport(new Vector3(1, 1.6f, -11), Quaternion.Identity);
        // The party and the chosen game exist only to be found again at the end, on the client and
        // on the server.
        GroupTeamManager.CreateGroup(GroupTeamManager.NoQuest);
        MinigameXtHandler.RequestMinigameStart(Game);
        Run(1);
        Until(static () => GroupTeamManager.iAmHost, what: "the party");
        var place = avatar.Transform.Position;
        bool isLostAgain = false;
        LoseConnection(() =>
        {
            // Came fires during the login and Joined when a room is joined, so the two cases break
            // the return at an early and at a later step.
            if (isDuringLogin)
                Part<Players>().Came += LoseAgain;
            else
                Part<Rooms>().Joined += LoseAgain;
        });
        // Asked for while there is no connection. The request has to outlast both losses and still
        // bring exactly one answer with the full count of 2.
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 2);
        Until(() => isLostAgain, what: "the second loss");
        // Asked of the server, because the client may think itself connected while the second loss
        // is still on its way.
        Until(() => OnServer(() => Part<Players>().Find(UserManager.Me!.UUID) is { IsReady: true }), what: "the return");
        Run(2);
        Assert.Same(avatar, Avatar_Local.instance);
        Assert.Equal(place, avatar.Transform.Position);
        Assert.True(GroupTeamManager.iAmHost);
        Assert.Equal(2, Await(purchase)?.PurchaseCount);
        OnServer(player =>
        {
            Assert.Equal(Game, player.Game?.Id);
            Assert.InRange(Vector3.Distance(place, player.Place.Position), 0, 0.1f);
        });

        void LoseAgain(Player player)
        {
            // The handler stays subscribed and is called again at the next return. The flag lets
            // only the first call end the session, or the player would never get back.
            if (!isLostAgain)
                player.Session.End("Test");
            isLostAgain = true;
        }
    }

    [Fact]
    public void What_players_ask_for_without_a_connection_is_done_when_they_are_back()
    {
        Arrive();
        // Without any server the loss lasts until ContinueServer, so all requests below are
        // certain to be made while nobody can receive them.
        Server.Dispose();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        // Counts the answers rather than noting that one came, so a gift that was asked for twice
        // would show.
        int openedGifts = 0;
        CoreMessageManager.AddListener<GiftRedeemResponse>(_ => openedGifts++);
        GiftXtHandler.RequestRedeemGift("gift", true);
        var purchase = ShopXtHandler.RequestBuyItem(Wool, ShopDefDefines.BASICINGREDIENTSHOP, 2);
        GroupTeamManager.CreateGroup(GroupTeamManager.NoQuest);
        var friend = RelationshipManager.SearchForPlayer("Friend");
        var me = UserManager.Me!;
        var face = AvatarXtHandler.RequestAvatarLookGet(me.UUID);
        var status = RelationshipOnlineStatusXtHandler.RequestOnlineStatus(me.UUID);
        var dye = me.Inventory.GetItemByDefId("42151")!.GetComponent<TradableItemComponent>()!;
        var creature = me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
            .First(look => look.IsPrimaryLook && look != me.ActiveAvatarLookItem);
        TradeXtHandler.TradeListUpdateRequest(dye.item.Id, true);
        AvatarXtHandler.RequestAvatarLookSwitch(creature.item.Id).FireAndForget();
        Frames(2);
        ContinueServer();
        // The purchase is answered with its full count, and the gift has been opened once.
        Assert.Equal((2, 1), (Await(purchase)?.PurchaseCount, openedGifts));
        Assert.NotNull(Await(friend));
        Assert.True(Await(face) is not null && Await(status) is not null);
        Until(() => GroupTeamManager.iAmHost, what: "the party");
        // These two requests have no answer that the test could await, so it looks for their
        // effect in the inventory.
        Until(() => dye.isInTradeList && me.ActiveAvatarLookItem == creature, what: "the mark and the other creature");
        ForgetErrors();
    }

    /// <summary>The game would say that there is no room for what is inside.</summary>
    [Fact]
    public void A_gift_that_was_opened_just_before_the_loss_is_gone()
    {
        Arrive();
        string gift = "";
        OnServer(player =>
        {
            var added = Part<StoredGifts>().Add(player.Uuid, new AmountFacts(Wool, 1), GiftFromType.Moderator);
            Tamsel.Server.Items.Tell(player, added);
            // The client has to know the gift before it can ask to open it, hence the wait for
            // this id below.
            gift = added.Id;
        });
        Until(() => UserManager.Me!.Inventory.Contains(gift));
        OnServer(player =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            GiftXtHandler.RequestRedeemGift(gift, true);
            player.Session.End("Test");
            // Called by hand after the session has ended: the server has done what was asked, but
            // its answer no longer reaches the game.
            Part<StoredGifts>().OpenOne(player, new([gift], true, isList: false));
        });
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        Run(3);
        // The gift is gone and its one piece of wool is there. Opening it a second time after the
        // return would have to fail or give another piece.
        Assert.Equal((false, 1), (UserManager.Me!.Inventory.Contains(gift), UserManager.Me.Inventory.GetItemCount(Wool)));
        Assert.False(CoreWindowManager.IsPopupInFront);
    }

    [Fact]
    public void Players_join_a_game_that_they_chose_just_before_the_loss_and_play_on_after_the_next_one()
    {
        Arrive();
        string game = Part<WorldFacts>().Match3.Keys.First();
        using var friend = Visitor();
        friend.Send(XtCmd.MinigameJoin, game);
        Expect(friend, XtCmd.RoomJoin);
        // The wish to join and the end of the session fall into one turn of the server, so the
        // game has to ask again on its own after the return.
        OnServer(player =>
        {
            MinigameXtHandler.Join(game).FireAndForget();
            player.Session.End("Test");
        });
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == game
            && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the game");
        // The second loss comes inside the game, where the return has to lead back into it and not
        // to the land.
        LoseConnection();
        // The friend comes back from a loss, too.
        friend.Send(XtCmd.WorldReady, "", "");
        UntilReturned();
        Run(5);
        Assert.Equal(game, RoomManager.instance!.CurrentLevelDefID);
        // Creatures would walk through the game.
        Assert.Empty(Objects.All<AvatarBase>());
    }

    [Fact]
    public void A_server_that_stands_still_for_long_does_not_start_the_game_over()
    {
        // The link adds no delay. It stands between game and server only so that the test can hold
        // it.
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        Arrive();
        line.IsHeld = true;
        // Long enough for the game to give the connection up by itself, which the next line
        // checks.
        Run(45);
        Assert.False(NetworkManager.IsLoggedIn);
        line.IsHeld = false;
        UntilReturned();
        // The long silence must count as an ordinary loss and not bring up the message that starts
        // the game over.
        Assert.False(UI_Reset.resetPopup);
    }

    [Fact]
    public void A_poor_line_does_not_start_the_game_over()
    {
        Arrive();
        var avatar = Avatar_Local.instance;
        // Each loss is followed by a full return, so earlier losses must not add up to a reason
        // for starting over.
        for (int i = 0; i < 5; i++)
        {
            LoseConnection();
            UntilReturned();
            Run(3);
        }
        Assert.Same(avatar, Avatar_Local.instance);
    }

    /// <summary>
    /// Only ContinueServer takes hasMoved, so the combination of false and true would repeat the
    /// first case.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Players_who_come_back_can_gather_at_once(bool isNewServer, bool hasMoved)
    {
        Arrive();
        Avatar_Local.instance!.Teleport(new Vector3(1, 1.6f, -11), Quaternion.Identity);
        Run(1);
        if (isNewServer)
            ContinueServer(hasMoved);
        else
            LoseConnection();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        // Both sides have to agree on the place within 0.1, as gathering depends on where the
        // server believes the player to be.
        Until(() => Part<Players>().Find(UserManager.Me!.UUID) is { IsReady: true } player
            && Vector3.Distance(Avatar_Local.instance.Transform.Position, player.Place.Position) < 0.1f, what: "the place");
        Assert.True(Part<Players>().Find(UserManager.Me!.UUID)!.Moves.TooFar <= 0);
        Until(() => NetworkManager.ChatServiceConnection is { IsConnected: true }, what: "the chat");
    }

    /// <summary>
    /// The server describes the room once more. What isn't in this description is gone, so the game then looks like that of somebody who comes now.
    /// </summary>
    [Theory]
    [InlineData(Island, false)]
    [InlineData(LevelDefDefines.FERNHOLLOW, false)]
    [InlineData(LevelDefDefines.SANCTUARY, false)]
    [InlineData(LevelDefDefines.SANCTUARY, true)]
    public void After_a_return_players_see_what_newcomers_see(string level, bool isRebuilt)
    {
        Arrive();
        // The friend owns the home and is changed during the loss. The stranger is there to leave
        // during it.
        var (friend, stranger) = (Enter(SeedAccounts.Friend), Enter(SeedAccounts.New));
        string owner = OnServer("Friend", static player => player.Uuid);
        GoTo(friend, level);
        // All others stand in the friend's room, also if that is a home.
        stranger.Send(XtCmd.RelationshipFollowerJumpToRoom, owner);
        Expect(stranger, XtCmd.RoomJoin);
        stranger.Send(XtCmd.WorldReady, "", "");
        GoThere();
        var me = Avatar_Local.instance;
        var other = Other("Friend");
        OnServer("Friend", player =>
        {
            var room = player.Room!;
            // Somebody has used each thing that has states, and stands in each updraft.
            foreach (var thing in room.Script?.Objects.Values ?? [])
            {
                // Things without any states give null here, which is not true either, so they are
                // skipped like those that have no state "1".
                if (thing.states?.Exists(static state => state.name == "1") != true)
                    continue;
                // The state is both stored and told: the store is what later arrivals are
                // described from, and the message reaches those who are already in the room.
                room.Script!.States[thing.uuid] = 1;
                room.Tell(XtCmd.QuestCommand, new RecievedQuestCommandMessage(EQuestCMD.SET_STATE) { ObjectId = thing.uuid, Value = 1 });
            }
            foreach (var updraft in room.Things.Where(static thing => thing.CountsPlayers))
                room.Tell(XtCmd.WorldObjectGlideEnterExit, new WorldObjectGlideEnterExitMessage(updraft.Id, 5));
            if (room.HomeOwner is not null)
                Hang(player, 0);
        });
        Run(5);
        var before = See();

        // All of this happens in the moment of the loss, so the player gets no message about it
        // and can learn of it only from the new description.
        LoseConnection(() =>
        {
            // Single finds the stranger as the one who is neither the friend nor "Ready".
            Part<Players>().Leave(Part<Players>().All.Single(player => player.Uuid != owner && player.Name != "Ready"));
            var player = Part<Players>().Find(owner)!;
            var room = player.Room!;
            // Four to one side and three to the other make a distance of 5, far more than the
            // rounding in See could hide.
            Part<Moves>().PlaceAt(player, player.Place with { Position = player.Place.Position + new Vector3(4, 0, 3) });
            Part<Moves>().Tell(room, player, new Move(WorldObjectMoverNodeType.Action, player.Place, Action: ActorActionType.Sit_Loop));
            room.Script?.States.Clear();
            if (room.HomeOwner is null)
                return;
            var home = Part<Homes>().Of(owner)!;
            // One covering and one other thing are removed, so that walls as well as furniture
            // have to change in the player's game.
            string covering = home.Placements.Values.Last(thing => Part<WorldFacts>().Furniture[thing.DefId].IsCovering).ItemId;
            string thing = home.Placements.Values.First(thing => !Part<WorldFacts>().Furniture[thing.DefId].IsCovering).ItemId;
            Part<Decorating>().Save(player, new DenStateUpdateRequest(null, [new RemoveItem(thing), new RemoveItem(covering)],
                ["""{"roomIndex":0,"brightness":0.2,"rotation":0,"color":"","roomName":"Cave"}"""]));
            if (!isRebuilt)
                return;
            // The new stage is set and both items are saved before Rebuild, so that whoever enters
            // the rebuilt home finds it in stage 2.
            home.BoughtStage = home.Stage = 2;
            Part<Tamsel.Server.Items>().Save(home.House);
            Part<Tamsel.Server.Items>().Save(home.Class);
            Part<HomeVisits>().Rebuild(owner);
        });
        // The friend is a bare connection without a game, so the test has to report for it that
        // the rebuilt home is ready.
        if (isRebuilt)
            friend.Send(XtCmd.WorldReady, "", "");
        UntilReturned();
        Run(isRebuilt ? 1 : 12);
        Until(static () => !CoreLoadingManager.ProgressScreenIsVisible, 60, "the home");
        Run(5);
        var after = See();
        // Only a rebuilt home is loaded anew and gets a new creature. Otherwise the old one has to
        // survive the return.
        Assert.Equal(!isRebuilt, ReferenceEquals(me, Avatar_Local.instance));
        // If the changes couldn't be seen at all, the comparison at the end would prove nothing.
        Assert.NotEqual(before, after);
        // Leaving and coming back turns the same player into a newcomer, whose view is the measure
        // for what was seen after the return.
        Travel(LevelDefDefines.MARKETPORT);
        GoThere();
        Other("Friend");
        Run(5);
        Assert.Equal(See(), after);

        void GoThere()
        {
            // On the island, where the player already stands, neither branch applies at first and
            // only the wait is left. Homes always take the second branch, as one is told from
            // another by its owner and not by the level.
            if (level != LevelDefDefines.SANCTUARY && level != RoomManager.instance!.CurrentLevelDefID)
                RoomManager.instance.LoadLevel(level);
            else if (level == LevelDefDefines.SANCTUARY)
                SanctuaryXtHandler.GoToSanctuary(owner).FireAndForget();
            UntilIn(level);
        }
    }

    /// <summary>
    /// Gives the owner a new item and places it in the room with this index. Null for the other two
    /// parts of the request leaves removals and settings out.
    /// </summary>
    private void Hang(Player owner, int room)
    {
        const string Lanterns = "52607";
        string paper = Part<Tamsel.Server.Items>().Add(owner.Uuid, ItemType.Furniture, Lanterns, ItemComponents.NewThing(ServerTime)).Id;
        Part<Decorating>().Save(owner, new DenStateUpdateRequest([new UpdateItem(paper) { gridId = room, state = -1 }], null, null));
    }

    /// <summary>All that the game shows of what the server has told about the room.</summary>
    private static List<string> See()
    {
        var seen = new List<string>();
        foreach (var avatar in Objects.All<Avatar_Network>())
        {
            // Residents walk on all the time.
            var place = avatar.Transform.Position;
            // The friend's place and action are compared, since the test changes them. For
            // residents the name has to do.
            seen.Add(avatar.ActorName == "Friend" ? $"Friend {avatar.LoopedAction} at {place.X:0.0} {place.Z:0.0}" : avatar.ActorName);
        }
        // Inactive things are searched too, because a state may hide a thing. State 0 is left out
        // as the one without news.
        seen.AddRange(Objects.All<NetworkedObjectInfo>(inactive: true).Where(static thing => thing.State != 0)
            .Select(static thing => $"{thing.Name} {thing.uuid} in state {thing.State}"));
        seen.AddRange(Objects.All<MPWindUpdraft>().Select(static updraft => $"updraft {updraft.Path} {updraft.isUpdraftEnabled}"));
        if (SanctuaryController.instance.OrNull() is { } home)
        {
            seen.AddRange(Objects.All<SanctuaryObjectBase>().Where(static thing => thing.Id.Length > 0).Select(static thing => thing.Id));
            // The covering is known by the material on the walls of the first room. Distinct makes
            // one name of many equal walls.
            var covers = home.GetRoomIndex(0)!.allWalls.Select(static wall => wall.Get<MeshVisual>()?.GetMaterial(0)?.Name).Distinct();
            seen.Add($"{home.expansionIdx} rooms, light {home.GetRoomLightBrightness(0)}, walls {string.Join(", ", covers)}");
        }
        // The order in which objects are found may differ between two visits, and only a sorted
        // list can be compared.
        seen.Sort(StringComparer.Ordinal);
        return seen;
    }

    [Fact]
    public void The_connection_returns_while_a_question_stops_the_game()
    {
        Arrive();
        // Time stands still as it does behind a question, so a return that waited for scaled time
        // would never come. The scale is set back only after the return for that reason.
        Clock.TimeScale = 0;
        LoseConnection();
        UntilReturned();
        Clock.TimeScale = 1;
    }

    [Fact]
    public void The_connection_returns_if_it_was_lost_on_the_way_to_another_server()
    {
        Arrive();
        // The server can't answer before its turn ends, and then the connection is gone.
        LoseConnection(AnnounceXtHandler.DoRelogForDrain);
        UntilReturned();
        Assert.True(RoomManager.instance!.IsLevelFinishedLoading);
    }

    [Fact]
    public void Players_leave_a_game_to_where_they_came_from_although_another_program_runs_the_server_now()
    {
        Arrive();
        // The player leaves the island first, so that the way back from the game can't be mistaken
        // for the place of arrival.
        Travel(LevelDefDefines.MARKETPORT);
        string game = Part<WorldFacts>().Match3.Keys.First();
        MinigameXtHandler.RequestJoin(game);
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } rooms && rooms.CurrentLevelDefID == game
            && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the game");
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        Run(1);
        // The request names no room. Where the player came from must therefore have outlasted the
        // change of the server program.
        RoomXtHandler.RequestJoinPreviousRoom();
        UntilIn(LevelDefDefines.MARKETPORT);
    }

    /// <summary>Nothing tells the game that the connection has ended: the server only seems to need long for its answer.</summary>
    [Fact]
    public void A_journey_over_a_silent_connection_does_not_last_for_ever()
    {
        // The game connects through the link from the start, so that the test can later silence it
        // without ending the connection.
        using var link = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = link.Port };
        Arrive();
        link.IsSilent = true;
        // Changes nothing for the connection that is open. The next one goes straight to the
        // server and not into the silent link.
        ServerAddress.Current = Server.Address;
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        // No end is reported, so the loss comes only when the game itself stops waiting for the
        // journey. After it, the journey has to be finished without being asked for again.
        Until(() => !NetworkManager.IsLoggedIn, 60, "the loss");
        UntilIn(LevelDefDefines.MARKETPORT);
    }

    [Fact]
    public void The_main_quest_goes_on_with_all_that_was_done_meanwhile()
    {
        const string Lighthouse = QuestDefDefines.QUEST_DARKLIGHTHOUSE;
        Arrive();
        var manager = QuestManager.instance!;
        // The quest has to be known before the first loss, because the test keeps its object and
        // expects the same one to be updated.
        Until(() => manager.ObjectiveOf(Lighthouse, -1) == 0);
        var quest = manager.PrimaryQuest;
        var log = manager.LinearQuestListData;
        var quests = Part<PlayerQuests>();
        Lose(objective: 2);
        // The quest is brought up to date in place, so windows that hold this object show the new
        // objective as well.
        Assert.Same(quest, manager.PrimaryQuest);
        // The new connection hears of changes too.
        OnServer(() => quests.Count(Player(), Lighthouse, -1, 2, 0));
        // Counting for objective 2 completes it, so the quest moves on to 3.
        Until(() => manager.ObjectiveOf(Lighthouse, -1) == 3);
        Lose(objective: 7);
        Assert.True(quest!.IsCompleted);
        Until(() => log.Quests[0].IsCompleted, what: "the end of the quest in the log");

        // The client doesn't hear of the objective, because the connection ends in the same moment.
        void Lose(int objective)
        {
            // The action runs on the server as the connection ends. The wait that follows can
            // succeed only through what the return brings.
            LoseConnection(() => quests.Give(Player(), Lighthouse, -1, objective));
            Until(() => manager.ObjectiveOf(Lighthouse, -1) == objective, what: $"objective {objective}");
        }

        // Looked up at each call, since an object kept from before a loss may no longer be the
        // player who is online.
        Player Player() => Part<Players>().Find(UserManager.Me!.UUID)!;
    }

    [Fact]
    public void What_the_player_has_used_up_is_gone_even_if_its_message_was_lost()
    {
        const string Berries = "42158";
        Arrive();
        var inventory = UserManager.Me!.Inventory;
        string hat = inventory.GetItemByDefId("42160")!.Id;
        // The number before the loss. At the end exactly one thing must be missing, so the
        // inventory is neither emptied nor doubled by the return.
        int things = inventory.All.Count;
        OnServer(() =>
        {
            var items = Part<Tamsel.Server.Items>();
            // Removed without telling the player, which leaves the game with berries that the
            // server no longer knows.
            items.Remove(items.Find(UserManager.Me.UUID, inventory.GetItemByDefId(Berries)!.Id)!);
        });
        ContinueServer();
        Until(() => inventory.GetItemByDefId(Berries) is null, what: "the loss of the berries");
        Assert.Equal((things - 1, true), (inventory.All.Count, inventory.Contains(hat)));
    }

    [Fact]
    public void The_take_apart_machine_goes_on_after_a_lost_answer()
    {
        const string Coral = "42151", Hat = "42160";
        Arrive();
        UI_Window_Shop_Uncrafting.OpenWindow();
        Until(() => CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>().OrNull() is { IsOpen: true } machine && machine.Stage.Exists());
        // The first round ends the session right after the button was pressed, the second one runs
        // undisturbed and shows that the window isn't stuck.
        TakeApart(Coral, () => OnServer(() =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            Press("SkipButton");
            Part<Players>().Find(UserManager.Me!.UUID)!.Session.End("Test");
        }));
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        // The player hears that there was no answer, as in all shops.
        Press("UI_Window_OkErrorPopup/OkButton");
        TakeApart(Hat, () => Press("SkipButton"));
        Until(() => CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>().OrNull() is { IsOpen: true }, what: "the yields");
        string[] texts = [.. CoreWindowManager.GetWindow<UI_Window_MultiItemPopup>()!.SceneObject.GetAllInChildren<KxTextLabel>()
            .Select(static label => label.Text)];
        // The yield of each cost has to stand in the popup: a RecycleCount of 3 demands a label
        // with the text "+ 3".
        Assert.All(BaseDef.GetDef(Hat)!.GetComponent<PurchaseableDefComponent>()!.Cost, cost => Assert.Contains($"+ {cost.RecycleCount}", texts));

        // Chooses the row of the thing, starts the machine and leaves the last press to finish, so
        // that a caller can decide whether it happens inside a server turn.
        void TakeApart(string thing, Action finish)
        {
            var window = CoreWindowManager.GetWindow<UI_Window_Shop_Uncrafting>()!;
            window.SceneObject.GetAllInChildren<UI_LazyListItem_ItemInventory>().Single(row => row.Data!.defID == thing).Button!.Click();
            Run(0.5f);
            Press("TakeApartButton");
            Run(0.5f);
            finish();
        }
    }

    /// <summary>A token lasts a day.</summary>
    [Fact]
    public void A_game_that_has_been_open_for_days_connects_again()
    {
        Arrive();
        var avatar = Avatar_Local.instance!;
        // The return can't rest on this token any more, so the game needs another way to log in.
        NetworkManager.autoLoginAuthToken = "run out";
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        Run(2);
        Assert.True(avatar.Exists() && !CoreLoadingManager.ProgressScreenIsVisible);
    }

    [Fact]
    public void Buttons_of_the_world_whose_download_failed_with_the_connection_appear_after_it()
    {
        Arrive();
        // Closing the window leaves the game as if it had never appeared. Nothing in the test
        // opens it again, so the return has to do so.
        CoreWindowManager.CloseWindow<UI_Window_HUD>(animate: false);
        ContinueServer();
        Until(() => CoreWindowManager.GetWindow<UI_Window_HUD>().OrNull() is { IsOpen: true }, what: "the buttons of the world");
    }

    [Fact]
    public void Players_who_leave_home_for_another_one_during_a_loss_are_still_at_home_after_it()
    {
        Arrive();
        using var friend = Enter(SeedAccounts.Friend);
        string owner = OnServer("Friend", static player => player.Uuid), me = UserManager.Me!.UUID;
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        Run(3);
        var home = SanctuaryController.instance;
        // Kept without waiting for it, because the server goes away 0.3 seconds later while the
        // journey is still under way.
        var journey = SanctuaryXtHandler.GoToSanctuary(owner);
        Run(0.3f);
        Server.Dispose();
        Run(3);
        ContinueServer();
        UntilReturned();
        Run(10);
        // The journey has to end with false. A task that never ended would leave its caller
        // waiting for good.
        Assert.True(journey is { IsCompleted: true, Result: false });
        Assert.Same(home, SanctuaryController.instance);
        // The owner to join was changed when the journey began and has to be set back, so that
        // client and server name the same home.
        Assert.Equal((me, me), (OnServer(static player => player.Room?.HomeOwner), SanctuaryXtHandler.sanctuaryJoinOwnerUUID));
        ForgetErrors();
    }

    [Fact]
    public void Games_that_end_with_the_connection_lead_back_to_their_land()
    {
        const string RuneTable = LevelDefDefines.CASUALGAME_RUNES;
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        MinigameXtHandler.RequestJoin(RuneTable);
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true, CurrentLevelDefID: RuneTable }
            && !CoreLoadingManager.ProgressScreenIsVisible, 60, "the game");
        // Unlike the Match3 games in the tests above, this one isn't joined again. The player has
        // to land in Marketport, from where the game was entered, and not on the island.
        LoseConnection();
        UntilIn(LevelDefDefines.MARKETPORT);
    }

    [Fact]
    public void A_game_that_was_loading_is_loaded_again()
    {
        Arrive();
        string game = Part<WorldFacts>().Match3.Keys.First();
        MinigameXtHandler.RequestJoin(game);
        // Waits only until the level is chosen, not until it has loaded, so that the loss falls
        // into the loading.
        Until(() => RoomManager.instance!.CurrentLevelDefID == game);
        ContinueServer();
        Until(() => RoomManager.instance.OrNull() is { IsLevelFinishedLoading: true } && !CoreLoadingManager.ProgressScreenIsVisible, 60, "a level");
        Assert.Equal(game, RoomManager.instance!.CurrentLevelDefID);
        // The return must count as finished, or later requests would go on waiting for it. The way
        // back to the island then shows that they are sent.
        Assert.False(DelayedRequests.IsAway);
        RoomXtHandler.RequestJoinPreviousRoom();
        UntilIn(Island);
    }

    [Fact]
    public void A_level_that_was_loading_is_loaded_again()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        // The id changes before the loading is over, so the server is replaced while the player is
        // between two lands.
        Until(() => RoomManager.instance.CurrentLevelDefID == LevelDefDefines.MARKETPORT);
        ContinueServer();
        UntilIn(LevelDefDefines.MARKETPORT);
        Assert.True(NetworkManager.IsLoggedIn);
    }

    /// <summary>The creature is there earlier than the house.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_home_that_was_being_built_is_complete_after_a_loss(bool isNewServer)
    {
        Arrive();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        // Catches the short time in which the layout of the home is known and the creature is
        // built, but the home itself isn't ready. A return that looked only at the creature would
        // take the home for finished.
        Until(static () => SanctuaryController.instance.OrNull() is { hasInitialized: false } home && home.layoutData.Exists()
            && Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built }, 60, "the creature");
        if (isNewServer)
            ContinueServer();
        else
            LoseConnection();
        UntilIn(LevelDefDefines.SANCTUARY);
        // Arriving isn't enough: the home must have been completed and must not have given up on
        // the way.
        Assert.True(SanctuaryController.instance.OrNull() is { hasInitialized: true, hasFailed: false });
    }

    [Fact]
    public void Clothes_that_were_put_on_without_a_connection_are_kept()
    {
        const string Hat = "42160";
        Arrive();
        UI_Window_CreatureCustomization.OpenWindow();
        Until(() => UI_Stage_Avatar.EditedLook is not null && UI_Window_CreatureCustomization.Current.OrNull() is { IsOpen: true },
            what: "the creature");
        LoseConnection();
        // Nothing in the test saves the look. Closing the window has to do that, although there is
        // no connection.
        UI_Stage_Avatar.EditedLook!.AddClothingItem(UserManager.Me!.Inventory.GetItemByDefId(Hat)!);
        UI_Window_CreatureCustomization.CloseWindow();
        UntilReturned();
        var players = Part<Players>();
        // The id is searched with its quotation marks, so that a longer id which contains it can't
        // match.
        Until(() => players.Find(UserManager.Me!.UUID)?.Look.ToJsonString().Contains($"\"{Hat}\"") == true, what: "the hat on the server");
        // A change that was applied a second time after the return would leave two hats here.
        Assert.Single(UserManager.Me!.ActiveAvatarAppearance!.clothingItems);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_creature_that_was_chosen_just_before_the_loss_appears(bool isOnlyAnswerLost)
    {
        Arrive();
        var me = UserManager.Me!;
        var chosen = me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>()
            .First(look => look.IsPrimaryLook && look != me.ActiveAvatarLookItem);
        OnServer(player =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            AvatarXtHandler.RequestAvatarLookSwitch(chosen.item.Id).FireAndForget();
            player.Session.End("Test");
            // In this case the server has switched the creature and only its answer is lost.
            // Otherwise it knows nothing of the wish, and the game has to ask again.
            if (isOnlyAnswerLost)
                Part<Tamsel.Server.Looks>().Switch(player, new ItemsRequest(chosen.item.Id));
        });
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        // Compares the object itself, since two creatures may look alike.
        Until(() => ReferenceEquals(Avatar_Local.instance.OrNull()?.Info, chosen.info), what: "the chosen creature");
        Assert.Equal(chosen.item.Id, OnServer(player => Part<Accounts>().ByUuid(player.Uuid)?.Look));
    }

    /// <summary>The server ends connections that ask for anything before the login.</summary>
    [Fact]
    public void Players_who_wave_during_a_loss_come_back_at_once()
    {
        Arrive();
        var wave = UserManager.Me!.Inventory.GetAllOfType(ItemType.AvatarAction).First().GetDefComponent<AvatarActionDefComponent>()!;
        int losses = 0;
        CoreMessageManager.AddListener<ServerConnectionLostMessage>(_ => losses++);
        LoseConnection();
        // Each check waves once more, so requests are made in every phase of the return, also
        // between the connection and the login. A room number of at least 0 ends the wait.
        Until(() =>
        {
            AvatarXtHandler.RequestAvatarAction(wave);
            return NetworkManager.IsLoggedIn && NetworkManager.RoomID >= 0;
        }, what: "the return");
        // A wave sent too early would have made the server end the new connection, which would
        // count as a second loss.
        Assert.Equal(1, losses);
    }

    [Fact]
    public void All_looks_that_were_changed_without_a_connection_are_kept()
    {
        const string Hat = "42160", Name = "Sunday";
        Arrive();
        var me = UserManager.Me!;
        var looks = me.Inventory.GetAllWithComponentAs<AvatarLookItemComponent>().ToList();
        // The slot is a look that isn't a creature of its own, and the chosen one is a creature
        // other than the worn one.
        var (worn, slot) = (me.ActiveAvatarLookItem!, looks.Find(static look => !look.IsPrimaryLook)!);
        var chosen = looks.Find(look => look.IsPrimaryLook && look != worn)!;
        LoseConnection();
        // The order matters after the return: the worn look goes into the slot, then the creature
        // changes, and the hat belongs to the new creature. Sent in another order, the hat or the
        // name could end up with the wrong look.
        worn.SaveLookToSlot(slot, Name).FireAndForget();
        AvatarXtHandler.RequestAvatarLookSwitch(chosen.item.Id).FireAndForget();
        chosen.info.AddClothingItem(me.Inventory.GetItemByDefId(Hat)!);
        chosen.SaveAndApply().FireAndForget();
        UntilReturned();
        Until(() => OnServer(player => Part<Accounts>().ByUuid(player.Uuid)?.Look) == chosen.item.Id, what: "the chosen creature");
        Run(3);
        Assert.Contains($"\"{Hat}\"", OnServer(static player => player.Look.ToJsonString()));
        // The counts are checked on the client after three seconds, when a late answer could have
        // overwritten the hat or the name.
        Assert.Equal((1, Name), (chosen.info.clothingItems.Count, slot.Name));
    }

    [Fact]
    public void Wings_that_bring_back_too_many_decals_lose_some_of_them()
    {
        Arrive();
        var (avatar, look) = (Avatar_Local.instance, UserManager.Me!.ActiveAvatarLookItem!);
        var decal = BaseDef.GetDef("40461")!;
        // Wings that fit this kind of creature, sorted by whether the part is blank. The first
        // group gives real wings, the second the part that stands for none.
        var parts = CraftableItemChartData.GetDefsWithComponent<ActorBodyPartDefComponent>()
            .Where(part => part.bodyPartNodeDefID == ActorBodyPartNodeDefDefines.WINGS && part.actorClassDef.DefID == look.info.actorClassDefID)
            .ToLookup(static part => part.blank);
        var (wings, none) = (parts[false].First(), parts[true].First());
        look.info.SetBodyPart(wings);
        // Five decals are attached to the wings themselves, so they come and go with them.
        while (look.info.DecalCount < 5)
            look.info.SetDecalBodyPart(look.info.AddDecal(decal)!, look.info.AttachedBodyParts[0],
                look.info.GetAttachedBodyPartForNode(wings.bodyPartNodeDefID)!);
        look.info.SetBodyPart(none);
        int most = Part<WorldFacts>().MaxDecals;
        // Without the wings their five decals don't count, which leaves room to fill the body up
        // to the limit.
        while (look.info.DecalCount < most)
            look.info.AddDecal(decal);
        Assert.True(Await(look.SaveAndApply()));

        look.info.SetBodyPart(wings);
        // The wings bring their five back: with a limit of 20 there would now be 25.
        Assert.Equal(most + 5, look.info.DecalCount);
        Assert.True(Await(look.SaveAndApply(ActorInfoDirtyType.BodyBodyParts)));
        // Saving removes as many as are over the limit, here five, and leaves the look without
        // unsaved changes. The wings themselves stay on.
        Assert.Equal((most, false), (look.info.DecalCount, look.IsUnsaved));
        Assert.True(UserManager.Me.HasWings(inNeedsToBeEquipped: true));
        string note = LocalizationChartData.GetString(LocalizationDefDefines.CUSTOMIZATION_DECALSLEFTOUT);
        Assert.Single(NotificationManager.instance!.loggedNotifications, shown => shown.Text == note);
        Until(() => avatar.Exists() && avatar.BuildState == ActorBuildState.Built, what: "the creature");
        // A loss shows whether client and server agree on the reduced look, as the creature then
        // doesn't have to be built anew.
        LoseConnection();
        UntilReturned();
        Run(3);
        Assert.Same(avatar, Avatar_Local.instance);
    }

    /// <summary>If the connection ends after each report, the report may be the reason.</summary>
    [Fact]
    public void A_report_is_repeated_once()
    {
        Arrive();
        var avatar = Avatar_Local.instance;
        int sent = 0;
        WorldReport.Send(() =>
        {
            // Counts each attempt before ending the connection, so a report is never answered and
            // always seems to cause the loss.
            sent++;
            OnServer(static player => player.Session.End("Test"));
        });
        Run(1);
        // Three rounds leave time for a third attempt, which must not come: the first one and a
        // single repetition make 2.
        for (int i = 0; i < 3; i++)
        {
            UntilReturned();
            Run(4);
        }
        Assert.Equal(2, sent);
        Assert.Same(avatar, Avatar_Local.instance);
    }

    [Fact]
    public void Players_who_have_done_nothing_come_back_from_a_loss_but_not_if_the_server_has_sent_them_away()
    {
        Arrive();
        var avatar = Avatar_Local.instance;
        KeepAlive.instance!.WARNING_INTERVAL_SEC = 0;
        LoseConnection();
        UntilReturned();
        Run(2);
        Assert.Same(avatar, Avatar_Local.instance);

        string settings = Path.Combine(DataFolder, "server", "settings.json");
        // Edits the settings of the running server. 0.03 minutes are 1.8 seconds, after which it
        // sends the idle player away. The replaced text has to stand in the file exactly like
        // this, or nothing changes and the wait below fails.
        File.WriteAllText(settings, File.ReadAllText(settings).Replace("\"IdleMinutes\": 10", "\"IdleMinutes\": 0.03"));
        Until(static () => UI_Reset.instance.Exists() && UI_Reset.instance.groupError.Active, what: "the message");
        // Being sent away for idleness has to end in the message and not in a silent return.
        ExpectErrors("Server connection lost: Idle");
    }

    /// <summary>After a lost connection, the game returns to its room. On a slow line, players may set out for another place before that.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Journeys_that_begin_during_the_return_succeed(bool isToFriend)
    {
        Arrive();
        using var friend = Visitor(level: LevelDefDefines.MARKETPORT);
        string uuid = OnServer("Friend", static player => player.Uuid);
        // Made after the arrival, so only the next connection is slow. Two seconds of delay
        // stretch the return far enough for the test to act during it.
        using var link = new SlowLink(Server.Address.Game, TimeSpan.FromSeconds(2), ServerTime);
        ServerAddress.Current = Server.Address with { Game = link.Port };
        LoseConnection();
        // The journey has to begin while the game is still on its way back to its old room, as the
        // two could then hinder each other.
        Until(static () => RoomManager.instance!.IsReturning, what: "the return");
        if (isToFriend)
            RelationshipManager.GoToPlayer(uuid);
        else
            SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(isToFriend ? LevelDefDefines.MARKETPORT : LevelDefDefines.SANCTUARY);
        Run(5);
        // A popup would mean that the player was told of a failure although the journey succeeded.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
    }

    /// <summary>Friends may look for a better seat while the player's connection is lost.</summary>
    [Fact]
    public void A_friend_who_has_moved_a_little_still_sits_after_a_return()
    {
        Arrive();
        var guest = Visitor();
        var friend = Other("Friend");
        var seat = new Vector3(-4, 1.5f, -17.5f);
        Move(guest, seat, 90, ActorActionType.Sit_Loop);
        Until(() => friend.LoopedAction == ActorActionType.Sit_Loop, what: "the friend on the first seat");
        LoseConnection();
        // The seat moves from -4 to -3.4. That is far enough to be another seat and near enough to
        // be taken for a small correction that needs no walking.
        seat.X += 0.6f;
        Move(guest, seat, 90);
        Move(guest, seat, 90, ActorActionType.Sit_Loop);
        UntilReturned();
        Until(() => Vector3.Distance(friend.Transform.Position, seat) < 0.1f, what: "the friend on the second seat");
        // The creature may reach the seat first and get up afterwards, so the action is checked
        // two seconds later.
        Run(2);
        Assert.Equal(ActorActionType.Sit_Loop, friend.LoopedAction);
    }

    /// <summary>The bag hides the creature beside its list while it shows another thing there.</summary>
    [Fact]
    public void A_creature_that_was_hidden_during_the_loss_can_be_shown_again()
    {
        Arrive();
        // A copy, so that this creature doesn't share its appearance with the one in the world.
        var look = UserManager.Me!.ActiveAvatarAppearance!.Clone<ActorInfo>();
        var creature = ActorBase.CreateActor(WorldObjectDefDefines.ACTOR_CUSTOMIZER, look, new Vector3(0, -500, 0), Quaternion.Identity)!;
        Until(() => creature.BuildState == ActorBuildState.Built, what: "the creature");
        // Hidden before the loss, so it sleeps through the return and learns of it only when it is
        // shown again.
        creature.SceneObject.SetActive(false);
        int room = NetworkManager.RoomID;
        LoseConnection();
        // The new room number is the earliest sign of the return, and the creature is shown as
        // soon as it appears.
        Until(() => NetworkManager.RoomID != room, what: "the new room");
        creature.SceneObject.SetActive(true);
        // Gives the creature two frames to wake and react to what it missed, which must not make
        // it remove itself.
        Frames(2);
        Assert.True(creature.Exists());
    }
}
