/*
 * Feeds simulated mouse, wheel, gamepad and key input to the game and checks how far the camera
 * turns, moves or zooms, and when the cursor is locked. A test first puts the player in place with
 * StartBehindCreature or EnterLevel, then changes settings or the camera mode through the game's
 * singletons. Input goes out through Devices.Send or Hand, and frames must pass before Yaw,
 * Distance or the cursor are read, because the camera reacts only as the game runs. Expected
 * values are mostly ranges, so that smoothing and tuning have some room.
 */
namespace Tamsel.CameraInput.Tests;

public class SteeringTests : CameraTest
{
    /// <summary>
    /// In degrees, and it wraps round. Differences are therefore taken with Maths.DeltaAngle, and
    /// Yaw is compared directly only where it should not have changed.
    /// </summary>
    private static float Yaw => Eye.Transform.Angles.Y;
    private static float Distance => Vector3.Distance(Eye.Transform.Position, LookedAt);

    /// <summary>
    /// Sends one movement per frame, so the total is the step times the frames: Push(10, 0, 20)
    /// moves the mouse by 200 units.
    /// </summary>
    private static void Push(float x, float y, int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            Devices.Send(InputEvent.MouseBy(new Vector2(x, y)));
            Frames();
        }
    }

    [Fact]
    public void A_held_button_locks_the_cursor_and_turns_the_view_which_stays()
    {
        StartBehindCreature();
        float yaw = Yaw;
        // Without a button held, 50 units of movement must leave the view alone.
        Push(10, 0, 5);
        Assert.Equal(yaw, Yaw, 0.01f);

        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Frames();
        Assert.True(Cursor.IsLocked);
        Push(40, 0, 2); // ignored, because locking the cursor can move it
        Assert.Equal(yaw, Yaw, 0.01f);
        // The time in which movement is ignored has to be over before the counted movement begins.
        // The 200 units that follow should give 40 to 60 degrees, which is 0.2 to 0.3 degrees per
        // unit.
        Frames(2);
        Push(10, -10, 20);
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 40, 60);

        var view = Eye.Transform.Rotation;
        Devices.Send(InputEvent.MouseUp(MouseButton.Right));
        Frames(2);
        Assert.False(Cursor.IsLocked);
        // Two seconds would be enough for a camera that swings back by itself to show it. The
        // whole rotation is compared, so the pitch from the vertical movement has to stay too.
        Run(2);
        Assert.InRange(Rotations.Angle(view, Eye.Transform.Rotation), 0, 0.5f);

        // Only this explicit request brings the view back behind the creature, and it does so
        // within one frame.
        TamselCamera.ForceSnapRecenter();
        Frames();
        Assert.Equal(0, Maths.DeltaAngle(Creature.Transform.Angles.Y, Yaw), 0.01f);

        // A cutscene or a new level can take over the camera while the button is still held.
        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Frames(2);
        Assert.True(Cursor.IsLocked);
        // No release is sent before this, so the change of mode alone has to give the cursor back.
        PlayerCamera.instance!.Mode = PlayerCameraMode.Off;
        Frames();
        Assert.False(Cursor.IsLocked);
        Assert.True(Cursor.IsVisible);
    }

    [Fact]
    public void A_click_into_the_world_within_one_long_frame_leaves_the_cursor_free_for_the_next_click()
    {
        StartBehindCreature();
        // Press and release are both queued before a single frame runs, so the game meets them
        // together. A lock begun by the press must not outlive the release.
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames();
        Assert.False(Cursor.IsLocked);
    }

    [Fact]
    public void The_middle_button_moves_a_photo_but_not_into_a_wall()
    {
        StartBehindCreature();
        PlayerCamera.instance!.Mode = PlayerCameraMode.Selfie;
        PlayerCamera.instance.EnableSelfieMode();
        Run(1);
        // The point looked at is measured rather than the eye, since that is what the middle
        // button shifts.
        var start = LookedAt;
        Devices.Send(InputEvent.MouseDown(MouseButton.Middle));
        Push(10, 0, 20);
        float moved = Vector3.Distance(start, LookedAt);
        Assert.InRange(moved, 0.1f, 5);
        // The centre of the box lies 1.5 further along the way the view has just moved. The 8000
        // units that follow are 40 times the first push, yet may add no more than 0.6, which ends
        // short of that centre. The lower limit also keeps the view from being thrown back.
        AddBox(LookedAt + 1.5f * (LookedAt - start).Normalized(), new Vector3(2, 6, 2));
        Push(40, 0, 200);
        Assert.InRange(Vector3.Distance(start, LookedAt), moved, moved + 0.6f);
    }

    [Fact]
    public void Set_to_toggle_a_click_turns_the_view_until_the_next_one_and_the_creature_stands()
    {
        StartBehindCreature();
        GameSettingsManager.instance!.CameraOrbitToggleModeSetting = true;
        float yaw = Yaw;
        Click();
        Assert.True(Cursor.IsLocked);
        Push(10, 0, 20);
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 30, 60);
        // The button is up by now and the view still turns, but the creature must get no order to
        // walk.
        Assert.Equal(Vector2.Zero, TamselInputManager.instance!.GetMoveVector());
        Click();
        Assert.False(Cursor.IsLocked);

        // In this mode a press that is held also walks the creature forward, which is the vector
        // (0, 1), until the button is released. The same press switches turning on, so the cursor
        // is still locked afterwards.
        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Run(0.5f);
        Assert.Equal(Vector2.UnitY, TamselInputManager.instance.GetMoveVector());
        Devices.Send(InputEvent.MouseUp(MouseButton.Right));
        Frames(2);
        Assert.Equal(Vector2.Zero, TamselInputManager.instance.GetMoveVector());

        // The last press has begun another turn. A window that opens meanwhile brings the cursor back.
        Assert.True(Cursor.IsLocked);
        UI_Window_ControlTypesInfo.OpenWindow();
        // The window does not have to exist at once, so a missing one counts as not yet open.
        Until(static () => CoreWindowManager.GetWindow<UI_Window_ControlTypesInfo>().OrNull() is { IsOpen: true });
        Frames(2);
        Assert.False(Cursor.IsLocked);

        // A short click: two frames pass with the button down and two after its release, so that
        // each change is seen in a frame of its own.
        static void Click()
        {
            Devices.Send(InputEvent.MouseDown(MouseButton.Right));
            Frames(2);
            Devices.Send(InputEvent.MouseUp(MouseButton.Right));
            Frames(2);
        }
    }

    [Fact]
    public void Low_quality_shortens_the_fog_only_as_long_as_it_is_set()
    {
        StartBehindCreature();
        var air = Atmosphere.Current;
        (air.FogStart, air.FogEnd) = (60, 420);
        // High comes twice, so the last step proves that the fog set above returns after the low
        // quality has replaced it with 30 and 100.
        foreach (var (quality, fog) in new[] { (DeviceQualityLevel.High, (60f, 420f)), (DeviceQualityLevel.Low, (30f, 100f)),
            (DeviceQualityLevel.High, (60f, 420f)) })
        {
            CorePlatformManager.coreInstance!.SetDeviceQuality(quality);
            Frames(2);
            Assert.Equal(fog, air.DrawnFog);
        }
    }

    [Fact]
    public void A_stick_turns_as_far_in_a_second_at_every_frame_rate()
    {
        StartBehindCreature();
        PlugIn();
        // This result is dropped, so that both measured turns follow an earlier one and start
        // under like conditions.
        Turn(30);
        float slow = Turn(30), fast = Turn(60);
        Assert.InRange(fast, 60, 300);
        // The two rates may differ by 6 percent of the faster one's turn.
        Assert.Equal(slow, fast, 0.06f * fast);

        // Holds the stick for a second and then lets another second pass with it released, so the
        // turn includes whatever the camera still does while it slows down.
        static float Turn(float rate)
        {
            Devices.Send(InputEvent.PadMove(0, PadAxis.RightX, 1));
            float turned = 0, before = Yaw;
            Play(1, rate, _ => Add());
            Devices.Send(InputEvent.PadMove(0, PadAxis.RightX, 0));
            Play(1, rate, _ => Add());
            return turned;

            // Adds up the small turns between frames. One difference between start and end would
            // be wrong beyond half a circle: a turn of 200 degrees would read as -160.
            void Add()
            {
                turned += Maths.DeltaAngle(before, Yaw);
                before = Yaw;
            }
        }
    }

    [Fact]
    public void The_wheel_and_a_trigger_bring_the_camera_nearer_within_its_range()
    {
        StartBehindCreature();
        float first = Distance;
        Devices.Send(InputEvent.Turn(new Vector2(0, 3)));
        Run(2);
        float second = Distance;
        Assert.InRange(second, 1.8f, first - 0.5f);

        // Over a message, the wheel does nothing to the world behind it.
        UI_Window_OkPopup.OpenWindow("Title", "Message");
        Until(static () => CoreWindowManager.GetWindow<UI_Window_OkPopup>().OrNull() is { IsOpen: true });
        // The pointer has to be over the message, or the wheel would still belong to the world.
        Hand.PointAt("UI_Window_OkPopup/OkButton");
        Frames();
        Devices.Send(InputEvent.Turn(new Vector2(0, -3)));
        Run(1);
        Assert.Equal(second, Distance, 0.05f);
        Press("UI_Window_OkPopup/OkButton");
        Until(static () => !CoreWindowManager.GetWindow<UI_Window_OkPopup>().Exists());

        // Thirty single steps outwards are more than the range allows, so the distance must stop
        // at its upper limit of 8. The trigger later brings it to the lower limit of 1.8.
        for (int i = 0; i < 30; i++)
        {
            Devices.Send(InputEvent.Turn(new Vector2(0, -1)));
            Frames();
        }
        Run(4);
        Assert.Equal(8, Distance, 0.05f);

        PlugIn();
        Devices.Send(InputEvent.PadMove(0, PadAxis.RightTrigger, 1));
        Run(4);
        Assert.Equal(1.8f, Distance, 0.05f);
    }

    [Fact]
    public void Windows_that_hide_the_world_and_the_mode_off_stop_its_picture()
    {
        StartBehindCreature();
        Assert.True(Shows());
        // Requests to hide the world are counted. After two of them, one release leaves the
        // picture off, and the second brings it back. A surplus release is not saved up, so the
        // next single request hides the world again.
        Ask(false);
        Ask(false);
        Ask(true);
        Assert.False(Shows());
        Ask(true);
        Ask(true); // released once more than requested
        Assert.True(Shows());
        Ask(false);
        Assert.False(Shows());
        // Takes back the last request, so that the mode alone decides what follows.
        Ask(true);

        CoreMessageManager.SendMessage(new PlayerCameraMessage(PlayerCameraMode.Off));
        Assert.False(Shows());
        PlayerCamera.instance!.Mode = PlayerCameraMode.WorldInterior;
        Run(2);
        Assert.True(Shows());
        Assert.Same(PlayerCamera.instance.GetCameraStateByMode(PlayerCameraMode.WorldInterior), System.CurrentCameraStateDefinition);

        static void Ask(bool enabled) => CoreMessageManager.SendMessage(new DisableGameCameraMessage(enabled));

        // Lets a frame pass first, because a message changes the picture no earlier than that.
        static bool Shows()
        {
            Frames();
            return Eye.IsOn;
        }
    }

    [Fact]
    public void A_drag_turns_and_moves_the_view_as_far_at_every_frame_rate()
    {
        StartBehindCreature();
        float usual = Turn(60);
        Assert.InRange(usual, 40, 200);
        // The lowest and highest rates are compared with 60 frames a second, within 12 percent.
        foreach (float rate in new[] { 15, 240 })
            Assert.Equal(usual, Turn(rate), 0.12f * usual);

        PlayerCamera.instance!.Mode = PlayerCameraMode.Selfie;
        PlayerCamera.instance.EnableSelfieMode();
        Run(1);
        usual = Move(60);
        Assert.InRange(usual, 0.1f, 5);
        foreach (float rate in new[] { 15, 240 })
            Assert.Equal(usual, Move(rate), 0.12f * usual);

        static float Turn(float rate)
        {
            float yaw = Yaw;
            Drag(MouseButton.Right, rate);
            return Maths.DeltaAngle(yaw, Yaw);
        }

        static float Move(float rate)
        {
            var start = LookedAt;
            Drag(MouseButton.Middle, rate);
            return Vector3.Distance(start, LookedAt);
        }

        // Moves the mouse by 1000 units a second for 0.4 seconds, which is 400 units at every
        // rate: 6 steps of about 67 at 15 frames a second, or 96 steps of about 4 at 240.
        static void Drag(MouseButton button, float rate)
        {
            Devices.Send(InputEvent.MouseDown(button));
            Frame(1 / rate);
            Play(0.4f, rate, static seconds => Devices.Send(InputEvent.MouseBy(new Vector2(1000 * seconds, 0))));
            Devices.Send(InputEvent.MouseUp(button));
            Frames(2);
        }
    }

    [Fact]
    public void The_mouse_turns_the_view_in_first_person_again_after_another_camera()
    {
        StartBehindCreature();
        GameSettingsManager.instance!.ControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        Run(1);
        Assert.True(TamselCamera.MouseOrbitingActive);
        // Switching the camera system off stands for another camera taking over. Turning has to
        // stop meanwhile and start again without a click or a change of settings.
        System.Enabled = false;
        Run(0.5f);
        Assert.False(TamselCamera.MouseOrbitingActive);
        System.Enabled = true;
        Run(0.5f);
        Assert.True(TamselCamera.MouseOrbitingActive);
    }

    [Fact]
    public void The_mouse_turns_the_view_in_first_person_also_while_a_gamepad_is_plugged_in()
    {
        StartBehindCreature();
        PlugIn();
        GameSettingsManager.instance!.ControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        Run(1);
        float yaw = Yaw;
        // No button is held: in first person, movement alone turns the view, and the gamepad must
        // not prevent that.
        Push(10, 0, 20);
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 30, 70);
    }

    [Fact]
    public void With_simplified_controls_left_and_right_turn_camera_and_creature()
    {
        EnterLevel("island", new Vector3(9, 14, -2));
        // The camera must not turn by itself here.
        GameSettingsManager.instance!.CameraFollowSetting = false;
        GameSettingsManager.instance.ControlMode = GameSettingsManager.ControlSetting.Simplified;
        Run(2);
        float yaw = Yaw;
        Hand.Hold(Key.D);
        Run(0.4f);
        // In 0.4 seconds this is roughly 110 to 190 degrees a second. The creature has to face the
        // same way as the camera, within 8 degrees to either side.
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 45, 75);
        Assert.InRange(MathF.Abs(Maths.DeltaAngle(Yaw, Creature.Transform.Angles.Y)), 0, 8);
        Hand.LetGo(Key.D);

        // Nobody pushes a stick exactly to one side.
        PlugIn();
        (yaw, var place) = (Yaw, Creature.Transform.Position);
        Devices.Send(InputEvent.PadMove(0, PadAxis.LeftX, 1));
        // A slight pull backwards must be taken as part of the turn, so the creature may not walk
        // off.
        Devices.Send(InputEvent.PadMove(0, PadAxis.LeftY, -0.1f));
        Run(0.4f);
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 45, 75);
        Assert.InRange(Vector3.Distance(place, Creature.Transform.Position), 0, 0.1f);
    }

    [Theory, InlineData("port", 18.7f, 3.6f), InlineData("embercoast", -22.6f, -46.4f)]
    public void The_mouse_turns_the_view_in_first_person_also_where_a_place_turns_the_camera(string level, float x, float z)
    {
        EnterLevel(level, new Vector3(x, 20, z));
        GameSettingsManager.instance!.ControlMode = GameSettingsManager.ControlSetting.FirstPerson;
        // Takes the first place in the level that steers the camera in one of these two ways, and
        // fails if there is none.
        var place = Objects.All<CameraStateModifierBase>().First(static it => it is LookAtTargetModifier or CameraZoomInOnTargetModifier);
        Creature.Teleport(place.Transform.Position + Vector3.UnitY * 0.3f, Quaternion.Identity);
        // Gives the place time to take hold of the camera, so that the mouse has to work against
        // it.
        Run(4);
        float yaw = Yaw;
        Push(10, 0, 20);
        Assert.InRange(Maths.DeltaAngle(yaw, Yaw), 30, 70);
    }
}
