/// <summary>
/// Base of all parts of the interface that can have the focus. When a panel gets the focus back, it selects the same control as
/// before.
/// </summary>
public class UI_Panel : ManagedBehaviour
{
    /// <summary>The control to select when the panel gets the focus for the first time.</summary>
    [Authored] protected SceneObject? _selectOnFocus;

    private SceneObject? _previouslySelectedObject;

    public bool IsFocused => ReferenceEquals(CoreWindowManager.GetFocusedWindow(), this);

    public virtual void OnReceiveFocus()
    {
        if (CorePlatformManager.IsMobilePlatform() || Focus.IsChanging)
            return;
        if (_previouslySelectedObject.Exists())
            Focus.Select(_previouslySelectedObject);
        else if (_selectOnFocus.Exists())
            Focus.Select(_selectOnFocus);
    }

    public virtual void OnLoseFocus()
    {
        _previouslySelectedObject = Focus.Selected;
        if (!Focus.IsChanging)
            Focus.Select(null);
    }

    protected override void MOnDestroy()
    {
        base.MOnDestroy();
        if (IsFocused)
            CoreWindowManager.DefocusPanel(this);
    }
}
