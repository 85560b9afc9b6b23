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
        Until(() => (string?)friend.Last("chat.postMessage")?["message"] == "60");
        Run(1);
        Assert.Equal(id, Assert.Single(Chat.Conversations!).id);

        var talk = Open(friend);
        Assert.Equal(id, talk.id);
        Assert.Empty(Chat.UnreadConversations);
        while (!talk.HasAllMessages)
        {
            Assert.True(Await(talk.RequestAdditionalChats(getOlder: true)));
            Run(1.1f);
        }
        Assert.Equal(Enumerable.Range(1, 60).Select(i => $"{i}"), talk.messages.Select(Shown));

        // New messages in the open conversation don't count as unread.
        friend.Say("61", id);
        Until(() => Shown(talk.messages[^1]) == "61");
        Assert.Empty(Chat.UnreadConversations);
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
        Assert.Equal($"{count}", Shown(talk.messages[^1]));
        friend.Say($"{count + 1}", id);
        Until(() => Shown(talk.messages[^1]) == $"{count + 1}");

        void Scroll(bool getOlder)
        {
            Run(1.1f);
            while (Await(talk.RequestAdditionalChats(getOlder)))
            {
                int first = int.Parse(Shown(talk.messages[0]));
                Assert.Equal(Enumerable.Range(first, talk.messages.Count).Select(i => $"{i}"), talk.messages.Select(Shown));
                Run(1.1f);
            }
        }
    }
}
