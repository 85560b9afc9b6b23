// Mouse and keys turn, move and enlarge all creatures together.
public partial class UI_Window_AvatarAccessoryViewer
{
    private const float SmallestItem = 60, LargestItem = 1200;

    /// <summary>The pictures grow by this size when the mouse wheel turns by one unit.</summary>
    [Authored] private float _zoomSpeed = 10;

    /// <summary>The turn in degrees when the mouse moves from one edge of the screen to the other.</summary>
    [Authored] private float _rotationSpeed = 200;

    /// <summary>How far the cameras move in a second.</summary>
    [Authored] private float _panSpeed = 3;

    private Vector3 _currentOffset;
    private Vector2 _prevMousePos;

    private static Vector2 MouseShare => Mouse.Position / new Vector2(Screen.Width, Screen.Height);

    protected override void MUpdate()
    {
        base.MUpdate();
        bool withControl = Keyboard.IsHeld(Key.LeftControl) || Keyboard.IsHeld(Key.RightControl);
        _scrollRect.Vertical = !withControl;
        if (!IsFocused)
            return;
        if (withControl && Mouse.Wheel.Y != 0)
        {
            _itemSize = Math.Clamp(_itemSize + Mouse.Wheel.Y * _zoomSpeed, SmallestItem, LargestItem);
            _previewItems.ForEach(tile => tile.SetSize(_itemSize));
        }
        Turn(withControl);
        Pan();
        if (Keyboard.WasPressed(Key.DownArrow))
            FocusNextClothingChoice();
        else if (Keyboard.WasPressed(Key.UpArrow))
            FocusPrevClothingChoice();
        if (Keyboard.WasPressed(Key.P))
            CaptureScreenshot();
        if (Keyboard.WasPressed(Key.Comma))
            PreviousAvatar();
        else if (Keyboard.WasPressed(Key.Period))
            NextAvatar();
    }

    private void Turn(bool withControl)
    {
        if (withControl && Mouse.WasPressed(MouseButton.Left) || Mouse.WasPressed(MouseButton.Right))
            _prevMousePos = MouseShare;
        if (!(withControl && Mouse.IsHeld(MouseButton.Left)) && !Mouse.IsHeld(MouseButton.Right))
            return;
        var way = MouseShare - _prevMousePos;
        if (way.LengthSquared() < 1e-10f)
            return;
        _previewItems.ForEach(tile => tile.UpdateRotation(way.Y * -_rotationSpeed, way.X * -_rotationSpeed));
        _prevMousePos = MouseShare;
    }

    private void Pan()
    {
        float step = _panSpeed * Clock.DeltaTime * (Keyboard.IsHeld(Key.LeftShift) || Keyboard.IsHeld(Key.RightShift) ? 0.25f : 1);
        var way = new Vector3(Axis(Key.D, Key.A), Axis(Key.S, Key.W), Axis(Key.Q, Key.E)) * step;
        if (way == Vector3.Zero)
            return;
        _currentOffset += way;
        _previewItems.ForEach(tile => tile.UpdateOffset(_currentOffset));

        static float Axis(Key more, Key less) => (Keyboard.IsHeld(more) ? 1 : 0) - (Keyboard.IsHeld(less) ? 1 : 0);
    }

    /// <summary>Saves a picture of the window in the user's folder for pictures. Its name says what the creatures wear.</summary>
    public void CaptureScreenshot()
    {
        if (_actorClass is not null)
            Screenshots.Save("DovrinBunch", ScreenshotName(_actorClass.defName, _clothingChoices.Select(static row => row.FullName)), scale: 2);
    }

    public static string ScreenshotName(string className, IEnumerable<string> clothing) =>
        string.Join('_', $"{className}_{string.Concat(clothing)}.png".Split(['/', .. System.IO.Path.GetInvalidFileNameChars()]));
}
