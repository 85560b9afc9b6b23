using System.Buffers;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>What tags say about a stretch of text; it holds until the next one begins.</summary>
internal record struct TextSpan
{
    public int Start;
    public FontStyle Style;

    /// <summary>Share of the text's own size; 0 when <see cref="Points"/> says it.</summary>
    public float Scale;
    public float Points;

    /// <summary>Width of every character, or 0 for its own.</summary>
    public float Pitch;

    /// <summary>0xRRGGBBAA, where <see cref="HasColor"/> is set.</summary>
    public uint Color;
    public bool HasColor;

    /// <summary>Place of the innermost link in the table of links, or -1.</summary>
    public int Link;
}

/// <summary>Characters between link tags, counted without tags.</summary>
internal record struct MarkedLink(string Id, int Start, int End);

/// <summary>A text taken apart: the words that are shown, where each stood, and what tags say about them. Reused for one text after another.</summary>
internal sealed class MarkedText
{
    /// <summary>What may begin a tag, and what is never shown.</summary>
    internal static readonly SearchValues<char> Special =
        SearchValues.Create([.. Enumerable.Range(0, ' ').Select(code => (char)code), '<', '\x7F', Markup.Guard]);

    private readonly List<TextSpan> _spans = [];
    private readonly List<MarkedLink> _links = [];
    private readonly List<(Tag Tag, TextSpan Before)> _open = [];
    private char[] _chars = new char[64];
    private int[] _sources = new int[64];
    private TextSpan _now;

    private const int LongestTag = 256;

    /// <summary>Those from <see cref="Color"/> on have a value.</summary>
    private enum Tag { None, Bold, Italic, Underline, Strikethrough, Color, Size, Pitch, Link, NoParse }

    public int Length { get; private set; }
    public ReadOnlySpan<char> Chars => _chars.AsSpan(0, Length);

    /// <summary>For each character its place in the text as given.</summary>
    public ReadOnlySpan<int> Sources => _sources.AsSpan(0, Length);

    public List<TextSpan> Spans => _spans;
    public ref readonly TextSpan SpanAt(int place) => ref CollectionsMarshal.AsSpan(_spans)[place];
    public List<MarkedLink> Links => _links;

    /// <summary>All styles that occur.</summary>
    public FontStyle Styles { get; private set; }

    public void Read(ReadOnlySpan<char> text, bool markup, FontStyle style)
    {
        Length = 0;
        Styles = style;
        _spans.Clear();
        _links.Clear();
        _open.Clear();
        if (_chars.Length < text.Length)
        {
            int room = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)text.Length);
            (_chars, _sources) = (new char[room], new int[room]);
        }
        _now = new TextSpan { Style = style, Scale = 1, Link = -1 };
        _spans.Add(_now);

        bool literal = !markup;
        for (int at = 0; at < text.Length;)
        {
            int plain = text[at..].IndexOfAny(Special);
            plain = plain < 0 ? text.Length - at : plain;
            text.Slice(at, plain).CopyTo(_chars.AsSpan(Length));
            for (int end = at + plain; at < end; at++)
                _sources[Length++] = at;
            if (at == text.Length)
                break;
            char c = text[at];
            if (c == '<' && markup && TryTag(text[at..], ref literal, out int length))
            {
                at += length;
                continue;
            }
            if (c is '<' or '\n' or '\t')
                (_chars[Length], _sources[Length++]) = (c == '\t' ? ' ' : c, at);
            at++;
        }
    }

    /// <summary>Reads one tag and takes it to heart. False for anything that is to be shown.</summary>
    private bool TryTag(ReadOnlySpan<char> text, ref bool literal, out int length)
    {
        length = text[..Math.Min(text.Length, LongestTag)].IndexOf('>') + 1;
        if (length < 3)
            return false;
        var name = text[1..(length - 1)];
        bool closes = name[0] == '/';
        if (closes)
            name = name[1..];
        int equals = name.IndexOf('=');
        var value = equals < 0 ? default : name[(equals + 1)..].Trim().Trim('"');
        if (equals >= 0)
            name = name[..equals];

        var tag = Find(name);
        if (tag == Tag.NoParse && equals < 0 && (closes || !literal))
        {
            literal = !closes;
            return true;
        }
        if (literal || tag is Tag.None or Tag.NoParse || equals >= 0 == (closes || tag < Tag.Color))
            return false;
        if (closes)
        {
            Close(tag);
            return true;
        }
        var before = _now;
        if (!Apply(tag, value))
            return false;
        _open.Add((tag, before));
        Mark();
        return true;
    }

    private static Tag Find(ReadOnlySpan<char> name) => name.Length switch
    {
        1 => (char)(name[0] | 0x20) switch
        {
            'b' => Tag.Bold,
            'i' => Tag.Italic,
            'u' => Tag.Underline,
            's' => Tag.Strikethrough,
            _ => Tag.None,
        },
        4 when Is(name, "size") => Tag.Size,
        4 when Is(name, "link") => Tag.Link,
        5 when Is(name, "color") => Tag.Color,
        6 when Is(name, "mspace") => Tag.Pitch,
        7 when Is(name, "noparse") => Tag.NoParse,
        _ => Tag.None,
    };

    private static bool Is(ReadOnlySpan<char> name, string tag) => name.Equals(tag, StringComparison.OrdinalIgnoreCase);

    private bool Apply(Tag tag, ReadOnlySpan<char> value)
    {
        switch (tag)
        {
            case < Tag.Color:
                _now.Style |= StyleOf(tag);
                Styles |= _now.Style;
                return true;
            case Tag.Color when value.IsEmpty:
                return true;
            case Tag.Color:
                if (!Color.TryParse(value, out var color))
                    return false;
                (_now.Color, _now.HasColor) = (color.Packed, true);
                return true;
            case Tag.Size:
                bool isShare = value is [.., '%'];
                if (!TryNumber(isShare ? value[..^1] : value, out float size))
                    return false;
                (_now.Scale, _now.Points) = isShare ? (size / 100, 0f) : (0f, size);
                return true;
            case Tag.Pitch:
                return TryNumber(value, out _now.Pitch);
            default:
                _now.Link = _links.Count;
                _links.Add(new MarkedLink(value.ToString(), Length, int.MaxValue));
                return true;
        }
    }

    private static bool TryNumber(ReadOnlySpan<char> text, out float value) =>
        float.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out value) && value is > 0 and < 10_000;

    private static FontStyle StyleOf(Tag tag) => tag switch
    {
        Tag.Bold => FontStyle.Bold,
        Tag.Italic => FontStyle.Italic,
        Tag.Underline => FontStyle.Underline,
        _ => FontStyle.Strikethrough,
    };

    /// <summary>Takes back what the last open tag of the kind had set, and nothing else.</summary>
    private void Close(Tag tag)
    {
        int at = _open.Count - 1;
        while (at >= 0 && _open[at].Tag != tag)
            at--;
        if (at < 0)
            return;
        var before = _open[at].Before;
        _open.RemoveAt(at);
        switch (tag)
        {
            case < Tag.Color:
                _now.Style = _now.Style & ~StyleOf(tag) | before.Style & StyleOf(tag);
                break;
            case Tag.Color:
                (_now.Color, _now.HasColor) = (before.Color, before.HasColor);
                break;
            case Tag.Size:
                (_now.Scale, _now.Points) = (before.Scale, before.Points);
                break;
            case Tag.Pitch:
                _now.Pitch = before.Pitch;
                break;
            case Tag.Link:
                CollectionsMarshal.AsSpan(_links)[_now.Link].End = Length;
                _now.Link = before.Link;
                break;
        }
        Mark();
    }

    /// <summary>From the next character on the text looks as it does now.</summary>
    private void Mark()
    {
        _now.Start = Length;
        if (_spans[^1].Start == Length)
            _spans[^1] = _now;
        else
            _spans.Add(_now);
    }
}
