/*
 * Drives popup windows in a running game and checks how they load, queue, stack, take keys and
 * close. A test starts the game, opens windows through static calls and waits with Opened or
 * Until, because a window comes from a bundle and is not there when the call returns. It then acts
 * through simulated clicks, touches, keys or gamepad buttons and lets the game run on before it
 * checks the outcome. Answers mostly arrive through callbacks that fill a counter or a list, so a
 * lost or doubled answer shows up in the final comparison. OpenWindow and QueueWindow are not
 * interchangeable here: queued windows wait for their turn, opened ones don't.
 */
using System.Numerics;
using Microsoft.AspNetCore.Http;
using Tamsel.Server;

namespace Tamsel.Ui.Tests;

public class WindowTests : UiTest
{
    [Fact]
    public void A_popup_is_loaded_shown_answered_and_gone()
    {
        StartGame();
        int answers = 0;
        UI_Window_OkPopup.OpenWindow("", "The lamp is lit.", "", () => answers++);
        var popup = Opened<UI_Window_OkPopup>();
        Assert.Equal("The lamp is lit.", popup.SceneObject.FindBelow("BodyText")!.Get<Label>()!.Text);
        Assert.Equal("Good to know", popup.SceneObject.FindBelow("TitleText")!.Get<Label>()!.Text);
        Assert.False(GameplayIsOn);

        // The button is selected from the start, so the keys work without a mouse.
        Assert.Equal("OkButton", Focus.Selected!.Name);
        // Two presses follow each other directly, yet answers must end at 1. The second one must
        // not answer a popup that is already on its way out.
        Run(1);
        Press(Key.Enter);
        Press(Key.Enter);
        Until(() => !popup.Exists());
        Assert.Equal(1, answers);
        // Gameplay was off while the popup was open. It gets half a second to come back after the
        // popup is gone.
        Run(0.5f);
        Assert.True(GameplayIsOn);
    }

    /// <summary>On slow machines, a double click can take longer than buttons wait after a click.</summary>
    [Fact]
    public void A_second_click_on_a_closing_window_does_nothing()
    {
        StartGame();
        UI_Window_OkPopup.OpenWindow(inMessage: "Hello");
        var popup = Opened<UI_Window_OkPopup>();
        int clicks = 0;
        var button = popup.GetInChildren<TamselButton>()!;
        // This listener joins the popup's own one, so it counts exactly the clicks that the button
        // lets through.
        button.onClick.Add(() => clicks++);
        button.SimulateClick();
        Assert.True(popup.IsClosing);
        // Read after the first click, so that the comparison also catches a second click that only
        // toggles the button without calling its listeners.
        bool isOn = button.IsOn;
        button.SimulateClick();
        Assert.Equal((1, isOn), (clicks, button.IsOn));
    }

    /// <summary>Fingers don't hit the same point twice.</summary>
    [Theory, InlineData(0.1f, 1), InlineData(0.35f, 1), InlineData(0.9f, 2)]
    public void A_double_tap_turns_one_page_and_two_taps_turn_two(float pause, int pages)
    {
        // The pause runs after each release, so it is the gap between the two taps. With 0.1 and
        // 0.35 the second tap is swallowed and page 1 is shown, with 0.9 it counts and page 2 is
        // shown.
        StartGame();
        SceneObject? steps = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/StepsSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => steps = copy);
        Until(() => steps.Exists());
        // Starting at page 0 makes the selected index equal to the number of pages turned.
        steps!.Get<UI_CasualGameSlideshow>()!.Show(0);
        // Without this wait the first tap could fall into a time when no button takes clicks, and
        // the count would be one too low.
        Until(static () => KxButton.AcceptsClicks);
        var button = (Rect)steps.FindBelow("NextButton")!.Transform;
        // Area is in the button's own coordinates, but touches are sent in those of the screen, so
        // the centre is converted first.
        var middle = button.ToWorld(new Vector3(button.Area.Center, 0));
        for (int tap = 0; tap < 2; tap++)
        {
            // Each tap is a finger of its own, 0 and then 1, and the second lands 12 units to the
            // right of the first.
            Devices.Send(InputEvent.TouchDown(tap, new Vector2(middle.X + 12 * tap, middle.Y)));
            Frames(4);
            Devices.Send(InputEvent.TouchUp(tap));
            Run(pause);
        }
        Assert.Equal(pages, steps.GetInChildren<UI_TabGroup>()!.CurrentSelected);
    }

    /// <summary>The second click of a double click can come while the message of the first one is still loading.</summary>
    [Fact]
    public void A_button_takes_no_second_click_until_its_message_is_there()
    {
        StartGame();
        var (button, other) = (new SceneObject("Ask", rect: true).Add<TamselButton>(), new SceneObject("Other", rect: true).Add<TamselButton>());
        // The handler returns as soon as the message is queued, so there is a stretch in which the
        // click is over and the popup isn't there yet.
        button.onClick.Add(static () => UI_Window_OkPopup.QueueWindow(inMessage: "Hello"));
        Frames(2);
        button.SimulateClick();
        // Only the button that was clicked is held back. The other one shows that the lock isn't
        // global.
        Assert.Equal((false, true), (button.TakesPresses, other.TakesPresses));
        Opened<UI_Window_OkPopup>();
        // The lock ends when the message is open, not when it is closed.
        Assert.True(button.TakesPresses);
    }

    /// <summary>The questions of games are not windows. Their buttons take the keys all the same, and those behind don't.</summary>
    [Fact]
    public void A_question_over_a_game_takes_the_keys()
    {
        StartGame();
        SceneObject? screen = null;
        CoreBundleManager2.InstantiateBundledAsset<SceneObject>(
            "ui/gallery/QuestionSample", null, UI_CanvasRoot.instance!.PopupCanvas.Transform, true, copy => screen = copy);
        Until(() => screen.Exists());
        var (behind, question) = (screen!.FindBelow("Behind")!, screen!.FindBelow("Question")!);
        // The question starts switched off, so that it appears over a selection that already
        // exists and has to take it over.
        question.SetActive(false);
        Frames(2);
        Focus.SelectByKeys(behind);
        question.SetActive(true);
        Frames(2);
        Assert.Equal("Stay", Focus.Selected!.Name);
        // Nothing in the question lies above this button. The selection must stay where it is
        // instead of jumping to a button behind.
        Press(Key.UpArrow);
        Assert.Equal("Stay", Focus.Selected!.Name);
        Press(Key.LeftArrow);
        Assert.Equal("Leave", Focus.Selected!.Name);
        question.SetActive(false);
        Frames(2);
        // The selection from before the question comes back by itself once the question is
        // switched off.
        Assert.Equal(behind, Focus.Selected);
    }

    /// <summary>
    /// Compares the totals after one round with those after 200 more. Even one object, tween or
    /// listener left per round would make a difference of 200.
    /// </summary>
    [Fact]
    public void Two_hundred_openings_leave_nothing_behind()
    {
        StartGame();
        // The first round stays out of the comparison, because whatever is created once and then
        // kept would otherwise look like a leak.
        OpenAndClose();
        Run(1);
        var before = Count();
        for (int i = 0; i < 200; i++)
            OpenAndClose();
        Run(1);
        Assert.Equal(before, Count());
        Assert.True(GameplayIsOn);
        Assert.Null(Focus.Selected);

        void OpenAndClose()
        {
            UI_Window_OkPopup.OpenWindow(inMessage: "Again");
            UI_Window_YesNoPopup.OpenWindow(inMessage: "Again?");
            // Both windows must be ready to close before they are told to. While one is still
            // missing, the null makes its comparison false and the wait goes on.
            Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull()?.CanClose == true
                && CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull()?.CanClose == true);
            CoreWindowManager.CloseAllWindows();
            Frames(2);
        }

        // Tuples compare by value, so a single assert covers all five counts and a failure shows
        // which one has grown.
        static (int Objects, int Tweens, int Waiters, int Windows, int Listeners) Count() =>
            (Objects.Everywhere<Transform>().Count, Tweens.Count,
            Kx.Waiters.WaitController.TrackedWaiters.Count, CoreWindowManager.Windows.Count, CoreMessageManager.coreInstance!.ListenerCount);
    }

    /// <summary>
    /// Separates loading from showing: the routine leaves the window loaded but inactive, and the
    /// later OpenWindow has only to show it.
    /// </summary>
    [Fact]
    public void A_loaded_window_shows_in_the_next_frame()
    {
        StartGame();
        UI_Window_YesNoPopup? window = null;
        GCR.instance!.StartRoutine(
            CoreWindowManager.coreInstance!.LoadBundledWindow<UI_Window_YesNoPopup>(nameof(UI_Window_YesNoPopup), loaded => window = loaded));
        Until(() => window.Exists());
        Assert.False(window!.SceneObject.Active);
        UI_Window_YesNoPopup.OpenWindow(inMessage: "At once");
        Frames();
        // An active window can still be fully transparent, so the alpha must have begun to rise as
        // well.
        Assert.True(window.SceneObject.Active && window.SceneObject.Get<AlphaGroup>()!.Alpha > 0);
    }

    [Fact]
    public void Questions_wait_for_each_other_and_urgent_ones_do_not()
    {
        StartGame();
        UI_Window_YesNoPopup.QueueWindow(inMessage: "First?");
        UI_Window_YesNoPopup.QueueWindow(inMessage: "Second?");
        // Both questions are of the same type, and only the first may be open now. The second is
        // still in the queue.
        var first = Opened<UI_Window_YesNoPopup>();
        // High priority puts this message over the open question instead of behind the second one
        // in the queue.
        CoreWindowManager.QueueOkWindow("Hurry!", CoreWindowManager.QueuePriority.High);
        var urgent = Opened<UI_Window_OkPopup>();
        urgent.Close();
        Run(1);
        // Closing the urgent message must neither close the first question nor let the second one
        // in.
        Assert.True(first.IsOpen);
        first.Close();
        // The first window may still be found while it closes, so the wait asks for an open window
        // that is a different object.
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true } second && second != first);
        Assert.Equal("Second?", CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!.SceneObject.FindBelow("BodyText")!.Get<Label>()!.Text);
    }

    [Fact]
    public void The_same_message_waits_only_once_until_it_is_read()
    {
        StartGame();
        for (int i = 0; i < 3; i++)
            CoreWindowManager.QueueOkWindow("Somebody has withdrawn their request.");
        Opened<UI_Window_OkPopup>().Close();
        // Gives the two repeated messages time to appear, had they been queued as well.
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
        // Once the message has been read, the same text counts as new. Only messages still waiting
        // hold back their double.
        CoreWindowManager.QueueOkWindow("Somebody has withdrawn their request.");
        Opened<UI_Window_OkPopup>();
    }

    [Fact]
    public void A_queued_question_leaves_an_open_one_alone()
    {
        StartGame();
        var answers = new List<string>();
        UI_Window_YesNoPopup.OpenWindow("", "Open?", "", "", yes => answers.Add($"Open? {yes}"));
        var open = Opened<UI_Window_YesNoPopup>();
        UI_Window_YesNoPopup.QueueWindow(inMessage: "Queued?", inResponseCallback: yes => answers.Add($"Queued? {yes}"), prefersNo: true);
        // The two questions share a type, so the queued one is recognised by being open and not
        // the same object as the first.
        Until(() => CoreWindowManager.GetWindow<UI_Window_YesNoPopup>().OrNull() is { IsOpen: true } queued && queued != open);
        // This comes from prefersNo, which puts the first selection on the No button.
        Assert.Equal("NoButton", Focus.Selected!.Name);
        CoreWindowManager.GetWindow<UI_Window_YesNoPopup>()!.BtnClicked_Response(true);
        Run(1);
        Assert.True(open.IsOpen);
        open.BtnClicked_Response(true);
        Run(1);
        // The order proves that each window kept its own callback: the queued question was
        // answered first although it came second.
        Assert.Equal(["Queued? True", "Open? True"], answers);
    }

    /// <summary>Messages that nobody has asked for wait while the player glides. Others don't.</summary>
    [Fact]
    public void A_message_that_waits_for_a_landing_leaves_an_open_one_alone()
    {
        StartGame();
        var read = new List<string>();
        bool glides = true;
        // The delegate reads the local variable each time it is called, so setting glides to false
        // later is enough to release the message.
        CoreWindowManager.NeedsKeys = () => glides;
        CoreWindowManager.QueueOkWindow("Queued", okCallback: () => read.Add("Queued"));
        // Waits only until the message is loaded. It can't be open yet, since it is held back
        // while glides is true.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());
        // Same type as the message that is waiting, but opened directly. It must get a window of
        // its own and not take over the loaded one.
        UI_Window_OkPopup.OpenWindow("", "Open", "", () => read.Add("Open"));
        var open = Opened<UI_Window_OkPopup>();
        glides = false;
        Until(() => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true } queued && queued != open);
        // Neither callback may have run yet, which would happen if the queued message replaced the
        // open one.
        Assert.Empty(read);
        open.Close();
        // No frame passes between Close and this check, so the callback has to run within Close
        // itself.
        Assert.Equal(["Open"], read);
        CoreWindowManager.GetWindow<UI_Window_OkPopup>()!.Close();
        Assert.Equal(["Open", "Queued"], read);
    }

    [Fact]
    public void A_window_that_opens_behind_a_message_gets_the_keys_after_it()
    {
        StartGame();
        UI_Window_OkPopup.OpenWindow(inMessage: "In front");
        var message = Opened<UI_Window_OkPopup>();
        UI_Window_Settings.OpenWindow();
        var behind = Opened<UI_Window_Settings>();
        // Settings was opened later, but a message keeps the focus over it.
        Assert.True(message.IsFocused);
        Press(Key.Escape);
        Until(() => behind.IsFocused);
    }

    [Fact]
    public void A_window_over_the_results_of_a_quest_gets_the_keys()
    {
        StartGame();
        UI_Window_QuestIncompleteSummary.OpenWindow(static _ => { });
        Opened<UI_Window_QuestIncompleteSummary>();
        UI_Window_Settings.OpenWindow();
        // The results give way to a window opened later, unlike the message in the test above,
        // which keeps the focus.
        Assert.True(Opened<UI_Window_Settings>().IsFocused);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void The_key_that_leads_through_talks_also_answers_what_the_player_has_read(bool isQuestion)
    {
        StartGame();
        bool isAnswered = false;
        if (isQuestion)
            UI_Window_YesNoPopup.OpenWindow(inMessage: "Leave?", inResponseCallback: yes => isAnswered = yes);
        else
            UI_Window_OkPopup.OpenWindow(inMessage: "You can leave.", inOkCallback: () => isAnswered = true);
        Until(static () => CoreWindowManager.GetFocusedWindow().Exists());
        // The first press comes 0.7 after the window got the focus and is too early to count as an
        // answer. The second comes after a further 1, at about 1.7, and does answer.
        Run(0.7f);
        Press(Key.E);
        Assert.False(isAnswered);
        Run(1);
        Press(Key.E);
        Assert.True(isAnswered);
    }

    [Fact]
    public void The_key_that_leads_through_talks_does_not_leave_the_results_of_a_quest()
    {
        StartGame();
        UI_Window_QuestIncompleteSummary.OpenWindow(static _ => { });
        var results = Opened<UI_Window_QuestIncompleteSummary>();
        // Longer than the time after which the same key answers a message, so an early press can't
        // be the reason why nothing happens.
        Run(3);
        Press(Key.E);
        Assert.True(results.IsOpen);
        // Enter does close the results, which shows that the window takes keys and ignores just
        // the other one.
        Press(Key.Enter);
        Assert.False(results.IsOpen);
    }

    /// <summary>Whoever presses the key twice in a hurry has seen only the message in front.</summary>
    [Fact]
    public void The_key_that_leads_through_talks_leaves_a_message_that_was_covered_until_now()
    {
        StartGame();
        var read = new List<string>();
        UI_Window_OkPopup.OpenWindow(inMessage: "Behind", inOkCallback: () => read.Add("Behind"));
        Opened<UI_Window_OkPopup>();
        UI_Window_YesNoPopup.OpenWindow(inMessage: "In front", inResponseCallback: _ => read.Add("In front"));
        Opened<UI_Window_YesNoPopup>();
        // Long enough for the message in front to take the key. The one behind has been open even
        // longer by then.
        Run(2);
        Press(Key.E);
        // The waiting time of a message starts when it comes to the front. It has been open for
        // more than 2 but uncovered for only 0.7, so this press is ignored.
        Run(0.7f);
        Press(Key.E);
        Assert.Equal(["In front"], read);
        // Together with the 0.7 from before, the message has now been in front for about 2.2, and
        // the key counts.
        Run(1.5f);
        Press(Key.E);
        Assert.Equal(["In front", "Behind"], read);
    }

    /// <summary>
    /// Adds its line only after the player has answered, so an answer that never comes leaves a gap
    /// in the list.
    /// </summary>
    private static async Task Ask(List<string> answers, string question) =>
        answers.Add($"{question} {await UI_Window_YesNoPopup.Ask(question)}");

    /// <summary>
    /// All four come before the first one has loaded. Each has its own texts and stays visible until the player closes it, and whoever waits for
    /// it hears of that once.
    /// </summary>
    [Theory]
    [InlineData("a button")]
    [InlineData("Escape")]
    [InlineData("all windows close")]
    [InlineData("its object is destroyed")]
    public void Messages_that_come_together_are_all_read_and_answered(string way)
    {
        StartGame();
        var answers = new List<string>();
        UI_Window_OkPopup.OpenWindow("Trade", "First", "Write a letter", () => answers.Add("First"));
        UI_Window_OkPopup.OpenWindow("", "Second", "", () => answers.Add("Second"));
        UI_Window_YesNoPopup.OpenWindow("", "Third?", "", "", yes => answers.Add($"Third? {yes}"));
        // Not awaited, because the answer depends on the closing further down and the test would
        // wait for itself.
        Ask(answers, "Fourth?").FireAndForget();
        Until(() => Open().Count == 4);
        // Sorted, since the order in which the four finish opening is not part of the rule.
        // Mixed-up texts would show in one of the lines.
        Assert.Equal(["First, Trade, Write a letter", "Fourth?, , Yes", "Second, Good to know, Ok", "Third?, , Yes"], Open().Select(Texts).Order());
        Run(1);
        while (Open().Count > 0)
        {
            // The window now in front gets time to become fully visible before its alpha is
            // checked.
            Run(0.3f);
            var front = (UI_Window)CoreWindowManager.GetFocusedWindow()!;
            Assert.Equal(1, front.Get<AlphaGroup>()!.Alpha);
            // Closes one window per pass, except when all windows close: then the first pass ends
            // all four and the loop is over.
            Close(front);
            Until(() => !front.Exists());
        }
        Run(0.3f);
        // The list is the same for each way of closing, so a question that is merely closed or
        // destroyed counts as answered with no. Exactly four entries also rule out double answers.
        Assert.Equal(["First", "Fourth? False", "Second", "Third? False"], answers.Order());
        Assert.True(GameplayIsOn);

        static List<UI_Window> Open() => [.. CoreWindowManager.Windows.Where(static window => window is IMessageWindow && window.IsOpen)];

        // Looks at inactive labels too and takes the last one of each name, so the result doesn't
        // depend on a label being visible.
        static string Texts(UI_Window popup) => string.Join(", ", new[] { "BodyText", "TitleText", "Caption" }.Select(name =>
            popup.GetAllInChildren<Label>(inactive: true).Last(label => label.Name == name).Text));

        void Close(UI_Window popup)
        {
            switch (way)
            {
                case "a button": popup.GetInChildren<TamselButton>()!.SimulateClick(); break;
                case "Escape": Press(Key.Escape); break;
                case "all windows close": CoreWindowManager.CloseAllWindows(); break;
                // Goes past Close altogether. Whoever waits must still get an answer.
                default: popup.SceneObject.Destroy(); break;
            }
        }
    }

    [Fact]
    public void A_missing_window_is_reported_once_and_blocks_nothing()
    {
        StartGame();
        bool called = false;
        // The callback must not run for a window that doesn't exist, not even with null.
        CoreWindowManager.OpenWindow("UI_Window_Nowhere", _ => called = true);
        CoreWindowManager.QueueWindow("UI_Window_Nowhere");
        // Queued behind the missing window, so it opens only if the failure frees the queue.
        UI_Window_OkPopup.QueueWindow(inMessage: "Next");
        Opened<UI_Window_OkPopup>();
        Press("UI_Window_OkPopup/OkButton");
        Run(1);
        Assert.False(called);
        // One report for the opened and one for the queued window.
        ExpectError("Unable to load bundled window: UI_Window_Nowhere");
        ExpectError("Unable to load bundled window: UI_Window_Nowhere");
    }

    /// <summary>The bundle of a closed window is unloaded after a few seconds.</summary>
    [Fact]
    public void A_window_can_be_opened_again_just_before_its_bundle_is_unloaded()
    {
        StartGame();
        // Reopens 0, 1, 2 and 3 frames after the time has almost run out, so that the attempts
        // fall on different moments around the unloading.
        for (int frames = 0; frames < 4; frames++)
        {
            UI_Window_YesNoPopup.OpenWindow(inMessage: "Again");
            Opened<UI_Window_YesNoPopup>().Close(true, false);
            var entry = CoreBundleManager2.LoadedAssetBundles[BundleLoadType.InstantiateAsset].Values
                .Single(entry => entry.bundleID.EndsWith(nameof(UI_Window_YesNoPopup)));
            // The lower bound matters: a negative value would pass a plain "less than" check
            // without the countdown being near its end.
            Until(() => entry.TimeLeft is >= 0 and < 0.11f);
            Frames(frames);
        }
        UI_Window_YesNoPopup.OpenWindow(inMessage: "Again");
        Opened<UI_Window_YesNoPopup>();
    }

    [Fact]
    public void A_damaged_window_is_told_to_the_player()
    {
        StartGame();
        // Every path with this name gets 1000 bytes that are no bundle. For other paths the
        // function returns null.
        Part<ContentServer>().Interception = (path, _) => path.Contains("yesnopopup")
            ? Results.Bytes(new byte[1000]) : null;
        var answers = new List<string>();
        Ask(answers, "Never seen?").FireAndForget();
        var popup = Opened<UI_Window_OkErrorPopup>();
        // The waiting task ends with no instead of hanging, and the error popup tells the player
        // why.
        Assert.Equal(["Never seen? False"], answers);
        Assert.StartsWith("This cannot be opened", popup.SceneObject.FindBelow("BodyText")!.Get<Label>()!.Text);
        Press("UI_Window_OkErrorPopup/OkButton");
        Until(() => !popup.Exists());
        ExpectError("failed due to");
        ExpectError("Failed to download: UI/Windows/UI_Window_YesNoPopup");
        ExpectError("Unable to load bundled window: UI_Window_YesNoPopup");

        // A player without a connection has just lost it. That has its own message.
        UserManager.Me = new MyUserInfo("me", "", "");
        // Forgets the failed download, so that the second opening is tried afresh and reports its
        // own error.
        CoreBundleManager2.ClearFailedBundles();
        UI_Window_YesNoPopup.OpenWindow(inMessage: "Never seen");
        UntilError("Unable to load bundled window: UI_Window_YesNoPopup");
        Run(2);
        // Covers a popup that is still loading too, which a search among open windows would miss.
        Assert.False(CoreWindowManager.ExistsOrIsLoading(nameof(UI_Window_OkErrorPopup)));
        ExpectErrors("Unable to load bundled window: UI_Window_YesNoPopup");
    }

    [Fact]
    public void Enter_answers_a_message_even_after_a_click_beside_it()
    {
        StartGame();
        UI_Window_OkPopup.OpenWindow(inMessage: "Hello");
        var popup = Opened<UI_Window_OkPopup>();
        Run(1);
        // A point near the corner of the screen, away from the popup's button.
        Devices.Send(InputEvent.MouseTo(new System.Numerics.Vector2(5, 5)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Frames();
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        // The click beside the button must not cost the popup its answer by Enter.
        Press(Key.Enter);
        Until(() => !popup.Exists());
    }

    [Fact]
    public void The_press_that_answers_a_message_does_nothing_in_the_game_behind_it()
    {
        ConnectGamepad();
        StartGame();
        // Each pair presses and releases one input. Both inputs are held for several frames over
        // an open popup.
        foreach (var (press, letGo) in new (Action, Action)[]
        {
            (static () => Hand.Hold(PadButton.South), static () => Hand.LetGo(PadButton.South)),
            (static () => Hand.Hold(Key.Space), static () => Hand.LetGo(Key.Space)),
        })
        {
            UI_Window_OkPopup.OpenWindow(inMessage: "Hello");
            var popup = Opened<UI_Window_OkPopup>();
            Run(1);
            Assert.False(GameKeys.Act.WasPressed);
            press();
            // Checks several frames while the input is held, because the popup may begin to close
            // within them and the press could then reach the game late.
            for (int i = 0; i < 3; i++)
            {
                Frames();
                Assert.False(GameKeys.Act.WasPressed);
            }
            letGo();
            Press(Key.Enter); // for keys that don't press buttons
            Until(() => !popup.Exists());
        }
        // The counter-check: without a message the same button does trigger the action, so the
        // checks above can't pass just because the input is dead.
        Hand.Hold(PadButton.South);
        Frames();
        Assert.True(GameKeys.Act.WasPressed);
    }

    [Fact]
    public void Escape_closes_one_window_at_a_time_from_the_front()
    {
        StartGame();
        UI_Window_YesNoPopup.OpenWindow(inMessage: "Behind");
        var behind = Opened<UI_Window_YesNoPopup>();
        UI_Window_OkPopup.OpenWindow(inMessage: "In front");
        var front = Opened<UI_Window_OkPopup>();
        Run(1);
        Press(Key.Escape);
        Press(Key.Escape); // counts as the same press within a quarter of a second
        Run(1);
        // The two presses closed one window, not two.
        Assert.True(!front.Exists() && behind.IsOpen);
        Assert.True(behind.IsFocused);
        Press(Key.Escape);
        Until(() => !behind.Exists());
    }

    private sealed class Game : BehaviourBase
    {
        internal int Questions { get; private set; }

        internal void AskToLeave() => Questions++;
    }

    [Fact]
    public void A_game_that_begins_behind_a_message_gets_the_back_button_after_it()
    {
        StartGame();
        UI_Window_OkPopup.OpenWindow(inMessage: "Well done");
        var message = Opened<UI_Window_OkPopup>();
        var game = new SceneObject("Game").Add<Game>();
        // The handler is pushed while the message is open and is therefore the newest, but the
        // message still comes first.
        BackButtonHandler.Push(game.AskToLeave);
        Run(1);
        Press(Key.Escape);
        Until(() => !message.Exists());
        // The press that closed the message must not also reach the game.
        Assert.Equal(0, game.Questions);
        Run(1);
        Press(Key.Escape);
        Assert.Equal(1, game.Questions);
    }

    [Fact]
    public void Back_on_a_gamepad_closes_the_window_in_front_only()
    {
        ConnectGamepad();
        StartGame();
        UI_Window_YesNoPopup.OpenWindow(inMessage: "Behind");
        var behind = Opened<UI_Window_YesNoPopup>();
        // Large windows handle the back action themselves.
        Action close = behind.Close;
        // Registers the same delegate that is unregistered at the end. The window behind could now
        // close on a press meant for the one in front.
        TamselInputManager.instance!.RegisterAction(InputMapConsts.UIBack, close);
        UI_Window_OkPopup.OpenWindow(inMessage: "In front");
        var front = Opened<UI_Window_OkPopup>();
        Run(1);
        Back();
        Until(() => !front.Exists());
        Run(1);
        Assert.True(behind.IsOpen);
        UI_Window_OkPopup.OpenWindow(inMessage: "In front again");
        front = Opened<UI_Window_OkPopup>();
        Run(1);
        // Escape takes another way than the gamepad button, so the same rule is checked for both.
        Press(Key.Escape);
        Until(() => !front.Exists());
        Run(1);
        Assert.True(behind.IsOpen);
        // With nothing in front any more, the registered action gets the press and closes the
        // window.
        Back();
        Until(() => !behind.Exists());
        TamselInputManager.instance.UnregisterAction(InputMapConsts.UIBack, close);

        static void Back()
        {
            // The button is held for a frame so that the game sees the press, and a frame follows
            // so that it sees the release.
            Hand.Hold(PadButton.East);
            Frames();
            Hand.LetGo(PadButton.East);
            Frames();
        }
    }
}
