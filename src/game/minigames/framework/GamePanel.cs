/// <summary>
/// A panel that a game shows over itself: its title, a question, a result. While it is open, keys and gamepads reach its buttons, and nothing
/// behind it. In a window or in another such panel it does nothing, because those have the keys already.
/// </summary>
public class GamePanel : UI_Panel
{
    private bool _isPartOfPanel, _hasAsked;

    /// <summary>What keys had selected when the panel opened. Selected again when it closes.</summary>
    private SceneObject? _selectedBefore;

    protected override void OnEnable()
    {
        base.OnEnable();
        _isPartOfPanel = SceneObject.Parent.OrNull()?.GetInParents<UI_Panel>(inactive: true).Exists() == true;
        if (_isPartOfPanel)
            return;
        _selectedBefore = Focus.IsMarked ? Focus.Selected : null;
        // The main button is selected even if it can't be used yet: Enter must not choose another answer then.
        if (!_selectOnFocus.Exists())
            _selectOnFocus = FindMainButton(SceneObject);
        AskForFocus();
    }

    protected override void OnDisable()
    {
        if (_hasAsked)
            GiveFocusBack();
        _hasAsked = false;
        base.OnDisable();
    }

    private void GiveFocusBack()
    {
        // A panel that closes with a selected button would begin with that one the next time, and not with its main button.
        if (IsFocused && !Focus.IsChanging)
            Focus.Select(null);
        CoreWindowManager.DefocusPanel(this);
        if (!Focus.IsChanging && !Focus.Selected.Exists() && _selectedBefore.OrNull() is { Active: true } before)
            Focus.Select(before);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!_hasAsked && !_isPartOfPanel)
            AskForFocus();
        // The keys should always reach a button, also one that can only be used after a moment.
        else if (IsFocused)
            KeepSelection();
    }

    /// <summary>Waits while a window or another panel lies over this one, which would otherwise lose the keys.</summary>
    private void AskForFocus()
    {
        var front = CoreWindowManager.GetFocusedWindow();
        if (front is UI_Window and not UI_Window_HUD || front is GamePanel && IsBehind(front.SceneObject))
            return;
        _hasAsked = true;
        CoreWindowManager.FocusPanel(this);
    }

    /// <summary>A game can end while the player reads its rules. Later siblings are drawn in front.</summary>
    private bool IsBehind(SceneObject other) =>
        ReferenceEquals(other.Parent, SceneObject.Parent) && other.SiblingIndex > SceneObject.SiblingIndex;
}
