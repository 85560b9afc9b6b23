/*
 * Plays the game through simulated keys, gamepad, mouse and touch, and checks which window opens
 * or closes, what is selected, and whether the creature obeys. Tests begin with Arrive, and those
 * with a gamepad call ConnectGamepad before it. Then they alternate between input and waiting:
 * Until waits for a condition, while Run and Frames let time pass. The broad tests walk through
 * the static tables of windows, whose entries for the player card and the report read _friend, so
 * a test must set that before it opens them. CheckPages and Check follow the arrow keys through a
 * window and collect faults, which the tests assert in one go.
 */
using System.Numerics;

namespace Tamsel.Hud.Tests;

/// <summary>Players without a mouse reach every control of every window.</summary>
public class WindowKeyTests : WorldTest
{
    /// <summary>
    /// Name is the key for CoreWindowManager.GetWindow, so it has to be the name of the window that
    /// Open brings up; otherwise the wait after Open never ends well. The lambdas also put off
    /// their arguments: the table is built while _friend is still null, and the shops and the
    /// current look are looked up only when a window opens.
    /// </summary>
    private static readonly (string Name, Action Open)[] _windows =
    [
        (nameof(UI_Window_Settings), UI_Window_Settings.OpenWindow),
        (nameof(UI_Window_Hotkeys), UI_Window_Hotkeys.OpenWindow),
        (nameof(UI_Window_ControlTypesInfo), UI_Window_ControlTypesInfo.OpenWindow),
        (nameof(UI_Window_Notifications), () => UI_Window_Notifications.OpenWindow()),
        (nameof(UI_Window_ExpandedMinimap), UI_Window_ExpandedMinimap.OpenWindow),
        (nameof(UI_Window_AvatarActionWheel), UI_Window_AvatarActionWheel.OpenWindow),
        (nameof(UI_Window_Social), UI_Window_Social.OpenWindow),
        (nameof(UI_Window_FindPlayer), UI_Window_FindPlayer.OpenWindow),
        (nameof(UI_Window_PlayerCard), () => UI_Window_PlayerCard.OpenWindow(_friend!.UUID)),
        (nameof(UI_Window_ReportPlayer), () => UI_Window_ReportPlayer.OpenWindow(_friend!)),
        (nameof(UI_Window_Inventory), UI_Window_Inventory.OpenWindow),
        (nameof(UI_Window_Shop_Clothing), () => UI_Window_Shop_Clothing.OpenWindow(FindShop(ShopDefDefines.CLOTHIER))),
        (nameof(UI_Window_Shop_Ingredient), () => UI_Window_Shop_Ingredient.OpenWindow(FindShop(ShopDefDefines.BASICINGREDIENTSHOP))),
        (nameof(UI_Window_Shop_Furniture), () => UI_Window_Shop_Furniture.OpenWindow(FindShop(ShopDefDefines.FURNITURE))),
        (nameof(UI_Window_Shop_Dye), () => UI_Window_Shop_Dye.OpenWindow(FindShop(ShopDefDefines.DYE))),
        (nameof(UI_Window_Shop_Uncrafting), UI_Window_Shop_Uncrafting.OpenWindow),
        (nameof(UI_Window_Inspirations), UI_Window_Inspirations.OpenWindow),
        (nameof(UI_Window_CreatureCustomization), UI_Window_CreatureCustomization.OpenWindow),
        (nameof(UI_Window_SelectDecal), UI_Window_SelectDecal.OpenWindow),
        (nameof(UI_Window_SaveAvatarLook), () => UI_Window_SaveAvatarLook.OpenWindow(UserManager.Me!.ActiveAvatarLookItem)),
        (nameof(UI_Window_SelectStartingAvatar), UI_Window_SelectStartingAvatar.OpenWindow),
        (nameof(UI_Window_AccountCreation), UI_Window_AccountCreation.OpenWindow),
        (nameof(UI_Window_ResetPassword), () => UI_Window_ResetPassword.OpenWindow("")),
        (nameof(UI_Window_DemoWelcome), UI_Window_DemoWelcome.OpenWindow),
    ];

    /// <summary>They come up while the player walks.</summary>
    private static readonly (string Name, Action Open)[] _questions =
    [
        (nameof(UI_Window_YesNoPopup), () => UI_Window_YesNoPopup.OpenWindow("Title", "Question")),
        (nameof(UI_Window_YesNoDontAskAgain), () => UI_Window_YesNoDontAskAgain.OpenWindow("Title", "Question")),
        (nameof(UI_Window_OkPopup), () => UI_Window_OkPopup.OpenWindow("Title", "Message")),
        (nameof(UI_Window_SeasonPassExpirationWarning), UI_Window_SeasonPassExpirationWarning.QueueWindow),
        (nameof(UI_Window_ControlTypesInfo), UI_Window_ControlTypesInfo.OpenWindow),
    ];

    /// <summary>
    /// Pressed one after another in front of each window, with a single comparison after the last.
    /// A fault therefore says "shortcuts" and doesn't tell which key it was.
    /// </summary>
    private static readonly Key[] _worldKeys =
        [Key.E, Key.J, Key.O, Key.C, Key.T, Key.P, Key.I, Key.X, Key.V, Key.N, Key.K, Key.U, Key.H, Key.LeftArrow];

    /// <summary>
    /// What each button opens while the creature is free to walk. The test goes through them in
    /// this order and closes each window before it taps the next button.
    /// </summary>
    private static readonly (PadButton Button, string Window)[] _padButtons =
    [
        (PadButton.Start, nameof(UI_Window_Settings)),
        (PadButton.Up, nameof(UI_Window_Inventory)),
        (PadButton.Right, nameof(UI_Window_AvatarActionWheel)),
        (PadButton.Left, nameof(UI_Window_Social)),
        (PadButton.North, nameof(UI_Window_Notifications)),
        (PadButton.Back, nameof(UI_Window_ExpandedMinimap)),
        (PadButton.RightShoulder, nameof(UI_Window_CreatureCustomization)),
        (PadButton.RightStick, nameof(UI_Window_Chat)),
    ];

    /// <summary>
    /// Static, because the lambdas in the static table can't reach a field of the instance. It is
    /// null until a test sets it, and opening the player card before that throws.
    /// </summary>
    private static UserInfo? _friend;

    private static ShopContentDefComponent? FindShop(string id) => ShopChartData.GetDefComponentWithDefID<ShopContentDefComponent>(id);

    /// <summary>
    /// Every window gets its turn in the same world, and faults are gathered instead of asserted on
    /// the spot, so one bad window doesn't hide those after it.
    /// </summary>
    [Fact]
    public void Arrow_keys_reach_every_control_of_every_window()
    {
        Arrive();
        Visitor();
        // The visitor has to be there first. This must also come before the loop, as two entries
        // of the table read the field when they open.
        _friend = Other("Friend").User!;
        var faults = new List<string>();
        foreach (var (name, open) in _windows)
        {
            open();
            // Opening takes a while, so the window may be missing or not yet open in the first
            // frames. The name goes along to tell in a failure which window never came.
            Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: name);
            Run(1);
            var window = CoreWindowManager.GetWindow(name)!;
            // The form for new accounts takes the place of the login, which is silent, too.
            if (window is not UI_Window_AccountCreation && !window.GetInChildren<TamselAudioBehaviour>().Exists())
                faults.Add($"{name}: opens without a sound");
            CheckPages(window, name, faults);
            // The next window must start without this one, or its controls and its selection would
            // mix with those of the window before.
            window.Close(true, false);
            Run(1);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>
    /// Two windows are checked for reachable controls, then a seed is planted with nothing but the
    /// keyboard. Planting relies on the selection that the first half has checked.
    /// </summary>
    [Fact]
    public void Keys_reach_every_tool_for_decorating_and_plant_seeds()
    {
        Arrive();
        // Nobody awaits the request, so only the wait for the level shows that it has worked.
        SanctuaryXtHandler.RequestJoinMySanctuary().FireAndForget();
        UntilIn(LevelDefDefines.SANCTUARY);
        // The interior and its boxes can appear later than the level itself. The planter and the
        // plots below are looked up without another wait, so both must be there by now.
        Until(static () => SanctuaryGreenHouse.instance.OrNull()?.interior.OrNull() is { sanctuaryGreenHouseBoxes.Count: > 0 },
            what: "the greenhouse");
        Run(1);
        var faults = new List<string>();
        UI_Window_SanctuaryDecorate.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>().OrNull() is { IsOpen: true });
        Run(1);
        CheckPages(CoreWindowManager.GetWindow<UI_Window_SanctuaryDecorate>()!, "decorating", faults);
        UI_Window_SanctuaryDecorate.CloseWindow();
        Run(1);

        var house = SanctuaryGreenHouse.instance!.interior!;
        // Finishing the interaction with the planter's place opens the greenhouse window, without
        // the creature having to walk there. If no place has the type Planter, the test fails
        // here.
        house.cameraInteractables.Find(static place => place.cameraType == SanctuaryGreenHouseBox.EType.Planter)!
            .RequestInteraction(Interactable.EInteractableMessage.Finish);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>().OrNull() is { IsOpen: true });
        Run(1);
        var window = CoreWindowManager.GetWindow<UI_Window_SanctuaryGreenhouse>()!;
        // Check and not CheckPages, which would press an arrow key if nothing were selected. Here
        // the window itself has to select one of its controls when it opens.
        Check(window, "greenhouse", faults);
        // Asserted before planting, because Enter below goes to whatever is selected. With a wrong
        // selection, the later failures would mislead.
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.NotNull(Focus.Selected!.Get<UI_SanctuaryGreenhousePlot>());
        // Enter on the plot offers the seeds. The first seed is chosen next, and then the button
        // among its details plants it.
        Press(Key.Enter);
        Run(0.5f);
        Choose(window.GetInChildren<UI_LazyListItem_SeedSelection>()!.SceneObject);
        Choose(window.SceneObject.FindBelow("Details")!.GetInChildren<TamselButton>()!.SceneObject);
        // Counts over the plots of all boxes, so it fails if nothing was planted and also if one
        // round of presses planted twice.
        Assert.Single(house.sanctuaryGreenHouseBoxes.SelectMany(static box => box.plots), static plot => plot.HasPlanted());
        // The next plot is selected at once.
        Assert.NotNull(Focus.Selected!.Get<UI_SanctuaryGreenhousePlot>());

        // Selects as the arrow keys would, presses Enter, and then waits, because the next choice
        // looks for controls that the window shows only after this one.
        static void Choose(SceneObject control)
        {
            Focus.SelectByKeys(control);
            Press(Key.Enter);
            Run(0.7f);
        }
    }

    /// <summary>
    /// Opens each window in first person and sends it the shortcuts of the world, a push of the
    /// stick and a button of the gamepad. Questions also get Enter and A, which answer them.
    /// Nothing but the window itself may react.
    /// </summary>
    [Fact]
    public void A_press_in_a_window_does_nothing_in_the_world_behind_it()
    {
        ConnectGamepad();
        Arrive();
        Visitor();
        _friend = Other("Friend").User!;
        GameSettingsManager.instance!.ControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        Run(1);
        // First person must really have locked the cursor. Otherwise the check in the loop, that a
        // window frees it, would pass without proving anything.
        Assert.True(Cursor.IsLocked);
        var faults = new List<string>();
        // UI_Window_ControlTypesInfo is in both tables, so it comes up twice. As questions are
        // recognised by name, it is treated as one both times.
        foreach (var (name, open) in _windows.Concat(_questions))
        {
            Until(() => IsFree, what: $"the keys to come back before {name}");
            Open();
            Run(0.5f);
            if (Cursor.IsLocked)
                faults.Add($"{name}: no cursor in first person");
            // Taken once the window is open, so the window itself doesn't count as something that
            // a key has opened, not even after it was closed and opened again.
            var before = Shown();
            // Position before any press, to be compared after the stick was pushed. The creature
            // has to be at rest here, which the wait for the keys before each window helps with.
            var place = Avatar_Local.instance!.Transform.Position;
            foreach (var key in _worldKeys)
            {
                // Each key has to meet the window in front. If the last one closed it, the next
                // would rightly work in the world and be reported as a fault.
                Press(key);
                // The key that opens some windows also closes them.
                if (CoreWindowManager.GetWindow(name).OrNull() is not { IsOpen: true })
                    Open();
            }
            // Pushes the stick forward for 0.3 seconds and lets it go again. Without the second
            // call the creature would walk as soon as the window closes.
            Hand.Push(PadAxis.LeftY, 1);
            Run(0.3f);
            Hand.Push(PadAxis.LeftY, 0);
            Tap(PadButton.Right);
            Compare("shortcuts");
            // Enter and A close a question by answering it, and the same press could then reach
            // the world, where it might open something or make the creature jump. The question has
            // to be opened again between the two, since the first answer has used it up.
            if (_questions.Any(question => question.Name == name))
            {
                Press(Key.Enter);
                Compare("Enter");
                Open();
                Tap(PadButton.South);
                Compare("A");
            }
            // Height is left out, so a creature that settles on the ground or jumps isn't taken
            // for one that walks. The small tolerance of 0.05 allows for the last bit of movement.
            if (Vector3.Distance(place with { Y = 0 }, Avatar_Local.instance.Transform.Position with { Y = 0 }) > 0.05f)
                faults.Add($"{name}: a gamepad's stick also walks");
            // An answered question may be gone already, hence the null check.
            CoreWindowManager.GetWindow(name).OrNull()?.Close(true, false);

            // A window of the same name may still be closing after a press. Waiting for its end
            // first keeps the second wait from seeing the old window instead of the new one.
            void Open()
            {
                Until(() => CoreWindowManager.GetWindow(name).OrNull() is not { IsClosing: true });
                open();
                Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: name);
            }

            // Adds a fault for each window that wasn't shown before the presses, and for a jump.
            // Windows that have closed in the meantime don't count, as Except only keeps what is
            // new.
            void Compare(string presses)
            {
                bool jumps = false;
                // A jump or a window may come some frames after the press, so 20 frames are
                // watched. The flag stays set once the creature has left the ground: if it jumps
                // in frame 3 and has landed by frame 15, that still counts.
                for (int i = 0; i < 20; i++)
                {
                    Frames();
                    jumps |= !Avatar_Local.instance!.IsGrounded;
                }
                string opened = string.Join(", ", Shown().Except(before));
                if (opened.Length > 0 || jumps)
                    faults.Add($"{name}: {presses} also opened {opened}{(jumps ? ", and the creature jumped" : "")}");
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // Names of what is open or on its way, without the overlay layer, whose windows may come
        // and go without any key.
        static HashSet<string> Shown() => [.. CoreWindowManager.Windows.Where(static window => window.Exists() && window.IsOpenOrOpening
            && window.UILayer != CoreWindowManager.UILayer.Overlay).Select(static window => window.Name)];
    }

    /// <summary>The button that closes the bag lies over the one for the settings.</summary>
    [Theory, InlineData(0.1f, false), InlineData(0.35f, false), InlineData(0.9f, true)]
    public void Only_a_click_that_is_not_part_of_a_double_click_presses_what_lay_behind_a_window(float pause, bool isMeant)
    {
        Arrive();
        UI_Window_Inventory.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        Run(1);
        // The pointer is placed once and stays, so the second click hits whatever lies there after
        // the first has closed the bag.
        Assert.True(Hand.PointAt("UI_Window_Inventory/CloseButton"));
        for (int i = 0; i < 2; i++)
        {
            // Both clicks are followed by the same pause. After 0.1 or 0.35 seconds the second one
            // still belongs to a double click and is ignored; after 0.9 seconds it is meant for
            // the settings, which open.
            Hand.Hold(MouseButton.Left);
            Frames(2);
            Hand.LetGo(MouseButton.Left);
            Run(pause);
        }
        Run(1);
        // The bag closes with every pause. Only what happens to the second click differs.
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Inventory>().Exists());
        Assert.Equal(isMeant, CoreWindowManager.GetWindow<UI_Window_Settings>().Exists());
    }

    /// <summary>
    /// Four windows, two keys and two orders of opening make 16 rounds. In each, the first press
    /// must take the message and leave the window, even if the window was opened later.
    /// </summary>
    [Fact]
    public void One_press_closes_one_thing_and_what_is_in_front_goes_first()
    {
        Arrive();
        var faults = new List<string>();
        string[] some = [nameof(UI_Window_Settings), nameof(UI_Window_Social), nameof(UI_Window_Inventory), nameof(UI_Window_ExpandedMinimap)];
        foreach (var (name, open) in _windows.Where(window => some.Contains(window.Name)))
        {
            foreach (var key in new[] { Key.Escape, Key.Enter })
            {
                foreach (bool isMessageFirst in new[] { true, false })
                {
                    if (!isMessageFirst)
                        OpenWindow(name, open);
                    OpenWindow(nameof(UI_Window_OkPopup), static () => UI_Window_OkPopup.OpenWindow(inMessage: "Well done"));
                    if (isMessageFirst)
                        OpenWindow(name, open);
                    Press(key);
                    Run(1);
                    // Only one outcome is right: message gone, window still there. If the window
                    // is still there in a fault, the message must have stayed, so the press closed
                    // nothing; otherwise it closed the window.
                    if (IsOpen(nameof(UI_Window_OkPopup)) || !IsOpen(name))
                        faults.Add($"{key} with {name} {(isMessageFirst ? "after" : "before")} a message: it closed "
                            + (IsOpen(name) ? "nothing" : name));
                    // After a faulty round the message may still be open. It is removed so that
                    // the next Escape meets the window alone and the second check stays
                    // meaningful.
                    CoreWindowManager.CloseWindow(nameof(UI_Window_OkPopup), false);
                    // Escape in both cases, whichever key closed the message: with nothing in
                    // front any more, it must now reach the window.
                    Press(Key.Escape);
                    Run(1);
                    if (IsOpen(name))
                        faults.Add($"{name} stayed open after {key}");
                    // Cleans up if Escape failed, or the window would already be open in the next
                    // round.
                    CoreWindowManager.CloseWindow(name, false);
                    Run(0.5f);
                }
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));

        // A window that is still opening counts as open; one that is missing doesn't.
        static bool IsOpen(string name) => CoreWindowManager.GetWindow(name).OrNull() is { IsOpenOrOpening: true };

        // Waits for the window to open and for another second, so that the second window really
        // comes after the first. Opened at once, they could finish in either order.
        void OpenWindow(string name, Action open)
        {
            open();
            Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: name);
            Run(1);
        }
    }

    /// <summary>The leader of a party can take a player along who is writing, and the new land begins with a talk.</summary>
    [Fact]
    public void Escape_in_a_talk_closes_no_window_behind_it()
    {
        Arrive();
        UI_Window_Feedback.OpenWindow(FeedbackCategory.Other);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true });
        // The smallest talk there is: open the dialog, say one line, close the dialog. It stops at
        // the line until the player goes on, which gives the test time to press Escape.
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Welcome.") }, new CloseDialogWindow()],
        }).StartGraph();
        // Escape must come while the talk waits for the player. Any earlier, the window behind
        // could still have the keys.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Dialog>().OrNull() is { IsWaitingForNext: true });
        Run(0.5f);
        Press(Key.Escape);
        Run(1);
        // Only the window behind matters here; what Escape does to the talk is left open.
        Assert.True(CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true });
    }

    /// <summary>Help leaves the keys to a player who writes beside it, except for Escape.</summary>
    /// <param name="hasBegun">Whether the player was in the text field before the help opened.</param>
    /// <param name="clicks">Whether the player closes the help with its button.</param>
    [Theory, InlineData(true, false), InlineData(false, false), InlineData(false, true)]
    public void Escape_closes_the_help_beside_a_text_field_before_the_window(bool hasBegun, bool clicks)
    {
        Arrive();
        UI_Window_FindPlayer.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_FindPlayer>().OrNull() is { IsOpen: true });
        Run(0.5f);
        var field = CoreWindowManager.GetWindow<UI_Window_FindPlayer>()!.GetInChildren<InputField>()!;
        // The window puts the player into its text field when it opens. Taking the selection away
        // shows the help to a player who isn't writing yet and enters the field only afterwards.
        if (!hasBegun)
            Focus.Select(null);
        UI_Window_TutorialPopup.OpenWindow(BaseDef.GetDef(CraftableItemDefDefines.HELP_WELCOME, true));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_TutorialPopup>().OrNull() is { IsOpen: true });
        Run(0.5f);
        // In all three cases the player is in the field while the help is open, either again or
        // for the first time.
        field.Activate();
        Hand.Type("pi");
        Frames();
        if (clicks)
            Press("UI_Window_TutorialPopup/NextButton");
        else
            Press(Key.Escape);
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_TutorialPopup>().Exists());
        Assert.True(CoreWindowManager.GetWindow<UI_Window_FindPlayer>().OrNull() is { IsOpen: true });
        // The player goes on writing.
        Hand.Type("p");
        Frames();
        // "pi" and "p" make "pip" only if the field has kept both its text and the keys while the
        // help closed, by Escape or by a click.
        Assert.Equal("pip", field.Text);

        // A window that closes gives the keys back at once.
        Press(Key.Escape);
        Frames(3);
        // The pattern doesn't match null, so after three frames the window must still exist and be
        // on its way out. The field has to be done with editing by then, not only once the window
        // is gone.
        Assert.True(CoreWindowManager.GetWindow<UI_Window_FindPlayer>().OrNull() is { IsOpen: false });
        Assert.False(field.IsEditing);
    }

    /// <summary>If the search field lost the keys, the next letter would be a shortcut, and could close the bag.</summary>
    [Fact]
    public void Players_who_search_the_bag_beside_help_go_on_when_that_closes()
    {
        Arrive();
        CoreWindowManager.OpenWindow<UI_Window_Inventory>();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        // The help has to open after the bag, so that it lies beside a window that is already in
        // use.
        UI_Window_TutorialPopup.OpenWindow(BaseDef.GetDef(CraftableItemDefDefines.HELP_WELCOME, true));
        Until(static () => CoreWindowManager.GetWindow<UI_Window_TutorialPopup>().OrNull() is { IsOpen: true });
        Run(0.5f);
        var field = CoreWindowManager.GetWindow<UI_Window_Inventory>()!.GetInChildren<InputField>()!;
        field.Activate();
        Hand.Type("wh");
        Frames();
        Press(Key.Escape);
        // Waits no longer than until the help is gone, since the very next letter is the one in
        // danger.
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_TutorialPopup>().Exists());
        Hand.Type("i");
        Frames();
        // A lost "i" would leave "wh", and the key is also the shortcut for the bag.
        Assert.Equal("whi", field.Text);
    }

    /// <summary>
    /// Opens three windows in quick succession and requires that exactly one is left. Which of them
    /// wins isn't tested.
    /// </summary>
    [Fact]
    public void Friends_map_and_gestures_never_lie_over_one_another()
    {
        Arrive();
        string[] windows = [nameof(UI_Window_Social), nameof(UI_Window_ExpandedMinimap), nameof(UI_Window_AvatarActionWheel)];
        foreach (string opened in windows)
        {
            // At once, as for a player who presses the keys before the windows have loaded.
            _windows.Single(window => window.Name == opened).Open();
            Frames(2);
        }
        // Until the last one has loaded, a window could still appear over the others and the count
        // would be too early.
        Until(() => windows.All(static name => !CoreWindowManager.IsLoading(name)), what: "the windows");
        Run(1);
        Assert.Single(windows, static name => CoreWindowManager.GetWindow(name).OrNull() is { IsOpenOrOpening: true });
    }

    /// <summary>
    /// Takes each button through the whole round: open the window, find something to select in it,
    /// and close it with B.
    /// </summary>
    [Fact]
    public void A_gamepad_alone_opens_uses_and_closes_windows()
    {
        ConnectGamepad();
        Arrive();
        foreach (var (button, name) in _padButtons)
        {
            // While something is loading, the controls are off for a moment.
            Until(() =>
            {
                // Waiting inside the condition spaces the attempts half a second apart and looks
                // at the controls only after that time.
                Run(0.5f);
                return IsFree;
            }, what: $"the creature to obey before {name}");
            Tap(button);
            Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: $"{button} to open {name}");
            var window = CoreWindowManager.GetWindow(name)!;
            // The contents may be loading still.
            Until(() =>
            {
                // Tapped again and again until the selection lies in this window. A selection
                // elsewhere doesn't count, and comparing with true turns the null of a missing
                // selection into false.
                Tap(PadButton.Down);
                return Focus.Selected.OrNull()?.IsBelowOrSame(window.SceneObject) == true;
            }, 10, $"something to select in {name}");
            // The creature window first goes back to its first page.
            Until(() =>
            {
                // B is tapped only while the window is open, so a spare press doesn't land in the
                // world. A closed window may go on existing, therefore its state ends the wait as
                // well.
                if (window.Exists() && window.IsOpen)
                    Tap(PadButton.East);
                return !window.Exists() || window.CurrentState == UI_Window.WindowState.Closed;
            }, 10, $"B to close {name}");
        }
    }

    /// <summary>
    /// The left shoulder button leads into the HUD, and either B or the same button leads out.
    /// Afterwards the selection must survive a button that disappears, and be gone once a window
    /// opened from the HUD has closed.
    /// </summary>
    [Fact]
    public void A_gamepad_reaches_the_buttons_of_the_HUD_and_goes_back()
    {
        ConnectGamepad();
        Arrive();
        Run(1);
        var hud = CoreWindowManager.GetWindow<UI_Window_HUD>()!;
        foreach (var back in new[] { PadButton.East, PadButton.LeftShoulder })
        {
            Tap(PadButton.LeftShoulder);
            // Some of the controls for the world have to be off, or the presses that move through
            // the HUD would also steer the creature.
            Assert.False(IsFree);
            var faults = new List<string>();
            Check(hud, "HUD", faults);
            Assert.True(faults.Count == 0, string.Join('\n', faults));
            Tap(back);
            // The selection must be gone right after the tap, while the controls may need some
            // time to come back.
            Assert.Null(Focus.Selected);
            Until(() => IsFree);
        }

        Tap(PadButton.LeftShoulder);
        var season = hud.SceneObject.FindBelow("SeasonPassButton")!;
        Focus.SelectByKeys(season);
        Frames(2);
        // If a press switches a button off, the one beside it is selected.
        hud.SeasonPassButtonEnabler!.SetEnabled(false);
        Run(0.5f);
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(hud.SceneObject));
        // Switched on again, because the same button is now used to open the season.
        hud.SeasonPassButtonEnabler.SetEnabled(true);
        Focus.SelectByKeys(season);
        Tap(PadButton.South);
        Until(() => CoreWindowManager.GetFocusedWindow() is UI_Window_SeasonPassChallenges, what: "the season");
        Tap(PadButton.East);
        Until(() => IsFree && !Focus.Selected.Exists(), what: "the creature to obey");
    }

    /// <summary>
    /// Some things react only to a pointer. Here the stick moves one and the right shoulder button
    /// serves as the mouse button, first for a click on a name, then for a drag that turns the
    /// creature.
    /// </summary>
    [Fact]
    public void A_gamepad_points_at_what_is_made_for_the_mouse()
    {
        ConnectGamepad();
        Arrive();
        var here = Avatar_Local.instance!.Transform;
        // Two steps ahead and one to the right, so that the friend and the name above are in view
        // and the player's own creature doesn't stand in front.
        Move(Visitor(), here.Position + here.Forward * 2 + here.Right, 0);
        string friend = Other("Friend").User!.UUID;
        Run(3);
        Tap(PadButton.LeftShoulder);
        // A click on nothing leaves the pointer on.
        PointWithStick(new Vector2(Screen.Width / 2, Screen.Height * 0.9f));
        Tap(PadButton.RightShoulder);
        Run(0.5f);
        // The middle is worked out right before pointing, as the bubble moves with the player it
        // belongs to.
        PointWithStick(MiddleOf(Objects.All<UI_ActorBubble>().First(it => it.TargetId == friend).SceneObject.FindBelow("Name")!));
        Tap(PadButton.RightShoulder);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true }, 10, "the player card");
        Assert.Equal("ChatButton", Focus.Selected.OrNull()?.Name);
        Run(1);
        Tap(PadButton.East);
        Until(() => IsFree);

        UI_Window_CreatureCustomization.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>().OrNull() is { IsOpen: true });
        Run(1);
        var creature = CoreWindowManager.GetWindow<UI_Window_CreatureCustomization>()!.GetInChildren<UI_SpinWithMouse>()!.target!;
        float yaw = creature.Angles.Y;
        PointWithStick(new Vector2(Screen.Width * 0.7f, Screen.Height / 2));
        // The button stays down while the stick moves the pointer from 70 to 60 percent of the
        // width, so the creature is dragged by a tenth of the screen.
        Hand.Hold(PadButton.RightShoulder);
        PointWithStick(new Vector2(Screen.Width * 0.6f, Screen.Height / 2));
        Hand.LetGo(PadButton.RightShoulder);
        Run(0.5f);
        // Angles wrap around: from 350 to 30 degrees is a turn of 40, though subtracting gives
        // 320. The direction doesn't matter, but less than 20 degrees is too little for this drag.
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(yaw, creature.Angles.Y)), 20, 180);
    }

    /// <summary>
    /// Takes the centre of the element's area into the world and from there, through the camera of
    /// its canvas, to a point on the screen for the pointer. The element must lie below a canvas
    /// that has a camera.
    /// </summary>
    private static Vector2 MiddleOf(SceneObject element)
    {
        var rect = (Rect)element.Transform;
        var middle = element.GetInParents<Canvas>()!.Camera!.WorldToScreen(rect.ToWorld(new Vector3(rect.Area.Center, 0)));
        return new Vector2(middle.X, middle.Y);
    }

    /// <summary>
    /// The first round confirms "hat" with A, the second replaces it by "scarf" and cancels with B.
    /// That B may only end the typing; the next one closes the bag.
    /// </summary>
    [Fact]
    public void A_gamepad_confirms_and_cancels_what_is_typed_and_leaves_the_window_open()
    {
        ConnectGamepad();
        Arrive();
        Tap(PadButton.Up);
        Until(() => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Inventory>()!;
        var search = window.GetInChildren<InputField>()!;
        Focus.SelectByKeys(search.SceneObject);
        Frames(2);
        Write("hat", PadButton.South);
        Assert.Equal(("hat", false), (search.Text, search.IsEditing));
        // A has ended the typing but left the field selected, so another A begins it again.
        Tap(PadButton.South);
        Write("scarf", PadButton.East);
        // Cancelling brings back the text from before this round, "hat", and not an empty field.
        Assert.Equal(("hat", false, true), (search.Text, search.IsEditing, window.IsOpen));
        Run(0.3f);
        Tap(PadButton.East);
        Until(() => !window.Exists() || !window.IsOpen);

        // Requires that the field is being edited already. For the first round, selecting it is
        // enough.
        void Write(string text, PadButton end)
        {
            Assert.True(search.IsEditing);
            Hand.Type(text);
            Frames(2);
            Run(0.3f);
            Tap(end);
        }
    }

    [Fact]
    public void The_keyboard_reaches_the_buttons_of_the_HUD_and_the_tools_of_the_photo_mode()
    {
        Arrive();
        Run(1);
        var hud = CoreWindowManager.GetWindow<UI_Window_HUD>()!;
        // Whoever walks on has finished choosing.
        foreach (var back in new[] { Key.Escape, Key.W })
        {
            Press(Key.Tab);
            Assert.True(Focus.Selected!.IsBelowOrSame(hud.SceneObject));
            Press(back);
            // Both keys give the controls back to the creature without closing the HUD itself.
            Until(() => IsFree);
            Assert.Null(Focus.Selected);
            Assert.True(hud.IsOpen);
        }

        UI_Window_SelfieMode.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SelfieMode>().OrNull() is { IsOpen: true });
        var photo = CoreWindowManager.GetWindow<UI_Window_SelfieMode>()!;
        // Photo mode leaves the creature its controls until Tab leads to the tools. Escape then
        // only goes back to walking, and a second meaning, leaving photo mode, must not apply.
        Until(() => IsFree);
        Press(Key.Tab);
        Assert.True(Focus.Selected!.IsBelowOrSame(photo.SceneObject));
        Run(0.3f);
        Press(Key.Escape);
        Until(() => IsFree);
        Assert.True(photo.IsOpen);
    }

    /// <summary>
    /// The button pressed belongs to the HUD and starts a journey. If it stayed selected in the new
    /// land, the keys would go on belonging to the HUD.
    /// </summary>
    [Fact]
    public void The_creature_walks_after_the_keyboard_has_brought_it_home()
    {
        Arrive();
        Run(1);
        Press(Key.Tab);
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow("SanctuaryButton")!);
        Press(Key.Enter);
        UntilIn(LevelDefDefines.SANCTUARY);
        Until(() => IsFree && !Focus.Selected.Exists(), what: "the creature to obey");
    }

    [Fact]
    public void The_keyboard_reaches_the_buttons_of_a_call_and_goes_back()
    {
        Arrive();
        Run(1);
        Press(Key.Tab);
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_HUD>()!.SceneObject.FindBelow("VoiceChatButton")!);
        Press(Key.Enter);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_VoiceChat>().OrNull() is { IsOpen: true });
        var call = CoreWindowManager.GetWindow<UI_Window_VoiceChat>()!;
        Run(0.5f);
        // The call has taken over the selection from the button in the HUD. Escape then returns
        // the keys to the creature while the call goes on.
        Assert.True(Focus.Selected.OrNull()?.IsBelowOrSame(call.SceneObject));
        Press(Key.Escape);
        Until(() => IsFree);
        Assert.True(call.IsOpen);
    }

    [Fact]
    public void A_button_that_makes_way_leaves_the_keys_to_the_one_beside_it()
    {
        Arrive();
        UI_Window_Social.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Social>().OrNull() is { IsOpen: true });
        var window = CoreWindowManager.GetWindow<UI_Window_Social>()!;
        // The buttons of the party lie on another page than the one the window may open with.
        window.GetInChildren<UI_TabGroup>()!.Setup(2);
        Run(1);
        Focus.SelectByKeys(window.SceneObject.FindBelow("CreatePartyButton")!);
        Press(Key.Enter);
        // Forming a party replaces the pressed button by the one for leaving, and the selection
        // has to move along.
        Until(static () => Focus.Selected.OrNull()?.Name == "LeavePartyButton", what: "the button to leave");
        // A hasty second press was meant for the first button.
        Press(Key.Enter);
        Run(0.5f);
        // Still host, so the quick press on the new button was ignored. Half a second later, the
        // same key does leave the party.
        Assert.True(GroupTeamManager.iAmHost);
        Press(Key.Enter);
        Until(static () => Focus.Selected.OrNull()?.Name == "CreatePartyButton", what: "the button to form a party");
    }

    [Fact]
    public void A_chat_that_opens_behind_a_game_leaves_the_keys_to_it()
    {
        Arrive();
        Run(1);
        // Set by the callback once the game has started, so it stays null for a while.
        QuickGamesBase? game = null;
        QuickGamesBase.Start("43680", new SceneObject("Sign"), pays: false, started => game = started);
        Until(() => game.Exists());
        Run(0.5f);
        // The player has pressed its key before the game appeared.
        UI_Window_Chat.OpenWindow();
        Run(1);
        // The chat may open, but it must not take the keys. The proof is the next Enter, which has
        // to begin the game instead of going to the chat.
        Assert.False(UI_Window_Chat.isChatting);
        Press(Key.Enter);
        Until(() => game!.QuickGamesState == QuickGamesBase.EQuickGamesState.PLAYING, 10);
    }

    [Fact]
    public void A_finger_taps_the_name_of_a_player_and_turns_the_camera_from_there()
    {
        Arrive();
        var guest = Visitor();
        var here = Avatar_Local.instance!.Transform;
        Move(guest, here.Position + here.Forward * 2 + here.Right, 0);
        string friend = Other("Friend").User!.UUID;
        Run(3);
        // Switched on once the friend stands in view. From here the left mouse button plays the
        // finger.
        TouchTrial.IsOn = true;
        Run(0.5f);
        Tap(0);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true }, 10, "the player card");
        CoreWindowManager.CloseWindow<UI_Window_PlayerCard>(false);
        Run(1);
        // Read after the card has closed, so only the drag can make the difference below.
        float yaw = Camera.Main!.Transform.Angles.Y;
        // A finger that moves by 80 before it lifts turns the camera, even though it began on the
        // name, and must not open the card again.
        Tap(80);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_PlayerCard>().Exists());
        Assert.NotEqual(yaw, Camera.Main.Transform.Angles.Y, 1f);

        // Looks up the name anew on each call, since it may have moved. The frames between the
        // steps let the game see the press, the movement and the release apart from each other.
        void Tap(float drag)
        {
            var middle = MiddleOf(Objects.All<UI_ActorBubble>().First(it => it.TargetId == friend).SceneObject.FindBelow("Name")!);
            Hand.PointAt(middle);
            Frames(2);
            Hand.Hold(MouseButton.Left);
            Frames(3);
            Hand.PointAt(new Vector2(middle.X + drag, middle.Y));
            Frames(3);
            Hand.LetGo(MouseButton.Left);
            Run(1);
        }
    }

    /// <summary>On slow devices, a tap begins and ends within one frame.</summary>
    [Fact]
    public void A_short_tap_on_the_jump_button_is_enough()
    {
        Arrive();
        TouchTrial.IsOn = true;
        Run(0.5f);
        var button = (Rect)Objects.Find("TouchControls")!.Find("Controls/Jump")!.Transform;
        var middle = button.ToWorld(new Vector3(button.Area.Center, 0));
        // Unlike in MiddleOf, no camera is involved: the position in the world already serves as
        // the point on the screen.
        Hand.PointAt(new Vector2(middle.X, middle.Y));
        Frames(2);
        // No frame passes between these two calls, so the button sees press and release together.
        // A check that only asks whether it is held at the moment would miss the tap.
        Hand.Hold(MouseButton.Left);
        Hand.LetGo(MouseButton.Left);
        Until(static () => !Avatar_Local.instance!.IsGrounded, 3, "the jump");
    }

    [Fact]
    public void Keys_do_nothing_behind_the_loading_screen()
    {
        Arrive();
        RoomManager.instance!.LoadLevel(LevelDefDefines.FERNHOLLOW);
        // The screen must have finished fading in, for the keys may still work before that.
        Until(static () => UI_ProgressScreen.instance.OrNull() is { IsVisible: true, IsFading: false }, what: "the loading screen");
        int questions = 0;
        // Puts a counter where Escape looks for what to do. Any call means that the key got
        // through.
        BackButtonHandler.Push(() => questions++);
        foreach (var key in new[] { Key.M, Key.Escape, Key.I })
            Press(key);
        // Asserts only after arriving, so a window that was asked for behind the screen has had
        // time to appear.
        UntilIn(LevelDefDefines.FERNHOLLOW);
        Assert.Equal(0, questions);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_ExpandedMinimap>().Exists());
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Inventory>().Exists());
    }

    /// <summary>
    /// True when every map of controls is on. Windows, loading and the HUD switch some of them off,
    /// which makes this the sign that the creature obeys again.
    /// </summary>
    private static bool IsFree => TamselInputManager.InputPlayer.Maps.All(static map => map.Enabled);

    /// <summary>
    /// Holds for two frames so the press is noticed, then waits two more for its effect before the
    /// caller looks at the result.
    /// </summary>
    private static void Tap(PadButton button)
    {
        Hand.Hold(button);
        Frames(2);
        Hand.LetGo(button);
        Frames(2);
    }

    /// <summary>
    /// Checks the page that is showing and then each further page by its tab. Faults go into the
    /// caller's list, with the tab's name added to tell the pages apart.
    /// </summary>
    private void CheckPages(UI_Window window, string name, List<string> faults)
    {
        // Pages may load their contents later. An arrow key then selects something.
        Until(() =>
        {
            // Presses an arrow key only if nothing is selected, so the window's own choice stays
            // as it is. Whether the selection lies in this window is left to Check.
            if (!Focus.Selected.Exists())
            {
                Hand.Hold(Key.DownArrow);
                Frames();
                Hand.LetGo(Key.DownArrow);
            }
            return Focus.Selected.Exists();
        }, what: $"something to select in {name}");
        Check(window, name, faults);
        // A window with a single page has an invisible, disabled tab.
        foreach (var tab in window.GetAllInChildren<UI_TabGroup>().SelectMany(static group => group.Tabs)
            .Where(static tab => tab.gameObject.Exists() && tab.button.SceneObject.Active && tab.button.CanBeUsed))
        {
            // The filter above is evaluated lazily: whether a tab can be used is decided when its
            // turn comes, after the pages before it were shown.
            Focus.SelectByKeys(tab.button.SceneObject);
            tab.button.OnSubmit();
            Run(0.5f);
            Check(window, $"{name}, {tab.button.Name}", faults);
        }
    }

    /// <summary>
    /// Starts at the selected control and follows the arrow keys as far as they lead. With controls
    /// A, B and C, where A leads to B and B to a button D outside, it reports no way to C and that
    /// the window leads out to D.
    /// </summary>
    private static void Check(UI_Window window, string name, List<string> faults)
    {
        var all = new List<Widget>();
        CoreWindowManager.GetSelectableControls(window.SceneObject, all);
        // A control without a mark can be selected without the player seeing it. Text fields are
        // exempt.
        faults.AddRange(all.Where(widget => !widget.FocusMark.Exists() && widget is not InputField)
            .Select(widget => $"{name}: nobody sees that {widget.SceneObject.Path} is selected"));
        // Without a starting point in this window there is nothing to follow, so it reports this
        // one fault and stops, instead of calling every control unreachable.
        if (Focus.Selected.OrNull()?.Get<Widget>().OrNull() is not { } first || !all.Contains(first))
        {
            faults.Add($"{name}: selected is {Focus.Selected.OrNull()?.Path ?? "nothing"}");
            return;
        }
        // Add returns false for a control that was reached before. Each therefore enters the queue
        // once, and the search ends even where the arrows lead in circles.
        var reached = new HashSet<Widget> { first };
        var open = new Queue<Widget>(reached);
        while (open.TryDequeue(out var widget))
        {
            foreach (var direction in Enum.GetValues<MoveDirection>())
            {
                // "or" belongs to the pattern, so this means a slider with either left or right.
                // Those keys change its value and don't lead to a neighbour.
                if (widget is Slider && direction is MoveDirection.Left or MoveDirection.Right)
                    continue;
                if (widget.FindNeighbour(direction).OrNull() is { } next && reached.Add(next))
                    open.Enqueue(next);
            }
        }
        // Marks on the map move, so one can be out of reach for a moment.
        faults.AddRange(all.Where(widget =>
                !reached.Contains(widget) && widget.Get<UI_MinimapBlip>() is null && !AlphaGroup.Hides(widget.SceneObject))
            .Select(widget => $"{name}: no way to {widget.SceneObject.Path}"));
        // The opposite case: an arrow key would carry the selection to something that isn't among
        // the window's own controls.
        faults.AddRange(reached.Where(widget => !all.Contains(widget)).Select(widget => $"{name}: leads out to {widget.SceneObject.Path}"));
    }

    [Fact]
    public void A_click_on_what_floats_over_the_world_leaves_it_the_keys()
    {
        Arrive();
        Run(1);
        Click("UI_Window_Minimap/ZoomInButton");
        UI_Window_SelfieMode.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SelfieMode>().OrNull() is { IsOpen: true });
        Run(1);
        Click("UI_Window_SelfieMode/TakeButton");

        void Click(string name)
        {
            // While clicks aren't accepted, the second half isn't evaluated and no press is
            // wasted. If the press fails, the next attempt repeats it.
            Until(() => KxButton.AcceptsClicks && Hand.Press(name), what: name);
            Frames(3);
            // A click that left the button selected would take the keys away from the creature.
            Assert.Null(Focus.Selected);
        }
    }

    [Theory, InlineData(Key.Enter), InlineData(Key.F7)]
    public void A_film_that_keys_have_started_leaves_them_to_the_creature(Key start)
    {
        Arrive();
        UI_Window_SelfieMode.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_SelfieMode>().OrNull() is { IsOpen: true });
        Until(() => IsFree);
        Press(Key.Tab);
        // The button is selected in both cases, even though F7 doesn't need it. That way F7 also
        // has to give up a selection that it didn't use.
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_SelfieMode>()!.SceneObject.FindBelow("FilmButton")!);
        Press(start);
        Run(0.5f);
        // The film hides the chat and the gestures, so they must not open.
        foreach (var key in new[] { Key.B, Key.Enter, Key.X })
        {
            Press(key);
            Run(0.5f);
        }
        // Still recording means that Enter didn't press the film button a second time. The other
        // two show that the creature has its controls and the names stay hidden.
        Assert.Equal((true, true, true), (VideoRecorderManager.instance!.IsRecording,
            TamselInputManager.instance!.IsGameplayActionCategoryEnabled, HideNamebarsCommand.Hidden));
        // Whoever has clicked the close button by mistake keeps the film by pressing Enter.
        Press("CancelFilm");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_YesNoDontAskAgain>().OrNull() is { IsOpen: true });
        Assert.Equal("NoButton", Focus.Selected.OrNull()?.Name);
        // Ends the recording, which would otherwise outlast the test.
        VideoRecorderManager.instance.CancelRecording();
    }

    /// <summary>
    /// Counts on the order of the buttons: chat, call, and then the one that invites. Accepting the
    /// invitation isn't needed, as inviting already makes the player host of a party.
    /// </summary>
    [Fact]
    public void Keys_invite_a_player_from_their_card()
    {
        Arrive();
        Visitor();
        UI_Window_PlayerCard.OpenWindow(Other("Friend").User!.UUID);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_PlayerCard>().OrNull() is { IsOpen: true });
        Run(1);
        Assert.Equal("ChatButton", Focus.Selected!.Name);
        Press(Key.RightArrow);
        Assert.Equal("CallButton", Focus.Selected!.Name);
        Press(Key.RightArrow);
        Press(Key.Enter);
        Until(static () => GroupTeamManager.iAmHost, what: "the party");
    }

    [Fact]
    public void Keys_ask_what_the_chat_filter_does()
    {
        Arrive();
        UI_Window_Settings.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Settings>().OrNull() is { IsOpen: true });
        Press("UI_Window_Settings/ChatAndHelpTab");
        Run(0.5f);
        // The filter itself is selected here, and the button that explains it is its neighbour to
        // the right.
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_Settings>()!.SceneObject.FindBelow("Filter")!);
        Press(Key.RightArrow);
        Press(Key.Enter);
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ChatFilterInfo>().OrNull() is { IsOpen: true }, what: "the explanation");
    }

    [Fact]
    public void Keys_use_the_buttons_of_the_small_map()
    {
        Arrive();
        Until(static () => UI_Window_Minimap.IsShowingMap, what: "the small map");
        Run(1);
        Press(Key.Tab);
        Focus.SelectByKeys(CoreWindowManager.GetWindow<UI_Window_Minimap>()!.SceneObject.FindBelow("MapOn")!);
        // Goes by the arrow key instead of selecting the button directly, so the way between the
        // two is tested as well.
        Press(Key.LeftArrow);
        Assert.Equal("HarvestButton", Focus.Selected!.Name);
        Press(Key.Enter);
        // The marks are shown at the start, so one press has to hide them.
        Assert.False(MinimapManager.instance!.ShouldBlipDisplay(EBlipType.HarvestPoint));
    }

    [Theory]
    [InlineData(Key.N, nameof(UI_Window_Notifications))]
    [InlineData(Key.C, nameof(UI_Window_CreatureCustomization))]
    public void The_key_of_a_window_also_closes_it(Key key, string name)
    {
        Arrive();
        Until(static () => IsFree, what: "the creature to obey");
        Press(key);
        Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true }, what: name);
        Press(key);
        // A window that no longer exists counts as closed, too.
        Until(() => CoreWindowManager.GetWindow(name).OrNull() is not { IsOpenOrOpening: true }, what: "the end");
    }

    [Fact]
    public void Fingers_can_walk_while_the_chat_is_open()
    {
        Arrive();
        TouchTrial.IsOn = true;
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Run(0.5f);
        var stick = (Rect)Objects.Find("TouchControls")!.Find("Controls/Stick")!.Transform;
        var middle = stick.ToWorld(new Vector3(stick.Area.Center, 0));
        var start = Avatar_Local.instance!.Transform.Position;
        Hand.PointAt(new Vector2(middle.X, middle.Y));
        Frames(2);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        // Pulls the stick up by 60 while the finger is still down. The creature has to get more
        // than half a unit away, which a mere twitch wouldn't manage.
        Hand.PointAt(new Vector2(middle.X, middle.Y + 60));
        Until(() => Vector3.Distance(Avatar_Local.instance!.Transform.Position, start) > 0.5f, 5, "a few steps");
        Hand.LetGo(MouseButton.Left);
        Run(0.5f);

        // A finger that drags the list may leave the chat.
        var list = (Rect)Objects.All<ScrollView>().First(static it => it.SceneObject.GetInParents<UI_Window_Chat>().Exists()).Transform;
        var inList = list.ToWorld(new Vector3(list.Area.Center, 0));
        start = Avatar_Local.instance.Transform.Position;
        Hand.PointAt(new Vector2(inList.X, inList.Y));
        Frames(2);
        Hand.Hold(MouseButton.Left);
        for (int i = 1; i <= 10; i++)
        {
            Frames(2);
            // Ten small steps from the list to the stick: half the way at i = 5, on the stick at i
            // = 10. The division needs the f, as whole numbers would give 0 until the last step.
            Hand.PointAt(Vector2.Lerp(new Vector2(inList.X, inList.Y), new Vector2(middle.X, middle.Y), i / 10f));
        }
        Run(0.5f);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        // Exactly equal: a finger belongs to what it touched first, so arriving on the stick must
        // not move the creature at all.
        Assert.Equal(start, Avatar_Local.instance.Transform.Position);

        // A window that is just closing still lies over the stick.
        string[] some = [nameof(UI_Window_Inventory), nameof(UI_Window_AvatarActionWheel)];
        foreach (var (name, open) in _windows.Where(window => some.Contains(window.Name)))
        {
            open();
            Until(() => CoreWindowManager.GetWindow(name).OrNull() is { IsOpen: true });
            CoreWindowManager.CloseWindow(name);
            start = Avatar_Local.instance.Transform.Position;
            Hand.PointAt(new Vector2(middle.X, middle.Y));
            Hand.Hold(MouseButton.Left);
            Frames(2);
            // Makes sure that the finger came down while the window was still closing. If it had
            // gone already, the walk below would prove nothing.
            Assert.True(CoreWindowManager.GetWindow(name).OrNull() is { IsClosing: true }, name);
            Hand.PointAt(new Vector2(middle.X, middle.Y + 60));
            Until(() => Vector3.Distance(Avatar_Local.instance!.Transform.Position, start) > 0.5f, 5, $"a few steps after {name}");
            Hand.LetGo(MouseButton.Left);
            Run(1);
            // After a second to come to a halt, the creature must stand still for another half. A
            // stick that missed the release would keep it walking.
            start = Avatar_Local.instance.Transform.Position;
            Run(0.5f);
            Assert.Equal(start, Avatar_Local.instance.Transform.Position);
        }
    }

    [Fact]
    public void With_touch_controls_the_back_button_reaches_a_game_beside_the_chat()
    {
        Arrive();
        TouchTrial.IsOn = true;
        Press("UI_Window_HUD/ChatButton");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        QuickGamesBase.Start("43680", new SceneObject("Sign"), pays: false);
        Until(static () => QuickGamesBase.instance.Exists());
        Run(1);
        // Escape plays the back button. The chat was opened first and is still there, yet the
        // press has to end the game.
        Press(Key.Escape);
        Until(static () => !QuickGamesBase.instance.Exists(), 10);
    }
}
