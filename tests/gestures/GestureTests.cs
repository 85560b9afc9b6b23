/*
 * Checks gestures from the wheel and the chat, and the server's answer to them. Three tests drive
 * the player's own client through windows, mouse and chat commands; the last one talks to the
 * server directly in messages. Visitor adds a second client, which shows what others receive.
 * Windows and messages take time to arrive, so the tests wait with Until or Expect instead of
 * looking once.
 */
namespace Tamsel.Gestures.Tests;

/// <summary>The wheel of gestures, and what others see of it.</summary>
public class GestureTests : WorldTest
{
    [Fact]
    public void Others_see_the_gesture_that_a_player_chooses_on_the_wheel()
    {
        Arrive();
        using var guest = Visitor();
        UI_Window_AvatarActionWheel.OpenWindow();
        Press("UI_Window_AvatarActionWheel/Action2");
        // The number by which other clients know the player. The player's own client doesn't have it.
        string player = OnServer(static player => player.ObjectId);
        Until(() =>
        {
            // Residents move, too, and on a busy machine several messages arrive in each frame.
            while (guest.Take(XtCmd.WorldObjectUpdate) is { } move)
            {
                // The message begins with the number of whoever moved and ends with the action, as
                // text. When the queue is empty, the next try goes on with newer messages.
                if (move.PeekString() == player && move.Data[^1] == $"{(int)ActorActionType.Dance}")
                    return true;
            }
            return false;
        }, what: "the dance");
    }

    [Fact]
    public void A_click_beside_the_wheel_closes_it_and_presses_the_button_there()
    {
        Arrive();
        // The bag's button comes last, because its window is looked for after the loop.
        foreach (string name in new[] { "EmoteWheelButton", "InventoryButton" })
        {
            UI_Window_AvatarActionWheel.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_AvatarActionWheel>().OrNull() is { IsOpen: true });
            Run(0.5f);
            var button = (Rect)CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow(name)!.Transform;
            var camera = button.SceneObject.GetInParents<Canvas>()!.Camera!;
            // The centre goes from the button's own space to the world and from there to the
            // screen, where the mouse points.
            var place = camera.WorldToScreen(button.ToWorld(new Vector3(button.Area.Center, 0)));
            Hand.PointAt(new Vector2(place.X, place.Y));
            Hand.Hold(MouseButton.Left);
            Hand.LetGo(MouseButton.Left);
            Until(static () => !CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_AvatarActionWheel)), what: "the wheel's end");
        }
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true }, what: "the bag");
    }

    /// <summary>"No" is a gesture, too.</summary>
    [Fact]
    public void Commands_of_the_chat_reach_players_whose_names_begin_like_a_gesture()
    {
        Arrive();
        var told = new List<string>();
        CoreMessageManager.AddListener<NotificationSentMessage>(message => told.Add(message.notification.Text));
        ChatUtils.Action("/dance");
        Assert.Empty(told);
        // "Nobody" begins with "No", so a search for gestures by their first letters could take
        // this for one. The notice about an unknown player shows that it was read as a command.
        ChatUtils.Action("/block Nobody");
        Until(() => told.Contains(LocalizationChartData.GetString(LocalizationDefDefines.CHAT_UNKNOWNPLAYER)), what: "the search for the name");
    }

    [Fact]
    public void Players_can_only_make_gestures_that_they_have()
    {
        StartGame();
        using var player = Enter(SeedAccounts.Ready);
        player.Send(XtCmd.RoomJoin, Island, "0");
        Assert.True(Expect(player, XtCmd.RoomJoin).ReadSuccess());
        player.Send(XtCmd.WorldReady, "", "");
        // An empty answer refuses the gesture; otherwise its own id comes back.
        foreach (var (gesture, answer) in new[] { ("1", ""), ("43542", "43542") })
        {
            player.Send(XtCmd.AvatarAction, gesture);
            Assert.Equal(answer, Expect(player, XtCmd.AvatarAction).ReadDefId());
        }
    }
}
