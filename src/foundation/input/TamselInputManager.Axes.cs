// How the player moves, looks around and zooms.
public partial class TamselInputManager
{
    private List<Binding>? _mouseAxes;

    public bool IsUsingJoystick => InputPlayer.Gamepads.Count > 0;

    /// <summary>Sideways and forward.</summary>
    public Vector2 GetMoveVector()
    {
        if (!ControlsEnabled || !IsGameplayActionCategoryEnabled || !ActionInput.IsReady)
            return Vector2.Zero;
        var move = InputPlayer.Axes(InputMapConsts.MoveHorizontal, InputMapConsts.MoveVertical);
        // With the mouse alone: what turns the camera and the other button together walk on.
        bool walksByMouse = LocalPlayer.Current.TogglesOrbit
            ? Cursor.IsLocked && Mouse.IsHeld(MouseButton.Right)
            : Mouse.IsHeld(MouseButton.Left) && Mouse.IsHeld(MouseButton.Right) && !CorePlatformManager.IsMobilePlatform();
        return walksByMouse ? move with { Y = 1 } : move;
    }

    public Vector2 GetRotationVector() =>
        ControlsEnabled && ActionInput.IsReady ? InputPlayer.Axes(InputMapConsts.CameraHorizontal, InputMapConsts.CameraVertical) : Vector2.Zero;

    public float GetZoomAxis() => ControlsEnabled && IsGameplayActionCategoryEnabled ? InputPlayer.Axis(InputMapConsts.CameraZoom) : 0;

    public Vector2 GetPanVector() => InputPlayer.Axes(InputMapConsts.PanHorizontal, InputMapConsts.PanVertical);

    public bool GetPanButton() => InputPlayer.IsHeld(InputMapConsts.PanButton);

    public bool GetPanButtonDown() => InputPlayer.WasPressed(InputMapConsts.PanButton);

    /// <summary>Whether moving the mouse steers anything.</summary>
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
