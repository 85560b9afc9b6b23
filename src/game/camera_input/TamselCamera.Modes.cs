using Ardmoth;
using ControlSetting = GameSettingsManager.ControlSetting;

// Switches between the views from behind the creature and through its eyes, and shows or hides the cursor.
public partial class TamselCamera
{
    public enum CameraMode { None = 0, ThirdPersonNoCursor = 1, ThirdPersonCursor = 2, FirstPersonNoCursor = 3, FirstPersonCursor = 4 }

    private const float ArrivedDistance = 0.05f;

    private static CameraMode _lastCameraMode;

    /// <summary>The player turns the camera without holding a button. The next click ends it.</summary>
    private static bool _turnsUntilClick;

    /// <summary>Whether the player wanted to look through the creature's eyes when the mode was last read.</summary>
    private static bool _wantedFirstPerson;

    /// <summary>True while the player turns the camera with the mouse. The cursor is locked then.</summary>
    public static bool MouseOrbitingActive { get; set; }

    // Whether the player wants to see the cursor in each view.
    public static bool ThirdPersonCursorMode { get; set; }
    public static bool FirstPersonCursorMode { get; set; }

    /// <summary>True while the creature plays an action, such as a dance. Players want to see that from outside.</summary>
    public static bool ForceThirdPersonMode =>
        Avatar_Local.instance.OrNull() is { BuildState: ActorBuildState.Built, AnimationInAction: true }
            and { AnimationInFalling: false, AnimationInJumping: false, AnimationInSwimming: false, AnimationInIdleBreak: false };

    public static bool ForceFirstPersonMode => false;

    /// <summary>True while the player points at things of the world, such as furniture. Whoever lets the player do that sets it.</summary>
    public static bool NeedsCursor { get; set; }

    /// <summary>
    /// True while the cursor is hidden in first person only as long as a button is held, because the player also needs buttons on the screen.
    /// The photo mode sets it.
    /// </summary>
    public static bool DragsInFirstPerson { get; set; }

    /// <summary>
    /// True while the player needs the cursor. In first person it is hidden otherwise, so windows also need it where the player may walk on.
    /// </summary>
    public static bool ForceCursorMode => NeedsCursor || TamselInputManager.instance.OrNull() is not { IsGameplayActionCategoryEnabled: true } input
        || input.IsBehindWindow && ControlMode == ControlSetting.FirstPerson;

    public static bool FirstPersonModeOrForced => CurrentCameraMode is CameraMode.FirstPersonNoCursor or CameraMode.FirstPersonCursor;

    /// <summary>True as soon as the camera has arrived at the creature's eyes.</summary>
    public static bool FirstPersonModeOrForcedAndDoneTransitioning => FirstPersonModeOrForced && _orbitDistance <= ArrivedDistance;

    /// <summary>
    /// Whether the picture comes from the creature's eyes. Mirrors, films and games in the land have cameras of their own, which show the
    /// creature from outside, also in first person.
    /// </summary>
    public static bool SeesFromInside => FirstPersonModeOrForcedAndDoneTransitioning && PlayerCamera.instance.OrNull() is { } view
        && (view.CachedCameraSystem.OrNull() is { Enabled: true, ShouldUpdate: true }
            || view.CachedCamera.OrNull() is { Enabled: true } camera && CameraSystem.Target.OrNull() is { } eyes
            && Vector3.Distance(camera.Transform.Position, eyes.Position) < HeadGone);

    private static ControlSetting ControlMode => GameSettingsManager.instance.OrNull()?.ControlMode ?? ControlSetting.Standard;

    /// <summary>The current view. Reading it also starts or ends turning by mouse if the view has changed.</summary>
    public static CameraMode CurrentCameraMode
    {
        get
        {
            bool wantsFirstPerson = _stateSettings?.OverrideCameraMode switch
            {
                TamselCameraStateSettings.CameraModeOverride.FirstPerson => true,
                TamselCameraStateSettings.CameraModeOverride.ThirdPerson => false,
                _ => ControlMode == ControlSetting.FirstPerson,
            };
            bool firstPerson = wantsFirstPerson && !ForceThirdPersonMode;
            // After a dance, which players see from outside, the cursor is as it was before.
            if (firstPerson && _lastCameraMode is not (CameraMode.FirstPersonNoCursor or CameraMode.FirstPersonCursor))
                FirstPersonCursorMode &= _wantedFirstPerson;
            else if (!firstPerson && _lastCameraMode is not (CameraMode.ThirdPersonNoCursor or CameraMode.ThirdPersonCursor))
                ThirdPersonCursorMode = true;
            _wantedFirstPerson = wantsFirstPerson;
            bool wantsCursor = _stateSettings?.OverrideCursorMode switch
            {
                TamselCameraStateSettings.CursorModeOverride.ShowCursor => true,
                TamselCameraStateSettings.CursorModeOverride.HideCursor => false,
                _ => firstPerson ? FirstPersonCursorMode : ThirdPersonCursorMode,
            };
            bool cursor = (wantsCursor || ForceCursorMode) && !CorePlatformManager.IsMobilePlatform();
            var mode = (firstPerson, cursor) switch
            {
                (false, false) => CameraMode.ThirdPersonNoCursor,
                (false, true) => CameraMode.ThirdPersonCursor,
                (true, false) => CameraMode.FirstPersonNoCursor,
                (true, true) => CameraMode.FirstPersonCursor,
            };
            if (mode == _lastCameraMode)
                return mode;
            bool showed = _lastCameraMode is CameraMode.ThirdPersonCursor or CameraMode.FirstPersonCursor;
            bool hid = _lastCameraMode is CameraMode.ThirdPersonNoCursor or CameraMode.FirstPersonNoCursor;
            // Set this first, since the methods below read the mode again.
            _lastCameraMode = mode;
            if (!cursor && showed)
                BeginOrbit();
            else if (cursor && hid && MouseOrbitingActive)
                EndOrbit();
            return mode;
        }
    }

    /// <summary>
    /// In third person, the cursor is hidden while a button is held or, if the player prefers that, from one right click to the
    /// next click. In first person, each click hides or shows it, unless <see cref="DragsInFirstPerson"/> is set.
    /// </summary>
    private static void ToggleCursor()
    {
        // Windows need the cursor, also where the player may walk on.
        _turnsUntilClick &= !ForceCursorMode && TamselInputManager.instance.OrNull() is not { IsBehindWindow: true };
        switch (CurrentCameraMode)
        {
            case CameraMode.ThirdPersonNoCursor when _turnsUntilClick ? GetMouseOrbitingButton(true, false) : !GetMouseOrbitingButton(false, false):
                _turnsUntilClick = false;
                ThirdPersonCursorMode = true;
                break;
            case CameraMode.ThirdPersonCursor when GetMouseOrbitingButton(true, true):
                _turnsUntilClick = LocalPlayer.Current.TogglesOrbit && Mouse.WasPressed(MouseButton.Right);
                // After a long frame, the button can already be released. A cursor that is locked now would miss the next click on a window.
                ThirdPersonCursorMode = !_turnsUntilClick && !GetMouseOrbitingButton(false, false);
                break;
            case CameraMode.FirstPersonNoCursor when DragsInFirstPerson ? !GetMouseOrbitingButton(false, false) : GetMouseOrbitingButton(true, false):
                FirstPersonCursorMode = true;
                break;
            case CameraMode.FirstPersonCursor when GetMouseOrbitingButton(true, true):
                FirstPersonCursorMode = false;
                break;
        }
    }

    /// <summary>Lets the player turn the camera by a press that began on something else, until they release the button.</summary>
    internal static void TurnWhileHeld()
    {
        if (CurrentCameraMode == CameraMode.ThirdPersonCursor && GetMouseOrbitingButton(false, false))
            ThirdPersonCursorMode = false;
    }

    /// <summary>Unlocks the cursor when something else takes the camera, because releasing the button wouldn't unlock it then.</summary>
    internal static void ReleaseCursor()
    {
        if (!MouseOrbitingActive)
            return;
        MouseOrbitingActive = _turnsUntilClick = false;
        // With this mode, the mouse turns the view in first person again as soon as the camera is back.
        _lastCameraMode = CameraMode.FirstPersonCursor;
        Cursor.IsLocked = false;
        Cursor.IsVisible = true;
    }

    private static void ShowCursor()
    {
        bool shown = CurrentCameraMode is CameraMode.ThirdPersonCursor or CameraMode.FirstPersonCursor;
        if (Cursor.IsLocked == !shown || !shown && CorePlatformManager.IsMobilePlatform())
            return;
        Cursor.IsLocked = !shown;
        Cursor.IsVisible = shown;
    }

    /// <summary>Unlocks the cursor for the main menu, where no player camera does it.</summary>
    [CoreResetTarget]
    private static void GiveCursorBack()
    {
        Cursor.IsLocked = false;
        Cursor.IsVisible = true;
    }
}
