/*
 * Has another player write 60 private messages, then checks that the game counts the conversation
 * as unread, loads all of it in order, and keeps it read while it is open.
 */
namespace Tamsel.ChatVoice.Tests;

public class PrivateTalkTests : ChatTest
{
    [Fact]
    public void Long_conversations_are_read_page_by_page()
    {
        ArriveInTalk();
        var friend = Talk();
        friend.Send(new { cmd = "conversations.create", title = "", participants = new[] { Me }, conversationType = "private" });
        Until(() => friend.Last("conversations.create") is not null);
        string id = (string)friend.Last("conversations.create")!["conversationId"]!;
        for (int i = 1; i <= 60; i++)
            friend.Say($"{i}", id);
        Until(() => Chat.UnreadConversations.Count == 1, what: "something new to read");
        // The answer to the last message shows that the server has dealt with the whole series.
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "60");
        Run(1);
        Assert.Equal(id, Assert.Single(Chat.Conversations!).id);

        var talk = Open(friend);
        Assert.Equal(id, talk.id);
        Assert.Empty(Chat.UnreadConversations);
        // Each round has to load an older page successfully, until none is left.
        while (!talk.HasAllMessages)
        {
            Assert.True(Await(talk.RequestAdditionalChats(getOlder: true)));
            Run(1.1f);
        }
        Assert.Equal(Enumerable.Range(1, 60).Select(i => $"{i}"), talk.messages.Select(Shown));

        // What is being read never becomes unread.
        friend.Say("61", id);
        Until(() => Shown(talk.messages[^1]) == "61");
        Assert.Empty(Chat.UnreadConversations);
    }
}
