/// <summary>
/// Selects the main button of a game's panel whenever the panel appears, so that Enter presses it. The main button is the last one.
/// </summary>
public class UI_SelectMainButton : BehaviourBase
{
    private bool _hasSelected;

    protected override void OnEnable() => _hasSelected = false;

    protected override void OnUpdate()
    {
        // The selection can also get lost, by a click beside all buttons.
        if (_hasSelected && Focus.Selected.Exists())
            return;
        using var lease = ListPool<Widget>.Take(out var widgets);
        SceneObject.GetAllInChildren(widgets);
        // Some buttons can be used only after the server has answered.
        if (widgets.FindLast(static widget => widget.SceneObject.Active).OrNull() is not { CanBeUsed: true } main)
            return;
        Focus.Select(main.SceneObject);
        _hasSelected = true;
    }
}
