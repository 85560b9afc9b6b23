namespace Tamsel.Engine;

/// <summary>
/// Receives keyboard events while its object is selected: keys, typed text and unfinished text of input methods, in order.
/// Events that it handles don't change the selection, submit or cancel.
/// </summary>
public interface IKeyHandler : IComponent
{
    /// <returns>True if the event was handled.</returns>
    bool OnKey(in InputEvent key);
}
