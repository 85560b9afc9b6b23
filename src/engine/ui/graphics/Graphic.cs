using System.Numerics;

namespace Tamsel.Engine;

/// <summary>Changes a graphic's vertices after it has built them. Sits on the same object; enabled ones run in authored order.</summary>
public interface IMeshHook : IComponent
{
    void Modify(MeshWriter mesh);
}

/// <summary>
/// Something an interface element shows: at most one an object. Its vertices are built in the element's own axes and kept;
/// place, colour, alpha and clipping are applied when it is drawn, so that changing them costs next to nothing.
/// </summary>
public abstract class Graphic : Behaviour, IFieldHooks
{
    [Authored] private Color _color = Color.White;
    [Authored] private bool _takesPointer = true;

    internal readonly MeshSlot Slot = new();
    private Color _shade = Color.White;
    private Fade _fading;

    private struct Fade
    {
        internal Color From, To;
        internal float Start, Length;
        internal bool Unscaled;
    }

    // --- Colour -------------------------------------------------------------------------------------------------

    public Color Color
    {
        get => _color;
        set
        {
            if (_color == value)
                return;
            _color = value;
            ColorChanged();
        }
    }

    /// <summary>The part of <see cref="Color"/> that is applied when it is drawn; the rest is in the vertices.</summary>
    private protected virtual Color DrawnColor => _color;

    private protected virtual void ColorChanged() => MarkColor();

    /// <summary>Colour as it is drawn, before the alpha of its groups.</summary>
    internal Color ShownColor => DrawnColor * _shade;

    internal bool ShowsAnything => _shade.A > 0 && (DrawnColor.A > 0 || Slot.KeepsColor);

    /// <summary>Alpha of vertices that keep their colour.</summary>
    internal virtual float OwnAlpha => _shade.A;

    internal GraphicEffect? Effect => Rect.Effect;

    /// <summary>Multiplies what it shows by a colour, without touching <see cref="Color"/>: for controls that show a state.</summary>
    public void ShadeTo(Color shade, float seconds = 0, bool unscaled = true)
    {
        if (seconds <= 0 || !IsOn)
        {
            Fades.Stop(this);
            _shade = shade;
            MarkColor();
            return;
        }
        _fading = new Fade { From = _shade, To = shade, Start = unscaled ? Clock.UnscaledTime : Clock.Time, Length = seconds, Unscaled = unscaled };
        Fades.Run(this);
    }

    /// <summary>The same for its alpha alone.</summary>
    public void FadeTo(float alpha, float seconds = 0, bool unscaled = true) => ShadeTo(_shade.WithAlpha(alpha), seconds, unscaled);

    /// <summary>The share of its own alpha that <see cref="FadeTo"/> has reached.</summary>
    public float FadedAlpha => _shade.A;

    /// <returns>False once it has arrived.</returns>
    internal bool StepFade()
    {
        float share = ((_fading.Unscaled ? Clock.UnscaledTime : Clock.Time) - _fading.Start) / _fading.Length;
        _shade = Color.Lerp(_fading.From, _fading.To, share);
        MarkColor();
        return share < 1;
    }

    internal void MarkColor()
    {
        if (Slot.ColorQueued || Slot.Sheet is not { } sheet)
            return;
        Slot.ColorQueued = true;
        sheet.Recolored(this);
    }

    // --- Mesh ---------------------------------------------------------------------------------------------------

    /// <summary>The nearest canvas above; none while the element is on none.</summary>
    public Canvas? Canvas => Rect.NearestCanvas;

    /// <summary>Pixels of the window that one unit of the element's axes covers, its canvas's scale included. Glyphs are drawn at this size.</summary>
    public float PixelScale => Canvas?.PixelScale ?? 1;

    /// <summary>Has the vertices built anew before the next picture: after a change of text, shape or picture, not of place or colour.</summary>
    public void MarkMesh()
    {
        Slot.Stale = true;
        if (Slot.StaleQueued || Slot.Sheet is not { } sheet)
            return;
        Slot.StaleQueued = true;
        sheet.MeshStale(this);
    }

    /// <summary>Writes the triangles. Runs after <see cref="MarkMesh"/>, a change of the rectangle's size or pivot, or of <see cref="PixelScale"/>.</summary>
    protected abstract void Build(MeshWriter mesh);

    /// <summary>For pictures that were made for whole pixels, such as glyphs: the element's pivot is drawn on one.</summary>
    protected internal virtual bool SnapsToPixels => false;

    /// <summary>What vertices off the shared atlas show.</summary>
    internal virtual Texture? OwnTexture => null;

    internal void WriteMesh(MeshWriter mesh)
    {
        mesh.Clear();
        try
        {
            Build(mesh);
            var components = SceneObject.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is IMeshHook hook && components[i].IsOn)
                    hook.Modify(mesh);
            }
        }
        catch (Exception exception)
        {
            mesh.Clear();
            Log.Exception(exception, this);
        }
    }

    // --- Pointer ------------------------------------------------------------------------------------------------

    /// <summary>Whether the pointer finds it; otherwise it goes through to what lies behind.</summary>
    public bool TakesPointer
    {
        get => _takesPointer;
        set => _takesPointer = value;
    }

    /// <summary>Whether a point of its rectangle, in its own axes, belongs to it. Asked only for points within the rectangle.</summary>
    public virtual bool Covers(Vector2 point) => true;

    // --- Life ---------------------------------------------------------------------------------------------------

    void IFieldHooks.AfterRead()
    {
        MarkColor();
        MarkMesh();
        FieldsChanged();
    }

    /// <summary>Authored fields were set from outside while it lives.</summary>
    private protected virtual void FieldsChanged() { }

    private protected override void SwitchedOn()
    {
        base.SwitchedOn();
        if (Transform is not Rect rect)
        {
            Log.Error($"{GetType().Name} needs an interface element: {Path} has no rectangle", this);
            return;
        }
        if (rect.Graphic is { } other && other.Exists() && other != this)
            Log.Error($"{Path} has two graphics, {other.GetType().Name} and {GetType().Name}: only the last one is drawn. Put one on a child.", this);
        if (rect.NearestCanvas is null && GetInParents<Canvas>() is { } canvas)
            Log.Warning($"{Path} is not drawn: an object between it and its canvas {canvas.Path} is no interface element", this);
        rect.Graphic = this;
        MarkMesh();
        Sheet.MarkOrder(rect);
    }

    private protected override void SwitchedOff()
    {
        base.SwitchedOff();
        if (Transform is not Rect rect || rect.Graphic != this)
            return;
        rect.Graphic = null;
        rect.Sheet?.MarkOrder();
    }

    private protected override void Left()
    {
        base.Left();
        Fades.Stop(this);
        Slot.Sheet?.Release(this);
    }
}
