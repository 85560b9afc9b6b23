using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>Told once the element's rectangle has a new size or pivot, before the picture is drawn.</summary>
public interface IResizeHandler : IComponent
{
    void OnResized();
}

/// <summary>What the layout, the canvas and the pointer remember about an element, and how they learn of changes.</summary>
public sealed partial class Rect
{
    [InlineArray(2)]
    internal struct PerAxis
    {
        private LayoutSize _first;
    }

    // Parts of the same object that its canvas looks for; those that are on.
    internal Graphic? Graphic;
    internal GraphicEffect? Effect;
    internal Canvas? Canvas;
    internal AlphaGroup? Group;
    internal Clip? Clip;
    internal LayoutItem? Item;

    /// <summary>The canvas's record of it; see <see cref="Sheet"/>.</summary>
    internal Sheet? Sheet;
    internal int Node;
    internal bool MoveQueued;

    /// <summary>A carrier's descendants are placed relative to it: moving it moves them at no cost. For contents that scroll.</summary>
    internal bool IsCarrier;

    internal bool LayoutStale;
    internal int WishKnown;
    internal PerAxis Wishes;
    internal Vector2 SettledSize;

    private bool _sizeQueued;
    private Vector2 _toldSize = new(float.NaN);
    private Vector2 _toldPivot;

    // --- Layout -------------------------------------------------------------------------------------------------

    /// <summary>A component on it places its children.</summary>
    internal bool Arranges => Has<IArranger>();

    internal bool TakesPartInLayout => Has<IMeasured>() || Has<IFitter>() || Arranges;

    private bool Has<T>() where T : class
    {
        var components = SceneObject.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is T and Component { Enabled: true })
                return true;
        }
        return false;
    }

    private void ReportSize()
    {
        if (_sizeQueued || !SceneObject.IsLive)
            return;
        _sizeQueued = true;
        Layout.Resized(this);
    }

    /// <summary>Whether its size or pivot has really changed since the last time it was asked.</summary>
    internal bool TakeResize(out bool widthChanged)
    {
        _sizeQueued = false;
        var size = Size;
        widthChanged = size.X != _toldSize.X;
        if (size == _toldSize && _pivot == _toldPivot)
            return false;
        _toldSize = size;
        _toldPivot = _pivot;
        return true;
    }

    private protected override void SwitchedOn()
    {
        LayoutStale = false;
        WishKnown = 0;
        ReportSize();
        if (ParentRect is { Arranges: true } || TakesPartInLayout)
            Layout.Mark(this);
        Sheet.MarkOrder(this);
    }

    private protected override void SwitchedOff()
    {
        LayoutStale = false;
        if (ParentRect is { Arranges: true } parent)
            Layout.Mark(parent);
        Sheet?.MarkOrder();
    }

    internal Canvas? NearestCanvas
    {
        get
        {
            for (var at = this; at is not null; at = at.ParentRect)
            {
                if (at.Canvas is { } canvas)
                    return canvas;
            }
            return null;
        }
    }

    // --- Place in the tree --------------------------------------------------------------------------------------

    private protected override void LocalChanged()
    {
        if (!MoveQueued && Sheet is not null)
            Sheet.Moved(this);
    }

    internal override void ParentChanged()
    {
        Resized();
        base.ParentChanged();
        if (!SceneObject.IsLive)
            return;
        MarkOrder(); // where it was
        if (Canvas is null)
            Sheet = null;
        SwitchedOn();
        MarkOrder();
    }

    internal override void OrderChanged()
    {
        MarkOrder();
        if (ParentRect is { Arranges: true } parent)
            Layout.Mark(parent);
    }

    /// <summary>A canvas of its own concerns the one that it lies on, too.</summary>
    private void MarkOrder()
    {
        Sheet?.MarkOrder();
        if (Canvas is null)
            return;
        Sheet?.Outer?.MarkOrder();
        ParentRect?.NearestCanvas?.Sheet?.MarkOrder();
    }
}
