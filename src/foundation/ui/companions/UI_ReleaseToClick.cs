/// <summary>Clicks a button when the mouse button is released over it, even if it was pressed somewhere else.</summary>
[NotYetUsed("For menus that open while a button is held. All menus so far open with a click.")]
public class UI_ReleaseToClick : BehaviourBase, IPointerEnter, IPointerExit
{
    [Authored] private Button _targetButton;

    private bool IsSelected => ReferenceEquals(Focus.Selected, _targetButton.SceneObject);

    public void OnPointerEnter(PointerEvent pointer) => TamselInputManager.instance.OrNull()?.SetSelectedObject(_targetButton.SceneObject);

    public void OnPointerExit(PointerEvent pointer)
    {
        if (IsSelected)
            TamselInputManager.instance.OrNull()?.SetSelectedObject(null);
    }

    protected override void OnUpdate()
    {
        if (Mouse.WasReleased(MouseButton.Left) && IsSelected)
            _targetButton.onClick.Invoke();
    }
}
