/*
 * Fills one box of the debug panel from a group: it copies a row template for each subgroup, field
 * and method, sorted by name, and then hides the sections without rows. The rows get the panel
 * too, because links open pages through it and the others keep their favourite state there. Setup
 * only adds rows, so a second call on the same box would show them twice.
 */
namespace Kx.Debug;

/// <summary>A box with the buttons and fields of a group, and with links to the groups inside.</summary>
public class DebugButtonGroup : BehaviourBase
{
    [Authored] private Label _headerText;
    [Authored] private Rect _simpleButtonGroup;
    [Authored] private Rect _parameterButtonGroup;
    [Authored] private Rect _linkButtonGroup;
    [Authored] private Rect _fieldButtonGroup;
    [Authored] private DebugButton_Simple _simpleButton;
    [Authored] private DebugButton_WParam _parameterButton;
    [Authored] private DebugButton_Link _linkButton;
    [Authored] private DebugButton_Field _fieldButton;

    public void Setup(DebugMethodGroup inGroup, DebugButtonPanel inPanel)
    {
        _headerText.Text = inGroup.Name;
        foreach (var group in inGroup.subGroups.OrderBy(static group => group.Name, StringComparer.CurrentCulture))
            Add(_linkButton, _linkButtonGroup).Setup(group, inPanel);
        foreach (var field in inGroup.fields.OrderBy(static field => field.Name, StringComparer.CurrentCulture))
            Add(_fieldButton, _fieldButtonGroup).Setup(field, inPanel);
        foreach (var method in inGroup.methods.OrderBy(static method => method.command, StringComparer.CurrentCulture))
        {
            if (method.parameterTypes.Length == 0)
                Add(_simpleButton, _simpleButtonGroup).Setup(method, inPanel);
            else
                Add(_parameterButton, _parameterButtonGroup).Setup(method, inPanel);
        }
        // Has to come after the rows are added. A template kept inside a section would count as a
        // child and keep it visible.
        foreach (var part in (Rect[])[_simpleButtonGroup, _parameterButtonGroup, _linkButtonGroup, _fieldButtonGroup])
            part.SceneObject.SetActive(part.SceneObject.ChildCount > 0);
    }

    private static T Add<T>(T template, Rect group) where T : Component
    {
        var row = template.Copy(group.SceneObject);
        row.SceneObject.SetActive(true);
        return row;
    }
}
