namespace Tamsel.Engine;

/// <summary>Takes one value to another: a number, vector, colour, rotation or area.</summary>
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

    /// <summary>It starts from this value instead of the one that there is; that shows at once.</summary>
    public Tween<T> From(T value)
    {
        _from = value;
        _fromIsSet = true;
        Put(value);
        return this;
    }

    /// <summary>Another end. From the current value it begins its round anew, otherwise it keeps its start and its time.</summary>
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

    /// <summary>The seconds it was made with are units a second instead.</summary>
    public Tween<T> BySpeed()
    {
        _bySpeed = true;
        return this;
    }

    /// <summary>Shows whole numbers only.</summary>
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

    private protected override void Show(float share) => Put(share == 0 ? _from : share == 1 ? _to : Blend<T>.Between(_from, _to, share));

    private void Put(T value) => Value = _snapped ? Blend<T>.Round(value) : value;
}

/// <summary>Reads and sets the value through two functions of the target; without closures it costs no more than a property.</summary>
internal sealed class ValueTween<TTarget, T>(TTarget target, Func<TTarget, T> get, Action<TTarget, T> set, T to, float seconds) : Tween<T>(target, to, seconds)
    where TTarget : class
    where T : struct
{
    private protected override T Value
    {
        get => get(target);
        set => set(target, value);
    }
}
