namespace Tamsel.Engine;

public partial class InputField : IKeyHandler
{
    private string _composition = ""; // unfinished text of an input method
    private Range _compositionMark;   // the part of it that the input method highlights

    bool IKeyHandler.OnKey(in InputEvent key)
    {
        if (!IsEditing)
            return false;
        switch (key.Kind)
        {
            case InputEventKind.Text:
                ClearComposition();
                Type(key.Text ?? "");
                return true;
            case InputEventKind.Composition:
                (_composition, _compositionMark) = _readOnly ? ("", default) : (key.Text ?? "", key.Marked);
                UpdateLabel();
                return true;
            case InputEventKind.KeyDown:
                // While an input method composes text, the keys belong to it.
                return _composition.Length > 0 || Press(key);
            default:
                return false;
        }
    }

    private void ClearComposition() => (_composition, _compositionMark) = ("", default);

    /// <returns>False for keys that the field doesn't use. They can then select another element.</returns>
    private bool Press(in InputEvent key)
    {
        bool extend = (key.Modifiers & KeyModifiers.Shift) != 0;
        bool byWord = (key.Modifiers & (OperatingSystem.IsMacOS() ? KeyModifiers.Alt : KeyModifiers.Control)) != 0;
        bool shortcut = (key.Modifiers & KeyModifiers.Shortcut) != 0 && (key.Modifiers & KeyModifiers.Alt) == 0;
        if (shortcut && PressShortcut(LetterOf(key), extend))
            return true;
        switch (key.Key)
        {
            // While a whole number is selected, as after Enter, these keys lead to the next control, for example to the button that buys.
            case Key.LeftArrow or Key.RightArrow when _kind == InputKind.Whole && !extend && !_hasSelectedNumber && SelectedText == _text:
                return false;
            case Key.LeftArrow when _editor.HasSelection && !extend && !byWord:
                _editor.MoveTo(_editor.Start);
                break;
            case Key.RightArrow when _editor.HasSelection && !extend && !byWord:
                _editor.MoveTo(_editor.End);
                break;
            case Key.LeftArrow:
                _editor.MoveTo(byWord ? _editor.PreviousWord(_editor.Caret) : _editor.Previous(_editor.Caret), extend);
                break;
            case Key.RightArrow:
                _editor.MoveTo(byWord ? _editor.NextWord(_editor.Caret) : _editor.Next(_editor.Caret), extend);
                break;
            case Key.Home:
                _editor.MoveTo(byWord ? 0 : LineStart(), extend);
                break;
            case Key.End:
                _editor.MoveTo(byWord ? _text.Length : LineEnd(), extend);
                break;
            case Key.UpArrow or Key.DownArrow when _lines != InputLines.Single:
                MoveByLine(key.Key == Key.UpArrow ? -1 : 1, extend);
                return true;
            case Key.Backspace:
                Erase(byWord ? _editor.PreviousWord(_editor.Caret) : _editor.Previous(_editor.Caret));
                break;
            case Key.Delete:
                Erase(byWord ? _editor.NextWord(_editor.Caret) : _editor.Next(_editor.Caret));
                break;
            case Key.Enter or Key.PadEnter:
                PressEnter();
                return true;
            case Key.Escape:
                Deactivate();
                return false;
            default:
                // Letters arrive as typed text. Their key events must not trigger anything else meanwhile. Up and down leave a
                // field with a single line.
                return key.Key is not (Key.Tab or Key.UpArrow or Key.DownArrow);
        }
        ApplyEdit();
        return true;
    }

    /// <summary>
    /// The letter for shortcuts. In layouts without Latin letters, it is the letter at the same place on an English keyboard.
    /// </summary>
    private static char LetterOf(in InputEvent key) =>
        key.Letter >= 128 && key.Key is >= Key.A and <= Key.Z ? (char)('a' + (key.Key - Key.A)) : key.Letter;

    private bool PressShortcut(char letter, bool shift)
    {
        switch (letter)
        {
            case 'a':
                _editor.Select(0, _text.Length);
                break;
            case 'c' or 'x' when _editor.HasSelection && _kind != InputKind.Password:
                Clipboard.Text = _editor.Selected;
                if (letter == 'x')
                    Erase(_editor.Caret);
                break;
            case 'v':
                Paste(Clipboard.Text);
                return true;
            case 'z' or 'y' when !_readOnly:
                if (letter == 'y' || shift)
                    _editor.Redo();
                else
                    _editor.Undo();
                break;
            default:
                return letter is 'c' or 'x';
        }
        ApplyEdit();
        return true;
    }

    /// <summary>
    /// Whoever copies a whole line often copies its end, too. In a field with one line it would become a space, which nobody sees in a password.
    /// </summary>
    private void Paste(string text) => Type(_lines == InputLines.Multiple ? text : text.TrimEnd('\r', '\n'));

    private void PressEnter()
    {
        if (Check is not null && Check(_text, _editor.Caret, '\n') != '\n')
            return;
        if (_lines == InputLines.Multiple)
            Insert("\n");
        else
            Submit();
    }

    /// <summary>Deletes the selection, or the text between the caret and an index if nothing is selected.</summary>
    private void Erase(int to)
    {
        if (_readOnly)
            return;
        if (_editor.HasSelection)
            _editor.Insert("");
        else
            _editor.Delete(_editor.Caret, to);
    }

    /// <summary>Inserts typed or pasted text. Each character must pass the rules of the field.</summary>
    private void Type(string text)
    {
        if (_readOnly)
            return;
        var allowed = new System.Text.StringBuilder();
        string clean = Clean(text);
        for (int i = 0; i < clean.Length; i++)
        {
            bool isPair = char.IsHighSurrogate(clean[i]) && i + 1 < clean.Length;
            int at = _editor.Start + allowed.Length;
            char typed = Allow(clean[i], allowed, at);
            if (typed != '\0' && Check is not null)
                typed = Check(allowed.Length == 0 ? _text : WithTyped(allowed), at, typed);
            // Emoji consist of two chars. If the first one was refused or replaced, both are left out.
            if (isPair && typed != clean[i])
                typed = '\0';
            if (typed != '\0')
                allowed.Append(typed);
            if (isPair && typed != '\0')
                allowed.Append(clean[i + 1]);
            i += isPair ? 1 : 0;
        }
        if (allowed.Length > 0)
            Insert(allowed.ToString());
    }

    private string WithTyped(System.Text.StringBuilder typed) =>
        string.Concat(_text.AsSpan(0, _editor.Start), typed.ToString(), _text.AsSpan(_editor.End));

    private char Allow(char typed, System.Text.StringBuilder before, int at)
    {
        if (_kind is not (InputKind.Whole or InputKind.Decimal))
            return typed;
        string text = WithTyped(before);
        // Persian, Arabic and Thai keyboards, among others, have digits of their own.
        if (char.IsDigit(typed))
            typed = (char)('0' + System.Globalization.CharUnicodeInfo.GetDecimalDigitValue(typed));
        if (char.IsAsciiDigit(typed) && !(at == 0 && text.StartsWith('-')))
            return typed;
        if (typed == '-' && at == 0 && !text.StartsWith('-'))
            return typed;
        return typed is '.' or ',' && _kind == InputKind.Decimal && !text.Contains('.') ? '.' : '\0';
    }

    private void Insert(string text)
    {
        int room = _limit > 0 ? _limit - (_text.Length - (_editor.End - _editor.Start)) : int.MaxValue;
        if (text.Length > room)
        {
            int fits = 0;
            for (int next = 0; next < text.Length; fits = next)
            {
                next += System.Globalization.StringInfo.GetNextTextElementLength(text, next);
                if (next > room)
                    break;
            }
            text = text[..fits];
        }
        if (text.Length == 0)
            return;
        _editor.Insert(text);
        ApplyEdit();
    }

    /// <summary>Updates the field after an action of the editor, and raises <see cref="onChange"/> if the text is different.</summary>
    private void ApplyEdit()
    {
        bool isDifferent = _text != _editor.Text;
        _text = _editor.Text;
        UpdateLabel();
        if (isDifferent)
            onChange.Invoke(_text);
    }
}
