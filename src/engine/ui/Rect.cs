namespace Tamsel.Engine;

/// <summary>The transform of an interface element: a rectangle held by anchors in its parent's.</summary>
public sealed partial class Rect : Transform;
