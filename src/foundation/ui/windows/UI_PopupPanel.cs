/// <summary>
/// A question or menu that opens over the screens of a game. While it is visible, keys and gamepads reach only its buttons, and its main
/// button is selected first. In a window it does nothing, because the window already does the same.
/// </summary>
public class UI_PopupPanel : UI_Panel
{
    /// <summary>What was selected when the panel opened. Selected again when it closes.</summary>
    private SceneObject? _selectedBefore;

    protected override void MOnEnable()
    {
        base.MOnEnable();
        if (SceneObject.Parent.OrNull()?.GetInParents<UI_Panel>(inactive: true).Exists() == true)
            return;
        _selectedBefore = Focus.Selected;
        // The main button is selected even if it can't be used yet: Enter must not choose another answer then.
        _selectOnFocus = SceneObject.GetAllInChildren<UI_ButtonThemeApplier>().FindLast(static style => style.IsPrimary).OrNull()?.SceneObject;
        CoreWindowManager.FocusPanel(this);
    }

    protected override void MOnDisable()
    {
        base.MOnDisable();
        CoreWindowManager.DefocusPanel(this);
        if (Focus.IsMarked && !Focus.Selected.Exists() && !Focus.IsChanging && _selectedBefore.OrNull() is { Active: true } before)
            Focus.Select(before);
        _selectedBefore = null;
    }
}
