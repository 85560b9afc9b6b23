/// <summary>What players read while they play something in the middle of a level. The close button and the back button end it.</summary>
public class StationHud : BehaviourBase
{
    public WiredEvent onClose = new();

    /// <summary>The keys of the game, in words, and its gamepad buttons. Without the latter, the keys are always shown.</summary>
    [Authored] private LocalizedText _keys, _padKeys;
    [Authored] private Label _keysText;

    protected override void OnCreate() => this.Listen<ControlDeviceChangedMessage>(_ => ShowKeys());

    protected override void OnEnable()
    {
        BackButtonHandler.Push(Close);
        ShowKeys();
    }

    protected override void OnDisable() => BackButtonHandler.Pop(Close);

    private void ShowKeys() =>
        _keysText.Text = ControlHint.ShowsGamepad && _padKeys.ToString() is { Length: > 0 } pad ? pad : _keys.ToString();

    [Callable]
    public void Close() => onClose.Invoke();
}
