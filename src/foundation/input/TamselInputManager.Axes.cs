// The axes for moving, looking around and zooming.
public partial class TamselInputManager
{
    /// <summary>In seconds.</summary>
    private const float LongestClick = 0.3f;

    private List<Binding>? _mouseAxes;
    private double _rightPressedAt;

    public bool IsUsingJoystick => InputPlayer.Gamepads.Count > 0;

    /// <summary>Moves the player's creature in place of the player's keys, even while these are switched off.</summary>
    public Vector2? MoveVectorOverride { get; set; }

    /// <summary>The direction in which the player wants to move: sideways and forward.</summary>
    public Vector2 GetMoveVector()
    {
        if (MoveVectorOverride is { } scripted)
            return scripted;
        if (!ControlsEnabled || !IsGameplayActionCategoryEnabled || !ActionInput.IsReady)
            return Vector2.Zero;
        var move = InputPlayer.Axes(InputMapConsts.Move_Horizontal, InputMapConsts.Move_Vertical);
        // Players can also walk with the mouse alone: they hold both buttons. With the setting in which a right click turns the camera until
        // the next click, they hold only the right one.
        bool walksByMouse = LocalPlayer.Current.TogglesOrbit
            ? Cursor.IsLocked && Mouse.IsHeld(MouseButton.Right) && Clock.RealTime - _rightPressedAt > LongestClick
            : Mouse.IsHeld(MouseButton.Left) && Mouse.IsHeld(MouseButton.Right) && !CorePlatformManager.IsMobilePlatform();
        return walksByMouse ? move with { Y = 1 } : move;
    }

    /// <summary>
    /// False while something has taken the keys for walking from the creature. Some windows leave it the letters, but not the gamepad.
    /// </summary>
    public bool HearsMoves => ControlsEnabled && IsGameplayActionCategoryEnabled && ActionInput.IsReady && Hears(InputMapConsts.Move_Vertical)
        && !(IsBehindWindow && ControlHint.ShowsGamepad);

    public Vector2 GetRotationVector() =>
        ControlsEnabled && ActionInput.IsReady ? InputPlayer.Axes(InputMapConsts.CameraHorizontal, InputMapConsts.CameraVertical) : Vector2.Zero;

    public float GetZoomAxis() => ControlsEnabled && IsGameplayActionCategoryEnabled ? InputPlayer.Axis(InputMapConsts.CameraZoom) : 0;

    [NotYetUsed("For views that are moved sideways.")]
    public Vector2 GetPanVector() => InputPlayer.Axes(InputMapConsts.PanHorizontal, InputMapConsts.PanVertical);

    public bool GetPanButton() => InputPlayer.IsHeld(InputMapConsts.PanButton);

    public bool GetPanButtonDown() => InputPlayer.WasPressed(InputMapConsts.PanButton);

    /// <summary>If false, moving the mouse has no effect on any action.</summary>
    public void SetMouseAxisRotationMapping(bool isMapping)
    {
        if (_mouseAxes is null)
        {
            _mouseAxes = [];
            foreach (var map in InputPlayer.Maps)
            {
                if (map.Controller == ControllerKind.Mouse)
                    _mouseAxes.AddRange(map.Bindings.FindAll(static binding => binding.IsAxis));
            }
        }
        foreach (var axis in _mouseAxes)
            axis.Enabled = isMapping;
    }
}
