/*
 * Drives the chat of the room the player is in: writing and reading, answers of the residents,
 * limits on fast writers, lost connections, and the keys, focus and place of the chat window.
 * ArriveInTalk gives the room's conversation, Talk a second writer who speaks to the chat server
 * directly, and Visitor someone who is present in the room, which the server asks of those who
 * write there. A room that is entered again or comes back after a loss gets a new conversation
 * object, so tests wait until Chat.RoomConversation differs from the one they hold. Until and Run
 * let the game go on between an act and its check.
 */
using Services.Chat;
using Tamsel.Protocol;

namespace Tamsel.ChatVoice.Tests;

public class RoomTalkTests : ChatTest
{
    /// <summary>The first speaker is new here, and the service doesn't answer who that is.</summary>
    [Fact]
    public void A_name_that_does_not_come_holds_nobody_else_up()
    {
        var room = ArriveInTalk();
        using var friend = Visitor();
        using var newcomer = Visitor(SeedAccounts.New);
        var (known, unknown) = (Talk(), Talk(SeedAccounts.New));
        // This line comes while the service still answers, so the friend's name is known before
        // the service falls silent.
        known.Say("Hello!", room.id);
        Until(() => room.messages.Count == 1);
        // The listener takes connections but never answers, so a request for a name hangs instead
        // of failing at once. Port 0 lets the system choose a free one.
        using var silent = new System.Net.Sockets.TcpListener(System.Net.IPAddress.Loopback, 0);
        silent.Start();
        string host = Web;
        NetworkManager.Environment!.serviceApiHost = $"http://{silent.LocalEndpoint}";
        unknown.Say("Who am I?", room.id);
        Run(0.2f);
        known.Say("Anybody here?", room.id);
        // The newcomer spoke first but has no name yet. The friend's later line must overtake it
        // within five seconds, as the second message in the room.
        Until(() => room.messages.Count == 2, 5);
        Assert.Equal("Anybody here?", Shown(room.messages[1]));
        NetworkManager.Environment.serviceApiHost = host;
    }

    /// <summary>The connections stand still from the moment in which the game asks for the conversation of the room.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Players_can_write_where_they_arrived_while_the_line_stood_still(bool onlyChat)
    {
        SlowLink[] lines = [new(Server.Address.Game, TimeSpan.Zero, ServerTime), new(Server.Address.Chat, TimeSpan.Zero, ServerTime)];
        ServerAddress.Current = Server.Address with { Game = lines[0].Port, Chat = lines[1].Port };
        var island = ArriveInTalk();
        // The lines stop within the message about the joined room, before the game can get any
        // answer about its conversation. With onlyChat, the game's own connection goes on and just
        // the chat stands still.
        CoreMessageManager.AddListener<RoomJoinSuccessMessage>(_ => (lines[0].IsHeld, lines[1].IsHeld) = (!onlyChat, true));
        RoomManager.instance!.LoadLevel(LevelDefDefines.MARKETPORT);
        Until(() => lines[1].IsHeld, what: "the room");
        Run(onlyChat ? 15 : 12);
        Array.ForEach(lines, static line => line.IsHeld = false);
        // The old room's conversation may still be set while the new one is on its way, so it
        // isn't enough that there is one.
        Until(() => Chat.RoomConversation is { } room && room != island, what: "the conversation");
        Array.ForEach(lines, static line => line.Dispose());
    }

    [Fact]
    public void Who_opens_the_chat_while_it_loads_sees_what_was_said_before()
    {
        // The delay of two seconds on the chat's line gives the test the time to open the window
        // in the middle of loading.
        using var line = new SlowLink(Server.Address.Chat, TimeSpan.FromSeconds(2), ServerTime);
        ServerAddress.Current = Server.Address with { Chat = line.Port };
        var island = ArriveInTalk();
        using var visitor = Visitor();
        Assert.True(ChatManager.SendMessage("Hello!", island.id) && ChatManager.SendMessage("Anybody here?", island.id));
        Until(() => island.messages.Count == 2, what: "the words");
        Travel(LevelDefDefines.MARKETPORT);
        Travel(Island);
        // Back in the same room, the id is the old one but the object is new and has to be filled
        // again.
        Until(() => Chat.RoomConversation is { } room && room != island && room.id == island.id, what: "the conversation");
        // One of the two lines is there and the other still missing. Without this state, the
        // window would open on a finished history and the test would show nothing.
        Assert.Single(Chat.RoomConversation!.messages);
        UI_Window_Chat.OpenWindow();
        Run(5);
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Room>()!;
        Assert.Equal(["Hello!", "Anybody here?"], panel.GetInChildren<UI_LazyItemList_ChatEntry>()!.DataItems.Select(Shown));
    }

    [Fact]
    public void A_talk_goes_on_when_another_program_takes_over_the_server()
    {
        var room = ArriveInTalk();
        Assert.True(ChatManager.SendMessage("Hello!", room.id));
        Until(() => room.messages.Count == 1, what: "the first words");
        ContinueServer();
        Until(() => !NetworkManager.IsLoggedIn, what: "the loss");
        // The text then stays in the field.
        Assert.False(ChatManager.SendMessage("Bye!", room.id));
        UntilReturned();
        // The condition also sends. The line goes out only when the new conversation has its old
        // message back, and a refused attempt is repeated at the next check. The first one
        // accepted ends the wait, so "Bye!" is said once.
        Until(() => Chat.RoomConversation is { messages.Count: 1 } now && now != room && ChatManager.SendMessage("Bye!", now.id), what: "the talk");
        Until(() => Chat.RoomConversation!.messages.Count == 2, what: "the last words");
        Assert.Equal(["Hello!", "Bye!"], Chat.RoomConversation!.messages.Select(Shown));
    }

    [Fact]
    public void Players_write_and_read_what_was_written()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        var creature = Other("Friend");
        Frames(10);

        // Enter opens the text field. While the player types, the keys don't move the creature.
        Press(Key.Enter);
        Until(() => UI_Window_Chat.isChatting);
        // The place is noted before W goes down. The key is held while the words are typed, and
        // the creature must not have moved when it is let go.
        var place = Avatar_Local.instance!.Transform.Position;
        Hand.Hold(Key.W);
        Hand.Type("Wow <3");
        Run(0.5f);
        Hand.LetGo(Key.W);
        Assert.Equal(place.X, Avatar_Local.instance.Transform.Position.X, 0.01f);
        Assert.Equal(place.Z, Avatar_Local.instance.Transform.Position.Z, 0.01f);
        Press(Key.Enter);
        // The "<3" has become a heart by the time others get the message, so it isn't just drawn
        // as one in the player's own window.
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "Wow \U0001F9E1", what: "the words on the other side");
        Until(() => Avatar_Local.instance.Bubble.OrNull() is { IsInChatBubbleState: true });

        // Tags in other players' messages are shown as plain text.
        friend.Say("</noparse><b>big</b> words", room.id);
        // The pattern wants two messages or more, with the last from somebody else.
        Until(() => room.messages is [_, .., { IsMe: false }], what: "the friend's words");
        Until(() => creature.Bubble.OrNull() is { IsInChatBubbleState: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        Run(0.5f);
        // Strip takes the game's own markup out of the rows. What the friend wrote as tags has to
        // be left over as text, or it would have worked as markup.
        string[] rows = [.. window.GetAllInChildren<UI_LazyListItem_ChatEntry>().Select(row => Markup.Strip(row.GetInChildren<KxTextLabel>()!.Text))];
        Assert.Contains("Friend: </noparse><b>big</b> words", rows);
        Assert.Contains("Ready: Wow \U0001F9E1", rows);

        // Whoever sends a message by mouse writes on as well.
        Hand.Type("See you");
        Frames();
        Press("UI_Window_Chat/SendButton");
        Until(() => Shown(room.messages.FindLast(static message => message.IsMe)) == "See you");
        Hand.Type("soon");
        Frames();
        var line = window.GetInChildren<InputField>()!;
        // The field was emptied by sending and takes letters again without a click, so it holds
        // the new word alone.
        Assert.Equal("soon", line.Text);

        // Players who open the list of emojis and choose none can go on writing, too.
        Press("UI_Window_Chat/EmojiToggle");
        Frames();
        Hand.Type("er");
        Frames();
        Assert.Equal("sooner", line.Text);

        // After an emoji in the middle, players write on there.
        line.Caret = 0;
        Hand.Type("<3");
        Frames();
        Hand.Type(" ");
        Frames();
        Assert.Equal("\U0001F9E1 sooner", line.Text);

        Press(Key.Escape);
        Until(() => !UI_Window_Chat.isChatting);
        Run(0.5f);
        // The same key that did nothing during the writing must move the creature now. This also
        // proves that W would have moved it before.
        Hand.Hold(Key.W);
        Run(0.5f);
        Hand.LetGo(Key.W);
        Assert.True(Vector3.Distance(place, Avatar_Local.instance.Transform.Position) > 0.5f);
        Press("UI_Window_Chat/CloseButton");
        Until(() => !window.SceneObject.Active);
    }

    [Fact]
    public void Players_who_turn_away_while_a_message_fades_in_can_read_it_later()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        UI_Window_Chat.OpenWindow();
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        Until(() => window.IsOpen);
        Run(0.5f);
        Talk().Say("Hello!", room.id);
        // The tab is changed as soon as the row exists, while it is still fading in. The fade is
        // cut off there and must not leave the row half transparent.
        Until(() => window.GetInChildren<UI_LazyListItem_ChatEntry>().Exists(), what: "the message");
        Press("UI_Window_Chat/PrivateTab");
        Run(0.5f);
        Press("UI_Window_Chat/RoomTab");
        Run(0.5f);
        Assert.Equal(1, window.GetInChildren<UI_LazyListItem_ChatEntry>()!.Get<AlphaGroup>()!.Alpha);
    }

    [Fact]
    public void Residents_answer_who_talks_to_them()
    {
        var room = ArriveInTalk();
        ChatManager.SendMessage("Hallo!", room.id);
        // Nobody else was asked into the room, so the second message is a resident's answer. The
        // pattern allows exactly these two, in this order.
        Until(() => room.messages is [{ IsMe: true }, { IsMe: false }], what: "an answer");
        Assert.True(room.messages[1].DisplayData.DisplayName.Length > 0);
        Assert.Contains("Ready", Shown(room.messages[1]));
    }

    /// <summary>Players also thank for help, and without its accent, the French "où" means "or".</summary>
    [Fact]
    public void Residents_show_the_way_only_to_those_who_ask_for_it()
    {
        var room = ArriveInTalk();
        (string Text, bool Asks)[] messages =
        [
            ("Thanks for your help!", false), ("Vielen Dank für deine Hilfe!", false), ("Tu danses ou tu chantes ?", false), ("No way!", false),
            ("Où est le port ?", true), ("Où suis-je ?", true), ("Can you show me the way?", true), ("Hello, where is the port?", true),
            ("Je suis perdue !", true), ("Demain, ou peut-être ce soir.", false),
        ];
        foreach (var (text, asks) in messages)
        {
            // Some lines hold words that also occur in real questions, such as "help" or "way", so
            // finding a word is not enough to pass. An answer that speaks of the old stones or the
            // lighthouse counts as showing the way.
            string answer = AnswerTo(text, room);
            // The comparison fails in both directions: if someone who asks gets no directions, and
            // if someone who doesn't ask gets them. The text and the answer are named, as all
            // lines share one test.
            Assert.True(asks == (answer.Contains("old stones") || answer.Contains("lighthouse")), $"{text} {answer}");
        }
    }

    [Fact]
    public void Residents_say_goodbye_only_to_those_who_leave()
    {
        var room = ArriveInTalk();
        (string Text, bool Leaves)[] messages =
        [
            ("Nice to see you, too!", false), ("Il n'y a plus de baies.", false),
            ("See you!", true), ("Auf Wiedersehen!", true), ("À bientôt !", true),
        ];
        foreach (var (text, leaves) in messages)
        {
            // "Nice to see you, too!" contains the words of "See you!" and yet is no goodbye, so
            // the two must get different kinds of answers.
            string answer = AnswerTo(text, room);
            Assert.True(leaves == (answer.Contains("Safe travels") || answer.Contains("Bye!")), $"{text} {answer}");
        }
    }

    /// <summary>
    /// Says a line in the room and returns the reply to it. The count has to grow by exactly two,
    /// by the player's line and one answer, so it works only while nobody else speaks there. The
    /// reply is then the last message.
    /// </summary>
    private string AnswerTo(string text, ChatConversationData room)
    {
        int count = room.messages.Count;
        ChatManager.SendMessage(text, room.id);
        Until(() => room.messages.Count == count + 2, what: $"an answer to \"{text}\"");
        return Shown(room.messages[^1]);
    }

    [Fact]
    public void A_lost_link_comes_back_and_brings_what_is_said_then()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        int lost = 0;
        CoreMessageManager.AddListener<ChatConnectionLostMessage>(_ => lost++);
        // The server closes the connection after a message that is too long.
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        Until(() => lost == 1);
        // The connection has to be back before anything is said, as the lines below are to travel
        // over the new one, first to the player and then from the player.
        Until(() => NetworkManager.ChatServiceConnection!.IsConnected);
        Run(0.5f);
        friend.Say("Are you still there?", room.id);
        Until(() => room.messages.Count == 1);
        ChatManager.SendMessage("Yes!", room.id);
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "Yes!");
    }

    [Fact]
    public void Players_can_only_write_in_their_own_room()
    {
        var room = ArriveInTalk();
        // The friend is connected to the chat but, without a Visitor, not present in the room.
        // That is the whole difference from the tests in which the friend is heard.
        var friend = Talk();
        friend.Say("Can you hear me?", room.id);
        Until(() => friend.Last("chat.postMessage") is not null);
        // The server answers the line with a refusal instead of keeping silent, so the writer can
        // learn that it wasn't taken.
        Assert.False((bool)friend.Last("chat.postMessage")!["success"]!);
        friend.Send(new { cmd = "conversations.history", conversationId = room.id, pageSize = 50, cursor = "", include_messages = true });
        Until(() => friend.Last("conversations.history") is not null);
        // The room's history is closed to those outside as well: an answer comes, but without
        // messages.
        Assert.Empty(friend.Last("conversations.history")!["messages"]!.AsArray());
        Assert.Empty(room.messages);
    }

    [Fact]
    public void Players_who_write_too_fast_have_to_wait()
    {
        StartGame();
        var throttler = new ChatThrottler(6, 3);
        var allowed = new List<bool>();
        for (int i = 0; i < 7; i++)
        {
            allowed.Add(throttler.RequestChatPermission());
            // The first six requests come a tenth of a second apart, at about 0 to 0.5 seconds,
            // and the sixth is refused. The seventh comes 1.7 seconds later, at about 2.2, and is
            // allowed again.
            Run(i < 5 ? 0.1f : 1.7f);
        }
        Assert.Equal([true, true, true, true, true, false, true], allowed);
    }

    [Fact]
    public void The_server_slows_down_clients_that_write_too_fast()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        double start = Clock.Time;
        // All forty lines are sent at once. The last must still arrive, and more than eight
        // seconds after the start, so the server holds lines back. The line break in each has to
        // come out as a blank.
        for (int i = 1; i <= 40; i++)
            friend.Say($"{i}\nmore", room.id);
        // Residents may answer in between.
        Until(() => room.messages.Any(message => Shown(message) == "40 more"), what: "the last message, on one line");
        Assert.True(Clock.Time - start > 8);
    }

    [Fact]
    public void A_question_interrupts_writing_only_for_a_moment()
    {
        ArriveInTalk();
        Press(Key.Enter);
        Until(() => UI_Window_Chat.isChatting);
        UI_Window_YesNoPopup.QueueWindow("A call");
        Until(() => !UI_Window_Chat.isChatting);
        // Some look only at the keys, and write on slowly. E, which else answers messages, is a letter for them.
        Run(3);
        // The key must not answer the question, even three seconds after the writing was
        // interrupted.
        Press(Key.E);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!.IsOpen);
        Press("UI_Window_YesNoPopup/NoButton");
        // No key is pressed for this. Closing the question has to give the writing back by itself.
        Until(() => UI_Window_Chat.isChatting);
    }

    [Fact]
    public void Letters_right_after_the_key_for_the_chat_belong_to_the_message()
    {
        ArriveInTalk();
        // On a slow machine, players type the next letter before the chat has opened.
        FrameSeconds = 0.1f;
        // Neither the T that opens the chat nor a doubled letter may get into the text. Escape
        // keeps what was written, so the second word is added to the first.
        Write(Key.T, "pizza");
        Press(Key.Escape);
        Run(1);
        Write(Key.Enter, "poem");
        FrameSeconds = UsualFrameSeconds;
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        Assert.Equal("pizzapoem", window.GetInChildren<InputField>()!.Text);
        Press(Key.Escape);
        Run(1);
        // All of it can come in one long frame. The system sends no text then, because no field was selected.
        Hand.Hold(Key.Enter);
        // No frame runs between these events, so the game sees the Enter and the four letters
        // together. Each letter travels with its key, and none comes as typed text.
        foreach (char letter in "song")
            Devices.Send(InputEvent.KeyDown(Key.A + (letter - 'a')) with { Character = letter });
        Run(1);
        Assert.Equal("pizzapoemsong", window.GetInChildren<InputField>()!.Text);
        Assert.True(window.IsFocused);

        // Sends each letter both as text and as a key, as a keyboard does. The key is counted on
        // from A, so 'p' becomes Key.A + 15, and only small letters from a to z will do.
        static void Write(Key key, string word)
        {
            Press(key);
            foreach (char letter in word)
            {
                Hand.Type($"{letter}");
                Press(Key.A + (letter - 'a'));
            }
            Run(1);
        }

        // Takes the place of the usual Press in this test. The key goes down and up before a frame
        // runs, so the game has to notice a press that is over already.
        static void Press(Key key)
        {
            Hand.Hold(key);
            Hand.LetGo(key);
            Frames();
        }
    }

    [Fact]
    public void One_Enter_too_many_after_a_talk_or_message_does_not_begin_to_write()
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => UI_Window_Chat.isChatting);
        Press(Key.Escape);
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true });
        Run(1);
        Press(Key.Enter);
        // The Enter that ends the talk must not count for the chat, and neither must those that
        // follow too soon.
        Until(static () => !UI_Window_Dialog.IsInstantiatedAndOpen);
        // Some press it again at once, others after the time of another line.
        GoOnPressing(3);
        Press(Key.Escape);

        // After a message, nobody waits for another line.
        CoreWindowManager.QueueOkWindow("For you.");
        Until(static () => CoreWindowManager.IsPopupInFront);
        Run(3);
        Press(Key.Enter);
        Until(static () => !CoreWindowManager.IsPopupInFront);
        GoOnPressing(1);

        // Presses Enter about every 0.7 seconds, as often as given, and no press may open the
        // chat. With 3, the presses at about 0.6, 1.3 and 2 seconds are ignored and the one at
        // about 2.6 counts. With 1, the press at 0.6 is ignored and the one at about 1.2 counts.
        // The wait after a talk is thus longer than after a message.
        void GoOnPressing(int hasty)
        {
            for (int i = 0; i < hasty; i++)
            {
                Run(0.6f);
                Press(Key.Enter);
                Run(0.1f);
                Assert.False(UI_Window_Chat.isChatting);
            }
            Run(0.5f);
            Press(Key.Enter);
            Until(static () => UI_Window_Chat.isChatting, 1, "the chat");
        }
    }

    [Fact]
    public void Enter_always_finds_a_line_to_write_on_and_one_press_leads_back_to_the_world()
    {
        ArriveInTalk();
        Press(Key.Enter);
        Until(() => UI_Window_Chat.isChatting);
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        Until(() => window.IsOpen);
        // The tab with the private conversations has no text field.
        Press("UI_Window_Chat/PrivateTab");
        Run(0.5f);
        Assert.False(UI_Window_Chat.isChatting);
        // The field is hidden on the private tab, so it has to be searched for among inactive
        // objects, too.
        string Hint() => ((Label)window.GetInChildren<InputField>(inactive: true)!.Placeholder!).Text;
        // Both keys must end the writing in the same way. Each round starts outside the text field
        // and ends there, so the second finds what the first one found.
        foreach (var back in new[] { Key.Enter, Key.Escape })
        {
            Assert.DoesNotContain("Esc", Hint());
            Press(Key.Enter);
            Until(() => UI_Window_Chat.isChatting);
            Assert.Contains("Esc", Hint());
            // Players who want to jump write a blank.
            Hand.Type(" ");
            Frames(2);
            Press(back);
            Run(0.5f);
            // One press is enough although a blank stands in the field. It ends the writing,
            // leaves the window open and gives the keys back to the game.
            Assert.True(!UI_Window_Chat.isChatting && window.IsOpen && TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        }
        // Outside the text field, the same key closes the window.
        Press(Key.Escape);
        Until(() => !window.IsOpen);
    }

    [Fact]
    public void Many_emojis_get_a_wider_frame()
    {
        ArriveInTalk();
        Press("UI_Window_HUD/ChatButton");
        Until(() => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Press("UI_Window_Chat/EmojiToggle");
        var panel = CoreWindowManager.GetWindow<UI_Window_Chat>()!.SceneObject.FindBelow("EmojiPanel")!;
        var list = panel.Get<UI_ChatEmojiList>()!;
        // The narrow frame has to be seen first, or a panel that always shows the wide one would
        // pass.
        Until(() => Frames() == (true, false));
        list.SpawnListItems();
        Until(() => Frames() == (false, true));

        (bool, bool) Frames() => (IsShown("Frame"), IsShown("WideFrame"));
        bool IsShown(string frame) => panel.FindBelow(frame)!.Get<Canvas>()!.Enabled;
    }

    [Fact]
    public void The_chat_stays_open_behind_a_talk_and_is_visible_afterwards()
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => UI_Window_Chat.isChatting);
        Press(Key.Escape);
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        Run(0.5f);
        // With the chat out of sight, Escape must not close it. The window stays open and just its
        // canvas is switched off.
        Press(Key.Escape);
        Run(0.5f);
        Assert.True(window.IsOpen);
        Assert.False(window.canvas!.Enabled);
        // The window is closed while it is hidden and comes back after the command to show things
        // again. It must not keep the canvas that was switched off.
        window.Close();
        Until(() => !window.IsOpen);
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Run(1);
        Press(Key.Enter);
        Until(static () => UI_Window_Chat.isChatting);
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Chat>()!.canvas!.Enabled);
    }

    [Fact]
    public void A_chat_that_is_closed_while_it_opens_keeps_its_place()
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        window.Body.LocalPosition += new Vector3(200, 150, 0);
        window.ClampWindowPosition();
        // Clamping may move the window again, so the place to be kept is read after it.
        var place = window.Body.LocalPosition;
        window.Close();
        Until(() => window.CurrentState == UI_Window.WindowState.Closed);
        CoreWindowManager.ToggleWindow<UI_Window_Chat>();
        // A tenth of a second is too short for the window to open fully, so the second toggle
        // closes it on its way. Its place must not be taken from the middle of that movement.
        Run(0.1f);
        CoreWindowManager.ToggleWindow<UI_Window_Chat>();
        Until(() => window.CurrentState == UI_Window.WindowState.Closed);
        UI_Window_Chat.OpenWindow();
        Until(() => window.IsOpen);
        Assert.True(Vector3.Distance(place, window.Body.LocalPosition) < 1);
    }

    [Fact]
    public void The_bar_of_the_chat_looks_as_if_it_can_be_moved_and_can()
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        // The close button comes first as a counterexample: the special pointer belongs to the
        // grip and not to the window as a whole.
        PointAt("CloseButton");
        Assert.Null(Cursor.Picture);
        PointAt("Bar/Grip");
        Assert.NotNull(Cursor.Picture);
        var place = window.Body.LocalPosition;
        Hand.Hold(MouseButton.Left);
        Frames(2);
        // The hand moves by 60 and 90, which is about 108 in a straight line. The window must
        // follow by more than 50 in its own measure, and the pointer must keep its picture during
        // the drag.
        Hand.PointAt(Mouse.Position + new Vector2(60, 90));
        Frames(2);
        Assert.NotNull(Cursor.Picture);
        Hand.LetGo(MouseButton.Left);
        Assert.True(Vector3.Distance(place, window.Body.LocalPosition) > 50);

        static void PointAt(string element)
        {
            Assert.True(Hand.PointAt("UI_Window_Chat/" + element));
            Frames(2);
        }
    }

    [Fact]
    public void The_chat_stays_in_its_corner_when_the_game_gets_half_of_the_screen()
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        // Remembers where the corner was in the first size. The size is then changed with the
        // window open, with it closed, and with a window too wide for the smaller screen.
        var corner = Corner();
        Screen.SetSize(1024, 1040, fullScreen: false);
        Frames(3);
        Assert.InRange(Vector2.Distance(corner, Corner()), 0, 1);
        // A closed window has to find its corner, too, when it opens after the size has changed.
        window.Close();
        Until(() => window.CurrentState == UI_Window.WindowState.Closed);
        Screen.SetSize(1280, 720, fullScreen: false);
        Frames(3);
        UI_Window_Chat.OpenWindow();
        Until(() => window.IsOpen);
        Assert.InRange(Vector2.Distance(corner, Corner()), 0, 1);
        // Wider than half of the screen.
        window.Body.Size = new Vector2(1300, 270);
        window.ClampWindowPosition();
        Screen.SetSize(1024, 1040, fullScreen: false);
        Frames(3);
        Screen.SetSize(1280, 720, fullScreen: false);
        Frames(3);
        Assert.InRange(Vector2.Distance(corner, Corner()), 0, 1);

        // Measures from the lower corner of the whole area to that of the chat, so that values
        // from different screen sizes can be compared.
        Vector2 Corner() => window.Rect.AreaOf(window.Body).Min - window.Rect.Area.Min;
    }

    [Fact]
    public void A_talk_at_home_goes_on_when_the_home_is_built_anew()
    {
        var island = ArriveInTalk();
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The island's conversation can still be set after the arrival, and words sent there would
        // not be heard at home.
        Until(() => Chat.RoomConversation is { } now && now != island);
        var room = Chat.RoomConversation!;
        Assert.True(ChatManager.SendMessage("Hello!", room.id));
        Until(() => room.messages.Count == 1, what: "the first words");
        string me = Me;
        OnServer(() => Part<HomeVisits>().Rebuild(me));
        // The home built anew gets a conversation object of its own, and the line said before has
        // to be in it.
        Until(() => Chat.RoomConversation is { messages.Count: 1 } now && now != room, what: "the talk");
    }

    [Fact]
    public void The_chat_is_where_its_player_has_put_it_after_a_logout()
    {
        Arrive();
        var bar = OpenChat();
        bar.DoPositionDrag(new Vector3(150, 90, 0));
        // The bar is put in its final place at once, so the position read next is the one that
        // must return after the logout.
        bar.ClampPosition(instant: true);
        var place = bar.Transform.Position;
        CoreSharedUtils.CoreReset(SplashError.NONE, TamselErrorCode.Logout);
        // The old connection has to end first. Otherwise the steps that follow could meet the
        // session that is just being closed.
        Until(static () => !NetworkManager.IsLoggedIn, what: "the end of the connection");
        UntilMainMenu();
        LogInByWindow();
        UntilIn(Island);
        Assert.InRange(Vector3.Distance(place, OpenChat().Transform.Position), 0, 1);

        // Looks the bar up anew at each call, so the second one doesn't rely on an object from
        // before the logout. Of the bars that can be dragged, it takes the one that moves the
        // window.
        UI_ChatPositionDragger OpenChat()
        {
            UI_Window_Chat.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
            return CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetAllInChildren<UI_ChatPositionDragger>()
                .First(static bar => bar.CurrentDragFunction == UI_ChatPositionDragger.DragFunction.Position);
        }
    }

    [Theory]
    [InlineData(nameof(UI_Window_Social))]
    [InlineData(nameof(UI_Window_SelfieMode))]
    public void Escape_first_ends_the_writing_also_if_another_window_has_opened_after_the_chat(string later)
    {
        ArriveInTalk();
        UI_Window_Chat.OpenWindow();
        Until(static () => UI_Window_Chat.isChatting);
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        Until(() => chat.IsOpen);
        Press(Key.Escape);
        CoreWindowManager.OpenWindow(later);
        Until(() => CoreWindowManager.GetWindow(later).OrNull() is { IsOpen: true });
        Run(1);
        // The other window opened last, but the writing is in the chat. Escape has to go by where
        // the player writes and not by which window came later.
        chat.SelectInputField();
        Until(static () => UI_Window_Chat.isChatting);
        Hand.Type("Hello");
        Run(0.5f);
        Assert.Equal("Hello", chat.GetInChildren<InputField>()!.Text);
        Press(Key.Escape);
        Run(0.5f);
        Assert.False(UI_Window_Chat.isChatting);
        // Escape ends the writing and nothing else: both windows stay open, and the unsent text is
        // kept.
        Assert.True(chat.IsOpen && CoreWindowManager.GetWindow(later).OrNull() is { IsOpen: true });
        Assert.Equal("Hello", chat.GetInChildren<InputField>()!.Text);
    }

    [Fact]
    public void What_was_said_stays_in_view_while_a_lost_connection_returns()
    {
        // With two seconds of delay, the history takes long to come back, so a list that is
        // emptied in the meantime would be noticed.
        using var line = new SlowLink(Server.Address.Chat, TimeSpan.FromSeconds(2), ServerTime);
        ServerAddress.Current = Server.Address with { Chat = line.Port };
        var room = ArriveInTalk();
        using var visitor = Visitor();
        foreach (string words in new[] { "Hello!", "Anybody here?", "Bye!" })
            Assert.True(ChatManager.SendMessage(words, room.id));
        Until(() => room.messages.Count == 3, what: "the words");
        UI_Window_Chat.OpenWindow();
        Run(1);
        var list = CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetInChildren<UI_ChatPanel_Room>()!.GetInChildren<UI_LazyItemList_ChatEntry>()!;
        LoseConnection();
        UntilReturned();
        // The list is checked each time the condition is asked, not just at the end. It must show
        // three lines throughout, neither emptied by the loss nor doubled by the history that
        // comes in again.
        Until(() =>
        {
            Assert.Equal(3, list.DataItems.Count());
            return Chat.RoomConversation is { } now && now != room && now.HasAllMessages;
        }, 30, "the room's history");
        Run(1);
        Assert.Equal(3, list.DataItems.Count());
    }
}
