namespace Tamsel.Engine;

/// <summary>On or off.</summary>
public class Toggle : Widget, IPointerClick, ISubmit
{
    [Authored] private bool _value;
    [Authored] private Graphic? _mark;
    [Authored] private float _fadeSeconds = 0.1f;

    /// <summary>After each change, by whomever.</summary>
    public WiredEvent<bool> onChange = new();

    public bool Value
    {
        get => _value;
        set => Set(value, tell: true);
    }

    /// <summary>Sets it without raising <see cref="onChange"/>.</summary>
    public void SetSilently(bool value) => Set(value, tell: false);

    /// <summary>Seen while it is on.</summary>
    public Graphic? Mark
    {
        get => _mark.OrNull();
        set
        {
            _mark = value;
            ShowValue(instant: true);
        }
    }

    private void Set(bool value, bool tell)
    {
        if (_value == value)
            return;
        _value = value;
        ShowValue(instant: false);
        if (tell)
            onChange.Invoke(value);
    }

    /// <summary>Changes the look to that of the value.</summary>
    protected virtual void ShowValue(bool instant) => Mark?.FadeTo(_value ? 1 : 0, instant ? 0 : _fadeSeconds);

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button == PointerButton.Primary)
            Flip();
    }

    public virtual void OnSubmit() => Flip();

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
