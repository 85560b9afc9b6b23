/*
 * Runs the game's client against a server and checks what players see of blocks, follows,
 * favourites, online statuses and the way to a friend. A test first brings the player into the
 * game, often with ArriveInTalk, then acts through RelationshipManager or by pressing buttons, and
 * waits with Until for the effect. OnServer reaches the server's own parts, such as Store,
 * Relations and Accounts, to prepare rows or to compare them with what the client believes.
 * Answers come later than the calls that cause them, so a check of something a request changes
 * needs a wait before it. GetFollower and OpenFollowers prepare the tests of the follower list.
 */
using System.Net;
using System.Net.Sockets;
using Tamsel.ChatVoice.Tests;

namespace Tamsel.Social.Tests;

public class RelationTests : ChatTest
{
    [Fact]
    public void Blocked_players_are_not_heard()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        var talk = Open(friend);
        friend.Say("Hello!", room.id);
        // The first message has to be in the room before the block is made. Otherwise it could
        // count as said after the block, and the check of its text below would fail.
        Until(() => room.messages.Count == 1);
        // Only what is said after the block is hidden, also if the game's clock is ahead of the server's.
        NetworkManager.instance!.SetLoginTime((ServerTime.GetUtcNow().AddMinutes(1) - NetworkManager.ServerEpoch).TotalSeconds);
        Await(Done(RelationshipManager.BlockUser(friend.Uuid)));
        Frames(2);
        friend.Say("Why?", room.id);
        // A blocked player's message still arrives in the room and is counted. What changes is the
        // text that is shown for it: message 0 keeps "Hello!", and message 1 gets the localized
        // text 9517 in place of "Why?".
        Until(() => room.messages.Count == 2);
        Assert.Equal("Hello!", Shown(room.messages[0]));
        Assert.Equal(LocalizationChartData.GetString("9517"), Shown(room.messages[1]));
        friend.Say("Please!", talk.id);
        // A talk between two differs from the room: here the server refuses the sender with
        // "not_allowed", so nothing reaches the list of messages at all.
        Until(() => (string?)friend.Last("chat.postMessage")?["error"] == "not_allowed");
        Assert.Empty(talk.messages);

        Await(Done(RelationshipManager.UnblockUser(friend.Uuid)));
        // The same message, which isn't sent again, shows its words now. The text must therefore
        // be kept while it is hidden, and the block be looked up anew for showing it.
        Until(() => Shown(room.messages[1]) == "Why?");
    }

    [Fact]
    public void Blocked_players_are_not_heard_after_a_date_that_was_ahead_is_corrected()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        // The block is made while the date is two hours ahead. Once that is taken back, "Why?" is
        // said at a date that lies before the one at which the block was made, and must be hidden
        // nevertheless.
        MoveDate(TimeSpan.FromHours(2));
        Await(Done(RelationshipManager.BlockUser(friend.Uuid)));
        MoveDate(TimeSpan.FromHours(-2));
        friend.Say("Why?", room.id);
        Until(() => room.messages.Count == 1);
        Assert.Equal(LocalizationChartData.GetString("9517"), Shown(room.messages[0]));
    }

    [Fact]
    public void Followed_players_are_seen_coming_and_going()
    {
        ArriveInTalk();
        // Other tests search for "Friend" with a capital letter and find the player too. A name
        // that nobody has gives null, not an exception.
        string? uuid = Await(RelationshipManager.SearchForPlayer("friend"));
        Assert.NotNull(uuid);
        Assert.Null(Await(RelationshipManager.SearchForPlayer("nobody at all")));
        Await(Done(RelationshipManager.FollowUser(uuid)));
        Assert.True(RelationshipManager.UserIsFollowed(uuid));
        Assert.False(RelationshipManager.UserIsOnlineImmediate(uuid));
        // Collects the statuses in the order in which they are announced. The listener has to be
        // there before the visitor comes, or the first status would be missed.
        var news = new List<OnlineStatus>();
        CoreMessageManager.AddListener<UserOnlineStatusMessage>(message => news.Add(message.onlineStatus));
        // The pattern fits a list of exactly these two statuses, so a doubled or additional one
        // lets the wait fail. The end of the using block takes the visitor out of the game, which
        // brings the third status.
        using (Visitor())
            Until(() => news is [OnlineStatus.Logging_In, OnlineStatus.Logged_In_To_Room]);
        Until(() => news is [_, _, OnlineStatus.Offline]);
        Assert.False(RelationshipManager.UserIsOnlineImmediate(uuid));

        Await(Done(RelationshipManager.FavoriteUser(uuid)));
        Assert.True(RelationshipManager.GetFollow(uuid)!.isFavorite);
        // The mark is checked again after a refresh, since a favourite that was noted in the
        // client alone would be lost here.
        Await(Done(RelationshipManager.instance!.RefreshFollows()));
        Assert.True(RelationshipManager.GetFollow(uuid)!.isFavorite);

        // The friend's program has run the server, and ends. The player sees that in the list that is open.
        Visitor();
        Until(() => RelationshipManager.UserIsOnlineImmediate(uuid));
        UI_Window_Social.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        // Removes the statuses of the earlier visits. The pattern below looks at the first entry,
        // which would otherwise still be Logging_In.
        news.Clear();
        ContinueServer();
        // Further statuses may follow the first one here, as the pattern ends with "..", unlike
        // the exact lists above.
        Until(() => news is [OnlineStatus.Offline, ..], what: "the end of the friend's visit");
        UntilReturned();
        Run(1);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        Await(Done(RelationshipManager.UnfollowUser(uuid)));
        Assert.Null(RelationshipManager.GetFollow(uuid));
    }

    [Fact]
    public void Players_hear_when_a_block_has_failed()
    {
        ArriveInTalk();
        // BlockUser takes an identifier and not a name, and no player has this one. The task ends
        // without an exception even so: the failure shows in the error window and in a list of
        // blocks that stays empty.
        Await(Done(RelationshipManager.BlockUser("nobody")));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true });
        Assert.Empty(RelationshipManager.instance!.Blocks);
    }

    /// <summary>The game asks again if an answer is lost.</summary>
    [Theory]
    [InlineData("follow", "INSERT INTO follows (uuid, followed, made, changed) VALUES (?, ?, 1, 1)")]
    [InlineData("block", "INSERT INTO blocks (uuid, blocked, made) VALUES (?, ?, 1)")]
    public void The_last_player_in_a_full_list_can_be_added_again_but_nobody_else(string relation, string insert)
    {
        StartGame();
        var (_, me) = Authenticate(SeedAccounts.Ready, PasswordOf(SeedAccounts.Ready));
        // Fills the list to MaxOthers rows, but makes accounts for one fewer. As the row without
        // an account doesn't count, exactly one place is free. The uuids of three requests are
        // returned: Friend, Friend again, and New.
        string[] others = OnServer(() =>
        {
            // Nobody sees or counts the last one, who is no longer in the game.
            for (int i = 1; i <= Relations.MaxOthers; i++)
            {
                if (i < Relations.MaxOthers)
                {
                    Part<Store>().Run("INSERT INTO accounts (uuid, email, password, name, name_key, made) VALUES (?, ?, '', ?, ?, 1)",
                        $"{i}", $"{i}", $"{i}", $"{i}");
                }
                Part<Store>().Run(insert, (string)me["uuid"]!, $"{i}");
            }
            return new[] { SeedAccounts.Friend, SeedAccounts.Friend, SeedAccounts.New }
                .Select(email => Part<Accounts>().ByEmail(email)!.Uuid).ToArray();
        });
        // Select sends a request when the comparison asks for its status, so they go out one after
        // another. Friend takes the last place (201), is accepted again because they are already
        // in the list (201), and New finds it full (400).
        Assert.Equal([201, 201, 400], others.Select(other => Post($"/r/{relation}/{other}", [], (string)me["auth_token"]!).Status));
    }

    /// <summary>The button changes only when the server has answered, so players may press it twice.</summary>
    [Fact]
    public void Players_hear_only_once_of_a_block()
    {
        ArriveInTalk();
        string friend = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        int messages = 0;
        CoreMessageManager.AddListener<UserBlockedMessage>(_ => messages++);
        // Both calls are started before either is awaited, so the second one begins while the
        // first may still be waiting for its answer.
        Await(Done(Task.WhenAll(RelationshipManager.BlockUser(friend), RelationshipManager.BlockUser(friend))));
        Assert.Equal(1, messages);
    }

    /// <summary>Requests can overtake each other. What players clicked last counts, and they hear of nothing else.</summary>
    [Fact]
    public void The_last_of_several_quick_clicks_counts()
    {
        ArriveInTalk();
        string friend = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        Await(Done(RelationshipManager.BlockUser(friend)));
        // Counting starts after the first block is complete, so that one isn't included.
        int messages = 0;
        CoreMessageManager.AddListener<UserBlockedMessage>(_ => messages++);
        // Starts from a blocked friend: unblock, block, unblock. The last click leaves them
        // unblocked, and the block in the middle must not be announced, so the count stays 0.
        Await(Done(Task.WhenAll(
            RelationshipManager.UnblockUser(friend), RelationshipManager.BlockUser(friend), RelationshipManager.UnblockUser(friend))));
        Assert.Empty(RelationshipManager.instance!.Blocks);
        string me = Me;
        // The client's list alone proves too little: if the requests arrived in another order, the
        // server could still hold the block that the client has dropped.
        Assert.False(OnServer(() => Part<Relations>().HasBlocked(me, friend)));
        Assert.Equal(0, messages);
        Await(Done(Task.WhenAll(RelationshipManager.FollowUser(friend), RelationshipManager.UnfollowUser(friend))));
        Assert.False(RelationshipManager.UserIsFollowed(friend) || OnServer(() => Part<Relations>().IsFollowing(me, friend)));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_way_to_a_friend_leads_into_their_level_or_to_where_they_have_begun_a_game(bool plays)
    {
        ArriveInTalk();
        // This visitor is led by hand, message by message: join the room, wait for the answer,
        // report the world as ready, and wait for the avatar. Move comes after that, as it needs
        // an avatar that is in the room.
        using var visitor = Enter(SeedAccounts.Friend);
        const string port = LevelDefDefines.MARKETPORT;
        visitor.Send(XtCmd.RoomJoin, port, "0");
        Assert.True(Expect(visitor, XtCmd.RoomJoin).ReadSuccess());
        visitor.Send(XtCmd.WorldReady, "", "");
        Expect(visitor, XtCmd.WorldObjectInfoAvatarLocal);
        var place = new Vector3(-4, 1.5f, -17.5f);
        Move(visitor, place, 90);
        if (plays)
        {
            // The friend goes on into a game's level. The expected place stays the same, though:
            // the port, near the spot where they stood before they joined.
            visitor.Send(XtCmd.MinigameJoin, TobogganRules.Level);
            Assert.True(Expect(visitor, XtCmd.RoomJoin).ReadSuccess());
        }
        string uuid = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        RelationshipManager.GoToPlayer(uuid);
        UntilIn(port);
        if (!plays)
            Other("Friend");
        // Height is left out of the distance, since the friend's position is given 1.5 up and the
        // player may stand lower. An avatar at (-3, 0, -15.5) has the way (1, -1.5, 2), which
        // counts as (1, 0, 2) with a length of about 2.24 and passes.
        var way = Avatar_Local.instance!.Transform.Position - place;
        Assert.InRange((way with { Y = 0 }).Length(), 0, 3);
        // Holds if the blocker is hidden and also if there is none, as null doesn't match the
        // inner pattern either.
        Until(() => UI_LoadingBlocker.instance.OrNull() is not { IsVisible: true });
    }

    [Fact]
    public void Players_hear_that_the_way_to_a_friend_was_lost_with_the_connection()
    {
        ArriveInTalk();
        Visitor(level: LevelDefDefines.MARKETPORT);
        bool isLost = false;
        // Cuts the connection of the first player who joins a room from now on. The visitor must
        // be in their room before this, or they would be the one who is cut off. The flag lets
        // later joins pass, among them the one with which the player returns.
        OnServer(() => Part<Rooms>().Joined += player =>
        {
            if (!isLost)
                player.Session.End("Test");
            isLost = true;
        });
        RelationshipManager.GoToPlayer(OnServer("Friend", static player => player.Uuid));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true }, what: "the message");
        // The player has to be back on the level they came from, with the message open and no
        // blocker left over the screen.
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
        Until(static () => UI_LoadingBlocker.instance.OrNull() is not { IsVisible: true });
    }

    [Fact]
    public void The_way_to_a_friend_nearby_ends_beside_them()
    {
        ArriveInTalk();
        using var visitor = Visitor();
        Move(visitor, new Vector3(-4, 1.5f, -17.5f), 90);
        var friend = Other("Friend");
        // The minimap has to be open before the way begins, because the end of the test tells two
        // kinds of windows apart: the minimap stays, while the social window closes.
        Until(() => CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true });
        Press("UI_Window_HUD/SocialButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        RelationshipManager.GoToPlayer(friend.User!.UUID);
        // Measured anew on each call, so the wait below follows the avatars while they move.
        float Distance() => Vector3.Distance(friend.Transform.Position, Avatar_Local.instance!.Transform.Position);
        Until(() => Distance() < 2 && !Avatar_Local.instance!.IsTransitionArriving && UI_LoadingBlocker.instance.OrNull() is not { IsVisible: true });
        Run(1);
        // The lower bound matters as well: the player should stand beside the friend, not inside
        // them.
        Assert.InRange(Distance(), 0.8f, 2);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Minimap>().OrNull() is { IsOpen: true });
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Social>().Exists());

        // A click on the creature itself opens its menu, not only one on the name.
        Until(() => friend.Bubble.OrNull() is { CurrentVisibilityState: UI_ScreenSpaceTransform.VisibilityState.Visible });
        Run(1);
        // Aims 0.4 above the avatar's position, so that the click meets the body, and turns that
        // point into one on the screen.
        var body = Camera.Main!.WorldToScreen(friend.Transform.Position + Vector3.UnitY * 0.4f);
        var hits = TamselInputManager.instance!.GetCurrentClickCandidates(new Vector2(body.X, body.Y));
        // What is hit may lie anywhere below the bubble, so the search goes up through the parents
        // until it finds one.
        Assert.Contains(hits, hit => hit.GetInParents<UI_ActorBubble>().OrNull() == friend.Bubble);
    }

    /// <summary>The window loads the list again if that has failed after the login.</summary>
    [Fact]
    public void Friends_are_listed_once_when_the_list_is_loaded_again()
    {
        ArriveInTalk();
        string friend = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        Await(Done(RelationshipManager.FollowUser(friend)));
        // A resident whom an author has taken out isn't listed.
        string me = Me;
        // A follow for which there is no account. If it were listed, the check for a single row
        // below would fail.
        OnServer(() => Part<Store>().Run("INSERT INTO follows (uuid, followed, made, changed) VALUES (?, 'gone', 1, 1)", me));
        var page = OpenFollowers().Parent!.FindBelow("FollowPage")!;
        // Loads the list while the window is open, and choosing the tab afterwards may load it
        // once more. The friend must not get a second row from that.
        Await(RelationshipManager.instance!.RefreshFollows());
        Press("UI_Window_Social/FollowTab");
        Until(() => page.GetInChildren<UI_LazyListItem_Follow>().Exists(), what: "the friend");
        // Time in which a second row could still appear. Without it, the check might pass too
        // early.
        Run(0.5f);
        Assert.Single(page.GetAllInChildren<UI_LazyListItem_Follow>());

        // The friend leaves the list as somebody who is blocked. When they come back, they no longer are.
        SceneObject? Mark() => page.GetInChildren<UI_LazyListItem_Follow>().OrNull()?.SceneObject.FindBelow("Blocked");
        Await(Done(RelationshipManager.BlockUser(friend)));
        Until(() => Mark().OrNull()?.Active == true, what: "the mark");
        Await(Done(RelationshipManager.UnfollowUser(friend)));
        // Mark looks for the row anew each time and gives null if there is none, so this waits for
        // the whole row to go, not for the mark to be switched off.
        Until(() => !Mark().Exists(), what: "the end of the row");
        // The block ends while the friend has no row that could be told of it. A row that comes
        // later must take its mark from the present state and not from the row before.
        Await(Done(RelationshipManager.UnblockUser(friend)));
        Await(Done(RelationshipManager.FollowUser(friend)));
        Until(() => Mark().Exists(), what: "the friend again");
        Run(0.5f);
        Assert.False(Mark()!.Active);
    }

    /// <summary>Lets another player follow this one.</summary>
    private void GetFollower()
    {
        // Follows through the server's web interface with the friend's own token, so the client of
        // the player isn't involved. The player must have entered the game before, because Me
        // names whom to follow.
        var (_, follower) = Authenticate(SeedAccounts.Friend, PasswordOf(SeedAccounts.Friend));
        Assert.Equal(201, Post($"/r/follow/{Me}", [], (string)follower["auth_token"]!).Status);
    }

    [Fact]
    public void Blocked_followers_don_t_learn_when_one_comes_and_goes()
    {
        ArriveInTalk();
        GetFollower();
        using var follower = Visitor();
        // Asks for the status and reads the answer to that question, whereas Hear reads an update
        // that the server sends unasked. Both are needed, as a block must hold for either way.
        OnlineStatus Ask()
        {
            follower.Send(XtCmd.RelationshipOnlineStatus, Me);
            return new OnlineStatusResponse(Expect(follower, XtCmd.RelationshipOnlineStatus)).onlineStatus;
        }
        OnlineStatus Hear() =>
            new RelationshipFollowOnlineStatusUpdateResponse(Expect(follower, XtCmd.RelationshipFollowOnlineStatusUpdate)).onlineStatus;
        Assert.Equal(OnlineStatus.Logged_In_To_Room, Ask());
        // Drops updates from before the block. Hear would otherwise take one of those for the news
        // that the block causes.
        follower.Received.Clear();

        Await(Done(RelationshipManager.BlockUser(Await(RelationshipManager.SearchForPlayer("Friend"))!)));
        // The parts of a tuple are evaluated from left to right, so the update is read before the
        // question is sent. The player is still in the room, but appears as offline to the blocked
        // follower.
        Assert.Equal((OnlineStatus.Offline, OnlineStatus.Offline), (Hear(), Ask()));
        LoseConnection();
        UntilReturned();
        Assert.Equal(OnlineStatus.Offline, Ask());
        // Neither the loss of the connection nor the return may have sent an update, since even
        // "offline" would tell the follower that something has happened.
        Assert.Null(follower.Take(XtCmd.RelationshipFollowOnlineStatusUpdate));

        Await(Done(RelationshipManager.UnblockUser(Await(RelationshipManager.SearchForPlayer("Friend"))!)));
        Assert.Equal((OnlineStatus.Logged_In_To_Room, OnlineStatus.Logged_In_To_Room), (Hear(), Ask()));
    }

    /// <summary>
    /// Opens the window at the tab of the followers and returns that page. It doesn't wait for any
    /// rows, so callers do that themselves, or look at the page while it is still waiting.
    /// </summary>
    private SceneObject OpenFollowers()
    {
        UI_Window_Social.OpenWindow();
        Press("UI_Window_Social/FollowerTab");
        return CoreWindowManager.GetWindow<UI_Window_Social>()!.SceneObject.FindBelow("FollowerPage")!;
    }

    [Fact]
    public void Further_followers_come_below_those_who_are_listed()
    {
        ArriveInTalk();
        string me = Me;
        OnServer(() =>
        {
            var store = Part<Store>();
            // Names fall while dates rise: the first row is pal-99 with date 0, the last is pal-85
            // with date 14. A list in the rising order of names would begin with pal-85 and be
            // noticed.
            for (int i = 0; i < 15; i++)
            {
                string pal = $"pal-{99 - i}";
                store.Run("INSERT INTO accounts (uuid, email, password, name, name_key, made) VALUES (?, ?, '', ?, ?, 1)", pal, pal, pal, pal);
                store.Run("INSERT INTO follows (uuid, followed, made, changed) VALUES (?, ?, ?, ?)", pal, me, i, i);
            }
        });
        var page = OpenFollowers();
        Until(() => First() is not null, what: "the followers");
        Assert.True(Await(RelationshipManager.instance!.RequestAdditionalFollowers()));
        Run(0.5f);
        // The further followers complete the 15, and the row at the top must be the same as before
        // they came.
        Assert.Equal((15, "pal-99"), (RelationshipManager.instance.Followers.Count, First()));

        // Goes by the height on the screen, because the order of the objects needn't be that of
        // the rows. Without rows, MaxBy gives null, and so does this.
        string? First() => page.GetAllInChildren<UI_LazyListItem_Follower>().MaxBy(static row => row.Transform.Position.Y).OrNull()?.Data?.userUUID;
    }

    [Fact]
    public void Followers_are_awaited_also_after_the_window_was_closed_and_opened_again()
    {
        ArriveInTalk();
        GetFollower();
        var web = new Uri(Web);
        // Port 0 lets the system choose a free one. The listener takes connections in, but nobody
        // accepts them until LetThrough runs, so the requests of the client wait without failing.
        using var gate = new TcpListener(IPAddress.Loopback, 0);
        gate.Start();
        NetworkManager.Environment!.serviceApiHost = $"{web.Scheme}://{gate.LocalEndpoint}";
        OpenFollowers();
        UI_Window_Social.CloseWindow();
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Social>().Exists());
        var page = OpenFollowers();
        Run(0.5f);
        // The window is new, but the first request may still be under way. The page must show that
        // it is waiting, and not an empty list.
        Assert.True(page.FindBelow("WaitingRows")!.Active);
        Assert.False(page.FindBelow("LazyGrid")!.Active);
        // Runs beside the test and isn't awaited, since its loop goes on for as long as the gate
        // is open.
        _ = LetThrough(gate, web);
        Until(() => page.GetInChildren<UI_LazyListItem_Follower>().Exists(), what: "the follower");
        Run(0.5f);
        Assert.Single(page.GetAllInChildren<UI_LazyListItem_Follower>());
    }

    /// <summary>Passes the requests on that have waited, and all later ones.</summary>
    private static async Task LetThrough(TcpListener gate, Uri web)
    {
        while (gate.Server.IsBound)
        {
            // Waits for a client first and then opens its own connection to the real server, one
            // for each client.
            var (from, to) = (await gate.AcceptTcpClientAsync(), new TcpClient(web.Host, web.Port));
            // Requests and answers are copied at the same time. Awaiting either copy here would
            // keep the loop from accepting the next connection.
            _ = from.GetStream().CopyToAsync(to.GetStream());
            _ = to.GetStream().CopyToAsync(from.GetStream());
        }
    }

    [Fact]
    public void Followers_who_did_not_come_can_be_asked_for_again()
    {
        ArriveInTalk();
        GetFollower();
        // Kept so that the address can be put back before the button for another try is pressed.
        string host = Web;
        NetworkManager.Environment!.serviceApiHost = "";
        var page = OpenFollowers();
        Until(() => page.FindBelow("NotLoaded")!.Active);
        Assert.False(page.FindBelow("LazyGrid")!.Active);
        ExpectErrors("The address is not complete");
        NetworkManager.Environment.serviceApiHost = host;
        Press("UI_Window_Social/FollowerPage/RetryButton");
        Until(() => page.GetInChildren<UI_LazyListItem_Follower>().Exists(), what: "the follower");
        Assert.False(page.FindBelow("NotLoaded")!.Active);
    }

    [Fact]
    public void New_followers_show_when_their_tab_is_chosen_again()
    {
        ArriveInTalk();
        var page = OpenFollowers();
        Until(() => page.FindBelow("Nothing") is { Active: true }, what: "the answer that nobody follows the player");
        GetFollower();
        // After an answer without followers, the server isn't asked again at once.
        Run(11);
        // The tab of the followers is chosen already. Another one comes in between, so that the
        // second press is a new choice and asks the server.
        Press("UI_Window_Social/FollowTab");
        Press("UI_Window_Social/FollowerTab");
        Until(() => page.GetInChildren<UI_LazyListItem_Follower>().Exists(), what: "the follower");
    }

    [Fact]
    public void Followers_take_the_place_of_the_waiting_rows()
    {
        ArriveInTalk();
        GetFollower();
        var page = OpenFollowers();
        Until(() => page.GetInChildren<UI_LazyListItem_Follower>().Exists(), what: "the follower");
        Assert.False(page.FindBelow("WaitingRows")!.Active);

        var button = page.FindBelow("FollowerRow")!.FindBelow("Chat")!;
        Run(0.5f);
        // The button gets its audio component when it is first used, so its absence here shows
        // that the wait below sees the effect of the press.
        Assert.False(button.Get<TamselAudioBehaviour>().Exists());
        Press("UI_Window_Social/FollowerRow/Chat");
        Until(() => button.Get<TamselAudioBehaviour>().Exists(), what: "the sound of the button");
    }

    /// <summary>Only followed players can be favourites.</summary>
    [Fact]
    public void The_star_of_a_follower_also_follows_them()
    {
        ArriveInTalk();
        GetFollower();
        var page = OpenFollowers();
        Until(() => page.GetInChildren<UI_LazyListItem_Follower>().Exists(), what: "the follower");
        string follower = page.GetInChildren<UI_LazyListItem_Follower>()!.Data!.userUUID;
        Assert.False(RelationshipManager.UserIsFollowed(follower));
        Run(0.5f);
        Press("UI_Window_Social/FollowerRow/Favorite");
        // The pattern fits neither a missing follow nor one without the star, so it checks both
        // effects of the single press.
        Until(() => RelationshipManager.GetFollow(follower) is { isFavorite: true }, what: "the favourite");
        Assert.True(page.FindBelow("FollowerRow")!.FindBelow("Favorite")!.Get<TamselButton>()!.IsOn);
    }

    [Fact]
    public void Whoever_found_nobody_goes_on_typing_after_another_Enter()
    {
        Arrive();
        UI_Window_FindPlayer.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_FindPlayer>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
        var field = CoreWindowManager.GetWindow<UI_Window_FindPlayer>()!.GetInChildren<InputField>()!;
        Type("nobod");
        // The field can't be used while the search runs. Once the answer is there, it must be in
        // editing again without a click.
        Until(() => field.Interactable && field.IsEditing, what: "the answer");
        field.MoveCaretToEnd();
        // Presses Enter alone, without new text. The letter typed next must still arrive and make
        // "nobod" into "nobody".
        Type("");
        Type("y");
        Assert.Equal("nobody", field.Text);

        // Types and then presses Enter, with frames between the steps, so that the game can see
        // the key go down and up separately.
        static void Type(string text)
        {
            Hand.Type(text);
            Frames();
            Hand.Hold(Key.Enter);
            Frames();
            Hand.LetGo(Key.Enter);
            Frames();
        }
    }

    [Fact]
    public void A_card_shows_the_last_player_for_whom_it_was_opened()
    {
        ArriveInTalk();
        string friend = Talk().Uuid, resident = Other("Bramble").User!.UUID;
        UI_Window_PlayerCard.OpenWindow(resident);
        Until(() => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true });
        var card = CoreWindowManager.GetWindow<UI_Window_PlayerCard>()!;
        // The card is opened for one player, and at once for another. The server answers only afterwards, so the first answer is too late.
        OnServer(() =>
        {
            card.Setup(friend).FireAndForget();
            card.Setup(resident).FireAndForget();
            Frames(5);
        });
        // The friend's data being known means that the late answer has arrived. The frames after
        // it give the card the chance to show the wrong name, which the check would then notice.
        Until(() => UserManager.GetUserInfoImmediate(friend) is not null, what: "the friend's name");
        Frames(5);
        Assert.Contains(card.GetAllInChildren<KxTextLabel>(), static label => label.Text == "Bramble");
    }

    [Fact]
    public void The_card_of_a_player_tells_whom_one_follows_and_leads_to_a_line_to_write_on()
    {
        ArriveInTalk();
        var friend = Talk();
        UI_Window_PlayerCard.OpenWindow(friend.Uuid);
        Press("UI_Window_PlayerCard/FollowToggle");
        Until(() => RelationshipManager.UserIsFollowed(friend.Uuid));
        Run(0.5f);
        var toggle = CoreWindowManager.GetWindow<UI_Window_PlayerCard>()!.SceneObject.FindBelow("FollowToggle")!;
        Assert.True(toggle.Get<TamselAudioBehaviour>().Exists(), "The button is silent.");
        // The toggle holds more than one caption and fades between them. Only those more than half
        // visible count, and exactly one of them may be left.
        var captions = toggle.GetAllInChildren<KxTextLabel>().Where(label => label.Get<AlphaGroup>() is { Alpha: > 0.5f });
        Assert.Equal("Following", Assert.Single(captions).Text);
        var level = CoreWindowManager.GetWindow<UI_Window_PlayerCard>()!.SceneObject.FindBelow("LevelNumber")!.Get<KxTextLabel>()!;
        Until(() => level.Text == "1", what: "the friend's level");

        Press("UI_Window_PlayerCard/ChatButton");
        Until(() => UI_Window_Chat.isChatting && Focus.TakesKeys, what: "the text field");
        Hand.Type("hi");
        Frames(2);
        Press(Key.Enter);
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "hi");
        Press("UI_Window_Chat/CloseButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is not { IsOpenOrOpening: true });

        OpenAndClose(Key.P, nameof(UI_Window_Social));
        OpenAndClose(Key.I, nameof(UI_Window_Inventory));
    }

    /// <summary>
    /// Checks that the same key opens a window and closes it again. The second press waits for the
    /// focus, not just for the open window.
    /// </summary>
    private void OpenAndClose(Key key, string window)
    {
        Run(1);
        Press(key);
        Until(() => CoreWindowManager.GetWindow(window).OrNull() is { IsOpen: true, IsFocused: true }, what: window);
        Press(key);
        Until(() => !CoreWindowManager.GetWindow(window).Exists(), what: $"the end of {window}");
    }

    /// <summary>
    /// Gives a task without a result one, so that it can be passed to Await. An exception in the
    /// task still comes through, because it is awaited here.
    /// </summary>
    private static async Task<bool> Done(Task task)
    {
        await task;
        return true;
    }

    [Fact]
    public void Friends_who_have_just_joined_are_found_by_the_same_name()
    {
        Arrive();
        UI_Window_FindPlayer.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_FindPlayer>().OrNull() is { IsOpen: true } && Focus.TakesKeys);
        var window = CoreWindowManager.GetWindow<UI_Window_FindPlayer>()!;
        var field = window.GetInChildren<InputField>()!;
        window.OnSearchSubmit("nova");
        Until(() => field.Interactable, what: "the answer");
        OnServer(() => { Part<Accounts>().Add("nova@x.example", "x", "Nova"); });
        Run(2.5f);
        // The same word as before: the earlier answer that nobody has this name must not be used
        // again, now that the account exists.
        window.OnSearchSubmit("nova");
        Until(() => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpenOrOpening: true }, what: "the friend's card");
    }

    [Fact]
    public void The_star_of_a_favourite_goes_out_if_the_server_refuses_it()
    {
        ArriveInTalk();
        string friend = Talk().Uuid;
        Await(Done(RelationshipManager.FollowUser(friend)));
        UI_Window_PlayerCard.OpenWindow(friend);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true });
        // The player has stopped following the friend on another machine.
        Await(RelationshipSrvHandler.UnfollowUser(friend));
        // The request above went past RelationshipManager, so the client still takes the friend
        // for followed. It can send the favourite, and learns from the refusal that the star is
        // wrong.
        Press("UI_Window_PlayerCard/FavoriteToggle");
        var star = CoreWindowManager.GetWindow<UI_Window_PlayerCard>()!.SceneObject.FindBelow("FavoriteToggle")!.Get<TamselButton>()!;
        Until(() => !star.IsOn, what: "the refused star");
    }

    [Fact]
    public void The_friends_make_room_for_a_chat_that_opens_later()
    {
        Arrive();
        UI_Window_Social.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        // Both areas are converted into the coordinates of the chat window, as rectangles from two
        // windows can't be compared directly.
        var space = (Rect)chat.Transform;
        var panel = (Rect)CoreWindowManager.GetWindow<UI_Window_Social>()!.SceneObject.FindBelow("Panel")!.Transform;
        Assert.False(space.AreaOf(panel).Overlaps(space.AreaOf(chat.Body)));
    }

    /// <summary>A token lasts a day.</summary>
    [Fact]
    public void A_game_that_has_been_open_for_days_still_knows_and_changes_blocks()
    {
        ArriveInTalk();
        string friend = Await(RelationshipManager.SearchForPlayer("Friend"))!;
        // Makes the block without the client's knowledge, so the question below can't be answered
        // rightly from its list and has to reach the server.
        Assert.Equal(201, Post($"/r/block/{friend}", [], NetworkManager.autoLoginAuthToken).Status);
        NetworkManager.autoLoginAuthToken = "run out";
        Assert.True(Await(RelationshipManager.UserIsBlocked(friend)));
        // Spoilt once more, since the question before may have fetched a new token. Unblocking has
        // to manage with an old one by itself.
        NetworkManager.autoLoginAuthToken = "run out";
        Await(Done(RelationshipManager.UnblockUser(friend)));
        Assert.Empty(RelationshipManager.instance!.Blocks);
    }

    [Fact]
    public void Only_players_who_are_there_can_be_called()
    {
        ArriveInTalk();
        string uuid = Await(RelationshipManager.SearchForPlayer("friend"))!;
        Await(Done(RelationshipManager.FollowUser(uuid)));
        UI_Window_PlayerCard.OpenWindow(uuid);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true });
        Run(0.5f);
        var call = CoreWindowManager.GetWindow<UI_Window_PlayerCard>()!.SceneObject.FindBelow("CallButton")!.Get<TamselButton>()!;
        // The card stays open from here to the end, so the button has to follow the friend's
        // status without being built anew.
        Assert.False(call.Interactable);
        using (Visitor())
            Until(() => call.Interactable, what: "the friend");
        Until(() => !call.Interactable, what: "the end of the friend's visit");
    }

    /// <summary>Without a second question, friends would seem to be offline for half a minute.</summary>
    [Fact]
    public void Friends_are_online_although_the_answer_about_them_was_lost()
    {
        ArriveInTalk();
        // The visitor isn't disposed, so the friend is still in the game when the question is
        // asked a second time.
        Visitor();
        var status = OnServer(player =>
        {
            // The server can't answer before its turn ends, and then the connection is gone.
            var asked = RelationshipManager.UserIsOnline(Part<People>().FindByName("Friend")!);
            player.Session.End("Test");
            return asked;
        });
        // Awaited outside OnServer, because the server can answer only after its turn has ended.
        // The result is true only if the question was asked again over a new connection.
        Assert.True(Await(status));
    }
}
