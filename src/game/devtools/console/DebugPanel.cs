namespace Kx.Debug;

/// <summary>A tab of the developer console that shows growing text. It stays at the end of the text until somebody scrolls up.</summary>
public abstract class DebugPanel : BehaviourBase
{
    private const float AtEnd = 0.000001f, AtStart = 0.9999f;

    [Authored] protected DebugConsoleWindow _console;

    /// <summary>The command line, or the field for words to search.</summary>
    [Authored] protected InputField _inputField;

    [Authored] private SceneObject snapToBottomButton;
    [Authored] private ScrollView logItemsScrollRect;

    protected bool snapToBottom = true;

    protected bool _isVisible => !_console.IsInPopupMode;

    protected override void OnEnable()
    {
        base.OnEnable();
        _console.OnShown += OnConsoleShown;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        _console.OnShown -= OnConsoleShown;
    }

    protected virtual void OnConsoleShown() => ValidateScrollPosition();

    /// <summary>Scrolls back if the text has become shorter.</summary>
    protected void ValidateScrollPosition() => logItemsScrollRect.VerticalPosition = Math.Clamp(logItemsScrollRect.VerticalPosition, 0, 1);

    internal void SetSnapToBottom(bool value) => snapToBottom = value;

    internal bool IsAtBottom => logItemsScrollRect.VerticalPosition <= AtEnd;

    protected override void OnLateUpdate()
    {
        if (!_isVisible)
            return;
        if (snapToBottom && !IsAtBottom)
            logItemsScrollRect.ScrollToBottom();
        snapToBottomButton.SetActive(!snapToBottom && logItemsScrollRect.VerticalPosition is > AtEnd and < AtStart);
    }

    [Callable] public void SnapToBottomButtonPressed() => snapToBottom = true;

    [Callable] public virtual void BtnClicked_Clear() => snapToBottom = true;
}
