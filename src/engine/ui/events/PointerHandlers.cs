namespace Tamsel.Engine;

// Components that implement one of these are called for their object and, where nothing nearer does, for everything below it:
// interface elements and colliders of the 3D world alike. A disabled component is still called, one on an inactive object is not.

public interface IPointerEnter : IComponent { void OnPointerEnter(PointerEvent pointer); }
public interface IPointerExit : IComponent { void OnPointerExit(PointerEvent pointer); }
public interface IPointerDown : IComponent { void OnPointerDown(PointerEvent pointer); }

/// <summary>Goes to whoever took the press, wherever the pointer is by then.</summary>
public interface IPointerUp : IComponent { void OnPointerUp(PointerEvent pointer); }

/// <summary>Pressed and released on the same object, without a drag between.</summary>
public interface IPointerClick : IComponent { void OnPointerClick(PointerEvent pointer); }

public interface IScroll : IComponent { void OnScroll(PointerEvent pointer); }

/// <summary>A press that may become a drag.</summary>
public interface IPotentialDrag : IComponent { void OnInitializePotentialDrag(PointerEvent pointer); }
public interface IBeginDrag : IComponent { void OnBeginDrag(PointerEvent pointer); }
public interface IDrag : IComponent { void OnDrag(PointerEvent pointer); }
public interface IEndDrag : IComponent { void OnEndDrag(PointerEvent pointer); }

/// <summary>Something was dragged here and let go; <see cref="PointerEvent.Dragged"/> says what.</summary>
public interface IDrop : IComponent { void OnDrop(PointerEvent pointer); }

/// <summary>Its object became the selected one.</summary>
public interface ISelect : IComponent { void OnSelect(); }
public interface IDeselect : IComponent { void OnDeselect(); }

/// <summary>Confirmed by key or gamepad while selected.</summary>
public interface ISubmit : IComponent { void OnSubmit(); }
public interface ICancel : IComponent { void OnCancel(); }

public enum MoveDirection { Left, Right, Up, Down }

/// <summary>An arrow key or stick was moved while its object is selected.</summary>
public interface IMove : IComponent { void OnMove(MoveDirection direction); }
