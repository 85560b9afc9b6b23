/*
 * Drives the HUD window in a running game: every test starts the game, opens the window, waits for
 * it with Opened and then works it with messages, keys, buttons or simulated touch controls. Two
 * kinds of result are checked. State, such as whether the canvas is drawn or which first steps are
 * ticked, is read from the window's parts after enough frames have passed. Layout is checked by
 * converting controls into areas in the HUD's own space, so that overlaps can be compared
 * directly.
 */
using Tamsel.Ui.Tests;

namespace Tamsel.Hud.Tests;

public class HudTests : UiTest
{
    [Fact]
    public void The_HUD_is_hidden_while_any_feature_hides_it()
    {
        StartGame();
        // Sent before the window exists, so the HUD has to ask for the current state when it
        // opens; it can't rely on having heard the message.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        Assert.False(hud.canvas!.Enabled);
        CoreMessageManager.SendMessage(new HideHUDCommand(true, ["UI_Window_Chat"]));
        // Takes back the first, general hide. The one that spares the chat is left, so the chat
        // may show while other windows and the HUD stay hidden.
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Assert.False(hud.canvas.Enabled);
        Assert.False(HideHUDCommand.IsHidden("UI_Window_Chat"));
        Assert.True(HideHUDCommand.IsHidden("") && HideHUDCommand.IsHidden("UI_Window_Minimap"));
        CoreMessageManager.SendMessage(new HideHUDCommand(false, ["UI_Window_Chat"]));
        // Two hides are sent here but three releases. The surplus one must leave the count at 0
        // and not at -1, or the next hide would have no effect.
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        Assert.True(hud.canvas.Enabled);
        Assert.Equal(0, HideHUDCommand.HideCount);
    }

    [Fact]
    public void Buttons_and_keys_open_what_there_is()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        // Nothing is asserted about J itself; the settings button must simply still work after it.
        Press(Key.J);
        Press("SettingsButton");
        Opened<UI_Window_Settings>();
        Press("UI_Window_Settings/QuitButton");
        Opened<UI_Window_YesNoPopup>();
        Press("NoButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().Exists());
        Press("UI_Window_Settings/CloseButton");
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
        // O is pressed only once gameplay has come back, which may be later than the end of the
        // window.
        Until(() => GameplayIsOn);
        Press(Key.O);
        Opened<UI_Window_Settings>();
        // The same key closes the window that it has opened.
        Press(Key.O);
        Until(() => !CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
        Until(() => GameplayIsOn);

        // The HUD's keys no longer work after it is closed.
        hud.Close();
        Run(1);
        Press(Key.O);
        Run(1);
        // Also catches a window that is still loading, which Exists alone could miss.
        Assert.False(CoreWindowManager.ExistsOrIsLoading("UI_Window_Settings"));
        // The question about quitting was answered with No above, so nothing may have asked the
        // loop to end.
        Assert.False(GameLoop.QuitRequested);
    }

    [Fact]
    public void Prompts_move_out_from_under_a_row_of_buttons()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        Frames(2);
        var space = (Rect)hud.Transform;
        var buttons = new[] { "ChatButton", "VoiceChatButton", "SocialButton" }
            .Select(name => space.AreaOf((Rect)hud.SceneObject.FindBelow(name)!.Transform)).ToList();
        foreach (var button in buttons)
        {
            // An area without size, grown by 70 to each side, makes a prompt of 140 by 140 right
            // over the button. WayOut gives the shift that frees it, and Move applies it.
            var prompt = new Area(button.Center, button.Center).Grow(70);
            var moved = prompt.Move(hud.GetInChildren<HudObstacles>()!.WayOut(space, prompt));
            Assert.True(space.Area.Contains(moved.Min) && space.Area.Contains(moved.Max));
            // Compares with all three buttons, because a way out from under one of them could end
            // on its neighbour.
            Assert.DoesNotContain(buttons, moved.Overlaps);
        }
        // The edges of the screen cut nothing, even where no button is.
        var edge = new System.Numerics.Vector2(space.Area.Left, space.Area.Center.Y);
        // The prompt's centre lies on the left edge, so it reaches from -70 to 70 across it. A
        // shift of 70 to the right just brings it inside.
        Assert.Equal(new System.Numerics.Vector2(70, 0), hud.GetInChildren<HudObstacles>()!.WayOut(space, new Area(edge, edge).Grow(70)));
    }

    /// <summary>
    /// Goes through three starts of the game: the first ticks one step, the second keeps that tick
    /// and finishes the card, and the third has no card any more.
    /// </summary>
    [Fact]
    public void First_steps_get_their_ticks_and_never_return()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        var card = Opened<UI_Window_HUD>().GetInChildren<UI_FirstSteps>()!;
        Assert.Equal("W A S D", card.SceneObject.FindBelow("Walk")!.GetInChildren<UI_KeyHint>()!.Get<Label>()!.Text);
        Press(Key.W);
        Assert.Equal(["Walk"], Done());

        Restart();
        StartGame();
        UI_Window_HUD.OpenWindow();
        // The restart has replaced the window. Done and AssertStays read this variable when they
        // are called, so it has to point to the new card first.
        card = Opened<UI_Window_HUD>().GetInChildren<UI_FirstSteps>()!;
        Frames();
        Assert.Equal(["Walk"], Done());
        Hand.Hold(PadButton.South);
        Frames(2);
        Hand.LetGo(PadButton.South);
        Hand.Push(PadAxis.RightX, 1);
        Frames(2);
        Hand.Push(PadAxis.RightX, 0);
        // The jump came before the look around, but Done lists the steps in the order of the
        // card's children.
        Assert.Equal(["Walk", "LookAround", "Jump"], Done());
        // The card waits until something is gathered, and for the end of a talk.
        AssertStays();
        // The harvest is reported while the HUD is hidden, as in a talk. The card must not vanish
        // unseen and stays until the HUD is back.
        CoreMessageManager.SendMessage(new HideHUDCommand(true));
        CoreMessageManager.SendMessage(new InteractableHarvestedMessage(1, default, "50430"));
        AssertStays();
        CoreMessageManager.SendMessage(new HideHUDCommand(false));
        // A gift would take the key that the card asks for.
        Frames(2);
        Assert.True(UI_FirstSteps.IsPlayerTrying);
        Until(() => !card.SceneObject.Active, 60);
        Assert.False(UI_FirstSteps.IsPlayerTrying);

        Restart();
        StartGame();
        UI_Window_HUD.OpenWindow();
        Assert.Null(Opened<UI_Window_HUD>().GetInChildren<UI_FirstSteps>());

        void AssertStays()
        {
            // 300 frames of 0.1 seconds let 30 seconds of game time pass.
            for (int i = 0; i < 300; i++)
                Frame(0.1f);
            Assert.True(card.SceneObject.Active);
        }

        IEnumerable<string> Done() => card.GetAllInChildren<UI_FirstStep>().Where(step => step.IsDone).Select(step => step.Name);
    }

    [Fact]
    public void Gifts_news_and_further_steps_come_also_to_players_who_never_turn_the_view()
    {
        StartGame();
        UI_Window_HUD.OpenWindow();
        var steps = Opened<UI_Window_HUD>().GetAllInChildren<UI_FirstStep>();
        Press(Key.W);
        Press(Key.Space);
        // The steps still claim the player's attention, which would hold back gifts and news.
        Assert.False(PlayerAttention.IsFree);
        Run(5);
        Assert.Equal("LookAround", Shown());
        // 1250 frames of 0.1 seconds are 125 seconds. By then the step that was never done has
        // made way for the next.
        for (int i = 0; i < 1250; i++)
            Frame(0.1f);
        Assert.True(PlayerAttention.IsFree);
        Assert.Equal("Gather", Shown());

        // Single throws when no step or more than one is visible, so each call also checks that
        // exactly one is shown.
        string Shown() => steps.Single(static step => step.Get<AlphaGroup>()!.Alpha > 0).Name;
    }

    /// <summary>The prompt lies in front of the touch controls. Over the button for jumping, it would take the finger.</summary>
    [Fact]
    public void Prompts_leave_the_touch_controls_free()
    {
        StartGame();
        // Set before the HUD opens, so that the window is built with the touch controls in place.
        TouchTrial.IsOn = true;
        UI_Window_HUD.OpenWindow();
        var hud = Opened<UI_Window_HUD>();
        Frames(2);
        var space = (Rect)hud.Transform;
        var controls = hud.GetInChildren<TamselInputTouchControllerCanvas>()!.SceneObject;
        foreach (string name in new[] { "Stick", "Jump" })
        {
            var control = space.AreaOf((Rect)controls.FindBelow(name)!.Transform);
            var prompt = new Area(control.Center, control.Center).Grow(70);
            Assert.False(prompt.Move(hud.GetInChildren<HudObstacles>()!.WayOut(space, prompt)).Overlaps(control), name);
        }
    }

    /// <summary>On touch screens, the chat begins at the upper left, where the purse is and where finds are told.</summary>
    [Fact]
    public void The_chat_leaves_the_purse_and_finds_free()
    {
        StartGame();
        TouchTrial.IsOn = true;
        UI_Window_HUD.OpenWindow();
        UI_Window_Chat.OpenWindow();
        // Nothing here opens the window for finds; it is expected to come by itself.
        var (hud, finds) = (Opened<UI_Window_HUD>(), Opened<UI_Window_GameplayNotifications>());
        Opened<UI_Window_Chat>();
        NotificationManager.instance!.AddGameplayNotification(new Notification("Shell", null));
        // Gives the new item time to appear and settle before its area is measured.
        Run(0.5f);
        var space = (Rect)hud.Transform;
        var chat = space.AreaOf(HudObstacles.Chat!);
        Assert.False(chat.Overlaps(space.AreaOf((Rect)hud.SceneObject.FindBelow("Money")!.Transform)));
        Assert.False(chat.Overlaps(space.AreaOf((Rect)finds.GetInChildren<UI_GameplayNotificationItem>()!.Transform)));
    }
}
