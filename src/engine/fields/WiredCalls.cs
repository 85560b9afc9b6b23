namespace Tamsel.Engine;

/// <summary>The part of an event that content wires.</summary>
[Authored]
public abstract class WiredCalls
{
    [Authored] private protected List<WiredCall> _calls = [];

    public int WiredCount => _calls.Count;
}

/// <summary>One line of wiring: whom to call, which method, and the constant it gets, if any.</summary>
[Authored]
public sealed class WiredCall
{
    public EngineObject? target;
    public string method = "";
    public bool hasConstant;
    public CallValue constant;
}
