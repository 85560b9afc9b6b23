using System.Numerics;

namespace Tamsel.Engine;

/// <summary>
/// The visible part of an interface element; each object has at most one. Its vertices are built in the element's own space and
/// kept. Position, colour, alpha and clipping are only applied when it is drawn, so changing them costs very little.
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
        internal double Start;
        internal float Length;
        internal bool Unscaled;
    }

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

    /// <summary>The colour that is applied when the graphic is drawn. White if the vertices contain the colour already.</summary>
    private protected virtual Color DrawnColor => _color;

    private protected virtual void ColorChanged() => MarkColor();

    /// <summary>The drawn colour including the tint of <see cref="ShadeTo"/>, but without the alpha of groups.</summary>
    internal Color ShownColor => DrawnColor * _shade;

    internal bool ShowsAnything => _shade.A > 0 && (DrawnColor.A > 0 || Slot.KeepsColor);

    /// <summary>The alpha of vertices that keep their own colour.</summary>
    internal virtual float OwnAlpha => _shade.A;

    internal GraphicEffect? Effect => Rect.Effect;

    /// <summary>Tints the graphic without changing <see cref="Color"/>. Controls use it to show their state.</summary>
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

    /// <summary>Changes only the alpha of the tint.</summary>
    public void FadeTo(float alpha, float seconds = 0, bool unscaled = true) => ShadeTo(_shade.WithAlpha(alpha), seconds, unscaled);

    /// <summary>The current alpha of the tint.</summary>
    public float FadedAlpha => _shade.A;

    /// <returns>False when the fade has ended.</returns>
    internal bool StepFade()
    {
        double now = _fading.Unscaled ? Clock.UnscaledTime : Clock.Time;
        float share = (float)(now - _fading.Start) / _fading.Length;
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

    /// <summary>The nearest canvas above the element; null if there is none.</summary>
    public Canvas? Canvas => Rect.NearestCanvas;

    /// <summary>The size of one unit of the element in pixels of the window, including the canvas's scale. Glyphs are drawn for it.</summary>
    public float PixelScale => Canvas?.PixelScale ?? 1;

    /// <summary>Rebuilds the vertices before the next frame. Needed after changes of text, shape or picture, not of place or colour.</summary>
    public void MarkMesh()
    {
        Slot.Stale = true;
        if (Slot.StaleQueued || Slot.Sheet is not { } sheet)
            return;
        Slot.StaleQueued = true;
        sheet.MeshStale(this);
    }

    /// <summary>
    /// Writes the vertices. Runs after <see cref="MarkMesh"/> and after a change of the rectangle's size, its pivot or
    /// <see cref="PixelScale"/>.
    /// </summary>
    protected abstract void Build(MeshWriter mesh);

    /// <summary>Moves the element to whole pixels when drawing. For pictures made for exact pixels, such as glyphs.</summary>
    protected internal virtual bool SnapsToPixels => false;

    /// <summary>The texture of those vertices that don't use the shared atlas.</summary>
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

    /// <summary>Whether the pointer finds the graphic. If not, it finds what lies behind.</summary>
    public bool TakesPointer
    {
        get => _takesPointer;
        set => _takesPointer = value;
    }

    /// <summary>Whether a point inside the rectangle belongs to the graphic. The point is in the element's own space.</summary>
    public virtual bool Covers(Vector2 point) => true;

    void IFieldHooks.AfterRead()
    {
        MarkColor();
        MarkMesh();
        FieldsChanged();
    }

    /// <summary>Runs after content or an editor has changed authored fields of a living graphic.</summary>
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
        if (rect.NearestCanvas is null && GetInParents<Canvas>() is { Rect.Canvas: not null } canvas)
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
