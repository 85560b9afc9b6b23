using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Where an outermost canvas is seen.</summary>
public enum CanvasKind
{
    /// <summary>On the window, over everything that cameras show.</summary>
    Screen,

    /// <summary>Before its camera, filling the view at <see cref="Canvas.PlaneDistance"/>.</summary>
    Camera,

    /// <summary>In the world, where its transform stands.</summary>
    World,
}

/// <summary>A surface for interface elements: all graphics below it, down to the next canvas, are drawn together.</summary>
public sealed class Canvas : Behaviour
{
    [Authored] private CanvasKind _kind;
    [Authored] private bool _ownOrder;
    [Authored] private int _order;
    [Authored] private float _planeDistance = 100;
    [Authored] private float _referencePixelsPerUnit = 100;

    /// <summary>Where it is seen. Only the outermost canvas decides.</summary>
    public CanvasKind Kind
    {
        get => _kind;
        set => _kind = value;
    }

    /// <summary>A nested canvas is drawn in the order of the tree, unless it has an order of its own.</summary>
    public bool OwnOrder
    {
        get => _ownOrder;
        set => _ownOrder = value;
    }

    /// <summary>Higher ones are drawn later, in front.</summary>
    public int Order
    {
        get => _order;
        set => _order = value;
    }

    /// <summary>How far before its camera it lies.</summary>
    public float PlaneDistance
    {
        get => _planeDistance;
        set => _planeDistance = value;
    }

    /// <summary>Pixels of a sprite that make one unit, for borders and tiles.</summary>
    public float ReferencePixelsPerUnit
    {
        get => _referencePixelsPerUnit;
        set => _referencePixelsPerUnit = value;
    }

    /// <summary>Points of the screen that one unit of the canvas covers. A scaler sets it.</summary>
    public float ScaleFactor { get; set; } = 1;

    /// <summary>Pixels of the window that one unit of the canvas covers.</summary>
    public float PixelScale => ScaleFactor;

    public bool IsOutermost => SceneObject.Parent?.GetInParents<Canvas>(inactive: true) is null;
}
