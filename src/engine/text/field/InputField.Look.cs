/*
 * Keeps an input field's label, scroll position and marks in step with its text and caret.
 * UpdateLabel writes the shown text to the label at once, but only flags the caret as moved.
 * OnLateUpdate then reads the label's character positions: FollowCaret shifts the label within its
 * parent, and UpdateMarks rebuilds selection, underlines and caret. Without a move, only the marks
 * are rebuilt, when the blink state flips.
 */
using System.Numerics;

namespace Tamsel.Engine;

public partial class InputField : IResizeHandler
{
    private const float BlinkTime = 0.53f;

    private InputMarks? _marks;
    private bool _caretMoved, _caretShown;
    private double _blinkStart;
    /// <summary>
    /// The shift that FollowCaret has already added to the label's AnchoredPosition. Only
    /// differences are applied, so the label's own position stays the base.
    /// </summary>
    private Vector2 _scroll;

    /// <summary>Updates the label after the text, the composition or the caret has changed.</summary>
    private void UpdateLabel()
    {
        // The column kept for moving up and down ends with each update; MoveByLine sets it again
        // after its own edit.
        _column = null;
        _caretMoved = true;
        _blinkStart = Clock.UnscaledTime;
        if (_placeholder.Exists())
            _placeholder.Enabled = _text.Length == 0 && _composition.Length == 0;
        if (!_label.Exists())
            return;
        _label.ReadsMarkup = false;
        _label.Wraps = _lines != InputLines.Single;
        _label.Overflow = TextOverflow.Show;
        _label.Text = ShownText();
    }

    void IResizeHandler.OnResized() => _caretMoved = true;

    protected internal override void OnUpdate() => StepDrag();

    protected internal override void OnLateUpdate()
    {
        if (!_label.Exists())
            return;
        // A period lasts 1.06 s and starts visible: 0.7 s after a change the caret is hidden, at
        // 1.2 s the remainder is 0.14 and it shows again.
        bool shows = IsEditing && (Clock.UnscaledTime - _blinkStart) % (2 * BlinkTime) < BlinkTime;
        if (!_caretMoved && shows == _caretShown)
            return;
        _caretShown = shows;
        if (_caretMoved)
            FollowCaret();
        _caretMoved = false;
        UpdateMarks();
    }

    /// <summary>Scrolls the label so that the caret is visible and no space is wasted.</summary>
    private void FollowCaret()
    {
        var rect = _label!.Rect;
        if (rect.ParentRect is not { } window)
            return;
        var info = _label.Info;
        ref readonly var caret = ref CharacterAt(ToShown(_editor.Caret));
        var all = Area.Empty;
        for (int i = 0; i < info.CharacterCount; i++)
        {
            ref readonly var character = ref info.Characters[i];
            all = all.Join(new Area(new(character.Left, character.Bottom), new(character.Right, character.Top)));
        }
        var room = rect.Area;
        // Without an edit, the beginning of the text is shown.
        var seen = IsEditing
            ? new Area(new(EdgeOf(caret) - 1, caret.Bottom), new(EdgeOf(caret) + 2, caret.Top))
            : new Area(new(all.Left, all.Top), new(all.Left, all.Top));
        float x = Follow(_scroll.X, seen.Left, seen.Right, all.Left, all.Right + 2, room.Left, room.Right);
        float y = _lines == InputLines.Single ? 0 : Follow(_scroll.Y, seen.Bottom, seen.Top, all.Bottom, all.Top, room.Bottom, room.Top);
        var by = new Vector2(x, y) - _scroll;
        if (by != Vector2.Zero)
            rect.AnchoredPosition += by;
        _scroll += by;
        // Must follow the shift, because the caret's place is converted through the label's
        // transform.
        if (IsEditing)
            PlaceInputMethod(caret, window);
    }

    /// <summary>Computes how far the text has to be shifted along one axis so that the range from low to high is visible.</summary>
    /// <param name="shift">The current shift.</param>
    private static float Follow(float shift, float low, float high, float textLow, float textHigh, float roomLow, float roomHigh)
    {
        if (textHigh - textLow <= roomHigh - roomLow)
            return 0;
        // With room 0 to 100, text 0 to 300 and a caret at 149 to 152, a shift of 0 becomes -52,
        // just enough to show the caret's right side. If the range is larger than the room, Max
        // keeps the bounds in order and the low end wins.
        shift = Math.Clamp(shift, roomLow - low, MathF.Max(roomLow - low, roomHigh - high));
        // Leaves no gap at either end of the text. The bounds are in order because text that fits
        // has returned above.
        return Math.Clamp(shift, roomHigh - textHigh, roomLow - textLow);
    }

    private void PlaceInputMethod(in TextCharacter caret, Rect window)
    {
        var place = _label!.Transform;
        var low = place.ToWorld(new Vector3(caret.Left, caret.Bottom, 0));
        var high = place.ToWorld(new Vector3(caret.Left, caret.Top, 0));
        var left = window.ToWorld(new Vector3(window.Area.Min, 0));
        var right = window.ToWorld(new Vector3(window.Area.Max, 0));
        Typing.Begin(new Area(new Vector2(left.X, low.Y), new Vector2(right.X, high.Y)), low.X - left.X);
    }

    private void UpdateMarks()
    {
        if (!_marks.Exists())
            _marks = InputMarks.Over(_label!);
        var marks = _marks.Begin();
        if (!IsEditing)
            return;
        var info = _label!.Info;
        if (_editor.HasSelection)
            MarkRange(marks, info, ToShown(_editor.Start), ToShown(_editor.End), 0, _selectionColor);
        int composed = _editor.Start, length = _composition.Length;
        if (length > 0)
        {
            // A composition of 4 characters at index 10 with the mark 1..3 gets a thin line below
            // 10 to 14 and a thick one below 11 to 13, ends excluded.
            var (from, count) = _compositionMark.GetOffsetAndLength(length);
            MarkRange(marks, info, composed, composed + length, 1, _label.Color);
            MarkRange(marks, info, composed + from, composed + from + count, 2, _label.Color);
        }
        // Selection and underlines are added before this, so they stay while the caret blinks.
        if (!_caretShown)
            return;
        ref readonly var caret = ref CharacterAt(ToShown(_editor.Caret) + (length > 0 ? _compositionMark.End.GetOffset(length) : 0));
        marks.Add(new Area(EdgeOf(caret), caret.Bottom, 0, caret.Top - caret.Bottom), _label.Color);
    }

    /// <summary>Marks a range of characters.</summary>
    /// <param name="underline">The thickness of a line below the characters, or 0 to cover them.</param>
    private static void MarkRange(InputMarks marks, TextInfo info, int from, int to, float underline, Color color)
    {
        for (int i = 0; i < info.CharacterCount; i++)
        {
            ref readonly var character = ref info.Characters[i];
            // Characters without a width are skipped because InputMarks.Build would draw a mark of
            // width 0 as a caret.
            if (character.Source < from || character.Source >= to || character.Right <= character.Left)
                continue;
            float height = underline > 0 ? underline : character.Top - character.Bottom;
            marks.Add(new Area(character.Left, character.Bottom, character.Right - character.Left, height), color);
        }
    }
}
