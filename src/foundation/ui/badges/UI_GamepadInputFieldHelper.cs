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
    [Authored] private InputField _targetInputField;
    [Authored] private bool _restoreOnCancel = true;

    public SubmitEvent OnSubmit = new();
    public CancelEvent OnCancel = new();

    private bool _helps, _justSubmitted;
    private int _frameOfSelection;
    private string _originalText = "";

    /// <summary>Called when the player starts to edit the field. Keyboards need no help: Enter and Escape mean the same as everywhere.</summary>
    [Callable]
    public void OnInputSelected()
    {
        if (!ControlHint.ShowsGamepad && !TamselInputManager.WasPadPressed(InputMapConsts.UISubmit))
            return;
        _helps = true;
        _originalText = _targetInputField.Text;
        _frameOfSelection = Clock.FrameCount;
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, BtnClicked_Back);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UISubmit, BtnClicked_Submit);
    }

    [Callable]
    public void OnInputDeselected()
    {
        _helps = false;
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UIBack, BtnClicked_Back);
        TamselInputManager.instance.OrNull()?.UnregisterAction(InputMapConsts.UISubmit, BtnClicked_Submit);
    }

    [Callable]
    public void OnClick()
    {
        // The press that confirms the text also arrives here as a click. It must not start editing again.
        if (!_justSubmitted)
            TamselInputManager.instance.OrNull()?.SetSelectedObject(_targetInputField.SceneObject);
    }

    /// <summary>After an edit, the field stays selected. The next press starts another one.</summary>
    void ISubmit.OnSubmit()
    {
        if (_targetInputField.IsEditing && !_helps)
            OnInputSelected();
    }

    public void BtnClicked_Submit()
    {
        // The press that selected this field confirmed the one before.
        if (_frameOfSelection == Clock.FrameCount)
            return;
        LeaveField();
        OnSubmit.Invoke(_targetInputField.Text);
        _justSubmitted = true;
        WaitController.DoAfterFrames(2, () => _justSubmitted = false).SetID(this);
    }

    public void BtnClicked_Back()
    {
        if (_restoreOnCancel)
            _targetInputField.Text = _originalText;
        LeaveField();
        OnCancel.Invoke();
    }

    private void LeaveField()
    {
        OnInputDeselected();
        _targetInputField.Deactivate();
        TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
    }
}
