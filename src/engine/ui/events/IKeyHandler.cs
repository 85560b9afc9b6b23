namespace Tamsel.Engine;

/// <summary>
/// Gets what the keyboard does while its object is selected, in order: keys, typed text, compositions of input methods.
/// What it takes moves no selection, submits and cancels nothing.
/// </summary>
public interface IKeyHandler : IComponent
{
    /// <returns>Whether it took the event.</returns>
    bool OnKey(in InputEvent key);
}
