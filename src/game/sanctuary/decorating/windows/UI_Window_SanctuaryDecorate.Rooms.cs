/*
 * Passes the clicks of the navigation buttons on to the SanctuaryController and then shows what
 * can be reached from there. The side arrows belong to the screen, so ToHouse first translates
 * each into a side of the house by the camera's yaw, both for moving and for deciding which arrows
 * are visible. The controller's static roomOpen flags say which ways are open. Switching between
 * inside and outside goes through SetInteriorMode, which holds back the room tools until the
 * controller reports that the player is inside.
 */
using Kx.Waiters;

// The tools that show another room, floor or side of the home.
public partial class UI_Window_SanctuaryDecorate
{
    /// <summary>Sides of the screen. The camera can be turned, so they aren't those of the house.</summary>
    private enum Direction { Left, Up, Right, Down }

    [Authored] private KxTextLabel _currentModeText;
    [Authored] private TamselButton _goToInteriorBtn;
    [Authored] private TamselButton _goToExteriorBtn;
    [Authored] private TamselButton _cameraResetBtn;
    [Authored] private SceneObject _floorNavigationGroup;
    [Authored] private KxTextLabel _floorNameText;
    [Authored] private TamselButton _floorUpBtn;
    [Authored] private TamselButton _floorDownBtn;
    [Authored] private SceneObject _roomNavigationGroup;
    [Authored] private TamselButton _roomLeftBtn;
    [Authored] private TamselButton _roomUpBtn;
    [Authored] private TamselButton _roomRightBtn;
    [Authored] private TamselButton _roomDownBtn;
    [Authored] private InputField _roomName;

    [Callable]
    public void BtnClicked_RotateCamera()
    {
        Controller.OrNull()?.CameraReset();
        // After a reset there is nothing left to reset. OnCameraRotate enables the button again
        // once the camera is turned away.
        _cameraResetBtn.Interactable = false;
        // Each arrow now stands for another side of the house.
        RefreshRoomNavigation();
    }

    [Callable]
    public void BtnClicked_ZoomIn() => Controller.OrNull()?.CameraZoomIn();

    [Callable]
    public void BtnClicked_ZoomOut() => Controller.OrNull()?.CameraZoomOut();

    [Callable]
    public void BtnClicked_GoToInterior()
    {
        Controller.OrNull()?.GoToInterior();
        _cameraResetBtn.Interactable = false;
        // Swaps the buttons and the mode text at once, while the arrows and names follow when the
        // interior is reached.
        SetInteriorMode(true);
    }

    [Callable]
    public void BtnClicked_GoToExterior()
    {
        Controller.OrNull()?.GoToExterior();
        _cameraResetBtn.Interactable = false;
        SetInteriorMode(false);
    }

    [Callable]
    public void BtnClicked_ToggleDayNight(bool inIsOn)
    {
        if (inIsOn)
            Controller.OrNull()?.GoToDayTime();
        else
            Controller.OrNull()?.GoToNightTime();
    }

    [Callable]
    public void BtnClicked_FloorUp() => Controller.OrNull()?.GoToRoomUpstairs();

    [Callable]
    public void BtnClicked_FloorDown() => Controller.OrNull()?.GoToRoomDownstairs();

    [Callable]
    public void BtnClicked_RoomLeft() => DoRoomNavigation(Direction.Left);

    [Callable]
    public void BtnClicked_RoomUp() => DoRoomNavigation(Direction.Up);

    [Callable]
    public void BtnClicked_RoomRight() => DoRoomNavigation(Direction.Right);

    [Callable]
    public void BtnClicked_RoomDown() => DoRoomNavigation(Direction.Down);

    private void SetInteriorMode(bool inIsInterior)
    {
        _goToInteriorBtn.SceneObject.SetActive(!inIsInterior);
        _goToExteriorBtn.SceneObject.SetActive(inIsInterior);
        _currentModeText.Text = LocalizationChartData.GetString(
            inIsInterior ? LocalizationDefDefines.DECORATE_INSIDE : LocalizationDefDefines.DECORATE_OUTSIDE);
        // Outside, the field for the room's name says the same.
        _currentModeText.SceneObject.SetActive(inIsInterior);
        // The controller may not be inside yet, and its room data would then be too early to show.
        // The wait also ends if the controller disappears, and the refresh then hides both
        // navigation groups.
        if (inIsInterior)
            WaitController.DoAfter(static () => !Controller.Exists() || Controller.isInterior, RefreshRoom).SetID(this);
        else
        {
            // Outside there are no rooms or floors to step through, so nothing has to be waited
            // for.
            _floorNavigationGroup.SetActive(false);
            _roomNavigationGroup.SetActive(false);
        }
    }

    /// <summary>Translates a side of the screen into one of the house. Left, back, right and front are 0 to 3.</summary>
    internal static int ToHouse(int inDirection, float inYaw) => ((inDirection + (int)MathF.Round(inYaw / 90)) % 4 + 4) % 4;

    /// <summary>
    /// With a yaw of 90, Up (1) becomes 2, the right side of the house. With -90, Left (0) becomes
    /// -1, which wraps to 3, the front. Without a camera the yaw counts as 0, and the sides of
    /// screen and house agree.
    /// </summary>
    private static int ToHouse(Direction direction) => ToHouse((int)direction, Controller.OrNull()?.sanctuaryCamera.OrNull()?.DesiredRotation.Y ?? 0);

    private void DoRoomNavigation(Direction inDirection)
    {
        // ToHouse only returns 0 to 3, so these cases cover every result.
        switch (ToHouse(inDirection))
        {
            case 0: Controller.OrNull()?.GoToRoomLeft(); break;
            case 1: Controller.OrNull()?.GoToRoomBack(); break;
            case 2: Controller.OrNull()?.GoToRoomRight(); break;
            case 3: Controller.OrNull()?.GoToRoomForward(); break;
        }
        RefreshRoomName();
    }

    /// <summary>
    /// Must number the sides as DoRoomNavigation does, or an arrow would show for one side and lead
    /// to another. The last case stands for 3, the front.
    /// </summary>
    private static bool CheckRoomNavigation(Direction inDirection) => ToHouse(inDirection) switch
    {
        0 => SanctuaryController.roomOpenL,
        1 => SanctuaryController.roomOpenB,
        2 => SanctuaryController.roomOpenR,
        _ => SanctuaryController.roomOpenF,
    };

    private void RefreshRoom()
    {
        RefreshRoomNavigation();
        RefreshFloorNavigation();
        RefreshRoomName();
    }

    private void RefreshRoomNavigation()
    {
        _roomLeftBtn.SceneObject.SetActive(CheckRoomNavigation(Direction.Left));
        _roomUpBtn.SceneObject.SetActive(CheckRoomNavigation(Direction.Up));
        _roomRightBtn.SceneObject.SetActive(CheckRoomNavigation(Direction.Right));
        _roomDownBtn.SceneObject.SetActive(CheckRoomNavigation(Direction.Down));
        // The flags can be tested without translation here: turning the camera only changes which
        // arrow stands for which side, not whether any side is open.
        bool hasNeighbours = SanctuaryController.roomOpenL || SanctuaryController.roomOpenR
            || SanctuaryController.roomOpenF || SanctuaryController.roomOpenB;
        // The flags are static and say nothing about being inside, so that is checked as well.
        _roomNavigationGroup.SetActive(hasNeighbours && Controller.OrNull() is { isInterior: true });
    }

    /// <summary>
    /// Up and down don't depend on the camera's yaw, so the flags are used directly. A home with a
    /// single floor hides the whole group.
    /// </summary>
    private void RefreshFloorNavigation()
    {
        _floorUpBtn.SceneObject.SetActive(SanctuaryController.roomOpenUp);
        _floorDownBtn.SceneObject.SetActive(SanctuaryController.roomOpenDown);
        _floorNameText.Text = Controller.OrNull()?.GetFloorName() ?? "";
        bool hasFloors = SanctuaryController.roomOpenUp || SanctuaryController.roomOpenDown;
        _floorNavigationGroup.SetActive(hasFloors && Controller.OrNull() is { isInterior: true });
    }

    private void RefreshRoomName()
    {
        bool isInterior = Controller.OrNull() is { isInterior: true };
        _roomName.Interactable = isInterior;
        // Set silently, so that filling the field isn't taken for an edit by the player.
        _roomName.SetSilently(Controller.OrNull()?.GetRoomIdForUI());
    }

    private void OnCameraRotate(SanctuaryCameraRotateMessage message)
    {
        // A desired rotation of zero is the reset position, so the button is only useful for other
        // values.
        _cameraResetBtn.Interactable = message.desiredRotation != Vector3.Zero;
        RefreshRoomNavigation();
    }

    /// <summary>Names the room. An empty name keeps the old one.</summary>
    [Callable]
    public void OnEndEdit_RoomName()
    {
        // Trimming makes a name of nothing but spaces count as empty.
        string name = _roomName.Text.Trim();
        if (name.Length > 0)
            Controller.OrNull()?.SetRoomIdFromUI(name);
        // Runs in both cases: it puts the old name back after an empty entry, and otherwise shows
        // the name as the controller now gives it.
        RefreshRoomName();
    }
}
