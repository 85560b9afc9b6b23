// The keys and the mouse of the free camera, and what it shows of its settings.
public partial class RuntimeCreatedCutscene
{
    private const int FramesBetweenRates = 60;

    [Authored] private Label _moveSpeedText, _mouseSpeedText, _scrollSpeedText, _fieldOfViewText, _smoothingFramesText, _mouseWheelText;
    [Authored] private Label _positionText, _rotationText, _fpsText;

    private int _fpsTextUpdateFrameCount;

    private static bool IsMouseHeld => Mouse.IsHeld(MouseButton.Left) || Mouse.IsHeld(MouseButton.Right);

    private void UpdateControlSettings()
    {
        var settings = _serializedSettings;
        _isCutsceneSystemActive = !Keyboard.IsHeld(Key.Escape);
        // With the initial values, a wheel value of 1 raises 0.25 to 0.27. At 0 the camera comes
        // to rest once the remembered values have run down.
        settings.speedMultiplier = Math.Clamp(settings.speedMultiplier + Mouse.Wheel.Y * settings.scrollWheelSensitivity, 0, 5);
        Cursor.IsLocked = IsMouseHeld;
        if (Keyboard.WasReleased(Key.R))
            ResetStates();
        if (Keyboard.WasReleased(Key.T))
            ToggleHUDVisibility();
        if (Keyboard.WasReleased(Key.P))
            ToggleParametersVisibility();
        if (Keyboard.WasReleased(Key.H))
            TogglePlayerVisibility();
        // ResetStates puts a new object in the field. Without this second read, the changes below
        // would go to the old one and be lost.
        settings = _serializedSettings;
        // After R has emptied the list.
        Remember(_previousScrollWheelValues, settings.speedMultiplier);
        // Steps count per frame, not per second: ten frames with key 1 held raise 50 to 55.
        Change(ref settings.cameraTranslationSpeed, Key.Digit1, Key.Digit2, 0.5f, 0, 100);
        Change(ref settings.cameraRotationSpeed, Key.Digit3, Key.Digit4, 5, 5, 1000);
        Change(ref settings.scrollWheelSensitivity, Key.Digit5, Key.Digit6, 0.005f, 0.01f, 0.5f);
        Change(ref settings.fieldOfView, Key.Digit7, Key.Digit8, 0.1f, 1, 100);
        Change(ref settings.smoothingFramesCount, Key.Digit9, Key.Digit0, 0.5f, 0, 100);
    }

    private static void Change(ref float value, Key more, Key less, float step, float least, float most) =>
        value = Math.Clamp(value + step * Direction(more, less), least, most);

    /// <summary>1 if only the first key is held, -1 if only the second one is.</summary>
    private static int Direction(Key plus, Key minus) => (Keyboard.IsHeld(plus) ? 1 : 0) - (Keyboard.IsHeld(minus) ? 1 : 0);

    /// <summary>
    /// Trims before it adds, so the list can hold one value more than the whole part of the limit:
    /// 15 gives 16 values, 0 gives 1. It is never empty afterwards, so the averages can divide by
    /// its count.
    /// </summary>
    private void Remember<T>(List<T> values, T value)
    {
        while (values.Count > 0 && values.Count > _serializedSettings.smoothingFramesCount)
            values.RemoveAt(0);
        values.Add(value);
    }

    /// <summary>The way of this frame, along the camera's own axes.</summary>
    private Vector3 GetCameraTranslationVector()
    {
        // Both buttons together replace W and S, so S can't slow this flight.
        bool fliesAhead = Mouse.IsHeld(MouseButton.Left) && Mouse.IsHeld(MouseButton.Right);
        Remember(_previousTranslations, _serializedSettings.cameraTranslationSpeed
            * new Vector3(Direction(Key.D, Key.A), Direction(Key.E, Key.Q), fliesAhead ? 1 : Direction(Key.W, Key.S)));
        // Averages the speeds, then scales by the time of the frame. At speed 50, a key pressed
        // after 15 still frames first gives 50 / 16, about 3.1 per second, and the full 50 after
        // 16 frames.
        return _previousTranslations.Aggregate(Vector3.Zero, static (sum, one) => sum + one) / _previousTranslations.Count * Clock.DeltaTime;
    }

    private Vector3 GetCameraRotationVector()
    {
        // Zero is remembered while no button is held, so a turn fades out over the next frames
        // instead of stopping short.
        Remember(_previousMousePositions, IsMouseHeld ? Mouse.Axes : Vector2.Zero);
        var turn = _previousMousePositions.Aggregate(Vector2.Zero, static (sum, one) => sum + one) / _previousMousePositions.Count
            * _serializedSettings.cameraRotationSpeed * Clock.DeltaTime;
        // Sideways movement turns about Y, vertical movement about X. The sum is kept because Play
        // sets the angles outright and doesn't add to them.
        _cameraEulerRotation += new Vector2(-turn.Y, turn.X);
        return new Vector3(_cameraEulerRotation, 0);
    }

    private void UpdateParametersDisplay()
    {
        if (!_isDisplayingParameters)
            return;
        var settings = _serializedSettings;
        _moveSpeedText.Text = $"MOVE SPEED: {settings.cameraTranslationSpeed:0.##}";
        _mouseSpeedText.Text = $"MOUSE SPEED: {settings.cameraRotationSpeed:0.##}";
        _scrollSpeedText.Text = $"SCROLL SPEED: {settings.scrollWheelSensitivity:0.##}";
        _fieldOfViewText.Text = $"FIELD OF VIEW: {settings.fieldOfView:0.##}";
        _smoothingFramesText.Text = $"SMOOTHING FRAMES: {settings.smoothingFramesCount:0.##}";
        _mouseWheelText.Text = $"MOUSE WHEEL: {settings.speedMultiplier:0.##}";
        _positionText.Text = $"POSITION: {View.Position}";
        _rotationText.Text = $"ROTATION: {View.Angles}";
        if (_fpsTextUpdateFrameCount == 0)
            _fpsText.Text = $"FPS: {1 / Math.Max(Clock.DeltaTime, float.Epsilon)}";
        // Runs from 0 to 59 and starts over, and the rate is written only at 0. It stands still
        // while the display is hidden.
        _fpsTextUpdateFrameCount = (_fpsTextUpdateFrameCount + 1) % FramesBetweenRates;
    }
}
