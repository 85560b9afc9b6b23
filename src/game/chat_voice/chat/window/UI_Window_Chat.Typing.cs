using Kx.Waiters;

// While the player writes, the creature stands still.
public partial class UI_Window_Chat
{
    private GameplayInputHold _inputHold;

    /// <summary>The player writes.</summary>
    public static bool isChatting { get; private set; }

    [AtStart(StartMoment.Earliest), CoreResetTarget]
    private static void StartSilent() => isChatting = false;

    public void SelectInputField()
    {
        if (!CorePlatformManager.IsMobilePlatform())
            WaitController.DoAfterFrames(3, BeginToWrite).SetID(this);
    }

    private void BeginToWrite()
    {
        if (isChatting || !_inputField.Exists() || !_inputField.SceneObject.Active || !IsOpenOrOpening)
            return;
        isChatting = true;
        TakeField();
        _inputHold.Take();
    }

    private void TakeField()
    {
        _inputField!.Activate();
        WaitController.DoAfterFrames(1, () =>
        {
            if (_inputField.Exists())
                _inputField.Caret = _inputField.Text.Length;
        }).SetID(this);
    }

    /// <summary>The player has clicked the field.</summary>
    private void OnSelect(string text)
    {
        if (isChatting)
            return;
        isChatting = true;
        _inputHold.Take();
    }

    /// <summary>One message seldom comes alone.</summary>
    private void OnSubmit(string text)
    {
        if (!CorePlatformManager.IsMobilePlatform() && isChatting)
            _inputField.OrNull()?.Activate();
    }

    private void OnDeSelect(string text) => Release();

    /// <summary>Escape: the keys steer the creature again.</summary>
    public void DeselectWindow()
    {
        if (!isChatting || CorePlatformManager.IsMobilePlatform())
            return;
        if (_inputField.Exists() && ReferenceEquals(Focus.Selected, _inputField.SceneObject))
            Focus.Select(null);
        Release();
    }

    private void Release()
    {
        if (!_inputHold.IsTaken)
            return;
        isChatting = false;
        _inputHold.Release();
        _inputField.OrNull()?.Deactivate();
    }
}
