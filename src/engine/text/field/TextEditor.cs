using System.Globalization;

namespace Tamsel.Engine;

/// <summary>
/// A text with a caret, a selection, and undo. The caret never gets inside of a character that consists of several chars, such as
/// an emoji or an accented letter.
/// </summary>
internal sealed class TextEditor
{
    private const int MaxUndoSteps = 200;

    private readonly List<(string Text, int Caret)> _undo = [], _redo = [];
    private bool _isTyping;

    internal string Text { get; private set; } = "";
    internal int Caret { get; private set; }

    /// <summary>The end of the selection that is not the caret.</summary>
    internal int Anchor { get; private set; }

    internal int Start => Math.Min(Caret, Anchor);
    internal int End => Math.Max(Caret, Anchor);
    internal bool HasSelection => Caret != Anchor;
    internal string Selected => Text[Start..End];

    /// <summary>
    /// Replaces the whole text from outside. The caret keeps its distance from the end of the text, so that it stays in place when
    /// a word before it was replaced.
    /// </summary>
    internal void Set(string text)
    {
        int fromEnd = Text.Length - Caret;
        Text = text;
        Caret = Anchor = Snap(Math.Max(text.Length - fromEnd, 0));
        _undo.Clear();
        _redo.Clear();
        _isTyping = false;
    }

    /// <summary>Replaces the selection with text and moves the caret behind it.</summary>
    internal void Insert(string text) => Replace(Start, End, text, isTyping: text.Length <= 2 && !HasSelection && text != " ");

    internal void Delete(int from, int to) => Replace(Math.Min(from, to), Math.Max(from, to), "", isTyping: false);

    private void Replace(int start, int end, string text, bool isTyping)
    {
        if (start == end && text.Length == 0)
            return;
        // Letters typed one after the other are undone together.
        if (!isTyping || !_isTyping)
            SaveStep(_undo);
        _redo.Clear();
        _isTyping = isTyping;
        Text = string.Concat(Text.AsSpan(0, start), text, Text.AsSpan(end));
        Caret = Anchor = start + text.Length;
    }

    internal bool CanUndo => _undo.Count > 0;

    internal bool Undo() => Restore(_undo, _redo);
    internal bool Redo() => Restore(_redo, _undo);

    private void SaveStep(List<(string, int)> steps)
    {
        if (steps.Count == MaxUndoSteps)
            steps.RemoveAt(0);
        steps.Add((Text, Caret));
    }

    private bool Restore(List<(string Text, int Caret)> from, List<(string, int)> to)
    {
        if (from.Count == 0)
            return false;
        SaveStep(to);
        (Text, Caret) = from[^1];
        Anchor = Caret;
        from.RemoveAt(from.Count - 1);
        _isTyping = false;
        return true;
    }

    internal void MoveTo(int place, bool extend = false)
    {
        Caret = Snap(Math.Clamp(place, 0, Text.Length));
        if (!extend)
            Anchor = Caret;
        _isTyping = false;
    }

    internal void Select(int from, int to)
    {
        MoveTo(from);
        MoveTo(to, extend: true);
    }

    /// <summary>Selects the whole word, number or group of symbols at an index.</summary>
    internal void SelectWordAt(int place)
    {
        if (Text.Length == 0)
            return;
        place = Math.Min(place, Text.Length - 1);
        var kind = KindOf(Text[place]);
        int start = place, end = place;
        while (start > 0 && KindOf(Text[start - 1]) == kind)
            start--;
        while (end < Text.Length && KindOf(Text[end]) == kind)
            end++;
        Select(start, end);
    }

    internal int Next(int place) => place >= Text.Length ? Text.Length : place + StringInfo.GetNextTextElementLength(Text, place);

    internal int Previous(int place) => place <= 0 ? 0 : Snap(place - 1);

    /// <summary>The start of the character that an index points into.</summary>
    private int Snap(int place)
    {
        if (place <= 0 || place >= Text.Length || Text[place] < 0x300 && Text[place] != '\n')
            return Math.Max(place, 0);
        int at = Text.LastIndexOf('\n', place - 1) + 1;
        for (int next = Next(at); next <= place; next = Next(at))
            at = next;
        return at;
    }

    internal int NextWord(int place)
    {
        if (place < Text.Length && KindOf(Text[place]) is var kind and not Kind.Space)
        {
            while (place < Text.Length && KindOf(Text[place]) == kind)
                place++;
        }
        while (place < Text.Length && KindOf(Text[place]) == Kind.Space)
            place++;
        return place;
    }

    internal int PreviousWord(int place)
    {
        while (place > 0 && KindOf(Text[place - 1]) == Kind.Space)
            place--;
        var kind = place > 0 ? KindOf(Text[place - 1]) : Kind.Space;
        while (place > 0 && KindOf(Text[place - 1]) == kind)
            place--;
        return place;
    }

    private enum Kind { Space, Word, Sign }

    private static Kind KindOf(char c) =>
        char.IsWhiteSpace(c) ? Kind.Space : char.IsPunctuation(c) && c is not ('\'' or '’' or '_') || char.IsSymbol(c) ? Kind.Sign : Kind.Word;
}
