using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What a camera does to the picture before it draws.</summary>
public enum ClearMode
{
    /// <summary>Paints the sky.</summary>
    Sky,

    /// <summary>Fills it with <see cref="Camera.Background"/>.</summary>
    Color,

    /// <summary>Keeps the picture and draws over it.</summary>
    Depth,
}

/// <summary>Shows the world from its object's place, along the forward axis. Cameras draw in their order, later ones over earlier ones.</summary>
public sealed partial class Camera : Component
{
    [Authored] private float _fieldOfView = 60;
    [Authored] private float _near = 0.3f;
    [Authored] private float _far = 1000;
    [Authored] private bool _isOrthographic;
    [Authored] private float _orthographicSize = 5;
    [Authored] private LayerMask _layers = LayerMask.All;
    [Authored] private ClearMode _clear;
    [Authored] private Color _background = Color.Black;
    [Authored] private Vector4 _viewport = new(0, 0, 1, 1);
    [Authored] private float _order;
    [Authored] private RenderTarget? _target;
    [Authored] private bool _smoothEdges = true;

    /// <summary>The first camera in order whose object has the tag "MainCamera"; without one, the first that draws the world to the window.</summary>
    public static Camera? Main
    {
        get
        {
            Camera? first = null;
            foreach (var camera in All)
            {
                if (camera.SceneObject.Tag == "MainCamera")
                    return camera;
                if (!camera.Target.Exists())
                    first ??= camera;
            }
            return first;
        }
    }

    /// <summary>Those that are on, in the order in which they draw.</summary>
    public static IReadOnlyList<Camera> All
    {
        get
        {
            // Nearly always sorted already; equal ones keep their order.
            for (int i = 1; i < _on.Count; i++)
            {
                var camera = _on[i];
                int at = i;
                for (; at > 0 && _on[at - 1]._order > camera._order; at--)
                    _on[at] = _on[at - 1];
                _on[at] = camera;
            }
            return _on;
        }
    }

    private static readonly List<Camera> _on = [];

    private protected override void SwitchedOn() => _on.Add(this);
    private protected override void SwitchedOff() => _on.Remove(this);

    // --- Lens ---------------------------------------------------------------------------------------------------

    /// <summary>Degrees from the lower to the upper edge.</summary>
    public float FieldOfView
    {
        get => _fieldOfView;
        set => _fieldOfView = Math.Clamp(value, 0.01f, 179);
    }

    /// <summary>What lies nearer is not drawn.</summary>
    public float Near
    {
        get => _near;
        set => _near = value;
    }

    /// <summary>What lies farther is not drawn.</summary>
    public float Far
    {
        get => _far;
        set => _far = value;
    }

    /// <summary>Far things look as large as near ones.</summary>
    public bool IsOrthographic
    {
        get => _isOrthographic;
        set => _isOrthographic = value;
    }

    /// <summary>Half the height that an orthographic camera sees.</summary>
    public float OrthographicSize
    {
        get => _orthographicSize;
        set => _orthographicSize = value;
    }

    /// <summary>Width by height of its picture; set it to hold it against the window's.</summary>
    public float Aspect
    {
        get => _aspect ?? PixelSize.X / PixelSize.Y;
        set => _aspect = value;
    }

    private float? _aspect;

    public void ResetAspect() => _aspect = null;

    // --- Picture ------------------------------------------------------------------------------------------------

    /// <summary>Only objects of these layers are drawn.</summary>
    public LayerMask Layers
    {
        get => _layers;
        set => _layers = value;
    }

    public ClearMode Clear
    {
        get => _clear;
        set => _clear = value;
    }

    public Color Background
    {
        get => _background;
        set => _background = value;
    }

    /// <summary>The part of the window or target that it fills, in shares of width and height.</summary>
    public Area Viewport
    {
        get => new(_viewport.X, _viewport.Y, _viewport.Z, _viewport.W);
        set => _viewport = new Vector4(value.Min, value.Width, value.Height);
    }

    internal bool FillsPicture => _viewport == new Vector4(0, 0, 1, 1);

    /// <summary>Hides the steps along edges, where the quality level does.</summary>
    public bool SmoothEdges
    {
        get => _smoothEdges;
        set => _smoothEdges = value;
    }

    /// <summary>
    /// For each layer the distance from which on its objects are left out; 0 shows them up to <see cref="Far"/>.
    /// Empty until it is set.
    /// </summary>
    public IReadOnlyList<float> LayerDistances => _layerDistances;

    public void SetLayerDistances(ReadOnlySpan<float> distances)
    {
        if (_layerDistances.Length != distances.Length)
            _layerDistances = new float[distances.Length];
        distances.CopyTo(_layerDistances);
    }

    private float[] _layerDistances = [];

    public float Order
    {
        get => _order;
        set => _order = value;
    }

    /// <summary>Where its picture goes; none is the window.</summary>
    public RenderTarget? Target
    {
        get => _target.OrNull();
        set => _target = value;
    }

    /// <summary>Width and height of its picture in pixels.</summary>
    public Vector2 PixelSize => Viewport.Size * (Target?.Size ?? new Vector2(Screen.PixelWidth, Screen.PixelHeight));

    /// <summary>Draws now, into its target or a given one, whether it is on or not.</summary>
    public void Render(RenderTarget? into = null)
    {
        var old = _target;
        _target = into ?? Target;
        try
        {
            CameraPass.Render(this);
        }
        finally
        {
            _target = old;
        }
    }
}
