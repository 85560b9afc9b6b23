namespace Tamsel.Engine;

/// <summary>An element that the user can operate. It shows whether it is hovered, pressed, selected or disabled.</summary>
public partial class Widget : Behaviour, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect, IDeselect, IMove, IFieldHooks
{
    [Authored] private bool _interactable = true;
    [Authored] private Transition _transition = Transition.Tint;
    [Authored] private Graphic? _graphic;
    [Authored] private List<Graphic> _alsoTinted = [];
    [Authored] private StateColors _colors = new();
    [Authored] private StateSprites _sprites;
    [Authored] private float _pressedScale = 1;
    [Authored] private Graphic? _focusMark;
    [Authored] private Navigation _navigation = new();

    private bool _isHovered, _isPressed, _isSelected;
    private WidgetState? _shownState;

    /// <summary>The control's own switch. An <see cref="AlphaGroup"/> above can disable it too.</summary>
    public bool Interactable
    {
        get => _interactable;
        set
        {
            if (_interactable == value)
                return;
            _interactable = value;
            if (!value && ReferenceEquals(Focus.Selected, SceneObject) && !Focus.IsChanging)
                Focus.Select(null);
            RefreshState();
        }
    }

    /// <summary>False while the control ignores presses, although it can be used.</summary>
    public virtual bool TakesPresses => true;

    /// <summary>True if the control is interactable and no group above disables it.</summary>
    public bool CanBeUsed => _interactable && AlphaGroup.Allows(SceneObject);

    /// <summary>Updates all controls below an object after an <see cref="AlphaGroup"/> there has changed.</summary>
    internal static void RefreshBelow(SceneObject root)
    {
        using var lease = ListPool<Widget>.Take(out var widgets);
        root.GetAllInChildren(widgets);
        foreach (var widget in widgets)
            widget.RefreshState();
    }

    public WidgetState State =>
        !CanBeUsed ? WidgetState.Disabled
        : _isPressed && _isHovered ? WidgetState.Pressed
        : _isSelected ? WidgetState.Selected
        : _isHovered ? WidgetState.Highlighted
        : WidgetState.Normal;

    /// <summary>Updates the look if the state has changed since it was last shown.</summary>
    protected void RefreshState(bool instant = false)
    {
        if (!IsOn || _shownState == State)
            return;
        _shownState = State;
        ShowState(State, instant);
    }

    /// <summary>Changes the look. Runs at each change of state, and without a fade when the control is switched on.</summary>
    protected virtual void ShowState(WidgetState state, bool instant)
    {
        switch (_transition)
        {
            case Transition.Tint:
                Graphic?.ShadeTo(_colors.Of(state), instant ? 0 : _colors.FadeSeconds);
                foreach (var graphic in _alsoTinted)
                    graphic.OrNull()?.ShadeTo(_colors.Of(state), instant ? 0 : _colors.FadeSeconds);
                break;
            case Transition.Sprites when Graphic is Picture picture:
                picture.StateSprite = _sprites.Of(state);
                break;
            case Transition.Animation when !instant:
                Get<Animator>()?.SetTrigger(_triggers[(int)state]);
                break;
        }
        ShowMark(instant);
        if (_pressedScale != 1)
            Springs.ScaleTo(Rect, state == WidgetState.Pressed ? _pressedScale : 1, instant);
    }

    private void ShowMark(bool instant) =>
        _focusMark.OrNull()?.FadeTo(_isSelected && Focus.IsMarked ? 1 : 0, instant ? 0 : _colors.FadeSeconds);

    private static readonly string[] _triggers = ["Normal", "Highlighted", "Pressed", "Selected", "Disabled"];

    public Transition Transition { get => _transition; set => ChangeLook(ref _transition, value); }

    /// <summary>The graphic that shows the state. The default is the graphic on the same object.</summary>
    public Graphic? Graphic
    {
        get => _graphic.OrNull() ?? Get<Graphic>();
        set => _graphic = value;
    }

    /// <summary>Further graphics that get the same tint, such as a caption or an icon.</summary>
    public List<Graphic> AlsoTinted => _alsoTinted;

    public StateColors Colors { get => _colors; set => ChangeLook(ref _colors, value); }
    public StateSprites Sprites { get => _sprites; set => ChangeLook(ref _sprites, value); }

    /// <summary>The scale of the control while it is pressed; 1 for no change.</summary>
    public float PressedScale { get => _pressedScale; set => _pressedScale = value; }

    /// <summary>A graphic such as a ring, visible while the control is selected by keyboard or gamepad.</summary>
    public Graphic? FocusMark { get => _focusMark.OrNull(); set => ChangeLook(ref _focusMark, value); }

    private void ChangeLook<T>(ref T field, T value)
    {
        field = value;
        if (IsOn)
            ShowState(State, instant: true);
    }

    public virtual void OnPointerEnter(PointerEvent pointer)
    {
        _isHovered = true;
        RefreshState();
    }

    public virtual void OnPointerExit(PointerEvent pointer)
    {
        _isHovered = false;
        RefreshState();
    }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary)
            return;
        _isPressed = true;
        if (CanBeUsed && _navigation.Mode is not (NavigationMode.None or NavigationMode.KeysOnly))
            Focus.Select(SceneObject);
        RefreshState();
    }

    public virtual void OnPointerUp(PointerEvent pointer)
    {
        if (pointer.Button != PointerButton.Primary)
            return;
        _isPressed = false;
        RefreshState();
    }

    public virtual void OnSelect()
    {
        _isSelected = true;
        RefreshState();
    }

    public virtual void OnDeselect()
    {
        _isSelected = false;
        RefreshState();
        // A disabled control loses its mark, but stays disabled.
        if (IsOn && State == WidgetState.Disabled)
            ShowMark(instant: false);
    }

    void IFieldHooks.AfterRead()
    {
        if (IsOn)
            ShowState(State, instant: true);
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        _all.Add(this);
        _shownState = null;
        RefreshState(instant: true);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        _all.Remove(this);
        _isHovered = _isPressed = false;
        if (ReferenceEquals(Focus.Selected, SceneObject) && !Focus.IsChanging)
            Focus.Select(null);
        Springs.Stop(Rect);
    }
}
