using System.Numerics;

namespace Tamsel.Engine;

/// <summary>What happens when the content is scrolled beyond its ends.</summary>
public enum ScrollEnds
{
    /// <summary>The content can be pulled a little further and springs back.</summary>
    Elastic,

    /// <summary>The content stops at its ends.</summary>
    Hard,

    /// <summary>The content can be moved without limits.</summary>
    None,
}

/// <summary>Shows a part of a larger content, which can be dragged, or scrolled by wheel, scrollbars and keys.</summary>
public partial class ScrollView : Behaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IScroll
{
    [Authored] private Rect? _content;
    [Authored] private Rect? _viewport;
    [Authored] private bool _horizontal;
    [Authored] private bool _vertical = true;
    [Authored] private ScrollEnds _ends;
    [Authored] private float _returnSeconds = 0.1f;
    [Authored] private bool _inertia = true;
    [Authored] private float _speedKept = 0.135f;
    [Authored] private float _sensitivity = 90;
    [Authored] private Scrollbar? _horizontalBar;
    [Authored] private Scrollbar? _verticalBar;

    /// <summary>Raised after each movement with the new <see cref="Position"/>.</summary>
    public WiredEvent<Vector2> onScroll = new();

    /// <summary>Raised when the wheel, keys or a stick push the content against an end. Its y is below 0 at the top.</summary>
    public WiredEvent<Vector2> onPush = new();

    /// <summary>The element that is moved. Its y grows when the user scrolls down.</summary>
    public Rect? Content
    {
        get => _content.OrNull();
        set
        {
            SetCarrier(false);
            _content = value;
            SetCarrier(IsOn);
        }
    }

    /// <summary>The area that shows a part of the content. The default is the view's own rectangle.</summary>
    public Rect Viewport
    {
        get => _viewport.OrNull() ?? Rect;
        set => _viewport = value;
    }

    public bool Horizontal { get => _horizontal; set => _horizontal = value; }
    public bool Vertical { get => _vertical; set => _vertical = value; }
    public ScrollEnds Ends { get => _ends; set => _ends = value; }

    /// <summary>How long the content takes to spring back from beyond its ends.</summary>
    public float ReturnSeconds { get => _returnSeconds; set => _returnSeconds = value; }

    /// <summary>Whether the content continues to move after it was dragged.</summary>
    public bool Inertia { get => _inertia; set => _inertia = value; }

    /// <summary>The share of the speed that is left after one second of gliding.</summary>
    public float SpeedKept { get => _speedKept; set => _speedKept = value; }

    /// <summary>How far one step of the wheel moves the content.</summary>
    public float Sensitivity { get => _sensitivity; set => _sensitivity = value; }

    public Scrollbar? HorizontalBar
    {
        get => _horizontalBar.OrNull();
        set
        {
            ListenToBars(false);
            _horizontalBar = value;
            ListenToBars(IsOn);
        }
    }

    public Scrollbar? VerticalBar
    {
        get => _verticalBar.OrNull();
        set
        {
            ListenToBars(false);
            _verticalBar = value;
            ListenToBars(IsOn);
        }
    }
}
