/*
 * Plays talks in the running game and checks the dialog window, the subtitles, the camera and the
 * controls around them. Many tests build a graph of steps on a new object, start it with
 * StartGraph and wait with Until for a state of the window before they press anything; others use
 * characters and things of the island through Interact. Time matters: presses that come too soon
 * after a line or a question are meant to be ignored, so the pauses given to Run belong to what is
 * tested.
 */
using Ardmoth;
using Talker = global::Interaction;

namespace Tamsel.Quests.Tests;

/// <summary>Talks with characters of the world.</summary>
public class TalkTests : WorldTest
{
    /// <summary>
    /// Looked up afresh at each use, because the window goes away at the end of a talk. Tests ask
    /// with OrNull or Exists where it may be gone.
    /// </summary>
    private static UI_Window_Dialog? Window => CoreWindowManager.GetWindow<UI_Window_Dialog>();

    /// <summary>
    /// Throws without a window, so a test has to wait for one first.
    /// </summary>
    private static string Line => Window!.SceneObject.FindBelow("Line")!.Get<Label>()!.Text;

    [Theory, InlineData(Language.English), InlineData(Language.German)]
    public void Thoughts_have_no_name_bar(Language language)
    {
        Arrive();
        // Set before the window opens, so that it is built under this language.
        CoreGlobalSettingsManager.coreInstance!.language = language;
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought }, new LineNode { statement = new Statement("Hm.") }],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        Run(1);
        // FindBelow returns inactive objects as well, so the bar is found although it must be
        // switched off.
        Assert.False(Window!.SceneObject.FindBelow("NameBar")!.Active);
    }

    [Fact]
    public void Lines_below_the_world_and_the_chat_leave_each_other_free()
    {
        Arrive();
        UI_Window_Chat.OpenWindow();
        // Sixty of a wide letter make a long line, the hard case beside the chat.
        new SceneObject("Call").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenSubtitles(), new SubtitleNode { nameDefId = "Wick_Name", statement = new Statement(new string('m', 60)) }],
        }).StartGraph();
        Until(static () => Subtitle.Exists() && CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!;
        foreach (int width in new[] { 1280, 960 })
        {
            // At a height of 720, the widths stand for 16:9 and 4:3. The layout gets some frames
            // to follow.
            Screen.SetSize(width, 720, fullScreen: false);
            Frames(3);
            var space = (Rect)chat.Transform;
            // Both boxes are measured in the coordinates of the chat's window, or comparing them
            // would mean nothing.
            var line = space.AreaOf(Subtitle!);
            Assert.False(line.Overlaps(space.AreaOf(chat.Body)), $"{width}: {line}, {space.AreaOf(chat.Body)}");
            // A box that equals its cut with the whole area lies entirely within it.
            Assert.Equal(line, line.Intersect(space.Area));
        }
        UI_Window_Chat.CloseWindow();
        Until(() => !chat.IsOpenOrOpening);
        Frames(2);
        // With the chat gone, the line has to move back to the middle.
        Assert.Equal(0, Subtitle!.AnchoredPosition.X);

        // A journey can take the speaker away in the middle of the line.
        Objects.Find("Call")!.Destroy();
        // The graph goes with its object and has no closing step, so the window must disappear by
        // itself.
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_DialogNode>().Exists());
    }

    [Fact]
    public void Letters_below_the_world_stay_in_their_places_while_others_come()
    {
        Arrive();
        new SceneObject("Call").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenSubtitles(), new SubtitleNode { nameDefId = "Wick_Name", statement = new Statement("Three go in, and it is soup") }],
        }).StartGraph();
        Until(static () => Subtitle.Exists());
        var speech = Subtitle!.SceneObject.FindBelow("Speech")!.Get<Label>()!;
        Until(() => speech.Revealed > 2);
        // The text has 27 characters, 6 of them spaces, so 21 are revealed at the end. The left
        // edge of the first letter is taken early, with at most 15 revealed; if the line were laid
        // out anew for the letters shown so far, a centred text would shift it.
        float first = speech.Info.Characters[0].Left;
        Assert.InRange(speech.Revealed, 2, 15);
        Until(() => speech.Revealed == 21);
        Assert.Equal(first, speech.Info.Characters[0].Left);
    }

    /// <summary>Rewards of quests wait until nobody speaks any more.</summary>
    [Fact]
    public void A_speaker_who_ends_leaves_the_window_to_the_one_who_has_just_begun()
    {
        Arrive();
        bool isOver = false;
        // Second begins while First still has the window, and 0.05 seconds later First closes it.
        // That close must not reach the line of Second, whose own last step ends the window. The
        // callback sets isOver when the graph of Second is over.
        var second = Speaker("Second", new OpenSubtitles(), Line("Two."), new OpenSubtitles { isOpen = false });
        var begin = new InvokeEvent();
        begin.invoked.Add(() => second.StartGraph(_ => isOver = true));
        Speaker("First", new OpenSubtitles(), Line("One."), begin, new WaitNode { Seconds = 0.05f }, new OpenSubtitles { isOpen = false })
            .StartGraph();
        Until(() => isOver, what: "the end of the second line");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_DialogNode>().Exists());

        static DialogueTreeController Speaker(string name, params GraphNode[] steps) =>
            new SceneObject(name).Add<DialogueTreeController>(it => it.Steps = new SequenceNode { Steps = [.. steps] });
        static SubtitleNode Line(string text) => new() { nameDefId = "Wick_Name", statement = new Statement(text) };
    }

    [Fact]
    public void Held_keys_lead_towards_the_camera_again_after_a_talk()
    {
        Arrive();
        Hand.Hold(Key.S);
        Run(0.3f);
        // The way through a door, for example.
        TamselCamera.ForceSnapRecenter();
        // The camera has jumped behind the creature, but a key that stays down keeps its old
        // direction, so the creature now walks away from the camera, with Ahead above 0.5.
        Run(0.5f);
        Assert.True(Ahead > 0.5f, $"{Ahead}");
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        // Turns the view for the talk. Afterwards the held key has to count anew from the camera
        // instead of keeping the direction from before: S leads towards it, with Ahead below -0.5.
        TamselCamera.ShowTalk(Avatar_Local.instance!.Transform.Position + Vector3.UnitX);
        Run(1);
        Press(Key.Space);
        Until(static () => !Window.Exists());
        Run(0.7f);
        Assert.True(Ahead < -0.5f, $"{Ahead}");
        Hand.LetGo(Key.S);
    }

    [Theory, InlineData(0.4f, 0), InlineData(1, -0.6f)]
    public void Words_do_not_hide_speakers_who_are_small_or_stand_lower(float height, float ground)
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        // In both cases the top of the head is 0.4 above the creature's position: 0 + 0.4 for the
        // small speaker, -0.6 + 1 for the lower one.
        var speaker = Avatar_Local.instance!.Transform.Position + new Vector3(1.2f, ground, 0);
        TamselCamera.ShowTalk(speaker, height);
        Run(2);
        // The words take the lowest quarter of the picture. The face is below the top of the head.
        Assert.InRange(PlayerCamera.instance!.CachedCamera!.WorldToViewport(speaker + Vector3.UnitY * height).Y, 0.37f, 0.6f);
    }

    [Theory, InlineData(0.4f), InlineData(1)]
    public void The_camera_looks_from_the_side_on_which_nothing_hides_the_speaker(float height)
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        var camera = PlayerCamera.instance!.CachedCamera!.Transform;
        var creature = Avatar_Local.instance!.Transform.Position;
        // The direction from the creature to the camera, level with the ground. The speaker stands
        // 1.2 to the side of it.
        var back = ((camera.Position - creature) with { Y = 0 }).Normalized();
        var speaker = creature + Vector3.Cross(back, Vector3.UnitY) * 1.2f;
        var crate = new SceneObject("Crate") { Layer = Layers.Index("Default") };
        // The box is centred on its object, so a height of twice the speaker's reaches just to the
        // top of the head. It stands 0.7 from the speaker, on the side where the camera is now.
        crate.Add<BoxCollider>(box => box.Size = new Vector3(0.6f, 2 * height, 0.6f));
        crate.Transform.Position = speaker + back * 0.7f;
        Frames(2);
        TamselCamera.ShowTalk(speaker, height);
        Run(2);
        // A negative product means that the camera has gone to the other side, away from the
        // crate.
        Assert.True(Vector3.Dot(camera.Position - speaker, back) < 0, $"{camera.Position - speaker} {back}");
    }

    /// <summary>1 if the creature looks away from the camera, and -1 if it looks at it.</summary>
    private static float Ahead => Vector3.Dot(Avatar_Local.instance!.Transform.Forward, PlayerCamera.instance!.CachedCamera!.Transform.Forward);

    [Theory, InlineData(1280), InlineData(960)]
    public void Lines_below_the_world_leave_the_touch_controls_free(int width)
    {
        Arrive();
        Screen.SetSize(width, 720, fullScreen: false);
        // Turned on before the talk, so that stick and jump button are there when the line is laid
        // out.
        TouchTrial.IsOn = true;
        UI_Window_Chat.OpenWindow();
        new SceneObject("Call").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenSubtitles(), new SubtitleNode { nameDefId = "Wick_Name", statement = new Statement(new string('m', 60)) }],
        }).StartGraph();
        Until(static () => Subtitle.Exists() && CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Frames(3);
        var controls = CoreWindowManager.GetWindow<UI_Window_HUD>()!.GetInChildren<TamselInputTouchControllerCanvas>()!.SceneObject;
        foreach (string name in new[] { "Stick", "Jump" })
        {
            var control = (Rect)controls.FindBelow(name)!.Transform;
            // AreaOf gives the box of the line in the control's own coordinates, where Area is the
            // control itself.
            Assert.False(control.AreaOf(Subtitle!).Overlaps(control.Area), $"{name}: {control.AreaOf(Subtitle!)}, {control.Area}");
        }
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!.Body;
        Assert.False(chat.AreaOf(Subtitle!).Overlaps(chat.Area), "the chat");
    }

    /// <summary>The box of the line that somebody says while the player goes on.</summary>
    private static Rect? Subtitle =>
        CoreWindowManager.GetWindow<UI_Window_DialogNode>().OrNull()?.SceneObject.FindBelow("Line") is { Active: true } line
            ? (Rect)line.Transform : null;

    [Fact]
    public void A_talk_is_led_with_keys_or_gamepad_and_gives_the_controls_back()
    {
        ConnectGamepad();
        Arrive();
        // What she says depends on the quest.
        Until(() => QuestManager.instance!.PrimaryQuest is not null);
        var quill = Objects.Find("Quill")!;
        var talk = quill.GetInChildren<DialogueTreeController>()!;
        quill.Get<Talker>()!.Interact();
        Until(() => Window.OrNull() is { IsWaitingForNext: true });
        Assert.Equal("There you are. You're late, or early. The clock won't say.", Line);
        Assert.True(HideHUDCommand.Hidden);
        Assert.False(TamselInputManager.instance!.IsGameplayActionCategoryEnabled);

        // A second click just when the next line comes doesn't skip it.
        DialogueTreeController.MultipleChoiceRequested += ClickAgain;
        Run(0.5f); // until the button is there
        Press(Key.Enter);
        Until(() => Line.StartsWith("I'm Quill") && Window!.IsWaitingForNext);
        // The event is static, so a handler left here would click through the rest of this talk
        // and through later ones.
        DialogueTreeController.MultipleChoiceRequested -= ClickAgain;

        Press(Key.Space);
        Until(() => Line.StartsWith("What shall I write"));
        Run(0.5f);
        Press(Key.Space); // shows the whole line and the answers at once
        Assert.True(Window!.IsWaitingForAnswer);
        // Players who go on pressing the key haven't read the answers.
        for (int i = 0; i < 3; i++)
        {
            // Three presses stay below the four to six that the test of repeated presses needs to
            // get on.
            Press(Key.Space);
            Run(1);
            Assert.True(Window!.IsWaitingForAnswer);
        }
        // The selection starts at the first answer; one step down leads to the second, whose reply
        // is about sails.
        Press(Key.DownArrow);
        Run(0.3f);
        Press(Key.E);
        Until(() => Window!.IsWaitingForNext);
        Assert.StartsWith("\"Sails.\"", Line);

        // Goes on with the gamepad through whatever lines and questions are left, until the window
        // is gone.
        Until(() =>
        {
            if (Window.OrNull() is not { } window)
                return true;
            // The first answer must lead out of every question, for players who only press Enter.
            if (window.IsWaitingForNext || window.IsWaitingForAnswer)
                PressPad(PadButton.South);
            return false;
        });
        Assert.False(HideHUDCommand.Hidden);
        // The controls may come back a little later than the window goes, so this is waited for.
        Until(() => TamselInputManager.instance!.IsGameplayActionCategoryEnabled);
        Assert.False(talk.IsRunning);

        // A speaker who goes away in the middle of a talk takes the window along.
        quill.Get<Talker>()!.Interact();
        Until(() => Window.OrNull() is { IsWaitingForNext: true });
        quill.Destroy();
        Until(() => !Window.Exists() && !HideHUDCommand.Hidden);
    }

    [Fact]
    public void Enter_reads_on_after_another_mouse_button_was_pressed()
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        Run(1);
        // The right button must leave Enter in charge of the next line, though the mouse was the
        // last device in use.
        Hand.Hold(MouseButton.Right);
        Run(0.3f);
        Hand.LetGo(MouseButton.Right);
        Run(0.3f);
        Press(Key.Enter);
        Until(static () => !Window.Exists());
    }

    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void Both_are_seen_from_the_side(float yaw)
    {
        Arrive();
        var quill = Objects.Find("Quill")!;
        var ahead = Rotations.FromAngles(0, yaw, 0);
        var creature = Avatar_Local.instance!;
        // The creature stands in the camera's way, and looks past the character.
        var there = quill.Transform.Position - Vector3.Transform(new Vector3(0, -0.2f, 1.5f), ahead);
        // The creature stands 1.5 from the character and 0.2 higher, turned 20 degrees past it.
        // The camera then snaps behind the creature, so without a new view the angle between view
        // and way would stay near 20, outside 40 to 115.
        creature.Teleport(there, Rotations.FromAngles(0, yaw + 20, 0));
        TamselCamera.ForceSnapRecenter();
        Run(0.5f);
        quill.Get<Talker>()!.Interact();
        Until(() => Window.OrNull() is { IsWaitingForNext: true });
        Run(1);
        var view = PlayerCamera.instance!.CachedCamera!.Transform.Forward with { Y = 0 };
        var way = (quill.Transform.Position - creature.Transform.Position) with { Y = 0 };
        // Behind the dock, a post stands where the view would be widest.
        Assert.InRange(Maths.Angle(view, way), 40, 115);
        // The creature has lost its 20 degrees, because the talk turns it to the character. The
        // speaker may take longer to turn and is waited for.
        Assert.InRange(Maths.Angle(creature.Transform.Forward with { Y = 0 }, way), 0, 2);
        var speaker = quill.Get<ActorNPCSpawner>()!.actorSpawned!;
        Until(() => Maths.Angle(speaker.Transform.Forward with { Y = 0 }, -way) < 8, what: "a speaker who looks at the player");
    }

    [Fact]
    public void Whoever_stands_inside_a_speaker_steps_aside_if_there_is_no_room_behind()
    {
        Arrive();
        var quill = Objects.Find("Quill")!;
        var creature = Avatar_Local.instance!;
        var crate = new SceneObject("Crate") { Layer = Layers.Index("Default") };
        crate.Add<BoxCollider>(static box => box.Size = new Vector3(0.8f, 2, 0.2f));
        // The crate is 0.2 thick and stands 1 behind the character, so its near face is at 0.9.
        // The creature, 0.3 away, can't step straight back to the 1.3 to 1.5 that are checked
        // below, and has to end up elsewhere.
        crate.Transform.Position = quill.Transform.Position - Vector3.UnitZ;
        creature.Teleport(quill.Transform.Position - Vector3.UnitZ * 0.3f, Quaternion.Identity);
        Run(0.5f);
        quill.Get<Talker>()!.Interact();
        Until(() => Window.OrNull() is { IsWaitingForNext: true });
        Run(1);
        var way = (quill.Transform.Position - creature.Transform.Position) with { Y = 0 };
        Assert.InRange(way.Length(), 1.3f, 1.5f);
        Assert.InRange(Maths.Angle(creature.Transform.Forward with { Y = 0 }, way), 0, 5);
    }

    /// <summary>The server can begin a talk at any time.</summary>
    [Fact]
    public void A_talk_that_begins_during_another_takes_its_place()
    {
        Arrive();
        var talks = new[] { "First", "Second" }.Select(static name => new SceneObject(name).Add<DialogueTreeController>(talk =>
            talk.Steps = new SequenceNode
            {
                Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement(name) }, new CloseDialogWindow()],
            })).ToList();
        foreach (bool isOpen in new[] { true, false })
        {
            talks[0].StartGraph();
            // In the first round the second talk comes while the window waits; in the second round
            // it comes straight after the first, before that one's line is ready.
            Until(() => !isOpen || Window.OrNull() is { IsWaitingForNext: true });
            talks[1].StartGraph();
            // Stopped at once, not a frame later, or two graphs would write into the same window.
            Assert.False(talks[0].IsRunning);
            Until(() => Window.OrNull() is { IsWaitingForNext: true } && Line == "Second");
            Window!.BtnClicked_NextDialog();
            Until(() => !talks[1].IsRunning && !Window.Exists());
            // The stopped talk never ran its closing step, yet nothing of it may keep the HUD
            // hidden.
            Assert.False(HideHUDCommand.Hidden);
        }
    }

    [Fact]
    public void News_waits_for_the_end_of_a_talk()
    {
        const string News = "Saffron is online";
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        NotificationManager.instance!.AddSystemNotification(new Notification(News, null));
        // Gives the banner time to appear if the talk didn't hold it back.
        Run(5);
        Assert.Null(CutsceneTests.Banner);
        Window!.BtnClicked_NextDialog();
        // The notification is kept, not dropped, and has up to 30 seconds to show.
        Until(static () => CutsceneTests.Banner == News, 30);
    }

    private static void ClickAgain(MultipleChoiceRequestInfo request) => Window!.BtnClicked_NextDialog();

    private static void PressPad(PadButton button)
    {
        // Two frames down let the game notice the press, and two frames up make the next one count
        // as new.
        Hand.Hold(button);
        Frames(2);
        Hand.LetGo(button);
        Frames(2);
    }

    [Fact]
    public void A_graph_that_fails_leaves_the_window_to_whoever_speaks()
    {
        Arrive();
        // An empty sequence succeeds, so the NotNode around it fails, 3 seconds after the start.
        // Door has opened no window, and its failure must not close that of Talk. The test runs
        // for 3.5 seconds more to get past that moment.
        new SceneObject("Door").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new WaitNode { Seconds = 3 }, new NotNode { Step = new SequenceNode() }],
        }).StartGraph();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought }, new LineNode { statement = new Statement("Hm.") }],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        Run(3.5f);
        Assert.True(Window!.IsOpen);
    }

    [Fact]
    public void Players_walk_on_after_a_talk_whose_author_has_forgotten_its_last_step()
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought }, new LineNode { statement = new Statement("Hm.") }],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        Window!.BtnClicked_NextDialog();
        Until(static () => !Window.Exists());
        // The window goes although no step closes it, and the author is told so with this error.
        ExpectError("The talk of Talk ends without <CloseDialogWindow />.");
    }

    [Fact]
    public void A_message_that_is_read_for_long_does_not_let_its_talk_begin_anew()
    {
        Arrive();
        var talk = new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps =
            [
                new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought }, new CloseDialogWindow(), new OpenOkPopupWindow(),
                new WaitNode { Seconds = 2 },
            ],
        });
        talk.StartGraph();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        // The popup is read for 9 seconds, far longer than the 2 of the step behind it. Half a
        // second after the button, the talk must be in that wait and not back at its first step.
        Run(9);
        Press("UI_Window_OkPopup/OkButton");
        Run(0.5f);
        Assert.True(talk.IsPausing);
    }

    [Fact]
    public void A_character_who_comes_back_after_a_film_has_a_name()
    {
        Arrive();
        var quill = Objects.Find("Quill")!;
        // Null while there is no actor or no bubble, so the waits can ask before the character is
        // spawned again.
        UI_ActorBubble.NamebarState? Name() => quill.Get<ActorNPCSpawner>()!.ActorBase.OrNull()?.Bubble.OrNull()?.CurrentNamebarState;
        Until(() => Name() == UI_ActorBubble.NamebarState.Standard);
        quill.SetActive(false);
        Run(0.5f);
        quill.SetActive(true);
        Until(() => Name() == UI_ActorBubble.NamebarState.Standard);
    }

    /// <summary>
    /// The first click leads to the second line. With 0.35 seconds in between, the second click
    /// counts as part of a double click and leaves the line unfinished; with 0.9 it shows the rest.
    /// The 200 letters take longer to appear than the pauses, so a whole line can come from the
    /// click alone.
    /// </summary>
    [Theory, InlineData(0.35f, false), InlineData(0.9f, true)]
    public void A_double_click_leads_to_the_next_line_without_skipping_it(float pause, bool isWhole)
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps =
            [
                new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought },
                new LineNode { statement = new Statement("Hm.") },
                new LineNode { statement = new Statement(new string('m', 200)) },
            ],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true }, what: "the first line");
        Run(1);
        Assert.True(Hand.PointAt("UI_Window_Dialog/NextButton"));
        for (int click = 0; click < 2; click++)
        {
            Frames(2);
            Hand.Hold(MouseButton.Left);
            Frames(4);
            Hand.LetGo(MouseButton.Left);
            Run(pause);
        }
        Assert.Equal(isWhole, Window!.IsWaitingForNext);
    }

    [Fact]
    public void Enter_answers_no_question_that_has_just_come()
    {
        Arrive();
        var talk = new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps =
            [
                new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought },
                new ChoiceNode
                {
                    statement = new Statement(new string('m', 60)),
                    choices = [new Choice { statement = new Statement("Yes.") }, new Choice { statement = new Statement("No.") }],
                },
                new ChoiceNode
                {
                    statement = new Statement("Sure?"),
                    allowNextButton = false,
                    choices = [new Choice { statement = new Statement("Quite.") }, new Choice { statement = new Statement("No.") }],
                },
            ],
        });
        talk.StartGraph();
        Until(static () => Window.OrNull() is { IsOpen: true });
        Run(0.8f);
        Press(Key.Enter); // shows the line and the answers
        Assert.True(Window!.IsWaitingForAnswer);
        // Right after the answers have come, Enter must not choose; 0.7 seconds later it does.
        Press(Key.Enter);
        Assert.True(Window!.IsWaitingForAnswer);
        Run(0.7f);
        Press(Key.Enter);
        Assert.False(Window!.IsWaitingForAnswer);
        Run(0.1f);
        Press(Key.Enter); // the old answers still fade out
        Until(static () => Window!.IsWaitingForAnswer, what: "the second question");
        // The second question is the last step, so a talk that still runs shows that nothing has
        // answered it.
        Assert.True(talk.IsRunning);
    }

    [Fact]
    public void Nobody_answers_at_a_small_door_in_the_middle_of_a_talk()
    {
        Arrive();
        var door = Objects.Find("SmallDoor")!;
        Avatar_Local.instance!.Teleport(door.Transform.Position + Vector3.UnitY, Quaternion.Identity);
        // One knock gives "Nobody home.", while two knocks half a second apart give "We're full.",
        // so the door waits for further knocks before it answers.
        door.Get<Talker>()!.Interact();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true } && Line == "Nobody home.");
        Window!.BtnClicked_NextDialog();
        Until(static () => !Window.Exists());

        // Whoever has miscounted can try again at once.
        door.Get<Talker>()!.Interact();
        Run(0.5f);
        door.Get<Talker>()!.Interact();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true });
        Assert.Equal("We're full.", Line);
        Window!.BtnClicked_NextDialog();
        Until(static () => !Window.Exists());

        door.Get<Talker>()!.Interact();
        var talk = new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps = [new OpenDialogWindow(), new LineNode { statement = new Statement("Hm.") }, new CloseDialogWindow()],
        });
        talk.StartGraph();
        // Four seconds give the door's answer to the single knock time to come due. It has to be
        // dropped, since the talk has the window.
        Run(4);
        Assert.True(talk.IsRunning);
        Assert.Equal("Hm.", Line);
    }

    [Fact]
    public void Players_can_read_what_happens_to_complaints_without_writing_one()
    {
        Arrive();
        // The second answer ends the talk without the letter; the first opens it.
        Answer("Answer1");
        Run(1);
        Assert.False(CoreWindowManager.GetWindow<UI_Window_Feedback>().Exists());
        Answer("Answer0");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Feedback>().OrNull() is { IsOpen: true }, what: "the letter");

        void Answer(string answer)
        {
            Objects.Find("ComplaintsBox")!.Get<Talker>()!.Interact();
            Until(static () => Window.OrNull() is { IsWaitingForAnswer: true }, what: "the question");
            Run(0.5f);
            Press(answer);
            Until(static () => !Window.Exists(), what: "the end of the talk");
        }
    }

    [Fact]
    public void The_first_press_after_the_whole_text_chooses_an_answer()
    {
        ConnectGamepad();
        Arrive();
        // Each way of pressing gets a talk of its own, so that none profits from the press before.
        foreach (var (what, press) in new (string, Action)[]
        {
            ("E", static () => Press(Key.E)), ("Space", static () => Press(Key.Space)), ("Enter", static () => Press(Key.Enter)),
            ("gamepad", static () => PressPad(PadButton.South)), ("click", () => Press("Answer0")),
        })
        {
            AskAfterALine();
            Until(static () => Window.OrNull() is { IsWaitingForAnswer: true }, what: "the question");
            // So short a time is enough here, unlike after a press that shows the answers, since
            // the question came to its end by itself.
            Run(0.2f);
            press();
            Assert.False(Window.OrNull() is { IsWaitingForAnswer: true }, what);
            Until(static () => !Window.Exists(), what: "the end of the talk");
        }
    }

    [Theory]
    [InlineData(Key.E)]
    [InlineData(Key.Space)]
    [InlineData(Key.Enter)]
    public void A_hasty_key_after_a_message_answers_no_question_behind_it(Key key)
    {
        Arrive();
        AskAfterALine();
        Until(static () => Window.OrNull() is { IsWaitingForAnswer: true }, what: "the question");
        // The popup lies over the open question. Enter closes it, and a key that comes half a
        // second later, perhaps still meant for the popup, must not reach the answer.
        UI_Window_OkPopup.OpenWindow(inMessage: "Hello");
        Until(static () => CoreWindowManager.IsPopupInFront);
        Run(2);
        Press(Key.Enter);
        Run(0.5f);
        Press(key);
        Run(0.5f);
        Assert.True(Window!.IsWaitingForAnswer);
    }

    [Fact]
    public void Players_who_press_again_and_again_can_read_the_answers_and_then_get_on()
    {
        Arrive();
        AskAfterALine();
        Run(0.5f);
        Press(Key.E); // shows the whole line and the answers at once
        Assert.True(Window!.IsWaitingForAnswer);
        int presses = 0;
        // The bound of 20 ends the loop if the answer is never taken. At half a second for each
        // round, four to six presses leave about 2 to 3 seconds to read.
        for (; presses < 20 && Window.OrNull() is { IsWaitingForAnswer: true }; presses++)
        {
            Run(0.5f);
            Press(Key.E);
        }
        Assert.InRange(presses, 4, 6);
    }

    /// <summary>Begins a talk and goes on to its question.</summary>
    private void AskAfterALine()
    {
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps =
            [
                new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought },
                new LineNode { statement = new Statement("Hm.") },
                new ChoiceNode { statement = new Statement("Well?"), choices = [new Choice { statement = new Statement("Yes.") }] },
                new CloseDialogWindow(),
            ],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForNext: true }, what: "the first line");
        Run(0.5f);
        // Leaves the first line. The question is only beginning when this returns, so callers wait
        // for its answers or press to show them.
        Press(Key.E);
    }

    [Fact]
    public void Answers_are_heard_also_when_a_key_chooses_them()
    {
        Arrive();
        new SceneObject("Talk").Add<DialogueTreeController>(static it => it.Steps = new SequenceNode
        {
            Steps =
            [
                new OpenDialogWindow { actorDisplayType = EActorDisplayType.Thought },
                new ChoiceNode { statement = new Statement("Well?"), choices = [new Choice { statement = new Statement("Yes.") }] },
                new LineNode { statement = new Statement("Good.") },
            ],
        }).StartGraph();
        Until(static () => Window.OrNull() is { IsWaitingForAnswer: true });
        Run(1.5f);
        // Kept in a variable, since the answer moves the talk on and the check is about this very
        // window.
        var window = Window!;
        // The audio part doesn't exist before the answer, so its presence after the key proves the
        // sound.
        Assert.False(window.Get<TamselAudioBehaviour>().Exists());
        Press(Key.E);
        Assert.True(window.Get<TamselAudioBehaviour>().Exists(), "The answer is silent.");
    }
}
