/*
 * Checks how players create, open, join, lead and leave parties, invite each other and travel
 * together, also across lost connections and a change of the server. The player acts through
 * GroupTeamManager and the windows, while guests from Visitor send bare commands and read the
 * answers with Expect or Take. News reaches the client with a delay, so the tests wait with Until
 * for what should happen, and let time pass with Run before they check that something has not
 * happened. OnServer and Part look into the server or change its state directly.
 */
using Tamsel.ChatVoice.Tests;
using Tamsel.Protocol;

namespace Tamsel.Social.Tests;

public class PartyTests : ChatTest
{
    /// <summary>
    /// The level where the travelling parties arrive, including the one of the resident Bramble.
    /// </summary>
    private const string Port = "1825";

    /// <summary>
    /// The names stand in the order of the client's list, in which the tests expect the leader
    /// first. The result is empty also without a party, so tests that need to see the end of a
    /// party compare currentGroupMembers with null instead.
    /// </summary>
    private static List<string> Members => [.. (GroupTeamManager.currentGroupMembers ?? []).Select(member => member.Name)];

    /// <returns>The creature of the other player. It shows that others can join.</returns>
    private Avatar_Network LeadOpenParty(Guest leader, string quest = "51010")
    {
        var friend = Other("Friend");
        // Creating a party leaves it closed, and only the announcement opens it. The button above
        // the leader appears after the announcement has reached the player's client, so callers
        // can join at once.
        leader.Send(XtCmd.GroupTeamCreate, quest);
        leader.Send(XtCmd.GroupTeamAnnounce, "2", quest);
        Until(() => friend.Bubble.OrNull() is { CurrentGroupTeamJoinState: UI_ActorBubble.GroupTeamJoinState.GroupTeamJoinButton });
        return friend;
    }

    [Fact]
    public void A_party_travels_to_its_leader_who_can_pass_it_on()
    {
        ArriveInTalk();
        var guest = Visitor();
        var friend = LeadOpenParty(guest);
        GroupTeamManager.GroupTeamJoin(friend.User!.UUID);
        Until(() => Members is ["Friend", "Ready"]);
        Assert.Equal(("Friend", false), (GroupTeamManager.creator?.Name, GroupTeamManager.iAmHost));

        // Only the leader starts the quest. The others come along, wherever the leader is.
        GoTo(guest, Port);
        // The player is only a member here, and the leader is already at the port. A second passes
        // to show that this call moves nobody.
        GroupTeamManager.GroupQuest();
        Run(1);
        Assert.Equal(Island, RoomManager.instance!.CurrentLevelDefID);
        var told = new List<string?>();
        // The listener has to be there before the leader's command, because the notification can
        // arrive before UntilIn returns.
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        guest.Send(XtCmd.GroupTeamQuest, "51010");
        UntilIn(Port);
        Until(() => told.Contains("Friend has gathered your party here"), what: "the reason");

        guest.Send(XtCmd.GroupTeamLeave);
        // The remaining member inherits the party as it was, so it is still open. When this last
        // member leaves too, the list becomes null and not just empty.
        Until(() => GroupTeamManager.iAmHost && Members is ["Ready"]);
        Assert.True(GroupTeamManager.IsOpen);
        GroupTeamManager.GroupTeamLeave();
        Until(() => GroupTeamManager.currentGroupMembers is null);
    }

    [Fact]
    public void Nobody_joins_a_party_that_is_closed_or_gone()
    {
        ArriveInTalk();
        var guest = Visitor();
        string me = Me;
        // The guest sends the same request three times. It is refused while the player has no
        // party, refused again while the party is closed, and accepted after the announcement.
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        GroupTeamManager.CreateGroup("51010");
        Until(() => GroupTeamManager.iAmHost);
        // The player has clicked twice on a party that has just ended. Their own stays closed.
        int refusals = 0;
        CoreMessageManager.AddListener<RequestGroupTeamJoinFailedMessage>(_ => refusals++);
        for (int i = 0; i < 2; i++)
            GroupTeamManager.GroupTeamJoin(Other("Friend").User!.UUID);
        // The friend has no party, so both requests fail. Each needs its own answer, and neither
        // may cost the player the party that they lead.
        Until(() => refusals == 2, what: "both answers");
        Assert.Equal((true, false), (GroupTeamManager.iAmHost, GroupTeamManager.IsOpen));
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, "51010");
        // The broadcast proves that the party is open before the guest asks for the third time.
        Assert.Equal("obgtj", Expect(guest, XtCmd.WorldObjectBroadcast).ReadString());
        guest.Send(XtCmd.GroupTeamJoin, me);
        Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        Until(() => Members is ["Ready", "Friend"]);
        guest.Dispose();
        Until(() => Members is ["Ready"]);
    }

    [Fact]
    public void An_invitation_leads_into_a_closed_party_once()
    {
        ArriveInTalk();
        var guest = Visitor();
        string friend = OnServer("Friend", static player => player.Uuid);
        // Nobody has invited the guest yet, so there is nothing to accept.
        guest.Send(XtCmd.GroupTeamInviteAccept, Me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        // The player has no party at this point. The invitation also creates one, with the player
        // as its leader.
        GroupTeamManager.AddPlayerToGroup(friend);
        Assert.Equal(Me, Expect(guest, XtCmd.GroupTeamInvite).ReadString());
        guest.Send(XtCmd.GroupTeamInviteAccept, Me);
        Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        Until(() => Members is ["Ready", "Friend"]);
        guest.Send(XtCmd.GroupTeamLeave);
        // The first yes has used up the invitation. After leaving, the guest would need a new one.
        guest.Send(XtCmd.GroupTeamInviteAccept, Me);
        Assert.False(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());

        guest.Send(XtCmd.GroupTeamCreate, "-1");
        // The first round says no and the second yes, so a refusal must not keep the leader from
        // inviting the same player again.
        foreach (bool comesAlong in new[] { false, true })
        {
            guest.Send(XtCmd.GroupTeamInvite, Me);
            Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
            // After two minutes, the leader can ask again. The question may still be open.
            OnServer(player => player.Send(XtCmd.GroupTeamInvite, new PartyInvitationMessage(friend, player.Uuid)));
            // The repeated invitation arrives during this half second, while the question is still
            // open. It must not line up a second question, so none may be left one second after
            // the answer.
            Run(0.5f);
            Press($"UI_Window_YesNoPopup/{(comesAlong ? "Yes" : "No")}Button");
            if (!comesAlong)
                Expect(guest, XtCmd.GroupTeamInviteReject);
            Run(1);
            Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        }
        Until(() => Members is ["Friend", "Ready"]);

        // A player can only be in one party, and should know what a yes costs.
        var other = Visitor(SeedAccounts.New);
        other.Send(XtCmd.GroupTeamCreate, "-1");
        other.Send(XtCmd.GroupTeamInvite, Me);
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the other question");
        Assert.Contains(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!.GetAllInChildren<KxTextLabel>(),
            static label => label.Text.Contains("You would leave yours."));
    }

    /// <summary>
    /// Runs once with the player as the leader and once as a member. At first only the connection
    /// is lost and the server goes on, then the server itself is replaced. Both times, the same
    /// members have to be there in the same order under the same leader.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_party_outlives_a_lost_connection(bool isHost)
    {
        ArriveInTalk();
        var guest = Visitor();
        string quest = "51010";
        if (isHost)
        {
            GroupTeamManager.CreateGroup(quest);
            GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, quest);
            Expect(guest, XtCmd.WorldObjectBroadcast);
            guest.Send(XtCmd.GroupTeamJoin, Me);
        }
        else
        {
            guest.Send(XtCmd.GroupTeamCreate, quest);
            guest.Send(XtCmd.GroupTeamAnnounce, "2", quest);
            // The server handles the messages of a connection in order, so its answer to SyncClock
            // shows that the party has been created and opened. Other tests use the same pair of
            // lines to wait until earlier commands have taken effect.
            guest.Send(XtCmd.SyncClock);
            Expect(guest, XtCmd.SyncClock);
            GroupTeamManager.GroupTeamJoin(OnServer("Friend", static player => player.Uuid));
        }
        Until(() => Members.Count == 2);
        string[] members = [.. Members];
        // Older messages are dropped, so that the check for GroupTeamUserLeft below only sees what
        // was sent after the loss.
        guest.Received.Clear();
        LoseConnection();
        UntilReturned();
        // A member who is removed late, after some time of absence, would be missing after these
        // fifteen seconds.
        Run(15);
        Assert.Equal((isHost, 2), (GroupTeamManager.iAmHost, Members.Count));
        Assert.Equal(members, Members);
        Assert.Null(guest.Take(XtCmd.GroupTeamUserLeft));

        // Another program runs the server.
        int session = OnServer("Friend", static player => player.SessionId);
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        guest = Enter(SeedAccounts.Friend, session);
        // The guest hasn't asked to join anything on this connection. The new server tells them by
        // itself that they are in the party again.
        Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        UntilReturned();
        Run(15);
        Assert.Equal(members, Members);
        Assert.Equal(isHost, GroupTeamManager.iAmHost);
    }

    /// <summary>One name lies on the title of the party and hides. The player's own name lies on that one.</summary>
    [Fact]
    public void Names_beside_an_open_party_do_not_flicker()
    {
        ArriveInTalk();
        var (leader, other) = (Visitor(), Visitor(SeedAccounts.New));
        var own = Avatar_Local.instance!;
        Until(() => Other("New").Bubble.Exists() && own.Bubble.Exists(), what: "the names");
        LeadOpenParty(leader);
        // The player's own name appears last, as after a change of the creature.
        own.Bubble!.SceneObject.SetActive(false);
        own.Bubble.SceneObject.SetActive(true);
        // Shown writes one digit for each name in this order. So "101" means that the player's and
        // the friend's names are visible and the one of New is hidden.
        UI_ActorBubble[] names = [own.Bubble, Other("New").Bubble!, Other("Friend").Bubble!];
        // This is the level direction from the camera to the player's creature. Without the
        // height, the other two stand on the same ground, 2 and 2.5 behind the player as the
        // camera sees it.
        var ahead = ((own.Transform.Position - PlayerCamera.instance!.CachedCamera!.Transform.Position) with { Y = 0 }).Normalized();
        Move(leader, own.Transform.Position + 2 * ahead, 0);
        Move(other, own.Transform.Position + 2.5f * ahead, 0);
        Run(1);
        // One step to the side for New's name and two for the player's own make a chain in which
        // neighbours overlap. At the height 0.8, they lie 0.4 and 0.8 beside the middle, where the
        // friend's title is.
        var aside = 0.4f * Vector3.Cross(ahead, Vector3.UnitY);
        var seen = new HashSet<string>();
        foreach (float height in (float[])[0.6f, 0.8f, 1, 1.2f])
        {
            names[1].WorldOffset = height * Vector3.UnitY + aside;
            own.Bubble.WorldOffset = height * Vector3.UnitY + 2 * aside;
            Run(1);
            // The second before this lets the names settle at the new height, so that fading after
            // the move isn't counted as a change.
            string last = Shown();
            seen.Add(last);
            int changes = 0;
            for (int frame = 0; frame < 10; frame++)
            {
                Frames();
                string now = Shown();
                // Each frame is compared with the one before it, not with the first. A name that
                // switches in every frame would give ten changes, while one that hides once gives
                // one.
                changes += now == last ? 0 : 1;
                last = now;
            }
            // The creatures look around, so a name can come to lie on another one just now. Names that flicker change far more often.
            Assert.InRange(changes, 0, 2);
        }
        // The name between the other two was hidden at least once.
        Assert.Contains("101", seen);

        string Shown() => string.Concat(names.Select(static name => name.Get<AlphaGroup>()!.Alpha > 0 ? '1' : '0'));
    }

    [Fact]
    public void Nobody_is_invited_to_a_party_that_ended_while_their_connection_was_lost()
    {
        ArriveInTalk();
        var guest = Visitor();
        var friend = LeadOpenParty(guest);
        // The leader leaves while the player's client can't hear of it. The button can therefore
        // only go because the client learns the present state when it returns.
        LoseConnection(() => Part<Parties>().Leave(Part<Players>().All.Single(static player => player.Name == "Friend"), new ServerMessage()));
        UntilReturned();
        Until(() => friend.Bubble.OrNull() is { CurrentGroupTeamJoinState: UI_ActorBubble.GroupTeamJoinState.Off });
    }

    [Fact]
    public void A_closed_party_stays_together_and_closed_when_its_leader_ends_the_server()
    {
        ArriveInTalk();
        var (leader, other) = (Visitor(), Visitor(SeedAccounts.New));
        // The party is never announced, so it stays closed and both others need an invitation.
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        string[] invited = [Me, OnServer("New", static player => player.Uuid)];
        foreach (string uuid in invited)
            leader.Send(XtCmd.GroupTeamInvite, uuid);
        Expect(other, XtCmd.GroupTeamInvite);
        other.Send(XtCmd.GroupTeamInviteAccept, OnServer("Friend", static player => player.Uuid));
        Expect(other, XtCmd.GroupTeamJoin);
        Press("UI_Window_YesNoPopup/YesButton");
        Until(() => Members.Count == 3);
        int session = OnServer("New", static player => player.SessionId);
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        // The old leader doesn't come back to the new server. The player does, then New, and the
        // leadership has to pass on without the old leader.
        UntilReturned();
        Enter(SeedAccounts.New, session);
        Until(() => GroupTeamManager.iAmHost, what: "a new leader");
        Assert.Equal(["Ready", "New"], Members);
        // This guest is the friend again, who led the party before. They have no invitation now,
        // so the refusal shows that the party is still closed.
        var stranger = Visitor();
        stranger.Send(XtCmd.GroupTeamJoin, Me);
        Assert.False(Expect(stranger, XtCmd.GroupTeamJoin).ReadSuccess());
    }

    [Fact]
    public void An_open_invitation_counts_on_the_next_server()
    {
        ArriveInTalk();
        var leader = Visitor();
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        leader.Send(XtCmd.GroupTeamInvite, Me);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        int session = OnServer("Friend", static player => player.SessionId);
        ContinueServer();
        Until(static () => !NetworkManager.IsLoggedIn, what: "the loss");
        Enter(SeedAccounts.Friend, session);
        UntilReturned();
        // The question was asked by the old server and has stayed open. The yes goes to the new
        // one, which has to know the invitation and the leader's party to accept it.
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => Members is ["Friend", "Ready"]);
    }

    [Fact]
    public void An_invitation_that_was_lost_with_the_connection_comes_again()
    {
        ArriveInTalk();
        var leader = Visitor();
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        // The party has to exist before Invite is called directly on the server below, so the
        // answer to SyncClock is awaited first.
        leader.Send(XtCmd.SyncClock);
        Expect(leader, XtCmd.SyncClock);
        string friend = OnServer("Friend", static player => player.Uuid);
        // The connection has ended, but the server doesn't know it yet.
        LoseConnection(() => Part<Parties>().Invite(Part<Players>().Find(friend)!, new PlayerRequest(Me)));
        UntilReturned();
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => Members is ["Friend", "Ready"]);
        // After the yes, the invitation is used up. Another return must not bring the question
        // back, and five seconds give it time to appear.
        LoseConnection();
        UntilReturned();
        Run(5);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
    }

    [Fact]
    public void Whoever_was_away_can_still_accept_an_invitation()
    {
        ArriveInTalk();
        var leader = Visitor();
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        leader.Send(XtCmd.GroupTeamInvite, Me);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        // Longer frames let the 125 seconds pass in 1250 steps. This is just more than the two
        // minutes after which a leader can ask again. The usual length has to be back before the
        // button is pressed.
        FrameSeconds = 0.1f;
        Run(125);
        FrameSeconds = UsualFrameSeconds;
        Press("UI_Window_YesNoPopup/YesButton");
        Until(static () => Members is ["Friend", "Ready"]);
    }

    [Fact]
    public void A_resident_s_party_leaves_even_if_its_first_member_has_gone()
    {
        StartGame();
        var (first, second) = (Visitor(SeedAccounts.Ready), Visitor());
        // Bramble is a resident whom the server plays. Joining needs no invitation, but only the
        // id of the leader.
        string leader = OnServer(() => Part<People>().FindByName("Bramble")!);
        foreach (var guest in new[] { first, second })
        {
            guest.Send(XtCmd.GroupTeamJoin, leader);
            Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        }
        // The first member is in another level when the party sets out. Bramble still has to take
        // the second one along, and the first stays where they went instead of being fetched.
        first.Send(XtCmd.RoomJoin, LevelDefDefines.FERNHOLLOW, "0");
        Assert.True(Expect(first, XtCmd.RoomJoin).ReadSuccess());
        Until(() => OnServer("Friend", static player => player.Room?.LevelDefId) == Port, what: "the port");
        Assert.Equal(LevelDefDefines.FERNHOLLOW, OnServer(player => player.Room?.LevelDefId));
    }

    [Fact]
    public void A_resident_takes_those_along_who_have_lost_the_connection_meanwhile()
    {
        ArriveInTalk();
        GroupTeamManager.GroupTeamJoin(OnServer(() => Part<People>().FindByName("Bramble")!));
        Until(() => Members.Count == 2);
        // This loss falls into the time before the departure. UntilIn shows that the player is
        // taken along all the same.
        LoseConnection();
        UntilIn(Port);
        Other("Bramble");
        LoseConnection();
        UntilReturned();
        // Eight seconds give the resident time to vanish or the party time to fall apart after the
        // return. The same is checked for Bramble's presence once more after the change of the
        // server.
        Run(8);
        Assert.True(Other("Bramble").Exists());
        Assert.Equal(["Bramble", "Ready"], Members);
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        UntilReturned();
        Run(8);
        Assert.True(Other("Bramble").Exists());
    }

    [Fact]
    public void A_party_takes_nobody_out_of_a_talk_or_a_quest_that_would_begin_anew()
    {
        const string sheep = "58600";
        ArriveInTalk();
        var quests = Part<PlayerQuests>();
        // The player's last quest is over, but they leave before somebody gives them the next one.
        OnServer(player => quests.Give(player, PlayerQuests.DarkLighthouse, -1, 7));
        var leader = Visitor(level: Port);
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        leader.Send(XtCmd.GroupTeamAnnounce, "2", "-1");
        leader.Send(XtCmd.SyncClock);
        Expect(leader, XtCmd.SyncClock);
        GroupTeamManager.GroupTeamJoin(OnServer("Friend", static player => player.Uuid));
        Until(() => Members.Count == 2);

        var talk = Objects.Find("Quill")!.GetInChildren<DialogueTreeController>()!;
        talk.StartGraph();
        Until(static () => UI_Window_Dialog.IsInstantiatedAndOpen, what: "the talk");
        // The server decides who comes along, so it needs time to hear of the talk. The same goes
        // for its end below.
        Run(1);
        AssertGathered(false);
        talk.Stop(false);
        UI_Window_Dialog.CloseWindow();
        Run(1);
        AssertGathered(true);
        UntilIn(Port);
        // Nobody at the old place has given the player this quest. Its item shows that leaving
        // early with the party doesn't cost them the next quest.
        Until(static () => UserManager.Me!.Inventory.GetItemByDefId(QuestDefDefines.QUEST_LIGHTOFYOUROWN) is not null, what: "the next quest");

        // The player is at the port now, where AssertGathered couldn't tell whether they were
        // taken along. They have to go elsewhere before the next check.
        Travel(LevelDefDefines.FERNHOLLOW);
        Until(() => OnServer(static player => player.Quest) == sheep);
        // The quest is the same in both checks and only the last number differs: with 1 the player
        // stays, with 4 they come along. So having the quest is not what holds them back.
        OnServer(player => quests.Give(player, sheep, -1, 1));
        AssertGathered(false);
        OnServer(player => quests.Give(player, sheep, -1, 4));
        AssertGathered(true);

        // Lets the leader at the port call the party and checks both sides of the result: the
        // player is at the port exactly if no refusal has come. The answer to SyncClock makes the
        // missing refusal count, because the call has been dealt with by then. The player must be
        // in another level before a call with false.
        void AssertGathered(bool comesAlong)
        {
            leader.Received.Clear();
            leader.Send(XtCmd.GroupTeamQuest, "-1");
            leader.Send(XtCmd.SyncClock);
            Expect(leader, XtCmd.SyncClock);
            Assert.Equal(comesAlong, OnServer(static player => player.Room?.LevelDefId) == Port);
            Assert.Equal(comesAlong, leader.Take(XtCmd.GroupTeamInviteReject) is null);
        }
    }

    /// <param name="hasQuest">Whether the leader has the quest.</param>
    /// <param name="isReady">Whether the friend has finished the quest before it.</param>
    /// <param name="isInStory">Whether the friend is in a talk or film, whose end belongs to another quest.</param>
    [Theory, InlineData(false, true, false), InlineData(true, false, false), InlineData(true, true, true), InlineData(true, true, false)]
    public void Leaders_hand_on_quests_that_they_have_to_those_who_could_have_them(bool hasQuest, bool isReady, bool isInStory)
    {
        const string quest = "53801";
        StartGame();
        // Guests play both parts here. The leader uses the player's own account, so OnServer
        // without a name means the leader.
        var (leader, friend) = (Visitor(SeedAccounts.Ready), Visitor());
        var quests = Part<PlayerQuests>();
        leader.Send(XtCmd.GroupTeamCreate, quest);
        leader.Send(XtCmd.GroupTeamAnnounce, "2", quest);
        Expect(friend, XtCmd.WorldObjectBroadcast);
        friend.Send(XtCmd.GroupTeamJoin, OnServer(player => player.Uuid));
        Assert.True(Expect(friend, XtCmd.GroupTeamJoin).ReadSuccess());
        if (hasQuest)
            OnServer(player => quests.Begin(player, quest));
        if (isReady)
            OnServer("Friend", player => quests.Give(player, PlayerQuests.DarkLighthouse, -1, 7));
        OnServer("Friend", player => player.Busy = isInStory ? NotificationStatus.Watching_Video : NotificationStatus.None);
        leader.Send(XtCmd.GroupTeamQuest, quest);
        leader.Send(XtCmd.SyncClock);
        Expect(leader, XtCmd.SyncClock);
        // The friend gets the quest only in the last row, where all three conditions fit. A
        // refusal depends on the story alone: if the leader lacks the quest or the friend isn't
        // ready for it, nothing is handed on and nobody is told.
        Assert.Equal(hasQuest && isReady && !isInStory, OnServer("Friend", player => quests.Knows(player, quest)));
        Assert.Equal(isInStory, leader.Take(XtCmd.GroupTeamInviteReject) is not null);
        // Whoever has the quest already isn't refused, whatever they are doing.
        OnServer("Friend", player => quests.Begin(player, quest));
        // In the row with a story the friend is still busy, so only having the quest can prevent a
        // second refusal. The first one was taken out above and can't be mistaken for it.
        leader.Send(XtCmd.GroupTeamQuest, quest);
        leader.Send(XtCmd.SyncClock);
        Expect(leader, XtCmd.SyncClock);
        Assert.Null(leader.Take(XtCmd.GroupTeamInviteReject));
    }

    [Fact]
    public void Whoever_has_invited_in_vain_can_join_others_and_is_then_not_asked_again()
    {
        ArriveInTalk();
        var guest = Visitor();
        GroupTeamManager.AddPlayerToGroup(OnServer("Friend", static player => player.Uuid));
        Expect(guest, XtCmd.GroupTeamInvite);
        guest.Send(XtCmd.GroupTeamInviteReject, Me);
        // The refused invitation leaves the player as the leader of a party without other members.
        Until(static () => GroupTeamManager.iAmHost);
        UI_Window_Social.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Social>()!;
        window.GetInChildren<UI_TabGroup>()!.Setup(2);
        Run(0.5f);
        // A party of one counts as no company, so the window still offers to create one.
        Assert.True(window.SceneObject.FindBelow("CreatePartyButton")!.Active);
        window.Close();

        UI_Window_PlayerCard.OpenWindow(OnServer("Friend", static player => player.Uuid));
        // The button is looked up again at each call and is null while the card isn't there, so
        // the waits below can simply repeat the question.
        SceneObject? Invite() => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull()?.SceneObject.FindBelow("PartyButton");
        Until(() => Invite().OrNull() is { Active: true }, what: "the button on the friend's card");

        var friend = LeadOpenParty(guest);
        guest.Send(XtCmd.GroupTeamInvite, Me);
        // Press tells whether it has found the button, so the wait tries again until the question
        // is open.
        Until(static () => Hand.Press("UI_Window_YesNoPopup/YesButton"), what: "the question");
        Until(() => Members is ["Friend", "Ready"]);
        // Only the leader can invite others now.
        Until(() => Invite().OrNull() is { Active: false }, what: "the button to go");
        UI_Window_PlayerCard.CloseWindow();
        Until(() => friend.Bubble.OrNull() is { CurrentGroupTeamJoinState: UI_ActorBubble.GroupTeamJoinState.Off });
    }

    [Fact]
    public void After_a_journey_with_a_resident_the_player_can_join_the_next_one()
    {
        ArriveInTalk();
        GroupTeamManager.GroupTeamJoin(OnServer(() => Part<People>().FindByName("Bramble")!));
        UntilIn(Port);
        Until(static () => Members.Count == 2);
        // The player leaves the resident behind. Nobody else is in the party, so it ends, and
        // Bramble can offer the next journey.
        Travel(Island);
        Until(static () => GroupTeamManager.currentGroupMembers is null, what: "the end of the party");
        Until(() => Other("Bramble").Bubble.OrNull() is { CurrentGroupTeamJoinState: UI_ActorBubble.GroupTeamJoinState.GroupTeamJoinButton });
    }

    [Fact]
    public void Players_who_travelled_with_the_same_resident_go_on_as_a_party_of_their_own()
    {
        ArriveInTalk();
        var guest = Visitor();
        string leader = OnServer(() => Part<People>().FindByName("Bramble")!);
        guest.Send(XtCmd.GroupTeamJoin, leader);
        Assert.True(Expect(guest, XtCmd.GroupTeamJoin).ReadSuccess());
        GroupTeamManager.GroupTeamJoin(leader);
        UntilIn(Port);
        Until(() => OnServer("Friend", static player => player.Room?.LevelDefId) == Port, what: "the friend");
        GoTo(guest, Island);
        Run(1);
        // The friend has left the port, but the player is still there with Bramble. As long as one
        // of them stays, the party keeps all three.
        Assert.Equal(3, Members.Count);
        Travel(Island);
        // With the player gone too, the resident drops out. The friend joined first and becomes
        // the leader, and the new party has no quest, so Bramble's isn't carried on.
        Until(static () => Members.Count == 2 && GroupTeamManager.creator is { Name: "Friend" }, what: "the new leader");
        Assert.Equal(GroupTeamManager.NoQuest, OnServer("Friend", static player => player.HostedQuest));
    }

    [Fact]
    public void A_second_invitation_says_what_a_yes_costs_after_the_first()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        // The client has to get this address before it connects in ArriveInTalk. Its messages then
        // pass through the line, which can hold them back.
        ServerAddress.Current = Server.Address with { Game = line.Port };
        ArriveInTalk();
        foreach (var leader in new[] { Visitor(), Visitor(SeedAccounts.New) })
        {
            leader.Send(XtCmd.GroupTeamCreate, "-1");
            leader.Send(XtCmd.GroupTeamInvite, Me);
        }
        // Only one question is open at a time. The second has to be waiting already when the line
        // is held, because it couldn't arrive afterwards.
        Until(static () => CoreWindowManager.IsQueued(nameof(UI_Window_YesNoPopup)), what: "both questions");
        // From here on, the client can't hear whether its yes was accepted. The second question
        // has to warn because of the yes alone.
        line.IsHeld = true;
        Until(static () => Hand.Press("UI_Window_YesNoPopup/YesButton"), what: "the first question");
        Until(static () => CoreWindowManager.Windows.Any(static window => window.OrNull() is UI_Window_YesNoPopup { IsOpen: true } question
            && question.GetAllInChildren<KxTextLabel>().Exists(static label => label.Text.Contains("You would leave yours."))), what: "the second");
    }

    [Fact]
    public void A_yes_that_is_lost_with_the_connection_costs_no_party()
    {
        using var line = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = line.Port };
        ArriveInTalk();
        var leader = Visitor();
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        leader.Send(XtCmd.GroupTeamInvite, Me);
        Assert.DoesNotContain("You would leave yours.", Question());
        // The yes stays in the held line and doesn't reach the server. The line is let go only
        // after the connection is lost, so that the return can succeed.
        line.IsHeld = true;
        Press("UI_Window_YesNoPopup/YesButton");
        LoseConnection(() => line.IsHeld = false);
        UntilReturned();
        leader.Send(XtCmd.GroupTeamInvite, Me);
        // An unanswered yes counts as a party that could be lost. It has to be forgotten with the
        // connection, or this question would warn about a party that the player never joined.
        Assert.DoesNotContain("You would leave yours.", Question());
    }

    /// <summary>
    /// Waits for the open question and returns the texts of its labels, joined by spaces, so that
    /// callers needn't know which label holds the warning. The question stays open.
    /// </summary>
    private string Question()
    {
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        var texts = CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!.GetAllInChildren<KxTextLabel>();
        return string.Join(' ', texts.Select(static label => label.Text));
    }

    [Fact]
    public void A_yes_that_gets_no_answer_costs_no_later_party()
    {
        ArriveInTalk();
        var (guest, leader) = (Visitor(), Visitor(SeedAccounts.New));
        string friend = OnServer("Friend", static player => player.Uuid);
        GroupTeamManager.AddPlayerToGroup(friend);
        Expect(guest, XtCmd.GroupTeamInvite);
        guest.Send(XtCmd.GroupTeamInviteAccept, Me);
        Until(static () => Members is ["Ready", "Friend"]);
        // If two players invite each other and both accept, the server answers only the first of them.
        var yes = GroupTeamManager.AcceptGroupTeamInvitation(friend);
        // The friend is already in the player's party, so this yes gets no answer. It ends only
        // when the client stops waiting, and until then it would count as a party.
        Until(() => yes.IsCompleted, what: "the end of the wait for an answer");
        guest.Send(XtCmd.GroupTeamLeave);
        Until(static () => Members is ["Ready"]);
        leader.Send(XtCmd.GroupTeamCreate, "-1");
        leader.Send(XtCmd.GroupTeamInvite, Me);
        // The player still leads a party, but is alone in it. Neither this nor the old yes is
        // worth a warning.
        Assert.DoesNotContain("You would leave yours.", Question());
    }

    [Fact]
    public void Only_players_without_company_are_invited_into_open_parties()
    {
        ArriveInTalk();
        var (leader, other) = (Visitor(), Visitor(SeedAccounts.New));
        var friend = LeadOpenParty(leader);
        other.Send(XtCmd.GroupTeamCreate, "-1");
        other.Send(XtCmd.GroupTeamInvite, Me);
        Until(static () => Hand.Press("UI_Window_YesNoPopup/YesButton"), what: "the question");
        // The friend's party is still open. Its button disappears only because the player has
        // found company elsewhere.
        Until(() => friend.Bubble!.CurrentGroupTeamJoinState == UI_ActorBubble.GroupTeamJoinState.Off);
        other.Send(XtCmd.GroupTeamLeave);
        // The other leader has gone and the player is alone in the party. This counts as being
        // without company, so the button returns.
        Until(() => friend.Bubble!.CurrentGroupTeamJoinState == UI_ActorBubble.GroupTeamJoinState.GroupTeamJoinButton);

        // The invitation stays also after a single emoji.
        friend.Bubble!.ShowChatBubbleWithText("🙂", isSingleEmoji: true);
        friend.Bubble.HideChatBubble();
        // The emoji has its own part of the bubble and covers the lasting text only for a while.
        // Hiding it has to switch back to the text.
        Assert.True(friend.Bubble.SceneObject.Find("Speech/Said")!.ActiveSelf);
        Assert.False(friend.Bubble.SceneObject.Find("Speech/Emoji")!.ActiveSelf);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Of_two_who_invite_each_other_the_second_answer_changes_nothing(bool comesAlong)
    {
        ArriveInTalk();
        var guest = Visitor();
        string friend = OnServer("Friend", static player => player.Uuid);
        int refusals = 0;
        // Counts the joins that the client reports as failed. A late yes must not become one,
        // since the two are together already.
        CoreMessageManager.AddListener<RequestGroupTeamJoinFailedMessage>(_ => refusals++);
        guest.Send(XtCmd.GroupTeamCreate, "-1");
        guest.Send(XtCmd.GroupTeamInvite, Me);
        GroupTeamManager.AddPlayerToGroup(friend);
        // The first message only says that the friend's own invitation has arrived.
        while (Expect(guest, XtCmd.GroupTeamInvite).ReadString() != Me)
            continue;
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        guest.Send(XtCmd.GroupTeamInviteAccept, Me);
        Until(() => Members is ["Ready", "Friend"]);
        // The guest's yes answers both invitations, so the player's open question has lost its
        // point and closes by itself.
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists(), what: "the question to close");
        // On a slow line, players answer before they hear that the other one has joined.
        if (comesAlong)
            GroupTeamManager.AcceptGroupTeamInvitation(friend).FireAndForget();
        else
            GroupTeamManager.RejectGroupInvite(friend);
        // The late answer gets a second to do harm. Neither a yes nor a no may lead to a message
        // on either side or change the party.
        Run(1);
        Assert.Equal(0, refusals);
        Assert.Null(guest.Take(XtCmd.GroupTeamInviteReject));
        Assert.Equal(["Ready", "Friend"], Members);
    }

    [Fact]
    public void Whoever_joins_an_open_party_has_not_declined_its_invitation()
    {
        ArriveInTalk();
        var guest = Visitor();
        var friend = LeadOpenParty(guest);
        guest.Send(XtCmd.GroupTeamInvite, Me);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true }, what: "the question");
        // The player takes the other way into the same party while the question is still open.
        GroupTeamManager.GroupTeamJoin(friend.User!.UUID);
        Until(() => Members is ["Friend", "Ready"]);
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists(), what: "the question to close");
        // The question was closed by the client and not by the player. If closing it counted as a
        // no, the refusal would reach the leader within this second.
        Run(1);
        Assert.Null(guest.Take(XtCmd.GroupTeamInviteReject));
    }

    [Fact]
    public void Whoever_goes_from_an_open_party_into_a_closed_one_leads_a_closed_one_later()
    {
        ArriveInTalk();
        var guest = Visitor();
        // The player's own party is open. This must not stick to the player when they move on to
        // the guest's party, which is never announced.
        GroupTeamManager.CreateGroup(GroupTeamManager.NoQuest);
        GroupTeamManager.GroupAnnounce(LobbyManager.ELobbyType.QUEST_ROOM_JOIN, GroupTeamManager.NoQuest);
        Expect(guest, XtCmd.WorldObjectBroadcast);
        guest.Send(XtCmd.GroupTeamCreate, GroupTeamManager.NoQuest);
        guest.Send(XtCmd.GroupTeamInvite, Me);
        Until(static () => Hand.Press("UI_Window_YesNoPopup/YesButton"), what: "the question");
        Until(() => Members is ["Friend", "Ready"]);
        guest.Send(XtCmd.GroupTeamLeave);
        Until(() => GroupTeamManager.iAmHost && Members is ["Ready"]);
        // Whether a party is open belongs to the party. The player inherits the guest's closed
        // one, and the openness of their own earlier party no longer counts.
        Assert.False(GroupTeamManager.IsOpen);
    }

    [Theory, InlineData("53859", "Lantern weekend"), InlineData("58600", "A hole in Tuesday")]
    public void Open_parties_also_name_quests_of_events_and_lands(string quest, string title)
    {
        ArriveInTalk();
        var friend = LeadOpenParty(Visitor(), quest);
        // LeadOpenParty has waited for the button, so the announcement has been shown and the
        // title can be read at once.
        Assert.Equal(title, friend.Bubble!.SceneObject.Find("Speech/Said/Words")!.Get<KxTextLabel>()!.Text);
    }

    [Fact]
    public void Blocked_leaders_take_nobody_along_and_blocked_members_have_to_leave()
    {
        ArriveInTalk();
        var guest = Visitor();
        string friend = OnServer("Friend", static player => player.Uuid);
        LeadOpenParty(guest);
        GroupTeamManager.GroupTeamJoin(friend);
        Until(static () => Members is ["Friend", "Ready"]);
        RelationshipManager.BlockUser(friend).FireAndForget();
        // The block is sent without waiting for its end, so the list on the client shows when it
        // is in force. The party itself goes on, because a member can't remove its leader.
        Until(static () => RelationshipManager.instance!.Blocks.Count == 1, what: "the block");
        GoTo(guest, Port);
        guest.Send(XtCmd.GroupTeamQuest, "51010");
        // The server refuses in the player's name. The leader gets the same message as from
        // somebody who is busy, and the player stays on the island.
        Expect(guest, XtCmd.GroupTeamInviteReject);
        Assert.Equal(Island, OnServer(static player => player.Room?.LevelDefId));

        guest.Send(XtCmd.GroupTeamLeave);
        RelationshipManager.UnblockUser(friend).FireAndForget();
        // The leader has left, so the player leads the party now. The block has to be gone too
        // before the friend can join again.
        Until(static () => GroupTeamManager.iAmHost && RelationshipManager.instance!.Blocks.Count == 0, what: "the own party");
        guest.Send(XtCmd.GroupTeamJoin, Me);
        Until(static () => Members is ["Ready", "Friend"]);
        // Now the player leads. The same block that changed nothing for a member removes the
        // friend from the party.
        RelationshipManager.BlockUser(friend).FireAndForget();
        Until(static () => Members is ["Ready"], what: "the end for the blocked player");
    }

    [Fact]
    public void Members_who_are_on_the_weekends_quest_already_are_not_refused()
    {
        const string lanterns = "53859";
        StartGame();
        var (leader, friend) = (Visitor(SeedAccounts.Ready), Visitor());
        SetDate(new DateOnly(2027, 5, 1));
        leader.Send(XtCmd.GroupTeamCreate, lanterns);
        leader.Send(XtCmd.GroupTeamAnnounce, "2", lanterns);
        Expect(friend, XtCmd.WorldObjectBroadcast);
        friend.Send(XtCmd.GroupTeamJoin, OnServer(static player => player.Uuid));
        Assert.True(Expect(friend, XtCmd.GroupTeamJoin).ReadSuccess());
        foreach (string name in new[] { "Ready", "Friend" })
        {
            // Both get the quest before the call, so there is nothing left to hand on.
            OnServer(name, player =>
            {
                Part<UserVars>().Set(player, Part<WorldFacts>().Quests[lanterns].Introduction, 1);
                Part<PlayerQuests>().Begin(player, lanterns);
            });
        }
        // The friend is busy when the leader calls. For a quest that they don't have yet, being
        // busy could be a reason to refuse.
        OnServer("Friend", static player => player.Busy = NotificationStatus.Minigame);
        leader.Send(XtCmd.GroupTeamQuest, lanterns);
        leader.Send(XtCmd.SyncClock);
        Expect(leader, XtCmd.SyncClock);
        Assert.Null(leader.Take(XtCmd.GroupTeamInviteReject));
    }

    [Fact]
    public void A_double_click_on_an_open_party_joins_it_once()
    {
        ArriveInTalk();
        var friend = LeadOpenParty(Visitor());
        int refusals = 0;
        CoreMessageManager.AddListener<RequestGroupTeamJoinFailedMessage>(_ => refusals++);
        var join = friend.Bubble!.SceneObject.Find("Join")!.Get<Button>()!;
        // Both clicks come before an answer can arrive. The second has to be ignored on the
        // client, or the server would refuse it because the player is in the party already.
        for (int i = 0; i < 2; i++)
            join.onClick.Invoke();
        Until(static () => Members is ["Friend", "Ready"]);
        Run(1);
        Assert.Equal(0, refusals);
    }

    [Fact]
    public void New_leaders_lead_nobody_whom_they_have_blocked()
    {
        ArriveInTalk();
        var (leader, other) = (Visitor(), Visitor(SeedAccounts.New));
        string friend = OnServer("Friend", static player => player.Uuid);
        LeadOpenParty(leader);
        GroupTeamManager.GroupTeamJoin(friend);
        Until(static () => Members is ["Friend", "Ready"]);
        other.Send(XtCmd.GroupTeamJoin, friend);
        Until(static () => Members is ["Friend", "Ready", "New"]);
        // Both are only members at this time, so the block doesn't separate them yet.
        RelationshipManager.BlockUser(OnServer("New", static player => player.Uuid)).FireAndForget();
        Until(static () => RelationshipManager.instance!.Blocks.Count == 1, what: "the block");
        leader.Send(XtCmd.GroupTeamLeave);
        Until(static () => GroupTeamManager.iAmHost, what: "the new leader");
        Run(1);
        // The player follows as the leader because they joined before New. Taking over the party
        // then removes whoever is on their list of blocked players.
        Assert.Equal(["Ready"], Members);
    }

    [Fact]
    public void News_of_the_party_wait_for_the_end_of_a_journey()
    {
        ArriveInTalk();
        var guest = Visitor();
        GroupTeamManager.AddPlayerToGroup(OnServer("Friend", static player => player.Uuid));
        Expect(guest, XtCmd.GroupTeamInvite);
        // Stays null until the notification comes. Then it tells whether the loading screen was
        // gone at that moment.
        bool? isSeen = null;
        CoreMessageManager.AddListener<NotificationSentMessage>(message =>
        {
            if (message.notification.Text == "Friend can't come along right now")
                isSeen = !CoreLoadingManager.ProgressScreenIsVisible;
        });
        RoomManager.instance!.LoadLevel(Port);
        Until(static () => CoreLoadingManager.ProgressScreenIsVisible);
        // The refusal is sent while the loading screen covers the game. Shown at once, it would
        // set isSeen to false.
        guest.Send(XtCmd.GroupTeamInviteReject, Me);
        Until(() => isSeen is not null, what: "the refusal");
        Assert.True(isSeen);
    }

    [Fact]
    public void Names_give_way_to_the_title_of_an_open_party()
    {
        ArriveInTalk();
        var (leader, other) = (Visitor(), Visitor(SeedAccounts.New));
        var player = Avatar_Local.instance!.Transform;
        var place = player.Position + player.Forward * 2;
        Move(leader, place, 0);
        Move(other, place, 0);
        var creature = Other("New");
        Until(() => creature.Bubble.Exists());
        // The title will appear above the leader's name. This name is lifted to the same height, so that it lies on the title.
        creature.Bubble!.WorldOffset += Vector3.UnitY * 0.35f;
        float Alpha() => creature.Bubble!.Get<AlphaGroup>()!.Alpha;
        // The name has to be visible first. Otherwise the zero below could just mean that it
        // hadn't appeared yet.
        Until(() => Alpha() > 0.9f, what: "the name");
        LeadOpenParty(leader);
        Until(() => Alpha() == 0, what: "a title that can be read");
        Frames();
        // A hidden name must not catch clicks, while the creature's body behind it still does.
        Assert.False(IsHit("Name"));
        Assert.True(IsHit("Name/Body"));
        // A party without a quest has no title, only the button to join it.
        other.Send(XtCmd.GroupTeamCreate, "-1");
        other.Send(XtCmd.GroupTeamAnnounce, "2", "-1");
        Until(() => Alpha() > 0.9f, what: "the button of the other party");
        Until(() => IsHit("Join"));
        // Far away, the button is so faint that a click there is meant for something else.
        var camera = Camera.Main!;
        var far = new SceneObject("Far").Transform;
        // The point lies 17.5 away from the camera, on a ray through 70 percent of the screen's
        // width and height. This keeps it apart from the creatures ahead.
        far.Position = camera.Transform.Position + camera.ScreenToRay(Screen.Size * 0.7f).Direction * 17.5f;
        (creature.Bubble.TargetTransform, creature.Bubble.IgnoreCollision) = (far, true);
        // The button is still drawn at this distance, so the missing hit below comes from its
        // faintness and not from its absence.
        Until(() => Alpha() is > 0 and < 0.2f, what: "a faint button");
        Frames();
        Assert.False(IsHit("Join"));

        // Finds the middle of the part on the screen and asks for everything that a pointer would
        // hit there. The part needn't be on top, but only among the hits. The horizontal scale is
        // used for both directions, so the part has to be scaled evenly.
        bool IsHit(string part)
        {
            var area = (Rect)creature.Bubble.SceneObject.Find(part)!.Transform;
            var hits = new List<PointerHit>();
            Pointers.GetHits(new Vector2(area.Position.X, area.Position.Y) + area.Area.Center * area.WorldScale.X, hits);
            return hits.Exists(hit => hit.Object == area.SceneObject);
        }
    }
}
