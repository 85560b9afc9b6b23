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

    /// <summary>Whether the player holds the key with the mouse or any finger. The next finger often comes before the last one is lifted.</summary>
    public bool IsUnderPointer
    {
        get
        {
            if (!Mouse.FollowsTouch)
                return Mouse.IsHeld(MouseButton.Left) && Covers(Mouse.Position);
            foreach (var touch in Touches.All)
            {
                if (touch.Phase != TouchPhase.Ended && Covers(touch.Position))
                    return true;
            }
            return false;
        }
    }

    private bool Covers(Vector2 point) => Transform is Rect rect
        && rect.PointAt(point, SceneObject.GetInParents<Canvas>()!.Camera, out var local) && rect.Area.Contains(local);

    protected override void OnCreate()
    {
        _image.Color = upColor;
        ShowName();
        this.Listen<ControlDeviceChangedMessage>(_ => ShowName());
    }

    /// <summary>A gamepad has an "A", too, which plays nothing. The frame names its buttons. Touch screens have no keys.</summary>
    private void ShowName() =>
        _name.Text = ControlHint.ShowsGamepad || CorePlatformManager.IsMobilePlatform() ? "" : Keyboard.NameOf(GameKeys.Lane(_index).Key);

    public void Press() => (IsDown, _image.Color) = (true, downColor);
    public void Release() => (IsDown, _image.Color) = (false, upColor);
}
