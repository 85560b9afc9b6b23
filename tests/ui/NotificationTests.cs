/*
 * Checks that finds of the same name are added up and that only a few are shown at once. Find
 * queues a find, and Said reads the texts of the toasts now in the window.
 */
namespace Tamsel.Ui.Tests;

/// <summary>What the player is told in passing.</summary>
public class NotificationTests : UiTest
{
    private static void Find(string name, int count) =>
        NotificationManager.instance!.AddGameplayNotification(new Notification(name, null).SetQuantity(count));

    private static string[] Said(SceneObject window) =>
        [.. window.GetAllInChildren<UI_GameplayNotificationItem>().Select(toast => string.Join(' ', toast.SceneObject.GetAllInChildren<KxTextLabel>().Select(label => label.Text)))];

    [Fact]
    public void Finds_are_counted_and_take_turns()
    {
        StartGame();
        var window = Opened<UI_Window_GameplayNotifications>();
        foreach (string name in (string[])["Apple", "Berry", "Clover", "Daisy", "Elder"])
            Find(name, 1);
        Find("Berry", 2);
        Find("Elder", 4);
        Frames();
        // Only three fit. Berry counts 1 + 2 while shown, and Elder reaches 1 + 4 while still
        // waiting its turn.
        Assert.Equal(["+1 Apple", "+3 Berry", "+1 Clover"], Said(window.SceneObject));
        Until(() => Said(window.SceneObject) is ["+1 Daisy", "+5 Elder"]);
        Until(() => Said(window.SceneObject).Length == 0);
    }
}
