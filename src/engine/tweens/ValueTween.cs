namespace Tamsel.Engine;

/// <summary>Changes a value over time: a number, vector, colour, rotation or area.</summary>
public abstract class Tween<T> : Tween where T : struct
{
    private T _from;
    private T _to;
    private bool _fromIsSet;
    private bool _relative;
    private bool _bySpeed;
    private bool _snapped;

    private protected Tween(object? target, T to, float seconds) : base(target)
    {
        _to = to;
        Duration = MathF.Max(0, seconds);
    }

    public T StartValue => _from;
    public T EndValue => _to;

    private protected abstract T Value { get; set; }

    /// <summary>Starts from this value instead of the current one. The target gets it at once.</summary>
    public Tween<T> From(T value)
    {
        _from = value;
        _fromIsSet = true;
        SetValue(value);
        return this;
    }

    /// <summary>
    /// Sets another end value. With <paramref name="fromCurrent"/> a new round starts from the current value; otherwise start and
    /// time stay as they are.
    /// </summary>
    public Tween<T> To(T value, bool fromCurrent = false)
    {
        _to = value;
        _relative = false;
        if (!fromCurrent)
            return this;
        _from = Value;
        _fromIsSet = true;
        StartOver();
        return this;
    }

    /// <summary>Treats the seconds given at creation as a speed, in units per second.</summary>
    public Tween<T> BySpeed()
    {
        _bySpeed = true;
        return this;
    }

    /// <summary>Rounds the value to whole numbers.</summary>
    public Tween<T> Snapped(bool snapped = true)
    {
        _snapped = snapped;
        return this;
    }

    internal override bool HasOpenLength => _bySpeed;

    internal override void SetRelative(bool relative) => _relative = relative;

    internal override void StartAtEnd(bool relative)
    {
        var current = Value;
        From(relative ? Blend<T>.Add(current, _to) : _to);
        _to = current;
        _relative = false;
    }

    private protected override void ReadStart()
    {
        if (!_fromIsSet)
            _from = Value;
        if (_relative)
            _to = Blend<T>.Add(_from, _to);
        _relative = false;
        if (!_bySpeed)
            return;
        _bySpeed = false;
        Duration = Duration > 0 ? Blend<T>.Distance(_from, _to) / Duration : 0;
    }

    private protected override void Show(float share) => SetValue(share == 0 ? _from : share == 1 ? _to : Blend<T>.Between(_from, _to, share));

    private void SetValue(T value) => Value = _snapped ? Blend<T>.Round(value) : value;
}

/// <summary>Reads and sets the value with two functions of the target. They get the target as an argument, so they need no closures.</summary>
internal sealed class ValueTween<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T to, float seconds)
    : Tween<T>(target, to, seconds)
    where TTarget : class
    where T : struct
{
    private protected override T Value
    {
        get => get(target);
        set => set(target, value);
    }
}
