/// <summary>What players read while they play something in the middle of a level. The close button and the back button end it.</summary>
public class StationHud : BehaviourBase
{
    public WiredEvent onClose = new();

    /// <summary>
    /// How the game is played, in words: with keys, with a gamepad and on a touch screen. The last two can be empty, see
    /// <see cref="KeyPointer.Choose"/>.
    /// </summary>
    [Authored] private LocalizedText _keys, _padKeys, _touchKeys;
    [Authored] private Label _keysText;

    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ => ShowKeys());

    protected override void OnEnable()
    {
        BackButtonHandler.Push(Close);
        ShowKeys();
    }

    protected override void OnDisable() => BackButtonHandler.Pop(Close);

    private void ShowKeys() => _keysText.Text = KeyPointer.Choose(_keys, _padKeys, _touchKeys);

    [Callable]
    public void Close() => onClose.Invoke();
}
