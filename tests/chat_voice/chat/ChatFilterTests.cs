/*
 * Checks how the chat hides rude words and refused messages, from the server's answer to the text
 * on the screen. Another player, or the player, writes a line, and the tests compare what Shown or
 * the open window displays while the filter setting changes.
 */
using Services.Chat;

namespace Tamsel.ChatVoice.Tests;

public class ChatFilterTests : ChatTest
{
    [Fact]
    public void Rude_words_are_hidden_from_those_who_want_it_so()
    {
        var room = ArriveInTalk();
        using var visitor = Visitor();
        var friend = Talk();
        GameSettingsManager.instance!.ChatIsFiltered = true;
        friend.Say("What a SH1T, dear class of 455!", room.id);
        Until(() => room.messages.Count == 1);
        Assert.Equal("What a ####, dear class of 455!", Shown(room.messages[0]));
        GameSettingsManager.instance.ChatIsFiltered = false;
        // The entry received earlier changes without being sent again, so the mask is applied on
        // display and the full text is kept.
        Until(() => Shown(room.messages[0]) == "What a SH1T, dear class of 455!");

        friend.Say("Go die!", room.id);
        Until(() => room.messages.Count == 2);
        // A refused message is replaced even with the filter off, and its writer gets an empty
        // text back.
        Assert.StartsWith("Uh Oh!", Shown(room.messages[1]));
        Assert.Equal("", (string?)friend.Last("chat.postMessage")?["message"]);
    }

    [Fact]
    public void Residents_do_not_answer_what_nobody_may_read()
    {
        var room = ArriveInTalk();
        ChatManager.SendMessage("Go die!", room.id);
        Until(() => room.messages.Count == 1);
        // The player's own line is the one message; four seconds give a resident the chance to
        // answer.
        Run(4);
        Assert.Single(room.messages);
    }

    /// <summary>
    /// A part is start:length, and the text it covers is hidden wherever it occurs, so 0:3 also
    /// hides the second "ten". Parts that are malformed, empty, negative or reach past the end are
    /// skipped, which leaves only 1:1 for "short".
    /// </summary>
    [Theory]
    [InlineData("hello world", "0:5", "##### world")]
    [InlineData("ten at ten", "0:3", "### at ###")]
    [InlineData("short", "9:3 0:0 x -1:2 3:9 1:1", "s#ort")]
    public void Masks_hide_parts_of_a_text(string text, string mask, string shown) =>
        Assert.Equal(shown, ChatEntry.FilteredMessage(text, [.. mask.Split(' ')]));

    [Fact]
    public void The_list_of_conversations_follows_the_filter_at_once()
    {
        ArriveInTalk();
        GameSettingsManager.instance!.ChatIsFiltered = false;
        var friend = Talk();
        friend.Say("What a SH1T, dear class!", BeginTalk(friend));
        Until(() => Chat.UnreadConversations.Count == 1);
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Run(0.5f);
        Press("UI_Window_Chat/PrivateTab");
        Until(static () => Last() == "What a SH1T, dear class!", what: "the last message in the list");
        GameSettingsManager.instance.ChatIsFiltered = true;
        Until(static () => Last() == "What a ####, dear class!", what: "the filtered message in the list");

        // Gives an empty text while the label is missing, so that the wait goes on.
        static string Last() => Markup.Strip(CoreWindowManager.GetWindow<UI_Window_Chat>()!.GetAllInChildren<KxTextLabel>()
            .Find(static label => label.SceneObject.Name == "What").OrNull()?.Text ?? "");
    }
}
