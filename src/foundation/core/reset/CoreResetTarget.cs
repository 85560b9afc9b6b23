/// <summary>
/// Marks static state that belongs to one run of the game, or to one player. A core reset gives a marked field the value that a new process
/// has, and calls a marked method without arguments. The objects that otherwise give things back don't do so in a reset.
/// </summary>
/// <param name="inValue">The value for a field; by default, its type's default.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Field)]
public sealed class CoreResetTarget(object? inValue = null) : Attribute
{
    public object? Value { get; } = inValue;
}
