using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tamsel.Engine;

/// <summary>What layout, canvas and pointer store about an element, and how they are told about its changes.</summary>
public sealed partial class Rect
{
    [InlineArray(2)]
    internal struct PerAxis
    {
        private LayoutSize _first;
    }

    // The components of this object that the canvas needs. Set only while they are switched on.
    internal Graphic? Graphic;
    internal GraphicEffect? Effect;
    internal Canvas? Canvas;
    internal AlphaGroup? Group;
    internal Clip? Clip;
    internal LayoutItem? Item;

    /// <summary>The sheet that draws the element, and the element's index there; see <see cref="Engine.Sheet"/>.</summary>
    internal Sheet? Sheet;
    internal int Node;
    internal bool MoveQueued;

    /// <summary>
    /// For scrolled contents. Everything below a carrier is placed relative to it, so that moving it costs no more than moving
    /// one element.
    /// </summary>
    internal bool IsCarrier;

    internal bool LayoutStale;
    internal int KnownSizes;
    internal PerAxis RequestedSizes;
    internal Vector2 SettledSize;

    private bool _sizeQueued;
    private Vector2 _reportedSize = new(float.NaN);
    private Vector2 _reportedPivot;

    /// <summary>True if a component of the element places its children.</summary>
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

    /// <summary>True if size or pivot have changed since the last call.</summary>
    internal bool TakeResize(out bool widthChanged)
    {
        _sizeQueued = false;
        var size = Size;
        widthChanged = size.X != _reportedSize.X;
        if (size == _reportedSize && _pivot == _reportedPivot)
            return false;
        _reportedSize = size;
        _reportedPivot = _pivot;
        return true;
    }

    private protected override void SwitchedOn()
    {
        LayoutStale = false;
        KnownSizes = 0;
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
        MarkOrder(); // the sheet that the element was on before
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

    /// <summary>Updates the drawing order of the element's sheet. If the element is a canvas, the canvas around it is affected too.</summary>
    private void MarkOrder()
    {
        Sheet?.MarkOrder();
        if (Canvas is null)
            return;
        Sheet?.Outer?.MarkOrder();
        ParentRect?.NearestCanvas?.Sheet?.MarkOrder();
    }
}
