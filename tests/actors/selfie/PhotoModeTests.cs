/*
 * Opens the photo window in a running world and checks what it does to the camera, the chat, the
 * map and the controls, and what is left of it afterwards. A test arrives in the world first;
 * those with a gamepad connect it before that. Windows and camera moves take several frames, so
 * the tests wait with Until for a state and then run some more time before they measure. Angle,
 * LooksUp and Window read the present state at each use, so their values before and after a step
 * can be compared.
 */
using Ardmoth;

namespace Tamsel.Actors.Tests;

public class PhotoModeTests : WorldTest
{
    /// <summary>
    /// Looked up anew at each use, as the window comes and goes during a test. Callers ask with
    /// OrNull or Exists, because a destroyed engine object needn't be null.
    /// </summary>
    private static UI_Window_SelfieMode? Window => CoreWindowManager.GetWindow<UI_Window_SelfieMode>();

    [Fact]
    public void The_tools_can_be_reached_in_both_views()
    {
        Arrive();
        UI_Window_SelfieMode.OpenWindow();
        Until(() => Window.OrNull() is { IsOpen: true });
        // Each click switches the view, so the order matters: the first click leads into the eyes
        // of the creature and the second one out again.
        foreach (bool isFirstPerson in new[] { true, false })
        {
            // Real clicks last some frames.
            Until(() => KxButton.AcceptsClicks && Hand.PointAt("EyesButton"), what: "the button");
            Hand.Hold(MouseButton.Left);
            Frames(5);
            Hand.LetGo(MouseButton.Left);
            Until(() => TamselCamera.FirstPersonModeOrForced == isFirstPerson, 5, "the view");
            Run(0.5f);
            // A locked cursor couldn't point at the tools any more, so it has to stay free in the
            // first person as well.
            Assert.False(Cursor.IsLocked);
        }
    }

    [Fact]
    public void The_chat_opens_and_closes_beside_the_viewfinder()
    {
        Arrive();
        Open();
        // The same button opens the chat and closes it again.
        foreach (bool isOpen in new[] { true, false })
        {
            Until(() => KxButton.AcceptsClicks && Hand.PointAt("UI_Window_SelfieMode/ChatButton"), what: "the button");
            Hand.Hold(MouseButton.Left);
            Frames(5);
            Hand.LetGo(MouseButton.Left);
            // The pattern is evaluated before the comparison, so a chat without a window counts as
            // closed.
            Until(() => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true } == isOpen, what: $"the chat: {isOpen}");
            Run(1);
        }
        Assert.True(Window.OrNull() is { IsOpen: true });
    }

    [Fact]
    public void A_photo_leaves_the_view_of_a_place_as_it_was()
    {
        Arrive();
        Run(2);
        var start = Avatar_Local.instance!.Transform.Position;
        float usual = Angle;
        // Only a modifier with a trigger beside it will do, as the test has to switch it on by
        // going there.
        var place = Objects.All<CameraFOVModifier>().First(static it => it.Get<CameraStateModifierTrigger>().Exists());
        Go(place.Transform.Position + Vector3.UnitY * 0.3f);
        Run(4);
        float there = Angle;
        // The place has to differ clearly from the usual angle, or the test couldn't tell below
        // which of the two came back.
        Assert.True(there > usual + 2);

        Open();
        Window!.SliderValueChanged_Fov(1);
        Run(1);
        Assert.True(Angle < usual - 10);
        UI_Window_SelfieMode.CloseWindow();
        // This also lets the four seconds pass that the camera needs for its way back. A jump from
        // the photo's angle, more than 10 degrees below the usual one, would exceed the limit of 4
        // per frame.
        Assert.InRange(LargestStep(4), 0, 4);
        // The creature still stands at the place, so the angle of the place returns and not the
        // usual one.
        Assert.Equal(there, Angle, 0.5f);
        Go(start);
        Assert.InRange(LargestStep(3), 0, 4);
        Assert.Equal(usual, Angle, 0.5f);
    }

    [Fact]
    public void The_view_of_a_tower_waits_for_the_end_of_a_photo()
    {
        Arrive();
        Travel(LevelDefDefines.FERNHOLLOW);
        Run(2);
        // Fails unless the land has exactly one such trigger.
        var tower = Objects.All<CameraStateTransitionTrigger>().Single();
        // A distance of 4 is inside the tower's trigger and 8 is outside, as the asserts on
        // LooksUp show.
        Approach(4);
        Assert.True(LooksUp);
        Open();
        Assert.False(LooksUp);
        Close();
        Assert.True(LooksUp);

        // The bag shows a stage meanwhile.
        UI_Window_Inventory.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Inventory>().OrNull() is { IsOpen: true }, what: "the bag");
        UI_Window_Inventory.CloseWindow();
        // The view is tested only after the stage is gone, since closing the bag doesn't mean that
        // the land is shown again.
        Until(static () => !UI_Stage_3DItem.instance.Exists(), what: "the land");
        Run(3);
        Assert.True(LooksUp);

        Approach(8);
        Assert.False(LooksUp);
        Open();
        // The creature now enters the trigger while the photo mode is on. The view must not change
        // yet, but has to follow once the window is closed.
        Approach(4);
        Assert.False(LooksUp);
        Close();
        Assert.True(LooksUp);
        return;

        void Approach(float distance)
        {
            // Puts the creature before the tower, on the side to which its forward axis points,
            // with its face to the tower.
            Avatar_Local.instance!.Teleport(tower.Transform.Position + tower.Transform.Forward * distance + Vector3.UnitY * 0.3f,
                Rotations.Look(-tower.Transform.Forward));
            Run(3);
        }

        void Close()
        {
            UI_Window_SelfieMode.CloseWindow();
            // Waits until the window is gone altogether, then gives the camera three seconds.
            Until(() => !Window.Exists());
            Run(3);
        }
    }

    [Fact]
    public void The_photo_mode_stays_under_the_map_and_ends_with_the_land()
    {
        Arrive();
        Open();
        UI_Window_ExpandedMinimap.OpenWindow();
        Until(static () => UI_Window_ExpandedMinimap.instance.OrNull() is { IsOpen: true });
        Assert.True(Window.OrNull() is { IsOpen: true });
        Frames(2);
        var own = UI_Window_ExpandedMinimap.instance!.GetAllInChildren<UI_MinimapBlip>().First(static mark => mark.IsPlayer);
        // A mark that was never moved from the origin of its parent would fail here.
        Assert.True(own.Transform.LocalPosition.Length() > 10);
        UI_Window_ExpandedMinimap.CloseWindow();
        // The window is left open on purpose: the journey itself has to end the photo mode, bring
        // back the interface and reset the camera's flag.
        Travel(LevelDefDefines.FERNHOLLOW);
        Run(1);
        Assert.False(Window.Exists());
        Assert.False(HideHUDCommand.Hidden);
        Assert.False(PlayerCamera.instance!.SelfieModeActive);
    }

    private static float Angle => PlayerCamera.instance!.CachedCamera!.FieldOfView;

    private static bool LooksUp => CameraSystem.Instance!.CurrentCameraStateDefinition!.Name == "Up";

    /// <summary>
    /// Unlike the function of this name in the walking tests, this one steps no frames: callers
    /// have to let time pass themselves.
    /// </summary>
    private static void Go(Vector3 to) => Avatar_Local.instance!.Teleport(to, Avatar_Local.instance.Transform.Rotation);

    private void Open()
    {
        UI_Window_SelfieMode.OpenWindow();
        Until(() => Window.OrNull() is { IsOpen: true });
        // An open window doesn't mean that the camera has arrived, so it gets another second.
        Run(1);
    }

    /// <summary>By how many degrees the camera's angle changes at most from one frame to the next.</summary>
    private static float LargestStep(float seconds)
    {
        float largest = 0, before = Angle;
        // Counts 50 frames for each second, so 4 seconds are 200 frames.
        for (int frame = 0; frame < seconds * 50; frame++)
        {
            Frames();
            // The absolute value catches jumps in both directions, and the first frame is compared
            // with the angle before the loop.
            largest = MathF.Max(largest, MathF.Abs(Angle - before));
            before = Angle;
        }
        return largest;
    }

    [Fact]
    public void The_chat_keeps_its_tabs_and_buttons_during_photos()
    {
        Arrive();
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Open();
        Press("UI_Window_Chat/PrivateTab");
        Press("UI_Window_Chat/CloseButton");
        // The chat's window is still found after closing, so the test looks at whether its object
        // is active.
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_Chat>()!.SceneObject.Active, what: "the chat to close");
        Assert.True(Window.OrNull() is { IsOpen: true });
    }

    [Fact]
    public void The_eyes_are_those_of_the_creature_after_the_picture_was_moved()
    {
        Arrive();
        Open();
        var target = CameraSystem.Instance!.CameraTarget!;
        // Moves the picture aside by 2 units. If the first person kept this shift, the camera
        // would be far outside the 0.5 allowed below.
        target.Position += target.Right * 2;
        Window!.ToggleFirstPersonView();
        Until(static () => TamselCamera.FirstPersonModeOrForcedAndDoneTransitioning, 5, "the view");
        Run(1);
        var way = PlayerCamera.instance!.CachedCamera!.Transform.Position - Avatar_Local.instance!.Transform.Position;
        // The height is left out, as the eyes are above the creature's position anyway.
        Assert.InRange((way with { Y = 0 }).Length(), 0, 0.5f);
    }

    [Fact]
    public void Fingers_can_write_and_walk_during_photos()
    {
        Arrive();
        TouchTrial.IsOn = true;
        UI_Window_Chat.OpenWindow();
        Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpen: true });
        Open();
        var chat = CoreWindowManager.GetWindow<UI_Window_Chat>()!.SceneObject;
        var stick = (Rect)Objects.Find("TouchControls")!.Find("Controls/Stick")!.Transform;
        // The chat's area is converted into the space of the stick first, because two areas can be
        // compared only in the same space.
        Assert.False(stick.AreaOf((Rect)chat.FindBelow("Body")!.Transform).Overlaps(stick.Area));
        var line = (Rect)chat.GetInChildren<InputField>()!.Transform;
        // The middle of the text field, from its own space into the world's, serves as the point
        // to press.
        var middle = line.ToWorld(new Vector3(line.Area.Center, 0));
        Hand.PointAt(new Vector2(middle.X, middle.Y));
        Frames(2);
        Hand.Hold(MouseButton.Left);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Until(static () => UI_Window_Chat.isChatting, 3, "the text field");
    }

    [Fact]
    public void The_help_names_the_gamepad_to_players_who_use_one()
    {
        ConnectGamepad();
        Arrive();
        TakeUpGamepad();
        Open();
        Window!.BtnClicked_Help();
        Frames(2);
        // Both are tested, so that showing the two texts together fails as well.
        Assert.Equal((true, false), (Objects.Find("PadWords").Exists(), Objects.Find("MouseWords").Exists()));
    }

    /// <summary>News, for example, can end the photo mode at any moment.</summary>
    [Fact]
    public void The_chat_has_its_usual_place_if_photos_end_while_it_opens()
    {
        Arrive();
        // The measure is an opening without any photo mode, read after a second, when the chat has
        // settled.
        var usual = PlaceOfChat(1);
        UI_Window_Chat.CloseWindow();
        Run(1);
        Open();
        // After 0.1 seconds the chat is still on its way, which is the moment in which the photo
        // mode has to end. That is why the function below also accepts a chat that is only
        // opening.
        PlaceOfChat(0.1f);
        UI_Window_SelfieMode.CloseWindow();
        Assert.Equal(usual, PlaceOfChat(1));

        (Vector2 Size, Vector3 Place) PlaceOfChat(float seconds)
        {
            UI_Window_Chat.OpenWindow();
            Until(static () => CoreWindowManager.GetWindow<UI_Window_Chat>().OrNull() is { IsOpenOrOpening: true });
            Run(seconds);
            var body = CoreWindowManager.GetWindow<UI_Window_Chat>()!.Body;
            return (body.Size, body.LocalPosition);
        }
    }

    [Fact]
    public void The_gamepads_button_for_photos_also_works_while_a_tool_is_selected()
    {
        ConnectGamepad();
        Arrive();
        Open();
        // The shoulder button does nothing for the tools before this input map is listened to.
        Until(static () => TamselInputManager.Hears(InputMapConsts.SelectHud));
        Hand.Hold(PadButton.LeftShoulder);
        Frames(2);
        // Makes sure that a tool really is selected, or the test would prove nothing about the
        // button for photos.
        Assert.True(Focus.Selected!.IsBelowOrSame(Window!.SceneObject));
        var screen = Objects.All<Canvas>().First(static canvas => canvas.IsOutermost && Window!.SceneObject.IsBelowOrSame(canvas.SceneObject));
        // The shoulder button is still held at this point.
        Hand.Hold(PadButton.North);
        // Photos leave out the interface.
        Until(() => !screen.Enabled, 1, "the photo");
    }
}
