/*
 * Binds a button to one console method and its favourite toggle to the panel, and calls the method
 * on a click.
 */
namespace Kx.Debug;

/// <summary>A debug button that calls a method without parameters.</summary>
public class DebugButton_Simple : BehaviourBase
{
    [Authored] private Label _buttonText;
    [Authored] private DebugFavoriteToggle _favoriteToggle;

    private ConsoleMethodInfo? _methodInfo;

    public void Setup(ConsoleMethodInfo method, DebugButtonPanel panel)
    {
        _methodInfo = method;
        _buttonText.Text = SceneObject.Name = method.command;
        _favoriteToggle.Setup(panel, panel.IsFavorite(method), isOn => panel.SetFavorite(method, isOn));
    }

    [Callable]
    public void BtnClicked()
    {
        _methodInfo?.Call();
        // Comes after the call, so the method still runs with the console open.
        if (_methodInfo is { closeOnClick: true })
            DebugConsoleWindow.instance.OrNull()?.HideButtonPressed();
    }
}
