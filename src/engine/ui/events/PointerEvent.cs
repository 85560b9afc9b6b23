using System.Numerics;

namespace Tamsel.Engine;

public enum PointerButton { Primary, Secondary, Middle }

/// <summary>
/// The state of one pointer: a mouse button or a finger. All handlers get the same object and may change it, to prevent a click,
/// to start a drag at once, or to pass a press on to another object.
/// </summary>
public class PointerEvent
{
    public const int MouseId = -1;

    /// <summary>-1, -2 and -3 for the mouse buttons, 0 and up for fingers.</summary>
    public int Id { get; set; } = MouseId;

    /// <summary>
    /// False for a finger that has touched the screen after another one. <see cref="Mouse.Position"/> follows only the first finger, so things
    /// that follow the mouse ignore what others press.
    /// </summary>
    public bool MovesMouse { get; set; } = true;

    public PointerButton Button { get; set; }

    /// <summary>In points from the window's lower left corner.</summary>
    public Vector2 Position { get; set; }

    /// <summary>The movement since the last event.</summary>
    public Vector2 Delta { get; set; }

    public Vector2 PressPosition { get; set; }

    /// <summary>Steps of the wheel; y is positive away from the user.</summary>
    public Vector2 Scroll { get; set; }

    /// <summary>
    /// The number of quick presses at the same place: 2 for a double click. 0 if what the first one has clicked has made way for something else.
    /// Such a press clicks nothing.
    /// </summary>
    public int ClickCount { get; set; } = 1;

    /// <summary>False if releasing the button won't be a click, because of a drag or because a handler has decided so.</summary>
    public bool CanClick { get; set; }

    /// <summary>Whether a drag only begins after a short distance. Handlers of <see cref="IPotentialDrag"/> may change it.</summary>
    public bool UseDragThreshold { get; set; } = true;

    public bool IsDragging { get; set; }

    /// <summary>
    /// The point where the pointer has left the drag threshold. Dragged objects should follow from here: from the press, they would
    /// jump by the threshold.
    /// </summary>
    public Vector2 DragStart =>
        UseDragThreshold ? PressPosition + (Position - PressPosition).Normalized() * PointerTracker.DragThreshold : PressPosition;

    /// <summary>What is under the pointer now.</summary>
    public PointerHit Hit { get; set; }

    /// <summary>What was under the pointer when it was pressed.</summary>
    public PointerHit PressHit { get; set; }

    /// <summary>The front-most object under the pointer, even if it handles no events.</summary>
    public SceneObject? Hovered => Hit.Object.OrNull();

    /// <summary>The front-most object under the press, even if another object handled the press.</summary>
    public SceneObject? RawPressed { get; set; }

    /// <summary>The object that handled the press.</summary>
    public SceneObject? Pressed { get; set; }

    /// <summary>The object that handles the drag.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>The camera that shows the pressed object; null for canvases on the screen.</summary>
    public Camera? PressCamera => PressHit.Camera.OrNull();

    /// <summary>The camera that shows the object under the pointer; null for canvases on the screen.</summary>
    public Camera? Camera => Hit.Camera.OrNull();

    /// <summary>When, where and on what the last click was.</summary>
    internal double ClickTime = double.NegativeInfinity;
    internal Vector2 ClickPosition;
    internal SceneObject? Clicked;
}
