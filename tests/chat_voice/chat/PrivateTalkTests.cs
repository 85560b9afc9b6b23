/*
 * Drives the private talks of the chat from both ends: the player's game on one side, and on the
 * other friends who write to the chat server directly. A test usually arrives in a room, begins a
 * talk to get its id, lets the friend write under that id, and then compares Chat's lists, the
 * loaded messages or the rows in the window. Long or oddly dated histories are put into the
 * server's messages table through OnServer. What one side sends takes a while to reach the other,
 * so Until or Run stands between such an act and its check.
 */
using System.Text.Json.Nodes;
using Services.Chat;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.ChatVoice.Tests;

public class PrivateTalkTests : ChatTest
{
    [Fact]
    public void Long_conversations_are_read_page_by_page()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        for (int i = 1; i <= 60; i++)
            friend.Say($"{i}", id);
        Until(() => Chat.UnreadConversations.Count == 1, what: "something new to read");
        // The unread mark comes with the first of the lines and says nothing about the rest. Once
        // the friend hears "60" back, the server has handled the whole series, and the pages below
        // can't miss a line that is still on its way.
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "60");
        Run(1);
        Assert.Equal(id, Assert.Single(Chat.Conversations!).id);

        var talk = Open(friend);
        Assert.Equal(id, talk.id);
        Assert.Empty(Chat.UnreadConversations);
        while (!talk.HasAllMessages)
        {
            // The answer has to be true as long as HasAllMessages is false. A request that brings
            // nothing then fails the test here instead of keeping the loop going forever.
            Assert.True(Await(talk.RequestAdditionalChats(getOlder: true)));
            Run(1.1f);
        }
        // Comparing the whole sequence finds a line that is lost, doubled or misplaced where two
        // pages meet, which a count of 60 would not.
        Assert.Equal(Enumerable.Range(1, 60).Select(i => $"{i}"), talk.messages.Select(Shown));

        // New messages in the open conversation don't count as unread.
        friend.Say("61", id);
        // The line must have arrived before the unread list is looked at, or the list would be
        // empty simply because nothing had come yet.
        Until(() => Shown(talk.messages[^1]) == "61");
        Assert.Empty(Chat.UnreadConversations);
    }

    [Fact]
    public void Messages_from_the_time_between_two_visits_are_unread()
    {
        ArriveInTalk();
        var (friend, other) = (Talk(), Talk(SeedAccounts.New));
        // The names fit the first visit. Before the second one the roles change: the talk called
        // "unread" has been opened, and the one called "read" gets a new line.
        string read = BeginTalk(friend), unread = BeginTalk(other);
        friend.Say("Hello!", read);
        other.Say("Hello!", unread);
        Until(() => Chat.UnreadConversations.Count == 2);
        Open(friend);
        Visit();
        Assert.Equal([unread], Chat.UnreadConversations);
        Open(other);
        // The friend writes between the restart and the arrival, so the game can learn of this
        // line only from what the server tells it on the way in.
        Visit(() => friend.Say("Are you there?", read));
        Assert.Equal([read], Chat.UnreadConversations);

        void Visit(Action? meanwhile = null)
        {
            Restart();
            meanwhile?.Invoke();
            ArriveInTalk();
            // Both conversations have to be listed before the unread ones can be judged. The half
            // second after it also leaves time for a mark that comes late.
            Until(() => Chat.Conversations is { Count: 2 }, what: "the conversations");
            Run(0.5f);
        }
    }

    [Fact]
    public void Messages_stay_in_order_with_believable_times_whatever_the_date_was()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        var now = DateTimeOffset.UtcNow;
        // The second was sent while the date was ahead, the third while it was behind.
        DateTimeOffset[] sent = [now.AddDays(-2), now.AddYears(1), now.AddYears(-5), now.AddDays(-1)];
        // Rows written straight into the table can carry any time in "sent", in milliseconds since
        // 1970. The texts "0" to "3" give the order in which the lines were said, which is not the
        // order of their times.
        OnServer(() =>
        {
            for (int i = 0; i < sent.Length; i++)
            {
                Part<Store>().Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                    id, friend.Uuid, $"{i}", "", true, sent[i].ToUnixTimeMilliseconds());
            }
        });
        var times = Read();
        // The first and last line keep their own times. The third, dated five years back, is moved
        // to within a second after the first. Read has found the times strictly rising, so the
        // second, dated a year ahead, lies between these two and is drawn back as well.
        Assert.Equal((Cut(sent[0]), Cut(sent[3])), (times[0], times[3]));
        Assert.InRange(times[2], times[0], times[0].AddSeconds(1));

        // Some machines begin with a date long ago at each start. Clients recognise messages by their times.
        SetDate(DateOnly.FromDateTime(now.UtcDateTime).AddYears(-6));
        // With the date six years back, all four rows lie in the future, even the one from five
        // years ago. The times given out now may differ from those above, but they have to hold
        // still from here on.
        var timesBefore = Read();
        MoveDate(TimeSpan.FromMinutes(1));
        friend.Say("4", id);
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "4");
        // A fifth line was added and the date moved on by a minute, yet the first four must keep
        // their times, or a client would take them for new messages.
        Assert.Equal(timesBefore, Read()[..4]);
        SetDate(DateOnly.FromDateTime(now.UtcDateTime));
        // Under today's date the first reading must come back exactly, although a line written
        // under the old date now follows the four.
        Assert.Equal(times, Read()[..4]);

        List<DateTimeOffset> Read()
        {
            // Forgetting what was heard before makes sure that the wait below ends with the answer
            // to this request and not with one from an earlier call.
            friend.Heard.Clear();
            friend.Send(new { cmd = "conversations.history", conversationId = id, pageSize = 50 });
            Until(() => friend.Last("conversations.history") is not null);
            var messages = friend.Last("conversations.history")!["messages"]!.AsArray();
            Assert.Equal(Enumerable.Range(0, messages.Count).Select(i => $"{i}"), messages.Select(message => (string)message!["message"]!));
            List<DateTimeOffset> times = [.. messages.Select(message => DateTimeOffset.Parse((string)message!["sent_at"]!))];
            // Distinct drops equal times and Order sorts them, so the list equals the result only
            // if each time is later than the one before it.
            Assert.Equal(times.Distinct().Order(), times);
            return times;
        }

        // The table holds whole milliseconds, while UtcNow is finer. Without the cut, a time that
        // came back correctly would still differ from the one that was sent in.
        static DateTimeOffset Cut(DateTimeOffset time) => DateTimeOffset.FromUnixTimeMilliseconds(time.ToUnixTimeMilliseconds());
    }

    /// <summary>Only a part of such a conversation is loaded at a time.</summary>
    [Fact]
    public void Scrolling_up_and_back_through_a_very_long_conversation_leaves_no_gap()
    {
        const int count = 420;
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        var store = Part<Store>();
        // Line i gets the time start + i, so the 420 lines are a millisecond apart, in order, and
        // all in the past.
        long start = DateTimeOffset.UtcNow.AddHours(-1).ToUnixTimeMilliseconds();
        OnServer(() =>
        {
            for (int i = 1; i <= count; i++)
            {
                store.Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                    id, friend.Uuid, $"{i}", "", true, start + i);
            }
        });

        var talk = Open(friend);
        Scroll(getOlder: true);
        Assert.Equal("1", Shown(talk.messages[0]));
        Scroll(getOlder: false);
        // On the way up, the newest lines may have left memory. Seeing "420" at the end again
        // means that they were fetched anew, and the line said next must follow it directly.
        Assert.Equal($"{count}", Shown(talk.messages[^1]));
        friend.Say($"{count + 1}", id);
        Until(() => Shown(talk.messages[^1]) == $"{count + 1}");

        // Players who write there come back to the newest messages.
        Scroll(getOlder: true);
        // The player's line is looked for in the panel's list and not in the talk's messages,
        // because what counts here is what the player gets to see.
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Private>()!;
        panel.SubmitChat("Here!");
        Until(() => Shown(panel.GetInChildren<UI_LazyItemList_ChatEntry>()!.DataItems.LastOrDefault()) == "Here!", what: "the player's line");

        void Scroll(bool getOlder)
        {
            // Opening the talk or an earlier Scroll may have asked for messages just before, so
            // the pause comes ahead of the first request, too.
            Run(1.1f);
            while (Await(talk.RequestAdditionalChats(getOlder)))
            {
                // Whatever part is loaded must be a run of numbers without a hole. If it begins
                // with "121" and has 300 lines, they have to be 121 to 420. Checking after each
                // page shows which one tore the gap.
                int first = int.Parse(Shown(talk.messages[0]));
                Assert.Equal(Enumerable.Range(first, talk.messages.Count).Select(i => $"{i}"), talk.messages.Select(Shown));
                Run(1.1f);
            }
        }
    }

    /// <summary>The list holds twenty conversations.</summary>
    [Fact]
    public void A_full_list_drops_the_conversation_that_was_silent_for_longest()
    {
        // By the time of their old lines, talk0 is the oldest, then talk1, talk2 and talk3. The
        // first three each get a reason to stay: one is open, one is unread, one has a new line.
        // That leaves talk3 as the one to go.
        const string read = "talk0", unread = "talk1", fresh = "talk2", silent = "talk3";
        OnServer(() =>
        {
            var (store, accounts) = (Part<Store>(), Part<Accounts>());
            string me = accounts.ByEmail(SeedAccounts.Ready)!.Uuid;
            long start = DateTimeOffset.UtcNow.AddHours(-1).ToUnixTimeMilliseconds();
            for (int i = 0; i < 20; i++)
            {
                string id = $"talk{i}";
                // The first three talks are with the same friend, so one connection can write in
                // all of them. The others each need an account of their own.
                string other = i < 3 ? accounts.ByEmail(SeedAccounts.Friend)!.Uuid : accounts.Add($"p{i}@x.example", "x", $"Person{i}").Uuid;
                store.Run("INSERT INTO conversations (id, title, type) VALUES (?, '', 'private')", id);
                store.Run("INSERT INTO participants (conversation, uuid) VALUES (?, ?), (?, ?)", id, me, id, other);
                store.Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, 'Old', '', 1, ?)",
                    id, other, start + i);
            }
        });
        ArriveInTalk();
        Until(() => Chat.Conversations?.Count == 20);
        var friend = Talk();
        friend.Say("Important!", unread);
        friend.Say("Read at once", fresh);
        Until(() => Chat.UnreadConversations.Count == 2);
        // Marked as read, this talk has nothing but its recent line to keep it in the list.
        Chat.SetConversationUnreadState(fresh, isRead: true);
        var open = Chat.Conversations!.First(talk => talk.id == read);
        // The talk is marked as open without any window, so that this state alone protects it. Its
        // last line is the oldest of all.
        Chat.MarkConversationAsOpen(open, isOpen: true);

        var stranger = Talk(SeedAccounts.New);
        string begun = BeginTalk(stranger);
        stranger.Say("Hi", begun);
        Until(() => Chat.UnreadConversations.Contains(begun));
        Assert.Equal([unread, begun], Chat.UnreadConversations);
        Assert.Equal(20, Chat.Conversations!.Count);
        // Except leaves those of the twenty old talks that are no longer listed. It has to be
        // exactly one, as the talk with the stranger is the twenty-first.
        Assert.Equal([silent], Enumerable.Range(0, 20).Select(i => $"talk{i}").Except(Chat.Conversations.Select(talk => talk.id)));
        friend.Say("Are you there?", read);
        // The line has to arrive in the very object taken from the list earlier, so the open talk
        // was neither dropped nor replaced.
        Until(() => Shown(open.messages[^1]) == "Are you there?");
    }

    [Fact]
    public void Opening_a_conversation_leaves_the_last_one_unread()
    {
        ArriveInTalk();
        var (friend, other) = (Talk(), Talk(SeedAccounts.New));
        string first = BeginTalk(friend), second = BeginTalk(other);
        friend.Say("1", first);
        other.Say("1", second);
        Until(() => Chat.UnreadConversations.Count == 2);
        Open(friend);
        Run(0.5f);
        Press("UI_Window_Chat/BackButton");
        Run(0.5f);
        friend.Say("2", first);
        // The first talk was read and left again, so its second line makes it unread once more.
        // The other one still is, which makes two.
        Until(() => Chat.UnreadConversations.Count == 2);
        UI_Window_Chat.OpenConversation(other.Uuid).FireAndForget();
        Until(() => Chat.ConversationBeingRead?.id == second);
        Run(0.1f);
        // If the window had shown the talk read last, even for a moment, before turning to the
        // second one, the first would have lost its mark.
        Assert.Equal([first], Chat.UnreadConversations);
    }

    [Fact]
    public void Players_who_have_scrolled_up_see_their_own_line()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        for (int i = 1; i <= 40; i++)
            friend.Say($"{i}", id);
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "40");
        var talk = Open(friend);
        Run(1);
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Private>()!;
        // The condition scrolls by itself: whenever the panel says that it is at the bottom, the
        // view is put in the middle again, until the panel agrees that it has left the bottom.
        Until(() =>
        {
            if (panel.IsAtBottom)
                panel.GetInChildren<ScrollView>()!.VerticalPosition = 0.5f;
            return !panel.IsAtBottom;
        });
        panel.SubmitChat("Here!");
        Until(() => Shown(talk.messages[^1]) == "Here!");
        Until(() => panel.IsAtBottom);
    }

    [Fact]
    public void A_line_of_blanks_is_no_problem_of_the_chat()
    {
        ArriveInTalk();
        var talk = Open(Talk());
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Private>()!;
        // The blank goes first, so that "Hello!" shows that the chat still works after it. The
        // three seconds that follow give a late error window the time to appear.
        panel.SubmitChat(" ");
        panel.SubmitChat("Hello!");
        Until(() => Shown(talk.MostRecentMessage) == "Hello!");
        Run(3);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().Exists());
    }

    [Fact]
    public void The_way_back_from_a_chosen_conversation_leads_to_the_list()
    {
        ArriveInTalk();
        var friend = Talk();
        friend.Say("Hello!", BeginTalk(friend));
        Until(() => Chat.UnreadConversations.Count == 1);
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press("UI_Window_Chat/PrivateTab");
        Run(0.5f);
        Press("UI_Window_Chat/ConversationRow");
        Until(() => Chat.ConversationBeingRead is not null);
        Run(0.5f);
        Press("UI_Window_Chat/BackButton");
        Run(1);
        // A row in sight means that the button led to the list of talks and didn't just close the
        // window.
        Assert.Single(CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetAllInChildren<UI_LazyListItem_ChatConversation>());
        Assert.Null(Chat.ConversationBeingRead);
    }

    [Fact]
    public void A_conversation_with_something_new_moves_to_the_top()
    {
        ArriveInTalk();
        var (friend, other) = (Talk(), Talk(SeedAccounts.New));
        string first = BeginTalk(friend), second = BeginTalk(other);
        friend.Say("1", first);
        Until(() => Chat.UnreadConversations.Count == 1);
        other.Say("1", second);
        Until(() => Chat.UnreadConversations.Count == 2);
        Chat.SetConversationUnreadState(first, isRead: true);
        // The one with the latest line isn't the newest conversation.
        Chat.Conversations!.Reverse();
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press("UI_Window_Chat/PrivateTab");
        Run(0.3f);
        // The second talk's line came later, so it must be on top even though the list behind the
        // rows was turned around.
        Assert.Equal(second, Top());
        Assert.False(KxButton.IgnoresPresses);
        friend.Say("2", first);
        Until(() => Chat.UnreadConversations.Contains(first));
        Run(0.2f);
        Assert.Equal(first, Top());
        // The pointer is still on the tab. Clicks beside the list count.
        Assert.True(Pointers.IsOverAnything);
        Assert.False(KxButton.IgnoresPresses);
        // Also if it was unread already.
        other.Say("2", second);
        Until(() => Top() == second, what: "the second conversation at the top");

        // The player is about to click on one of them when they change places.
        Run(1);
        // Here the pointer rests on a row, other than above, where it was on the tab.
        Assert.True(Hand.PointAt("UI_Window_Chat/ConversationRow"));
        Run(1);
        friend.Say("3", first);
        Until(() => Top() == first, what: "the first conversation at the top");
        // This click comes right after the rows changed places and would open a talk the player
        // didn't mean, so it must do nothing. The same click a little later has to work again.
        Click();
        Assert.Null(Chat.ConversationBeingRead);
        Run(0.5f);
        Click();
        Assert.NotNull(Chat.ConversationBeingRead);

        // The row highest on the screen is the one with the greatest Y. The order in which the
        // rows are found need not be the order in which they are seen.
        static string Top() => CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetAllInChildren<UI_LazyListItem_ChatConversation>()
            .MaxBy(static row => row.Transform.Position.Y)!.Data!.id;

        // Clicks wherever the pointer already is. Press with the name of a row would choose its
        // target anew and miss the point of the test.
        void Click()
        {
            Hand.Hold(MouseButton.Left);
            Hand.LetGo(MouseButton.Left);
            Run(0.3f);
        }
    }

    [Fact]
    public void A_conversation_is_not_hidden_by_the_large_map()
    {
        ArriveInTalk();
        var friend = Talk();
        BeginTalk(friend);
        Open(friend);
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().OrNull() is { IsOpen: true });
        UI_Window_Chat.OpenConversation(friend.Uuid).FireAndForget();
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().Exists(), what: "the map to close");
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Chat>()!.IsOpen);
    }

    [Fact]
    public void The_wheel_leads_on_to_older_messages()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        long start = DateTimeOffset.UtcNow.AddHours(-1).ToUnixTimeMilliseconds();
        OnServer(() =>
        {
            for (int i = 1; i <= 80; i++)
            {
                Part<Store>().Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                    id, friend.Uuid, $"{i}", "", true, start + i);
            }
        });
        var talk = Open(friend);
        Run(2);
        // If the first message were loaded from the start, the wait below would end without the
        // wheel having done anything.
        Assert.NotEqual("1", Shown(talk.messages[0]));
        var list = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Private>()!.GetInChildren<ScrollView>()!.Rect;
        // The wheel acts on what lies under the pointer, so the middle of the list is turned from
        // the list's own space into the world and then into a place on the screen.
        var middle = list.SceneObject.GetInParents<Canvas>()!.Camera!.WorldToScreen(list.ToWorld(new Vector3(list.Area.Center, 0)));
        Hand.PointAt(new Vector2(middle.X, middle.Y));
        Until(() =>
        {
            // One turn is sent for each check, and the turning ends once the oldest line has been
            // loaded.
            Devices.Send(InputEvent.Turn(Vector2.UnitY));
            return Shown(talk.messages[0]) == "1";
        }, what: "the first message");
    }

    /// <summary>The line stands still while the player reads back.</summary>
    [Fact]
    public void Older_messages_load_in_the_background_and_move_nothing()
    {
        using var line = new SlowLink(Server.Address.Chat, TimeSpan.Zero, ServerTime);
        // The address has to be changed before the game connects, or the chat would go past the
        // line that the test holds.
        ServerAddress.Current = Server.Address with { Chat = line.Port };
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        long start = DateTimeOffset.UtcNow.AddHours(-1).ToUnixTimeMilliseconds();
        OnServer(() =>
        {
            for (int i = 1; i <= 130; i++)
            {
                Part<Store>().Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                    id, friend.Uuid, $"{i}", "", true, start + i);
            }
        });
        var talk = Open(friend);
        Run(3);
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Private>()!;
        var view = panel.GetInChildren<ScrollView>()!;
        // Measures from the end of the content, which doesn't move when lines are added above. If
        // the height grows from 1000 to 1500 and the offset from 300 to 800, the result stays 700.
        float FromEnd() => view.Content!.Height - view.Content.AnchoredPosition.Y;

        var middle = view.Rect.ToWorld(new(view.Rect.Area.Center, 0));
        Hand.PointAt(new System.Numerics.Vector2(middle.X, middle.Y));
        ReadBack();
        // The player scrolls on while the request is still under way. The place that must be kept
        // is this one, not the one from which the request was made.
        view.VerticalPosition = 0.6f;
        float before = FromEnd();
        Release();
        Assert.Equal(before, FromEnd(), 0.5f);

        // The second time, the player returns to the bottom before the answer comes. The older
        // lines must then leave the view at the bottom, with all 130 loaded.
        ReadBack();
        panel.BtnClicked_ScrollToBottom();
        Run(0.5f);
        Release();
        Assert.Equal((130, true, 0), (talk.messages.Count, panel.IsAtBottom, view.VerticalPosition));

        // Holds the line first, then goes to the top and turns the wheel, so that the request gets
        // no answer. During the five seconds of waiting, nothing may block the screen.
        void ReadBack()
        {
            line.IsHeld = true;
            view.VerticalPosition = 1;
            view.onPush.Invoke(-System.Numerics.Vector2.UnitY);
            Run(5);
            Assert.False(UI_LoadingBlocker.instance!.IsVisible);
        }

        void Release()
        {
            // The count is taken before the line moves again, so the wait can't miss the messages.
            // During the frames after it the list must keep the wheel, or turning it would move
            // the camera.
            int count = talk.messages.Count;
            line.IsHeld = false;
            Until(() => talk.messages.Count > count, what: "older messages");
            for (int i = 0; i < 100; i++)
            {
                Frames();
                Assert.True(TamselInputManager.instance!.HasScrollCandidate, "The wheel moves the camera.");
            }
        }
    }

    [Fact]
    public void A_message_without_a_time_does_not_cost_the_others()
    {
        // The first entry has no "sent_at". It must neither stop the reading of the page nor be
        // left out, so two messages are expected.
        var page = new ChatConversationHistoryResponse(new JsonObject
        {
            ["messages"] = new JsonArray(
                new JsonObject { ["source"] = "", ["message"] = "1" },
                new JsonObject { ["source"] = "", ["message"] = "2", ["sent_at"] = "2026-01-01T00:00:00Z" }),
        });
        Assert.Equal(2, page.Messages.Count);
    }

    [Fact]
    public void A_conversation_stays_readable_if_its_newest_messages_do_not_come()
    {
        StartGame();
        // One line more than the 300 that remain in the end. Since the cut is made in favour of
        // older lines, the newest one goes, and the talk no longer reaches its end.
        var lines = Enumerable.Range(0, 301).Select(static i =>
            (JsonNode)new JsonObject { ["source"] = "", ["message"] = $"{i}", ["sent_at"] = "2026-01-01T00:00:00Z" });
        var talk = new ChatConversationData(new JsonObject
        {
            ["conversation_id"] = "talk", ["title"] = "", ["messages"] = new JsonArray([.. lines]),
        });
        talk.ConstrainCachedChats(getOlder: true, reportRemovals: true);
        var load = talk.ReturnToNewest();
        // The game waits 60 seconds for an answer.
        Until(() => load.IsCompleted, 70, "the end of the wait");
        ExpectError("Conversation History Request Failed");
        // The failed load must leave the talk as it was: the 300 lines are still there, and it
        // doesn't claim to have the newest.
        Assert.Equal((300, false), (talk.messages.Count, talk.HasNewest));
    }

    [Fact]
    public void What_a_friend_writes_while_a_game_hides_the_chat_is_unread_until_it_shows_again()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        Open(friend);
        Run(0.5f);
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        friend.Say("Where are you?", id);
        Until(() => Chat.UnreadConversations.Contains(id), what: "something new to read");
        Until(static () => NotificationManager.instance!.loggedNotifications.Any(static note => note.Text.Contains("Where are you?")),
            what: "the notice");
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        // Nothing runs between the command and this check, so the mark must be gone as soon as the
        // chat is shown again.
        Assert.Empty(Chat.UnreadConversations);
    }
}
