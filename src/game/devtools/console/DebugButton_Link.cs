/*
 * Hands the path of its group to the panel on a click, which replaces the shown page and so
 * destroys this link too.
 */
namespace Kx.Debug;

/// <summary>Opens the page of a group of debug buttons.</summary>
public class DebugButton_Link : BehaviourBase
{
    [Authored] private Label _buttonText;

    private DebugButtonPanel? _panel;
    private string _path = "";

    public void Setup(DebugMethodGroup group, DebugButtonPanel panel)
    {
        (_panel, _path) = (panel, group.Path);
        _buttonText.Text = SceneObject.Name = group.Name;
    }

    [Callable] public void BtnClicked() => _panel.OrNull()?.DrawButtonGroups(_path);
}
