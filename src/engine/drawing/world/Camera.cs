using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What happens to the old picture before a camera draws.</summary>
public enum ClearMode
{
    /// <summary>The sky replaces it.</summary>
    Sky,

    /// <summary>The colour <see cref="Camera.Background"/> replaces it.</summary>
    Color,

    /// <summary>It stays, and the camera draws on top.</summary>
    Depth,
}

/// <summary>Shows the world from its object's position, in forward direction. Cameras with a higher order draw over the others.</summary>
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

    /// <summary>
    /// The first camera with the tag "MainCamera". If there is none, the first camera that draws into the window.
    /// </summary>
    public static Camera? Main
    {
        get
        {
            Camera? first = null;
            var all = All;
            for (int i = 0; i < all.Count; i++)
            {
                var camera = all[i];
                if (camera.SceneObject.Tag == "MainCamera")
                    return camera;
                if (!camera.Target.Exists())
                    first ??= camera;
            }
            return first;
        }
    }

    /// <summary>All cameras that are switched on, in drawing order.</summary>
    public static IReadOnlyList<Camera> All
    {
        get
        {
            // The list is almost always sorted already. Cameras with the same order keep their sequence.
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

    /// <summary>The vertical angle in degrees.</summary>
    public float FieldOfView
    {
        get => _fieldOfView;
        set => _fieldOfView = Math.Clamp(value, 0.01f, 179);
    }

    /// <summary>Objects nearer than this are not drawn.</summary>
    public float Near
    {
        get => _near;
        set => _near = value;
    }

    /// <summary>Objects further away than this are not drawn.</summary>
    public float Far
    {
        get => _far;
        set => _far = value;
    }

    /// <summary>If true, objects have the same size at any distance.</summary>
    public bool IsOrthographic
    {
        get => _isOrthographic;
        set => _isOrthographic = value;
    }

    /// <summary>Half the height of the visible area of an orthographic camera.</summary>
    public float OrthographicSize
    {
        get => _orthographicSize;
        set => _orthographicSize = value;
    }

    /// <summary>Width of the picture divided by its height. Once set, it no longer follows the window.</summary>
    public float Aspect
    {
        get => _aspect ?? PixelSize.X / PixelSize.Y;
        set => _aspect = value;
    }

    private float? _aspect;

    /// <summary>The layers whose objects are drawn.</summary>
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

    /// <summary>The camera's part of the window or target, from (0, 0) at the lower left to (1, 1).</summary>
    public Area Viewport
    {
        get => new(_viewport.X, _viewport.Y, _viewport.Z, _viewport.W);
        set => _viewport = new Vector4(value.Min, value.Width, value.Height);
    }

    internal bool FillsPicture => _viewport == new Vector4(0, 0, 1, 1);

    /// <summary>Smooths jagged edges, if <see cref="DrawQuality.SmoothEdges"/> is also on.</summary>
    public bool SmoothEdges
    {
        get => _smoothEdges;
        set => _smoothEdges = value;
    }

    /// <summary>
    /// For each layer, the distance beyond which its objects are not drawn. 0 means no limit except <see cref="Far"/>. Empty if it
    /// was never set.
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

    /// <summary>Where the camera draws. Null is the window.</summary>
    public RenderTarget? Target
    {
        get => _target.OrNull();
        set => _target = value;
    }

    /// <summary>Width and height of the camera's picture in pixels.</summary>
    public Vector2 PixelSize => Viewport.Size * (Target?.Size ?? new Vector2(Screen.PixelWidth, Screen.PixelHeight));

    /// <summary>Draws at once, into the camera's target or another one. Works even if the camera is switched off.</summary>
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
