/*
 * Breaks, delays or silences the link to the chat server and checks that the game loses no line,
 * shows none twice and mixes up no answers. The link is broken by a request that is too long, or
 * muted by a SlowLink put between game and server. Work given to OnServer keeps the server busy
 * while the game's frames go on, which makes answers come late. The order of steps matters: a
 * request meant to be lost has to be sent after the long one and before the game notices the loss.
 */
using System.Text.Json.Nodes;
using Services.Chat;
using Tamsel.Protocol;
using Tamsel.Server;

namespace Tamsel.ChatVoice.Tests;

/// <summary>What the chat does when answers overlap, come late, or get lost with the link.</summary>
public class LinkTests : ChatTest
{
    /// <summary>The server closes the connection after a message that is too long. The game connects again a second later.</summary>
    private void LoseLink()
    {
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        Until(() => !NetworkManager.ChatServiceConnection!.IsConnected, what: "the loss of the link");
    }

    [Fact]
    public void Answers_reach_the_request_to_which_they_belong()
    {
        ArriveInTalk();
        string friend = Talk().Uuid, resident = Other("Bramble").User!.UUID;
        // Both requests are open at the same time, and each result must name the participant that
        // was asked for.
        var found = Await(Task.WhenAll(ChatManager.GetOrCreateConversation(friend), ChatManager.GetOrCreateConversation(resident)));
        Assert.Equal([friend, resident], found.Select(conversation => conversation?.OtherParticipant));

        // Somebody else's message arrives before the answer.
        var answer = ChatSrvHandler.SendMessage("Hello?", "nowhere");
        // This goes straight to the game's listeners and carries the same conversation id as the
        // open request. It even reports success, but the request has to wait for the server's own
        // answer, which is not_found.
        CoreMessageManager.SendMessage(new ChatConversationServiceMessage(new JsonObject
        {
            ["success"] = true, ["conversationId"] = "nowhere", ["source"] = friend, ["message"] = "Hi!", ["sent_at"] = "2026-05-04T03:02:01Z",
        }));
        Assert.Equal("not_found", Await(answer)?.Error);
    }

    [Fact]
    public void What_was_written_while_the_link_was_away_is_shown_in_its_order()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        friend.Say("1", id);
        Until(() => Chat.UnreadConversations.Count == 1);
        // Brings the unread count back to zero, so that the next wait for 1 can only be met by a
        // message written after the loss.
        Chat.SetConversationUnreadState(id, isRead: true);

        LoseLink();
        friend.Say("2", id);
        friend.Say("3", id);
        Until(() => Chat.UnreadConversations.Count == 1, what: "something new to read");
        // Written when the game is hearing messages again, so it has to line up behind those that
        // were missed. The exact count of four also rules out doubles.
        friend.Say("4", id);
        var talk = Chat.Conversations!.Find(conversation => conversation.id == id)!;
        Until(() => talk.messages.Count == 4);
        Assert.Equal(["1", "2", "3", "4"], talk.messages.Select(Shown));
    }

    /// <summary>An error in the log would fail this test.</summary>
    [Fact]
    public void Requests_that_are_lost_with_the_link_are_no_error()
    {
        var room = new JsonObject { ["conversation_id"] = ArriveInTalk().id, ["title"] = "", ["participants"] = new JsonArray() };
        // The server closes the connection because of this, and never reads what comes after it.
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        // Both requests are started before either is awaited, so the loss of the link meets both.
        // They have to end with false and null instead of hanging or logging an error.
        var page = new ChatConversationData(room).RequestAdditionalChats(getOlder: true);
        var cursor = new ChatConversationData(room).GetCursor(1);
        Assert.False(Await(page));
        Assert.Null(Await(cursor));
    }

    /// <summary>The link is lost right after the player has written a line, and then once more. The server may have stored the line or not.</summary>
    [Theory, InlineData(false, false), InlineData(false, true), InlineData(true, false), InlineData(true, true)]
    public void A_line_that_was_lost_with_the_link_arrives_once(bool isPrivate, bool isStored)
    {
        var talk = ArriveInTalk();
        if (isPrivate)
            talk = Open(Talk());
        // The server closes the connection because of this, and never reads what comes after it.
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        // The line is accepted although the link is about to close, so from here on the game is
        // responsible for delivering it.
        Assert.True(ChatManager.SendMessage("Hello!", talk.id, isPrivate ? talk.OtherParticipant : null));
        if (isStored)
        {
            var now = DateTimeOffset.UtcNow;
            // Puts the line where the server would have stored it: in the database for a private
            // conversation, in the room's list otherwise. The game cannot know this and must
            // recognise its own line when it reads the messages again.
            OnServer(player =>
            {
                if (isPrivate)
                    Part<Store>().Run("INSERT INTO messages (conversation, source, text, mask, allowed, sent) VALUES (?, ?, ?, ?, ?, ?)",
                        talk.id, Me, "Hello!", "", true, now.ToUnixTimeMilliseconds());
                else
                    player.Room!.Messages.Add(new ChatMessage(Me, "Hello!", "", true, now));
            });
        }
        Until(static () => !NetworkManager.ChatServiceConnection!.IsConnected, what: "the loss of the link");
        Until(static () => NetworkManager.ChatServiceConnection!.IsConnected, what: "the next link");
        // The second loss comes as soon as the link is back, when the line may just be on its way
        // again.
        LoseLink();
        // Long enough for the game to connect and send again, so that a double would have shown up
        // by now.
        Run(15);
        Assert.Equal("Hello!", Shown(Assert.Single(talk.messages, static entry => entry.IsMe)));
        Assert.False(IsToldOfFailure);
    }

    /// <summary>
    /// A window that does not exist counts as not told.
    /// </summary>
    private static bool IsToldOfFailure => CoreWindowManager.GetWindow<UI_Window_OkErrorPopup>().OrNull() is { IsOpen: true };

    [Theory, InlineData(false), InlineData(true)]
    public void Players_read_that_the_chat_does_not_answer(bool isPrivate)
    {
        using var chat = new SlowLink(Server.Address.Chat, TimeSpan.Zero, ServerTime);
        // Has to be set before the player arrives, so that the chat connection runs through the
        // link that is silenced later.
        ServerAddress.Current = Server.Address with { Chat = chat.Port };
        var talk = ArriveInTalk();
        if (isPrivate)
            talk = Open(Talk());
        // Silence begins only when the conversation is ready. The connection stays open, so the
        // game has to notice by the missing answer.
        chat.IsSilent = true;
        Assert.True(ChatManager.SendMessage("Hello!", talk.id, isPrivate ? talk.OtherParticipant : null));
        Until(() => IsToldOfFailure, 60, "the message");
        Press("UI_Window_OkErrorPopup/OkButton");
        // The message must not come back once it has been closed.
        Run(1);
        Assert.False(IsToldOfFailure);
    }

    [Fact]
    public void A_room_whose_chat_was_requested_just_before_the_link_was_lost_gets_it_later()
    {
        RoomJoinSuccessMessage? arrival = null;
        // Keeps the real arrival, so that the same one can be reported again below. The listener
        // has to be there before the player arrives.
        CoreMessageManager.AddListener<RoomJoinSuccessMessage>(message => arrival = message);
        var before = ArriveInTalk();
        NetworkManager.SendChatServiceRequest(new PersistentServiceRequest { cmd = new string('x', 70_000) });
        // Asks for the room's chat behind the request that closes the connection, so the server
        // never reads it and the game has to ask again on the next link.
        Chat.OnRoomJoin(arrival!);
        Until(() => Chat.RoomConversation != before, what: "the chat of the room");
    }

    [Fact]
    public void Messages_whose_writer_is_known_late_belong_to_one_conversation()
    {
        ArriveInTalk();
        var friend = Talk();
        string id = BeginTalk(friend);
        // While the server is busy with this, it sends no names.
        OnServer(() =>
        {
            // Two messages from an unknown writer come in before the name can be looked up. Each
            // could start a conversation of its own, but they share one id.
            foreach (string message in new[] { "1", "2" })
            {
                CoreMessageManager.SendMessage(new ChatConversationServiceMessage(new JsonObject
                {
                    ["success"] = true, ["conversationId"] = id, ["conversationType"] = "private", ["source"] = "somebody",
                    ["message"] = message, ["sent_at"] = $"2026-05-04T03:02:0{message}Z",
                }));
            }
            // The game runs on inside the server's work, so both messages are handled while the
            // name is still missing.
            Run(1.5f);
        });
        Until(() => Chat.Conversations!.Exists(talk => talk.messages.Count == 2), what: "both messages in one conversation");
        Assert.Single(Chat.Conversations!);
    }

    /// <summary>The connections to the game server and the chat seem open, but no data arrives on either side.</summary>
    [Fact]
    public void The_chat_comes_back_after_the_whole_line_fell_silent()
    {
        using var game = new SlowLink(Server.Address.Game, TimeSpan.Zero, ServerTime);
        using var chat = new SlowLink(Server.Address.Chat, TimeSpan.Zero, ServerTime);
        ServerAddress.Current = Server.Address with { Game = game.Port, Chat = chat.Port };
        ArriveInTalk();
        // Both go silent only after the arrival, with the connections still open.
        game.IsSilent = chat.IsSilent = true;
        // It seems to be sent.
        Assert.True(ChatManager.SendMessage("Hello!", Chat.RoomConversation!.id));
        // New connections go straight to the server, past the silent links. Without this, the game
        // could not return.
        ServerAddress.Current = Server.Address;
        Until(() => !NetworkManager.IsLoggedIn, 60, "the loss");
        UntilReturned();
        Until(static () => Chat.RoomConversation?.messages.Exists(static entry => Shown(entry) == "Hello!") == true, what: "the line");
        var friend = Talk();
        ChatConversationData? conversation = null;
        // Tries up to three times, since a single request may still come back empty, and stops at
        // the first conversation it gets.
        for (int i = 0; i < 3 && conversation is null; i++)
            conversation = Await(ChatManager.GetOrCreateConversation(friend.Uuid));
        Assert.NotNull(conversation);
    }

    /// <summary>A token lasts a day.</summary>
    [Fact]
    public void A_game_that_has_been_open_for_days_keeps_its_chat()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        // The spoilt token matters only at the next connection, which is why the link is broken
        // right after.
        NetworkManager.autoLoginAuthToken = "run out";
        LoseLink();
        Until(() => NetworkManager.autoLoginAuthToken != "run out", what: "a new token");
        // Repeats the line every second, because one said before the game is back in the chat may
        // not reach it.
        Until(() =>
        {
            friend.Say("Still there?", room.id);
            Run(1);
            return room.messages.Count > 0;
        });
    }

    [Fact]
    public void The_chat_of_a_room_that_was_left_while_it_loaded_does_not_come_back()
    {
        RoomJoinSuccessMessage? joined = null;
        CoreMessageManager.AddStaticListener<RoomJoinSuccessMessage>(message => joined = message);
        ArriveInTalk();
        // The name of somebody new has to be requested.
        OnServer(() => Part<Players>().Find(Me)!.Room!.Messages
            .Add(new ChatMessage("somebody", "Hello", "", true, DateTimeOffset.UtcNow)));
        bool isLoading = false;
        CoreMessageManager.AddListener<ChatConversationGetResponse>(_ => isLoading = true);
        Chat.OnRoomJoin(joined!);
        // The messages have arrived, but the name of their writer has not, so loading is now half
        // done.
        Until(() => isLoading);
        // While the server is busy with this, it sends no names.
        OnServer(() =>
        {
            Frames(5);
            // Joins another room while the first one's chat still waits for that name.
            Chat.OnRoomJoin(new RoomJoinSuccessMessage { OriginalMessage = new RoomJoinMessage("25280", RoomType.TUTORIAL, 1, "") });
        });
        // Time for the late name to arrive. What was loading for the old room must then be
        // dropped, not shown in the new one.
        Run(2);
        Assert.Null(Chat.RoomConversation);
    }
}
