namespace Tamsel.Engine;

/// <summary>A control that is on or off.</summary>
public class Toggle : Widget, IPointerClick, ISubmit, IKeyHandler
{
    [Authored] private bool _value;
    [Authored] private Graphic? _mark;
    [Authored] private float _fadeSeconds = 0.1f;

    /// <summary>Raised after each change of the value, unless it was set silently.</summary>
    public WiredEvent<bool> onChange = new();

    public bool Value
    {
        get => _value;
        set => Set(value, raise: true);
    }

    /// <summary>Sets the value without raising <see cref="onChange"/>.</summary>
    public void SetSilently(bool value) => Set(value, raise: false);

    /// <summary>A graphic that is visible only while the toggle is on.</summary>
    public Graphic? Mark
    {
        get => _mark.OrNull();
        set
        {
            _mark = value;
            ShowValue(instant: true);
        }
    }

    private void Set(bool value, bool raise)
    {
        if (_value == value)
            return;
        _value = value;
        ShowValue(instant: false);
        if (raise)
            onChange.Invoke(value);
    }

    /// <summary>Updates the look to match the value.</summary>
    protected virtual void ShowValue(bool instant) => Mark?.FadeTo(_value ? 1 : 0, instant ? 0 : _fadeSeconds);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Flip();
    }

    public virtual void OnSubmit() => Flip();

    /// <summary>Space flips the toggle too, as in other desktop programs.</summary>
    bool IKeyHandler.OnKey(in InputEvent key)
    {
        if (key.Kind != InputEventKind.KeyDown || key.Key != Key.Space)
            return false;
        if (!key.IsRepeat)
            Flip();
        return true;
    }

    private void Flip()
    {
        if (IsOn && CanBeUsed)
            Value = !_value;
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        ShowValue(instant: true);
    }
}
