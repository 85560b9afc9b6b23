namespace Kx.Debug;

/// <summary>The lower edge of the developer console. Dragging it changes the window's height.</summary>
public class DebugResizeGrip : BehaviourBase, IBeginDrag, IDrag
{
    [Authored] private DebugConsoleWindow _console;

    public void OnBeginDrag(PointerEvent pointer) { }

    public void OnDrag(PointerEvent pointer) => _console.Resize(pointer);
}
