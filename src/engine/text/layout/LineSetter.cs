using System.Numerics;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>Sets a shaped text into lines. Cheap enough to try several sizes and widths.</summary>
internal sealed class LineSetter(ShapedText text)
{
    // Rounding must not push a word off the line that was measured for it.
    private const float Slack = 0.01f;

    private readonly List<TextLine> _lines = [];

    // By span: the font size, and the width of every character where tags give one.
    private float[] _sizes = [], _pitches = [];
    private TextSetting _setting;

    internal Span<TextLine> Lines => CollectionsMarshal.AsSpan(_lines);

    internal float Size => _setting.Size;

    /// <summary>Room that the text takes.</summary>
    internal Vector2 Extent { get; private set; }

    /// <summary>Font size of a unit.</summary>
    internal float SizeOf(in TextUnit unit) => _sizes[unit.Span];

    internal float WidthOf(in TextUnit unit)
    {
        float pitch = _pitches[unit.Span];
        return pitch > 0 && unit.Advance > 0 ? pitch : unit.Advance * _sizes[unit.Span];
    }

    internal void Set(in TextSetting setting)
    {
        _setting = setting;
        _lines.Clear();
        var spans = CollectionsMarshal.AsSpan(text.Words.Spans);
        if (_sizes.Length < spans.Length)
            (_sizes, _pitches) = (new float[spans.Length * 2], new float[spans.Length * 2]);
        for (int i = 0; i < spans.Length; i++)
        {
            _sizes[i] = spans[i].Points > 0 ? spans[i].Points : spans[i].Scale * setting.Size;
            _pitches[i] = spans[i].Pitch;
        }

        var units = text.Units;
        int start = 0;
        while (start < units.Length)
        {
            int end = EndOf(units, start, out int next);
            Add(units, start, end);
            start = next;
        }
        if (units.IsEmpty || units[^1].Is(UnitFlags.LineBreak))
            Add(units, units.Length, units.Length);
        Measure();
    }

    /// <summary>Where the line that begins here ends, and where the next one begins: behind a line break.</summary>
    private int EndOf(ReadOnlySpan<TextUnit> units, int start, out int next)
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
            if (width > _setting.Width + Slack && !unit.Is(UnitFlags.Space) && lastStart > 0)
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

    /// <summary>Size of an empty line: that of the break which ends it, or of what came before.</summary>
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

    /// <summary>The largest size within limits at which the text fits; the smallest if none does.</summary>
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

    private bool Fits(Vector2 room) => Extent.X <= room.X + Slack && Extent.Y <= room.Y + Slack && !HasTornWord();

    /// <summary>A word that is broken for want of room asks for a smaller size.</summary>
    private bool HasTornWord()
    {
        var units = text.Units;
        foreach (ref readonly var line in Lines)
        {
            if (line.First > 0 && line.First < units.Length && !units[line.First].Is(UnitFlags.CanBreak) && !units[line.First - 1].Is(UnitFlags.LineBreak))
                return true;
        }
        return false;
    }

    /// <summary>Leaves out what has no room, with an ellipsis if wanted. At least one line stays.</summary>
    internal void Cut(Vector2 room, bool ellipsis)
    {
        int count = _lines.Count;
        while (count > 1 && Lines[count - 1].Baseline + Lines[count - 1].Descent > room.Y + Slack)
            count--;
        bool more = count < _lines.Count;
        _lines.RemoveRange(count, _lines.Count - count);
        for (int i = 0; i < count; i++)
        {
            bool isEnd = more && i == count - 1;
            if (isEnd || Lines[i].Width > room.X + Slack)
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
            if (width + tail > room + Slack)
                break;
            if (!units[i].Is(UnitFlags.Space) && (i + 1 == line.End || units[i + 1].Is(UnitFlags.Starts | UnitFlags.Space)))
                (end, line.Width) = (i + 1, width + tail);
        }
        if (end == line.First)
            line.Width = tail;
        line.End = end;
    }
}
