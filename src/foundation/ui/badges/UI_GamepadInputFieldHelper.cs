using Kx.Waiters;

[NotYetUsed("Belongs to UI_GamepadInputFieldHelper.")]
[Authored]
public class SubmitEvent : WiredEvent<string>;

[NotYetUsed("Belongs to UI_GamepadInputFieldHelper.")]
[Authored]
public class CancelEvent : WiredEvent;

/// <summary>
/// Lets players with a gamepad edit a text field. A gamepad selects this object instead of the field: a click starts editing,
/// the submit button confirms and the back button cancels.
/// </summary>
[NotYetUsed("For windows in which a gamepad must not open a text field at once. Fields can be selected and edited without it.")]
public class UI_GamepadInputFieldHelper : BehaviourBase
{
    [Authored] private InputField _targetInputField;
    [Authored] private bool _restoreOnCancel = true;

    public SubmitEvent OnSubmit = new();
    public CancelEvent OnCancel = new();

    private bool _justSubmitted;
    private string _originalText = "";

    /// <summary>Called when the player starts to edit the field.</summary>
    [Callable]
    public void OnInputSelected()
    {
        _originalText = _targetInputField.Text;
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UIBack, BtnClicked_Back);
        TamselInputManager.instance.OrNull()?.RegisterAction(InputMapConsts.UISubmit, BtnClicked_Submit);
    }

    [Callable]
    public void OnInputDeselected()
    {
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

    public void BtnClicked_Submit()
    {
        TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
        OnSubmit.Invoke(_targetInputField.Text);
        _justSubmitted = true;
        WaitController.DoAfterFrames(2, () => _justSubmitted = false).SetID(this);
    }

    public void BtnClicked_Back()
    {
        if (_restoreOnCancel)
            _targetInputField.Text = _originalText;
        TamselInputManager.instance.OrNull()?.SetSelectedObject(SceneObject);
        OnCancel.Invoke();
    }
}
