/// <summary>
/// On code that nothing in the game uses yet, although it is complete: content or a later feature may. The reason says for what.
/// Nobody should take such code for the way things are done today.
/// </summary>
[AttributeUsage(AttributeTargets.All, Inherited = false)]
public sealed class NotYetUsedAttribute(string reason) : Attribute
{
    public string Reason { get; } = reason;
}
