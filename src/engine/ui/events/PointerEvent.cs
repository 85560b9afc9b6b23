using System.Numerics;

namespace Tamsel.Engine;

public enum PointerButton { Primary, Secondary, Middle }

/// <summary>
/// What one pointer is doing: a mouse button, or a finger. The same record is handed to every handler, who may change it:
/// to end a click, to start a drag at once, to hand a press on to another object.
/// </summary>
public class PointerEvent
{
    public const int MouseId = -1;

    /// <summary>-1, -2 and -3 for the mouse's buttons; 0 and up for fingers.</summary>
    public int Id { get; set; } = MouseId;

    public PointerButton Button { get; set; }

    /// <summary>In points; (0, 0) is the window's lower left corner.</summary>
    public Vector2 Position { get; set; }

    /// <summary>Movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Turns of the wheel; y is positive away from the person.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>Presses in quick succession at one place: 2 for a double click.</summary>
    public int ClickCount { get; set; }

    /// <summary>False once something has made the press no click: a drag, or a handler.</summary>
    public bool CanClick { get; set; }

    /// <summary>Whether a drag begins only after a small distance. A handler of the potential drag may switch it off.</summary>
    public bool UseDragThreshold { get; set; } = true;

    public bool IsDragging { get; set; }

    /// <summary>Where the drag left the threshold: what follows the pointer from here does not jump.</summary>
    public Vector2 DragStart =>
        UseDragThreshold ? PressPosition + (Position - PressPosition).Normalized() * PointerTracker.DragThreshold : PressPosition;

    /// <summary>What lies under the pointer now.</summary>
    public PointerHit Hit { get; set; }

    /// <summary>What lay under the press.</summary>
    public PointerHit PressHit { get; set; }

    /// <summary>The front-most object under the pointer, whether it handles anything or not.</summary>
    public SceneObject? Hovered => Hit.Object.OrNull();

    /// <summary>What lay under the press, whoever took it.</summary>
    public SceneObject? RawPressed { get; set; }

    /// <summary>Who took the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>Who takes the drag.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>The camera that shows what was pressed; none for canvases on the screen.</summary>
    public Camera? PressCamera => PressHit.Camera.OrNull();

    /// <summary>The camera that shows what the pointer is over.</summary>
    public Camera? Camera => Hit.Camera.OrNull();

    internal float PressTime = float.NegativeInfinity;
}
