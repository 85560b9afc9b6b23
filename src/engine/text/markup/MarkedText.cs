/*
 * Separates a text with tags into the characters to show and a list of spans that describe their
 * look. Read copies ordinary runs in bulk and stops at special characters, where TryTag decides
 * whether a "<" begins a valid tag. An opening tag changes _current through Apply and remembers
 * the earlier look in _open; Close takes back only the part that its tag had set. After either,
 * StartSpan records the look for the characters that follow. Each Read overwrites the buffers and
 * lists, so results must be used before the next one.
 */
using System.Buffers;
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tamsel.Engine;

/// <summary>
/// A text separated into visible characters and the look that its tags describe. The object is used again for further texts.
/// </summary>
internal sealed class MarkedText
{
    /// <summary>Characters that may begin a tag or are never shown.</summary>
    internal static readonly SearchValues<char> Special =
        SearchValues.Create([.. Enumerable.Range(0, ' ').Select(code => (char)code), '<', '\x7F', Markup.Guard, Markup.Begin, Markup.End]);

    /// <summary>
    /// Ordered by Start, without two spans at the same place. Read adds the first one at 0, so the
    /// list isn't empty afterwards.
    /// </summary>
    private readonly List<TextSpan> _spans = [];
    private readonly List<MarkedLink> _links = [];
    /// <summary>
    /// Open tags with the complete look from before each. They needn't be closed in the order of
    /// nesting.
    /// </summary>
    private readonly List<(Tag Tag, TextSpan Before)> _open = [];
    /// <summary>
    /// Grows together with _sources; only the first Length entries of both are valid.
    /// </summary>
    private char[] _chars = new char[64];
    private int[] _sources = new int[64];
    private TextSpan _current;

    /// <summary>
    /// Counts both brackets. It bounds the search for "&gt;", so a text full of "&lt;" isn't
    /// scanned to its end again for each of them.
    /// </summary>
    private const int MaxTagLength = 256;

    /// <summary>The tags from <see cref="Color"/> on have a value.</summary>
    private enum Tag { None, Bold, Italic, Underline, Strikethrough, Color, Size, Pitch, Link, NoParse }

    public int Length { get; private set; }
    public ReadOnlySpan<char> Chars => _chars.AsSpan(0, Length);

    /// <summary>The index of each character in the original text.</summary>
    public ReadOnlySpan<int> Sources => _sources.AsSpan(0, Length);

    public List<TextSpan> Spans => _spans;
    /// <summary>
    /// Expects an index in Spans, not a character position. The reference points into the list and
    /// must not be kept across a Read.
    /// </summary>
    public ref readonly TextSpan SpanAt(int place) => ref CollectionsMarshal.AsSpan(_spans)[place];
    public List<MarkedLink> Links => _links;

    /// <summary>The texts that <see cref="Markup.Literal"/> has marked. Each keeps its own reading direction.</summary>
    public List<Range> Inserted { get; } = [];

    /// <summary>All styles that occur in the text.</summary>
    public FontStyle Styles { get; private set; }

    public void Read(ReadOnlySpan<char> text, bool markup, FontStyle style)
    {
        Length = 0;
        Styles = style;
        _spans.Clear();
        _links.Clear();
        Inserted.Clear();
        _open.Clear();
        // Each input character yields at most one output character, so the input's length is
        // enough room. A text of 100 characters gets 128. Nothing is copied, as Length is already
        // 0.
        if (_chars.Length < text.Length)
        {
            int room = (int)System.Numerics.BitOperations.RoundUpToPowerOf2((uint)text.Length);
            (_chars, _sources) = (new char[room], new int[room]);
        }
        _current = new TextSpan { Style = style, Scale = 1, Link = -1 };
        _spans.Add(_current);

        bool literal = !markup;
        int? insertedAt = null;
        for (int at = 0; at < text.Length;)
        {
            // Without a special character the search gives -1, and the whole rest is copied at
            // once.
            int plain = text[at..].IndexOfAny(Special);
            plain = plain < 0 ? text.Length - at : plain;
            text.Slice(at, plain).CopyTo(_chars.AsSpan(Length));
            for (int end = at + plain; at < end; at++)
                _sources[Length++] = at;
            if (at == text.Length)
                break;
            char c = text[at];
            // If this fails, only the "<" is shown and reading goes on right behind it. In "<b
            // <i>x" the first bracket and the "b" are shown, but the italic tag still works.
            if (c == '<' && markup && TryTag(text[at..], ref literal, out int length))
            {
                at += length;
                continue;
            }
            // A tab becomes one space. Other control characters and the guard match no branch and
            // are dropped, so a carriage return with a line feed leaves one line break.
            if (c is '<' or '\n' or '\t')
                (_chars[Length], _sources[Length++]) = (c == '\t' ? ' ' : c, at);
            else if (c == Markup.Begin)
                insertedAt = Length;
            else if (c == Markup.End && insertedAt is { } start)
            {
                Inserted.Add(start..Length);
                insertedAt = null;
            }
            at++;
        }
    }

    /// <summary>Reads a tag and applies it. False if the characters are no valid tag and must be shown.</summary>
    private bool TryTag(ReadOnlySpan<char> text, ref bool literal, out int length)
    {
        // A missing ">" gives 0 and "<>" gives 2; both are refused below, which also ensures that
        // the name has a first character.
        length = text[..Math.Min(text.Length, MaxTagLength)].IndexOf('>') + 1;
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
        // Closing is accepted even if nothing was opened. A second opening tag inside literal text
        // falls through to the next check and is shown.
        if (tag == Tag.NoParse && equals < 0 && (closes || !literal))
        {
            literal = !closes;
            return true;
        }
        // The last part compares whether a value is there with whether none is allowed. It refuses
        // "<b=1>", "</size=20>" and "<size>", but lets "<size=20>" and "</b>" pass.
        if (literal || tag is Tag.None or Tag.NoParse || equals >= 0 == (closes || tag < Tag.Color))
            return false;
        if (closes)
        {
            Close(tag);
            return true;
        }
        var before = _current;
        if (!Apply(tag, value))
            return false;
        _open.Add((tag, before));
        StartSpan();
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
                _current.Style |= StyleOf(tag);
                // Only grows during a Read; closing a tag doesn't remove its style. Users can thus
                // skip work for styles that don't occur.
                Styles |= _current.Style;
                return true;
            // An empty colour changes nothing but still counts as open, so its closing tag doesn't
            // end an outer colour.
            case Tag.Color when value.IsEmpty:
                return true;
            case Tag.Color:
                if (!Color.TryParse(value, out var color))
                    return false;
                (_current.Color, _current.HasColor) = (color.Packed, true);
                return true;
            case Tag.Size:
                // Exactly one of the two sizes is set: "120%" gives a scale of 1.2 and 0 points,
                // "20" a scale of 0 and 20 points. Shares replace each other instead of
                // multiplying, so 50% inside 50% is still half the text's size.
                bool isShare = value is [.., '%'];
                if (!TryNumber(isShare ? value[..^1] : value, out float size))
                    return false;
                (_current.Scale, _current.Points) = isShare ? (size / 100, 0f) : (0f, size);
                return true;
            case Tag.Pitch:
                return TryNumber(value, out _current.Pitch);
            default:
                // The index is taken before the link is added. Its end stays at int.MaxValue until
                // a closing tag sets it, so an unclosed link covers the rest.
                _current.Link = _links.Count;
                _links.Add(new MarkedLink(value.ToString(), Length, int.MaxValue));
                return true;
        }
    }

    /// <summary>
    /// Allows digits and a decimal point only, whatever the system's language: "-5", "1e3" and
    /// "1,5" fail, as do 0 and 10000.
    /// </summary>
    private static bool TryNumber(ReadOnlySpan<char> text, out float value) =>
        float.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out value) && value is > 0 and < 10_000;

    private static FontStyle StyleOf(Tag tag) => tag switch
    {
        Tag.Bold => FontStyle.Bold,
        Tag.Italic => FontStyle.Italic,
        Tag.Underline => FontStyle.Underline,
        _ => FontStyle.Strikethrough,
    };

    /// <summary>Reverts what the last open tag of this kind has set. Other tags stay open.</summary>
    private void Close(Tag tag)
    {
        int at = _open.Count - 1;
        while (at >= 0 && _open[at].Tag != tag)
            at--;
        // The caller still treats the tag as valid, so a closing tag without a partner disappears
        // from the text.
        if (at < 0)
            return;
        var before = _open[at].Before;
        _open.RemoveAt(at);
        switch (tag)
        {
            case < Tag.Color:
                // Restores this one style bit and leaves the others. If the text was bold before
                // the tag, it stays bold after it.
                _current.Style = _current.Style & ~StyleOf(tag) | before.Style & StyleOf(tag);
                break;
            case Tag.Color:
                (_current.Color, _current.HasColor) = (before.Color, before.HasColor);
                break;
            case Tag.Size:
                (_current.Scale, _current.Points) = (before.Scale, before.Points);
                break;
            case Tag.Pitch:
                _current.Pitch = before.Pitch;
                break;
            case Tag.Link:
                // Only link tags change _current.Link, so it is the link opened by the entry just
                // removed. The span is needed to change the struct inside the list.
                CollectionsMarshal.AsSpan(_links)[_current.Link].End = Length;
                _current.Link = before.Link;
                break;
        }
        StartSpan();
    }

    /// <summary>Starts a new span with the current look at the next character.</summary>
    private void StartSpan()
    {
        _current.Start = Length;
        // Tags without characters between them share one span: "<b><i>x" replaces the first span
        // twice instead of leaving empty ones.
        if (_spans[^1].Start == Length)
            _spans[^1] = _current;
        else
            _spans.Add(_current);
    }
}
