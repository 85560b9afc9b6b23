namespace Tamsel.Engine;

// Components implement these interfaces to receive pointer events. An event goes to the object under the pointer, or to its
// nearest parent with a handler. This works for interface elements and for colliders in the 3D world. Handlers on disabled
// components are called too, those on inactive objects are not.

public interface IPointerEnter : IComponent { void OnPointerEnter(PointerEvent pointer); }
public interface IPointerExit : IComponent { void OnPointerExit(PointerEvent pointer); }
public interface IPointerDown : IComponent { void OnPointerDown(PointerEvent pointer); }

/// <summary>Sent to the object that handled the press, wherever the pointer is by then.</summary>
public interface IPointerUp : IComponent { void OnPointerUp(PointerEvent pointer); }

/// <summary>The pointer was pressed and released on the same object, without a drag in between.</summary>
public interface IPointerClick : IComponent { void OnPointerClick(PointerEvent pointer); }

public interface IScroll : IComponent { void OnScroll(PointerEvent pointer); }

/// <summary>The pointer was pressed on an object that can be dragged.</summary>
public interface IPotentialDrag : IComponent { void OnInitializePotentialDrag(PointerEvent pointer); }
public interface IBeginDrag : IComponent { void OnBeginDrag(PointerEvent pointer); }
public interface IDrag : IComponent { void OnDrag(PointerEvent pointer); }
public interface IEndDrag : IComponent { void OnEndDrag(PointerEvent pointer); }

/// <summary>An object was dragged here and dropped. <see cref="PointerEvent.Dragged"/> holds that object.</summary>
public interface IDrop : IComponent { void OnDrop(PointerEvent pointer); }

/// <summary>The component's object was selected.</summary>
public interface ISelect : IComponent { void OnSelect(); }
public interface IDeselect : IComponent { void OnDeselect(); }

/// <summary>The user has confirmed by key or gamepad while the object was selected.</summary>
public interface ISubmit : IComponent { void OnSubmit(); }
public interface ICancel : IComponent { void OnCancel(); }

public enum MoveDirection { Left, Right, Up, Down }

/// <summary>The user has moved an arrow key or stick while the object was selected.</summary>
public interface IMove : IComponent { void OnMove(MoveDirection direction); }
