/// <summary>A key of the piano.</summary>
public class PianoKeyController : BehaviourBase
{
    public Color upColor = Color.White, downColor = Color.White;

    /// <summary>From 0 at the left.</summary>
    [Authored] private int _index;
    [Authored] private Picture _image;

    /// <summary>Says which key of the keyboard belongs to this one.</summary>
    [Authored] private Label _name;

    public bool IsDown { get; private set; }

    /// <summary>Whether the player holds the key with the mouse.</summary>
    public bool IsUnderMouse => Mouse.IsHeld(MouseButton.Left) && Transform is Rect rect
        && rect.PointAt(Mouse.Position, SceneObject.GetInParents<Canvas>()!.Camera, out var point) && rect.Area.Contains(point);

    protected override void OnCreate()
    {
        _image.Color = upColor;
        ShowName();
        this.Listen<ControlDeviceChangedMessage>(_ => ShowName());
    }

    /// <summary>A gamepad has an "A", too, which plays nothing. The frame names its buttons.</summary>
    private void ShowName() => _name.Text = ControlHint.ShowsGamepad ? "" : Keyboard.NameOf(GameKeys.Lane(_index).Key);

    public void Press() => (IsDown, _image.Color) = (true, downColor);
    public void Release() => (IsDown, _image.Color) = (false, upColor);
}
