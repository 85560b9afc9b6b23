/// <summary>A number that several parts of a game use, such as the score. It tells its listeners of each change.</summary>
public sealed class SharedNumber(int initialValue = 0)
{
    private readonly int _initialValue = initialValue;
    private int _value = initialValue;

    /// <summary>Passes the new value.</summary>
    public NumberEvent Changed { get; } = new();

    /// <summary>Passes the new value and the one before. Raised after <see cref="Changed"/>.</summary>
    public NumberPairEvent ChangedWithHistory { get; } = new();

    public int Value
    {
        get => _value;
        set
        {
            if (value != _value)
                Set(value);
        }
    }

    /// <summary>Goes back to the initial value. Listeners hear of it even if that is the current value.</summary>
    public void Reset() => Set(_initialValue);

    private void Set(int value)
    {
        int before = _value;
        _value = value;
        Changed.Raise(value);
        ChangedWithHistory.Raise(value, before);
    }
}
