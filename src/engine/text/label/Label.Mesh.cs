/*
 * Turns the label's text into textured quads. Build lays the text out again if needed, then Write
 * sends each quad to the mesh with the fading of Revealed applied. LayOut fills the shared _block,
 * which FillVertices must read before another label uses it. TakePicture finds the picture and
 * place of a glyph, and Fill stores its corners and colours in a TextInfo. Pictures taken from
 * Glyphs stay counted in _pictures until the next layout or Left gives them back.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class Label
{
    /// <summary>
    /// Holds the vertices of labels whose Info was never read. Each of them overwrites it, so it is
    /// valid only within one Build.
    /// </summary>
    private static readonly TextInfo _shared = new();

    /// <summary>
    /// One entry per laid out glyph, repeated pictures and spaces included, because each Take needs
    /// its own GiveBack.
    /// </summary>
    private readonly List<GlyphPicture> _pictures = [];
    private TextInfo? _info;
    private bool _isStale = true;
    private Area _setArea;
    private float _setScale;
    private float _revealed = float.PositiveInfinity;
    protected internal override bool SnapsToPixels => !IsInWorld;

    /// <summary>Emoji and coloured words keep their colours, but become transparent together with the text.</summary>
    internal override float OwnAlpha => Color.A * base.OwnAlpha;

    protected override void Build(MeshWriter mesh)
    {
        var info = _info ?? _shared;
        // A label with its own TextInfo skips the layout while nothing has changed, which keeps
        // positions and colours that were written to Info.
        if (_info is null || HasChanged)
            LayOut(info);
        for (int quad = 0; quad < info.VertexCount / 4; quad++)
            Write(mesh, info, quad);
    }

    private void Write(MeshWriter mesh, TextInfo info, int quad)
    {
        // With 2.25 revealed, orders 0 and 1 are opaque, order 2 has a share of 0.25 and order 3
        // is left out. The default, infinity, gives 1 for every order.
        float share = Maths.Clamp01(_revealed - info.Order[quad]);
        if (share <= 0)
            return;
        // Underlines and strikethrough lines have no picture and use the white spot.
        var spot = info.Pictures[quad]?.Spot ?? Atlas.White;
        var (low, high) = (spot.Uv.Min, spot.Uv.Max);
        mesh.Page = spot.Page;
        mesh.Tinted = !info.KeepColor[quad];
        int first = mesh.VertexCount;
        Add(0, low);
        Add(1, new Vector2(low.X, high.Y));
        Add(2, high);
        Add(3, new Vector2(high.X, low.Y));
        mesh.Quad(first, first + 1, first + 2, first + 3);

        void Add(int corner, Vector2 uv)
        {
            var place = info.Positions[quad * 4 + corner];
            uint color = info.Colors[quad * 4 + corner];
            // Alpha is the lowest byte, so only that byte is scaled.
            if (share < 1)
                color = color & 0xFFFFFF00 | (uint)((color & 0xFF) * share);
            mesh.Add(new Vector2(place.X, place.Y), uv, color);
        }
    }

    /// <summary>Lays out the text in its rectangle and takes the glyph pictures that it needs.</summary>
    private void LayOut(TextInfo info)
    {
        (_isStale, _setArea, _setScale) = (false, Rect.Area, GlyphScale);
        info.Version++;
        _block.Text.Set(Text, _readsMarkup, _font.OrNull() ?? Font.Default, _style);
        var lines = _block.Lines;
        if (_autoSize)
            lines.SetFitting(_setArea.Size, _wraps, _minSize, _maxSize, _lineSpacing);
        else
            lines.Set(new TextSetting { Size = _fontSize, Width = _wraps ? _setArea.Width : float.PositiveInfinity, Spacing = _lineSpacing });
        if (_overflow != TextOverflow.Show)
            lines.Cut(_setArea.Size, _overflow == TextOverflow.Ellipsis);
        _block.Place(_setArea, _align, info);

        // New pictures are appended behind the old ones, so this count separates the two.
        int before = _pictures.Count;
        FillVertices(info);
        // Given back after the new pictures are taken, so that those in both texts are kept.
        for (int i = 0; i < before; i++)
            Glyphs.GiveBack(_pictures[i]);
        _pictures.RemoveRange(0, before);
    }

    private void FillVertices(TextInfo info)
    {
        var glyphs = _block.Glyphs;
        var bars = _block.Bars;
        // This is an upper limit: glyphs without a spot make no quad, so VertexCount is set at the
        // end.
        info.Reserve(glyphs.Length + bars.Length);
        int quad = 0, visibleIndex = -1, before = -1;
        foreach (ref readonly var glyph in glyphs)
        {
            var picture = TakePicture(glyph, out var place);
            _pictures.Add(picture);
            if (picture.Spot is null)
                continue;
            ref var character = ref info.Characters[glyph.Character];
            if (!character.IsVisible)
                (character.IsVisible, character.FirstVertex) = (true, quad * 4);
            // Successive glyphs of one character share a number and are revealed together. Spaces
            // get none, so they don't delay the reveal.
            if (glyph.Character != before)
                (before, visibleIndex) = (glyph.Character, visibleIndex + 1);
            Fill(info, quad++, picture, place, glyph.Span, visibleIndex);
        }
        foreach (ref readonly var bar in bars)
        {
            ref readonly var last = ref info.Characters[bar.Character];
            // A line appears together with its character, or with the first visible one if its own
            // character has no quad.
            Fill(info, quad++, null, SnapToPixels(bar.Place), bar.Span, last.IsVisible ? info.Order[last.FirstVertex / 4] : 0);
        }
        info.VertexCount = quad * 4;
    }

    private GlyphPicture TakePicture(in PlacedGlyph glyph, out Area place)
    {
        // Above the largest size, the picture is drawn smaller and enlarged by its quad: 512
        // pixels give a stretch of 2 and a picture for 256.
        float size = glyph.Size * _setScale, stretch = MathF.Max(1, size / Glyphs.LargestSize);
        float scale = _setScale / stretch;
        // Letters may be placed between two pixels horizontally. Vertically they are on whole pixels, so that all look equally high.
        int steps = Glyphs.Steps(size);
        int x = (int)MathF.Round(glyph.Pen.X * scale * steps), y = (int)MathF.Round(glyph.Pen.Y * scale);
        // Rounding down keeps the shift from 0 to 3 quarters even left of zero. With 4 steps, x =
        // 41 gives pixel 10 and shift 1; x = -1 gives pixel -1 and shift 3.
        int pixel = (int)MathF.Floor((float)x / steps);
        var picture = Glyphs.Take(glyph.Face, glyph.Glyph, size / stretch, (x - pixel * steps) * 4 / steps);
        place = picture.Spot is { } spot
            ? new Area((pixel + picture.Left) / scale, (y + picture.Bottom) / scale, spot.Width / scale, spot.Height / scale)
            : default;
        return picture;
    }

    /// <summary>Moves a line to whole pixels and makes it at least one pixel thick.</summary>
    private Area SnapToPixels(Area bar)
    {
        // At scale 2, a height of 0.2 rounds to 0 pixels, is raised to 1 and becomes 0.5 units.
        float thick = MathF.Max(1, MathF.Round(bar.Height * _setScale)) / _setScale;
        float bottom = MathF.Round(bar.Bottom * _setScale) / _setScale;
        return new Area(bar.Left, bottom, bar.Width, thick);
    }

    private void Fill(TextInfo info, int quad, GlyphPicture? picture, Area place, int spanIndex, int order)
    {
        ref readonly var span = ref _block.Text.Words.SpanAt(spanIndex);
        bool isPicture = picture is { IsColored: true };
        (info.Pictures[quad], info.KeepColor[quad], info.Order[quad]) = (picture, isPicture || span.HasColor, order);
        // The corners run from bottom left over top left and top right to bottom right. Write's
        // texture corners and the gradient colours rely on this order.
        int first = quad * 4;
        info.Positions[first] = new Vector3(place.Left, place.Bottom, 0);
        info.Positions[first + 1] = new Vector3(place.Left, place.Top, 0);
        info.Positions[first + 2] = new Vector3(place.Right, place.Top, 0);
        info.Positions[first + 3] = new Vector3(place.Right, place.Bottom, 0);
        var colors = info.Colors.AsSpan(first, 4);
        // Coloured pictures stay white, so that neither a span's colour nor the gradient changes
        // them. Elsewhere a span's colour takes precedence over the gradient.
        colors.Fill(span.HasColor && !isPicture ? span.Color : 0xFFFFFFFF);
        if (!_usesGradient || isPicture || span.HasColor)
            return;
        var gradient = _gradientPreset.OrNull()?.gradient ?? _gradient;
        (colors[0], colors[1], colors[2], colors[3]) =
            (gradient.BottomLeft.Packed, gradient.TopLeft.Packed, gradient.TopRight.Packed, gradient.BottomRight.Packed);
    }

    private protected override void Left()
    {
        base.Left();
        foreach (var picture in _pictures)
            Glyphs.GiveBack(picture);
        // Without this, the next layout would give the same pictures back a second time.
        _pictures.Clear();
        // Others may get the places of these pictures until the label is back.
        _isStale = true;
    }
}
