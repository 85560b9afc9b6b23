using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Where an outermost canvas is shown.</summary>
public enum CanvasKind
{
    /// <summary>On the window, in front of everything that cameras draw.</summary>
    Screen,

    /// <summary>In front of its camera, at <see cref="Canvas.PlaneDistance"/>, filling the camera's view.</summary>
    Camera,

    /// <summary>In the 3D world, at the place of its transform.</summary>
    World,
}

/// <summary>
/// A surface for interface elements. All graphics below it, down to the next canvas, are drawn together.
/// A disabled canvas shows nothing and takes no pointer events, but its objects stay active.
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

    /// <summary>The kind of the outermost canvas. Nested canvases are shown together with it.</summary>
    public CanvasKind Kind
    {
        get => Outermost._kind;
        set => _kind = value;
    }

    /// <summary>The camera that shows the canvas; null for canvases on the screen.</summary>
    public Camera? Camera
    {
        get => Outermost is var outermost && outermost._kind == CanvasKind.Screen ? null : outermost._camera.OrNull();
        set => _camera = value;
    }

    /// <summary>The distance from the camera.</summary>
    public float PlaneDistance
    {
        get => _planeDistance;
        set => _planeDistance = value;
    }

    /// <summary>
    /// Draws a nested canvas in its own <see cref="Order"/>. Without this, it is drawn at its place in the tree.
    /// </summary>
    public bool OwnOrder
    {
        get => _ownOrder;
        set
        {
            _ownOrder = value;
            MarkParent();
        }
    }

    /// <summary>Canvases with a higher order are drawn in front.</summary>
    public int Order
    {
        get => _order;
        set => _order = value;
    }

    /// <summary>Whether the pointer finds the canvas's elements.</summary>
    public bool TakesPointer
    {
        get => _takesPointer;
        set => _takesPointer = value;
    }

    /// <summary>The canvas that contains this one; null for outermost canvases.</summary>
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

    /// <summary>The size of one canvas unit in screen points. A <see cref="CanvasScaler"/> on the outermost canvas sets it.</summary>
    public float ScaleFactor
    {
        get => Outermost._scale;
        set => _scale = MathF.Max(value, 0.001f);
    }

    /// <summary>How many pixels of a sprite are one canvas unit. Used for borders and tiles.</summary>
    public float ReferencePixelsPerUnit
    {
        get => _referencePixelsPerUnit;
        set => _referencePixelsPerUnit = value;
    }

    /// <summary>The size of one canvas unit in pixels of the window.</summary>
    public float PixelScale => (Camera?.Target is null ? Screen.PixelsPerPoint : 1) * ScaleFactor;

    /// <summary>The size of the surface that shows the canvas: the screen in points, or the camera's target.</summary>
    public Vector2 DisplaySize => Camera is { } camera ? (camera.Target?.Size ?? Screen.Size) * camera.Viewport.Size : Screen.Size;

    /// <summary>Makes an outermost canvas fill the screen or the view of its camera.</summary>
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
            SetWorldPlace(new Vector3(size / 2, 0), Quaternion.Identity, 1);
            return;
        }
        FitOrthographic(_camera);
        var view = _camera.Transform;
        SetWorldPlace(view.Position + view.Forward * _planeDistance, view.Rotation, HeightSeen(_camera) / size.Y);
    }

    /// <summary>
    /// Sets up an orthographic camera that shows interface in the window, so that world units are screen points counted from the
    /// lower left corner. Positions on the canvas, in the world and of the pointer then agree.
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

    private void SetWorldPlace(Vector3 position, Quaternion rotation, float scale)
    {
        if (Rect.Position != position)
            Rect.Position = position;
        if (Rect.Rotation != rotation)
            Rect.Rotation = rotation;
        var all = new Vector3(scale * _scale);
        if (Rect.WorldScale != all)
            Rect.WorldScale = all;
    }

    void IFieldHooks.AfterRead() => MarkParent();

    /// <summary>Tells the canvas above that the order of its elements may have changed.</summary>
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
