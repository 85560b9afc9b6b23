using Kx.Waiters;

[Authored]
public class SubmitEvent : WiredEvent<string>;

[Authored]
public class CancelEvent : WiredEvent;

/// <summary>
/// Lets players with a gamepad edit a text field: a press starts editing, the submit button confirms, and the back button cancels and leaves
/// the window open. Belongs on the field, or on an object beside it that gamepads select instead.
/// </summary>
public class UI_GamepadInputFieldHelper : BehaviourBase, ISubmit
{
    /// <summary>When Escape only ends the writing. Otherwise it also closes the window.</summary>
    public enum EscapeKeepsWindow
    {
        Never = 0,

        /// <summary>For long texts, which would be lost with the window.</summary>
        WithText = 1,

        /// <summary>For windows that hold more than the text, such as a trade.</summary>
        Always = 2,
    }

    [Authored] private InputField _targetInputField;
    [Authored] private bool _restoreOnCancel = true;
    [Authored] private EscapeKeepsWindow _escapeKeepsWindow;

    public SubmitEvent OnSubmit = new();
    public CancelEvent OnCancel = new();

    private bool _justSubmitted;
    private string _originalText = "";

    /// <summary>
    /// Called when the player starts to edit the field. Most fields need no help with a keyboard: Enter and Escape mean the same as everywhere.
    /// </summary>
    [Callable]
    public void OnInputSelected()
    {
        OnInputDeselected();
        if (_escapeKeepsWindow != EscapeKeepsWindow.Never)
            BackButtonHandler.Push(StopWriting);
        if (!ControlHint.ShowsGamepad && !TamselInputManager.WasPadPressed(InputMapConsts.UISubmit))
            return;
        _originalText = _targetInputField.Text;
        BackButtonHandler.Push(BtnClicked_Back);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UISubmit, BtnClicked_Submit);
    }

    [Callable]
    public void OnInputDeselected()
    {
        BackButtonHandler.Pop(StopWriting);
        BackButtonHandler.Pop(BtnClicked_Back);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UISubmit, BtnClicked_Submit);
    }

    /// <summary>The field stays selected afterwards, so the next press is meant for the window.</summary>
    private void StopWriting()
    {
        if (_targetInputField.IsEditing && (_escapeKeepsWindow == EscapeKeepsWindow.Always || _targetInputField.Text.Length > 0))
            _targetInputField.Deactivate();
        else
            BackButtonHandler.PassOn(StopWriting);
    }

    [Callable]
    public void OnClick()
    {
        // The press that confirms the text also arrives here as a click. It must not start editing again.
        if (!_justSubmitted)
            TamselInputManager.instance.OrNull()?.SetSelectedObject(_targetInputField.SceneObject);
    }

    /// <summary>Called after the field itself has heard of the press. It stays selected after an edit. The next press starts another one.</summary>
    void ISubmit.OnSubmit()
    {
        if (!_targetInputField.IsEditing)
            return;
        // A field with several lines doesn't end the edit itself.
        if (_justSubmitted)
            _targetInputField.Deactivate();
        else
            OnInputSelected();
    }

    public void BtnClicked_Submit()
    {
        OnInputDeselected();
        TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
        OnSubmit.Invoke(_targetInputField.Text);
        _justSubmitted = true;
        WaitController.DoAfterFrames(2, () => _justSubmitted = false).SetID(this);
    }

    public void BtnClicked_Back()
    {
        if (_restoreOnCancel)
            _targetInputField.Text = _originalText;
        OnInputDeselected();
        _targetInputField.Deactivate();
        TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
        OnCancel.Invoke();
    }
}
