/*
 * Calls a console method with one argument, which comes from a toggle for bool and from a parsed
 * text field for other types. Setup shows the control that fits the type, and BtnClicked reads the
 * same one.
 */
namespace Kx.Debug;

/// <summary>A debug button that calls a method with one parameter, which is typed beside it.</summary>
public class DebugButton_WParam : BehaviourBase
{
    [Authored] private Label _placeholderText;
    [Authored] private InputField _paramText;
    [Authored] private Toggle _paramToggle;
    [Authored] private Label _buttonText;
    [Authored] private DebugFavoriteToggle _favoriteToggle;

    private ConsoleMethodInfo? _methodInfo;

    /// <summary>
    /// Needs Setup to have run with a method that has a parameter.
    /// </summary>
    private Type ParameterType => _methodInfo!.parameterTypes[0];

    public void Setup(ConsoleMethodInfo method, DebugButtonPanel panel)
    {
        _methodInfo = method;
        _buttonText.Text = method.command;
        _placeholderText.Text = DebugConsole.ReadableName(ParameterType);
        _paramText.Kind = ParameterType == typeof(float) ? InputKind.Decimal : ParameterType == typeof(int) ? InputKind.Whole : InputKind.Text;
        bool isSwitch = ParameterType == typeof(bool);
        _paramToggle.SceneObject.SetActive(isSwitch);
        _paramText.SceneObject.SetActive(!isSwitch);
        _favoriteToggle.Setup(panel, panel.IsFavorite(method), isOn => panel.SetFavorite(method, isOn));
    }

    /// <summary>Also called when Enter is pressed in the field.</summary>
    [Callable]
    public void BtnClicked()
    {
        // For bool the toggle's value stays, because TryParse is skipped. For other types TryParse
        // replaces it, and if it fails the click ends without a call and the text remains.
        object? argument = _paramToggle.Value;
        if (_methodInfo is null || ParameterType != typeof(bool) && !DebugConsole.TryParse(_paramText.Text.Trim(), ParameterType, out argument))
            return;
        _methodInfo.Call(argument);
        if (_methodInfo.closeOnClick)
            DebugConsoleWindow.instance.OrNull()?.HideButtonPressed();
    }
}
