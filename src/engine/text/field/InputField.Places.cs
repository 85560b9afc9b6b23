namespace Tamsel.Engine;

// Converts between indexes in the text, indexes in the shown text, and positions on the screen. The shown text differs from the
// real one: it contains the composition, and dots for a password.
public partial class InputField
{
    /// <summary>An invisible character after the shown text, so that the caret has a line and a height behind the last character.</summary>
    private const char EndMark = '\u200B';

    private float? _column; // the x position that the caret keeps while it moves up and down

    private string ShownText()
    {
        if (_kind == InputKind.Password)
            return new string('•', CharactersBefore(_text.Length)) + EndMark;
        int caret = _editor.Start;
        return string.Concat(_text.AsSpan(0, caret), _composition, _text.AsSpan(caret)) + EndMark;
    }

    private int CharactersBefore(int place)
    {
        int count = 0;
        for (int at = 0; at < place; at = _editor.Next(at))
            count++;
        return count;
    }

    /// <summary>Converts an index in the text to one in the shown text.</summary>
    private int ToShown(int place) =>
        _kind == InputKind.Password ? CharactersBefore(place) : place <= _editor.Start ? place : place + _composition.Length;

    private int FromShown(int shown)
    {
        if (_kind != InputKind.Password)
            return shown <= _editor.Start ? shown : Math.Max(_editor.Start, shown - _composition.Length);
        int at = 0;
        while (shown-- > 0)
            at = _editor.Next(at);
        return at;
    }

    /// <summary>The character at an index of the shown text.</summary>
    private ref TextCharacter CharacterAt(int shown)
    {
        var info = _label!.Info;
        int low = 0, high = info.CharacterCount - 1;
        while (low < high)
        {
            int middle = (low + high) / 2;
            if (info.Characters[middle].Source < shown)
                low = middle + 1;
            else
                high = middle;
        }
        return ref info.Characters[low];
    }

    private static float EdgeOf(in TextCharacter character) => character.RunsLeft ? character.Right : character.Left;

    /// <summary>The index in the text that is nearest to the pointer.</summary>
    private int PlaceAt(PointerEvent pointer) => _label.Exists() && _label.Rect.PointAt(pointer.Position, pointer.PressCamera, out var point)
        ? PlaceAt(point.X, LineAt(point.Y))
        : _editor.Caret;

    private int LineAt(float y)
    {
        var info = _label!.Info;
        int line = 0;
        for (int i = 0; i < info.CharacterCount; i++)
        {
            if (info.Characters[i].Top > y || i == 0)
                line = info.Characters[i].Line;
        }
        return line;
    }

    private int PlaceAt(float x, int line)
    {
        var info = _label!.Info;
        float nearest = float.PositiveInfinity;
        int place = 0;
        for (int i = 0; i < info.CharacterCount; i++)
        {
            ref readonly var character = ref info.Characters[i];
            float distance = MathF.Abs(EdgeOf(character) - x);
            if (character.Line == line && distance < nearest)
                (nearest, place) = (distance, character.Source);
        }
        return Math.Min(FromShown(place), _text.Length);
    }

    private int LineStart()
    {
        if (_lines == InputLines.Single || !_label.Exists())
            return 0;
        int line = CharacterAt(ToShown(_editor.Caret)).Line;
        var info = _label.Info;
        int first = 0;
        while (info.Characters[first].Line < line)
            first++;
        return FromShown(info.Characters[first].Source);
    }

    private int LineEnd()
    {
        if (_lines == InputLines.Single || !_label.Exists())
            return _text.Length;
        int line = CharacterAt(ToShown(_editor.Caret)).Line;
        var info = _label.Info;
        int last = info.CharacterCount - 1;
        while (info.Characters[last].Line > line)
            last--;
        return Math.Min(FromShown(info.Characters[last].Source), _text.Length);
    }

    private void MoveByLine(int by, bool extend)
    {
        if (!_label.Exists())
            return;
        var caret = CharacterAt(ToShown(_editor.Caret));
        float column = _column ?? EdgeOf(caret);
        int line = caret.Line + by;
        int place = line < 0 ? 0 : line >= _label.Info.LineCount ? _text.Length : PlaceAt(column, line);
        _editor.MoveTo(place, extend);
        ApplyEdit();
        _column = column;
    }
}
