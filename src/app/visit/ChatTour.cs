/*
 * Opens the chat with the keyboard, greets the nearest resident through Say and waits for the
 * answer, then opens that resident's card and writes privately. After each message the
 * conversation's last entry shows whether the reply has come. The keyboard focus has to be on the
 * chat line before Say is used, and back with the world at the end of the first part.
 */
using System.Numerics;
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Writes to everybody in the room, then privately to one resident.</summary>
internal sealed class ChatTour : Tour
{
    /// <summary>
    /// Also the first part of the button paths, as in UI_Window_Chat/EmojiToggle.
    /// </summary>
    private const string Window = nameof(UI_Window_Chat);

    internal override int Order => 50;

    private static UI_Window_Chat? Chat => CoreWindowManager.GetWindow<UI_Window_Chat>();
    /// <summary>
    /// Null while there is no conversation or no message, which never equals the partner's UUID, so
    /// the wait for an answer simply goes on.
    /// </summary>
    private static string? LastSpeaker => ChatManager.instance!.RoomConversation?.MostRecentMessage?.sourceUUID;

    /// <summary>The nearest of the server's own residents. They answer; other scripted players don't.</summary>
    internal static UserInfo? NearestResident => ActorBase.RegisteredNetworkAvatars
        .Where(static other => other.User?.UUID.StartsWith("00000000-", StringComparison.Ordinal) == true)
        .MinBy(static other => Vector3.Distance(other.Transform.Position, Avatar_Local.instance!.Transform.Position)).OrNull()?.User;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("the room's conversation", () => ChatManager.instance!.RoomConversation is not null);
        // A gift from the tour before this one may just be closing.
        yield return VisitorLegs.KeysOfTheWorld;
        yield return VisitorLegs.Tap(Key.Enter);
        yield return new("a line to write on", () => UI_Window_Chat.isChatting && Chat.OrNull() is { IsOpen: true });
        yield return new("somebody to talk to", () => NearestResident is not null);
        // Kept once, after the wait has shown that there is a resident. NearestResident could
        // change as avatars move, and the answer and the card must belong to the one who was
        // greeted.
        var partner = NearestResident!;
        foreach (var step in Say($"Hello, {partner.Name}!"))
            yield return step;
        yield return new("words over the creature", () => Avatar_Local.instance!.Bubble.OrNull() is { IsInChatBubbleState: true });
        yield return new("an answer", () => LastSpeaker == partner.UUID);
        yield return Step.Frames(40);
        yield return Step.Picture("chat");
        yield return Step.Press($"{Window}/EmojiToggle");
        yield return Step.Frames(30);
        yield return Step.Picture("emojis");
        // The same toggle again, to put the emojis away before Escape is tapped.
        yield return Step.Press($"{Window}/EmojiToggle");
        yield return VisitorLegs.Tap(Key.Escape);
        yield return new("keys that steer again", () => !UI_Window_Chat.isChatting);

        yield return Step.Do("the speaker's name", () => UI_ScreenSpaceTransformCanvas.ShowQuickMenu(partner.UUID));
        yield return new("the card", () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true });
        yield return Step.Frames(60);
        yield return Step.Picture("playerCard");
        yield return Step.Press($"{nameof(UI_Window_PlayerCard)}/ChatButton");
        // Exists must be false, so the card has to be gone altogether and not just closing.
        yield return new("the card to close", () => !CoreWindowManager.GetWindow<UI_Window_PlayerCard>().Exists());
        // Say types at whatever has the focus, so an open chat isn't enough; the focus must take
        // keys too.
        yield return new("a line to write on", () => UI_Window_Chat.isChatting && Focus.TakesKeys);
        foreach (var step in Say("How are you?"))
            yield return step;
        // Looks at the last message only. An empty list or a line of our own at the end doesn't
        // match, so this waits for the other side.
        yield return new("a private answer", () => ChatManager.instance!.ConversationBeingRead is { messages: [.., { IsMe: false }] });
        yield return Step.Frames(30);
        yield return Step.Picture("privateChat");
        yield return VisitorLegs.Tap(Key.Escape);
        yield return Step.Frames(10);
        yield return Step.Press($"{Window}/BackButton");
        yield return Step.Frames(40);
        yield return Step.Picture("conversations");
        yield return Step.Press($"{Window}/SettingsToggle");
        yield return Step.Frames(20);
        yield return Step.Picture("chatSettings");
        yield return Step.Press($"{Window}/CloseButton");
        // Holds when there is no window, or when it is neither open nor still closing.
        yield return new("the chat to close", () => Chat.OrNull() is not { IsOpen: true } and not { IsClosing: true });
    }

    /// <summary>
    /// Needs a chat line that takes keys already. The frames before and after typing keep the text
    /// apart from what came before and from the Enter that sends it.
    /// </summary>
    internal static IEnumerable<Step> Say(string words)
    {
        yield return Step.Frames(4);
        yield return Step.Do("words", () => Hand.Type(words));
        yield return Step.Frames(4);
        yield return VisitorLegs.Tap(Key.Enter);
    }
}
