/*
 * Writes to a resident, waits for the notification banner that follows, and then opens the log
 * until nothing counts as unread. The banner has to go before the log is opened, and the tour ends
 * only once the log's window is gone.
 */
using Tamsel.Engine;

namespace Tamsel.App;

/// <summary>Gets a notification about a new message, and reads it in the log of notifications.</summary>
internal sealed class NewsTour : Tour
{
    private const string Log = nameof(UI_Window_Notifications);

    internal override int Order => 60;

    private static UI_Window_SystemNotifications? Banner => CoreWindowManager.GetWindow<UI_Window_SystemNotifications>();
    /// <summary>
    /// Looked up anew at each use, and null while no avatar with a user is present. The first step
    /// waits for one, which is why the second may dereference it.
    /// </summary>
    private static UserInfo? Neighbour => Objects.All<Avatar_Network>().FirstOrDefault(static avatar => avatar.User is not null).OrNull()?.User;

    internal override IEnumerable<Step> Steps()
    {
        yield return new("a neighbour", static () => Neighbour is not null);
        // This step is done before the letter is sent, as nobody awaits the task. The wait for the
        // banner covers the delay.
        yield return Step.Do("a letter", static () => Write(Neighbour!.UUID).FireAndForget());
        yield return new("news", static () => Banner.OrNull() is { IsOpen: true });
        yield return Step.Frames(40);
        yield return Step.Picture("news");
        yield return new("the news to go", static () => !Banner.Exists());
        yield return Step.Press($"{nameof(UI_Window_HUD)}/NotificationsButton");
        yield return new("the log", static () => CoreWindowManager.GetWindow<UI_Window_Notifications>().OrNull() is { IsOpen: true });
        yield return Step.Frames(30);
        yield return Step.Picture("newsLog");
        yield return new("all of it read", static () => NotificationManager.instance!.GetUnreadNotificationCount() == 0);
        yield return Step.Press($"{Log}/CloseButton");
        yield return new("the log to close", static () => !CoreWindowManager.GetWindow<UI_Window_Notifications>().Exists());
    }

    private static async Task Write(string uuid)
    {
        // Without a conversation nothing is sent, and the tour is left waiting for news.
        if (await ChatManager.GetOrCreateConversation(uuid) is { } conversation)
            ChatManager.SendMessage("Hello!", conversation.id, uuid);
    }
}
