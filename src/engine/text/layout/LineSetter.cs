using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>Divides a shaped text into lines. Fast enough to try out several sizes and widths.</summary>
internal sealed class LineSetter(ShapedText text)
{
    // Rounding must not push a word off a line that was measured for it.
    private const float Tolerance = 0.01f;

    private readonly List<TextLine> _lines = [];

    // For each span of the text: its font size, and the fixed width of its characters if a tag sets one.
    private float[] _sizes = [], _fixedWidths = [];
    private TextSetting _setting;

    internal Span<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    internal float Size => _setting.Size;

    /// <summary>The size of the whole text.</summary>
    internal Vector2 Extent { get; private set; }

    /// <summary>The font size of a unit.</summary>
    internal float SizeOf(in TextUnit unit) => _sizes[unit.Span];

    internal float WidthOf(in TextUnit unit)
    {
        float fixedWidth = _fixedWidths[unit.Span];
        return fixedWidth > 0 && unit.Advance > 0 ? fixedWidth : unit.Advance * _sizes[unit.Span];
    }

    internal void Set(in TextSetting setting)
    {
        _setting = setting;
        _lines.Clear();
        var spans = CollectionsMarshal.AsSpan(text.Words.Spans);
        if (_sizes.Length < spans.Length)
            (_sizes, _fixedWidths) = (new float[spans.Length * 2], new float[spans.Length * 2]);
        for (int i = 0; i < spans.Length; i++)
        {
            _sizes[i] = spans[i].Points > 0 ? spans[i].Points : spans[i].Scale * setting.Size;
            _fixedWidths[i] = spans[i].Pitch;
        }

        var units = text.Units;
        int start = 0;
        while (start < units.Length)
        {
            int end = FindLineEnd(units, start, out int next);
            Add(units, start, end);
            start = next;
        }
        if (units.IsEmpty || units[^1].Is(UnitFlags.LineBreak))
            Add(units, units.Length, units.Length);
        Measure();
    }

    /// <summary>Finds the end of the line that begins here. The next line starts there, or behind the line break.</summary>
    private int FindLineEnd(ReadOnlySpan<TextUnit> units, int start, out int next)
    {
        float width = 0;
        int lastBreak = -1, lastStart = -1;
        for (int i = start; i < units.Length; i++)
        {
            ref readonly var unit = ref units[i];
            if (unit.Is(UnitFlags.LineBreak))
            {
                next = i + 1;
                return i;
            }
            if (i > start && unit.Is(UnitFlags.CanBreak))
                lastBreak = i;
            if (i > start && unit.Is(UnitFlags.Starts))
                lastStart = i;
            width += WidthOf(unit);
            if (width > _setting.Width + Tolerance && !unit.Is(UnitFlags.Space) && lastStart > 0)
                return next = lastBreak > 0 ? lastBreak : lastStart;
        }
        return next = units.Length;
    }

    private void Add(ReadOnlySpan<TextUnit> units, int first, int end)
    {
        var face = text.MainFace;
        var line = new TextLine { First = first, End = end };
        float width = 0, size = first == end ? SizeAt(units, first) : 0;
        for (int i = first; i < end; i++)
        {
            width += WidthOf(units[i]);
            size = MathF.Max(size, _sizes[units[i].Span]);
            if (!units[i].Is(UnitFlags.Space))
                line.Width = width;
        }
        (line.Ascent, line.Descent) = (face.Ascent * size, face.Descent * size);
        _lines.Add(line);
    }

    /// <summary>The font size of an empty line: that of its line break, or of the text before it.</summary>
    private float SizeAt(ReadOnlySpan<TextUnit> units, int at) =>
        units.IsEmpty ? _sizes[text.Words.Spans.Count - 1] : _sizes[units[Math.Min(at, units.Length - 1)].Span];

    private void Measure()
    {
        float width = 0, bottom = 0;
        for (int i = 0; i < _lines.Count; i++)
        {
            ref var line = ref Lines[i];
            float gap = i == 0 ? 0 : (line.Ascent + line.Descent) * (_setting.Spacing - 1) + text.MainFace.Gap * _setting.Size;
            line.Baseline = bottom + gap + line.Ascent;
            bottom = line.Baseline + line.Descent;
            width = MathF.Max(width, line.Width);
        }
        Extent = new Vector2(width, bottom);
    }

    /// <summary>Uses the largest font size within the limits at which the text fits; the smallest if it never does.</summary>
    internal void SetFitting(Vector2 room, bool wraps, float smallest, float largest, float spacing)
    {
        var setting = new TextSetting { Width = wraps ? room.X : float.PositiveInfinity, Spacing = spacing };
        float fits = smallest, fails = largest;
        Set(setting with { Size = largest });
        if (largest <= smallest || Fits(room))
            return;
        while (fails - fits > MathF.Max(0.25f, fits * 0.01f))
        {
            float middle = (fits + fails) / 2;
            Set(setting with { Size = middle });
            if (Fits(room))
                fits = middle;
            else
                fails = middle;
        }
        Set(setting with { Size = fits });
    }

    private bool Fits(Vector2 room) => Extent.X <= room.X + Tolerance && Extent.Y <= room.Y + Tolerance && !HasBrokenWord();

    /// <summary>True if a word had to be broken because a line is too narrow. A smaller font size may avoid that.</summary>
    private bool HasBrokenWord()
    {
        var units = text.Units;
        foreach (ref readonly var line in Lines)
        {
            if (line.First <= 0 || line.First >= units.Length)
                continue;
            if (!units[line.First].Is(UnitFlags.CanBreak) && !units[line.First - 1].Is(UnitFlags.LineBreak))
                return true;
        }
        return false;
    }

    /// <summary>Removes text that doesn't fit, and adds an ellipsis if requested. At least one line remains.</summary>
    internal void Cut(Vector2 room, bool ellipsis)
    {
        int count = _lines.Count;
        while (count > 1 && Lines[count - 1].Baseline + Lines[count - 1].Descent > room.Y + Tolerance)
            count--;
        bool more = count < _lines.Count;
        _lines.RemoveRange(count, _lines.Count - count);
        for (int i = 0; i < count; i++)
        {
            bool isEnd = more && i == count - 1;
            if (isEnd || Lines[i].Width > room.X + Tolerance)
                Shorten(ref Lines[i], room.X, ellipsis);
        }
        Measure();
    }

    private void Shorten(ref TextLine line, float room, bool ellipsis)
    {
        var units = text.Units;
        float tail = 0;
        if (ellipsis)
        {
            line.IsCut = true;
            tail = text.Ellipsis.Advance * _setting.Size;
        }
        float width = 0;
        int end = line.First;
        for (int i = line.First; i < line.End; i++)
        {
            width += WidthOf(units[i]);
            if (width + tail > room + Tolerance)
                break;
            // Before an ellipsis, a full stop would look like a fourth dot.
            if (units[i].Is(UnitFlags.Space) || ellipsis && units[i].Code == '.')
                continue;
            if (i + 1 == line.End || units[i + 1].Is(UnitFlags.Starts | UnitFlags.Space))
                (end, line.Width) = (i + 1, width + tail);
        }
        if (end == line.First)
            line.Width = tail;
        line.End = end;
    }
}
