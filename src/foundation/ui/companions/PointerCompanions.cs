// Small changes to how an element takes the pointer and the selection.

/// <summary>Clicks a button when a press that began elsewhere is let go over it.</summary>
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

/// <summary>Hands a click on to what lies behind.</summary>
public class UI_ClickThrough : BehaviourBase, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.IsDragging || TamselInputManager.instance.OrNull() is not { } input)
            return;
        foreach (var candidate in input.GetCurrentClickCandidates(pointer.Position))
        {
            if (ReferenceEquals(candidate, SceneObject))
                continue;
            Pointers.Send<IPointerClick>(candidate, pointer, static (to, e) => to.OnPointerClick(e));
            return;
        }
    }
}

/// <summary>A drag begins with the first movement.</summary>
public class UI_IgnoreDragThreshold : BehaviourBase, IPotentialDrag
{
    public void OnInitializePotentialDrag(PointerEvent pointer) => pointer.UseDragThreshold = false;
}

/// <summary>Tells content that an element was selected, or is no longer.</summary>
public class UI_OnSelected : BehaviourBase, ISelect, IDeselect
{
    public WiredEvent onSelectedEvent = new();
    public WiredEvent onDeselectedEvent = new();

    public void OnSelect() => onSelectedEvent.Invoke();

    public void OnDeselect() => onDeselectedEvent.Invoke();
}

/// <summary>The digit keys 1 to 9 and 0 show one of ten groups.</summary>
public class ToggleByNumericKeys : BehaviourBase
{
    public List<SceneObject> groups = [];

    protected override void OnUpdate()
    {
        for (int digit = 0; digit < 10; digit++)
        {
            if (!Keyboard.WasPressed(Key.Digit1 + digit))
                continue;
            for (int i = 0; i < groups.Count; i++)
                groups[i].OrNull()?.SetActive(i == digit);
            return;
        }
    }
}
