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

/// <summary>
/// A surface for interface elements: all graphics below it, down to the next canvas, are drawn together.
/// Disabled, it shows nothing and takes no pointer, while its objects stay active.
/// </summary>
public sealed class Canvas : Behaviour, IFieldHooks
{
    [Authored] private CanvasKind _kind;
    [Authored] private Camera? _camera;
    [Authored] private float _planeDistance = 100;
    [Authored] private bool _ownOrder;
    [Authored] private int _order;
    [Authored] private float _referencePixelsPerUnit = 100;
    [Authored] private bool _takesPointer = true;

    private float _scale = 1;

    internal Sheet? Sheet { get; private set; }

    // --- Where it is seen ---------------------------------------------------------------------------------------

    /// <summary>Only the outermost canvas decides.</summary>
    public CanvasKind Kind
    {
        get => Outermost._kind;
        set => _kind = value;
    }

    /// <summary>The camera that shows it; none for canvases on the screen.</summary>
    public Camera? Camera
    {
        get => Outermost is var outermost && outermost._kind == CanvasKind.Screen ? null : outermost._camera.OrNull();
        set => _camera = value;
    }

    /// <summary>How far before its camera it lies.</summary>
    public float PlaneDistance
    {
        get => _planeDistance;
        set => _planeDistance = value;
    }

    /// <summary>A nested canvas is drawn at its place in the tree, unless it has an order of its own.</summary>
    public bool OwnOrder
    {
        get => _ownOrder;
        set
        {
            _ownOrder = value;
            MarkParent();
        }
    }

    /// <summary>Higher ones are drawn later, in front.</summary>
    public int Order
    {
        get => _order;
        set => _order = value;
    }

    /// <summary>Whether its elements are found by the pointer.</summary>
    public bool TakesPointer
    {
        get => _takesPointer;
        set => _takesPointer = value;
    }

    /// <summary>The canvas above it, if there is one.</summary>
    public Canvas? ParentCanvas => Rect.ParentRect?.NearestCanvas;

    public Canvas Outermost
    {
        get
        {
            var at = this;
            while (at.ParentCanvas is { } above)
                at = above;
            return at;
        }
    }

    public bool IsOutermost => ParentCanvas is null;

    // --- Scale --------------------------------------------------------------------------------------------------

    /// <summary>Points of the screen that one unit of the canvas covers. A scaler on the outermost canvas sets it.</summary>
    public float ScaleFactor
    {
        get => Outermost._scale;
        set => _scale = MathF.Max(value, 0.001f);
    }

    /// <summary>Pixels of a sprite that make one unit, for borders and tiles.</summary>
    public float ReferencePixelsPerUnit
    {
        get => _referencePixelsPerUnit;
        set => _referencePixelsPerUnit = value;
    }

    /// <summary>Pixels of the window that one unit of the canvas covers.</summary>
    public float PixelScale => (Camera?.Target is null ? Screen.PixelsPerPoint : 1) * ScaleFactor;

    /// <summary>What it is shown on: the screen in points, or its camera's picture.</summary>
    public Vector2 DisplaySize => Camera is { } camera ? (camera.Target?.Size ?? Screen.Size) * camera.Viewport.Size : Screen.Size;

    // --- Before each picture ------------------------------------------------------------------------------------

    /// <summary>Settles scales, layouts and meshes of all canvases now instead of before the next picture.</summary>
    public static void UpdateAll() => Canvases.Update();

    /// <summary>Lays an outermost canvas over its screen or before its camera.</summary>
    internal void FitToView()
    {
        var scaler = SceneObject.Get<CanvasScaler>();
        if (scaler is { IsOn: true })
            scaler.Scale();
        if (_kind == CanvasKind.World)
            return;
        var size = DisplaySize;
        var place = new RectPlace(Vector2.Zero, Vector2.Zero, new Vector2(0.5f), Rect.AnchoredPosition, size / _scale);
        if (Rect.Place != place)
            Rect.Place = place;
        if (_kind == CanvasKind.Screen || !_camera.Exists())
        {
            Put(new Vector3(size / 2, 0), Quaternion.Identity, 1);
            return;
        }
        FitOrthographic(_camera);
        var view = _camera.Transform;
        Put(view.Position + view.Forward * _planeDistance, view.Rotation, HeightSeen(_camera) / size.Y);
    }

    /// <summary>
    /// A camera without perspective that shows the interface in the window counts points, from the lower left corner: so canvas,
    /// world and pointer agree.
    /// </summary>
    private static void FitOrthographic(Camera camera)
    {
        if (!camera.IsOrthographic || camera.Target is not null || camera.Transform.Rotation != Quaternion.Identity)
            return;
        camera.OrthographicSize = Screen.Height / 2;
        var place = new Vector3(Screen.Size / 2, camera.Transform.Position.Z);
        if (camera.Transform.Position != place)
            camera.Transform.Position = place;
    }

    private float HeightSeen(Camera camera) =>
        2 * (camera.IsOrthographic ? camera.OrthographicSize : _planeDistance * MathF.Tan(camera.FieldOfView * Maths.ToRadians / 2));

    private void Put(Vector3 position, Quaternion rotation, float scale)
    {
        if (Rect.Position != position)
            Rect.Position = position;
        if (Rect.Rotation != rotation)
            Rect.Rotation = rotation;
        var all = new Vector3(scale * _scale);
        if (Rect.WorldScale != all)
            Rect.WorldScale = all;
    }

    // --- Life ---------------------------------------------------------------------------------------------------

    void IFieldHooks.AfterRead() => MarkParent();

    /// <summary>The canvas above draws this one at its place, or no longer does.</summary>
    private void MarkParent()
    {
        if (IsCreated)
            Rect.ParentRect?.NearestCanvas?.Sheet?.MarkOrder();
    }

    private protected override void Joined()
    {
        base.Joined();
        Rect.Canvas = this;
        Sheet = new Sheet(this);
        Canvases.Add(this);
        MarkParent();
    }

    private protected override void Left()
    {
        base.Left();
        Canvases.Remove(this);
        Sheet?.End();
        Sheet = null;
        if (Rect.Canvas == this)
            Rect.Canvas = null;
        MarkParent();
    }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        Sheet!.MarkOrder();
        MarkParent();
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        Sheet!.MarkOrder();
        MarkParent();
    }
}
