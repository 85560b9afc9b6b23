/*
 * Drives a text field as a player would, with keys, typed text and the mouse, and checks its text,
 * caret, selection and events. The constructor builds a canvas with one field at a known place and
 * writes the field's events to _told. Press and Click queue input and then run a frame, so what
 * one call sends arrives together. State turns text, caret and selection into one string to
 * compare. A field takes keys only once Activate or a click has made it the active one.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class InputFieldTests : EngineTest
{
    private readonly Rect _canvas;
    private readonly InputField _field;
    private readonly List<string> _told = [];

    public InputFieldTests()
    {
        Font.Default = InterFonts.Medium;
        _canvas = (Rect)new SceneObject("Canvas", rect: true).Transform;
        _canvas.SceneObject.Add<Canvas>();
        var frame = Element("Field", _canvas);
        // The field covers 100 to 300 across and 100 to 140 up. The window inside is 10 smaller on
        // each side, so text is seen from 110 to 290. The points and ranges in the tests rest on
        // these numbers.
        frame.SetInset(Edge.Left, 100, 200);
        frame.SetInset(Edge.Bottom, 100, 40);
        frame.SceneObject.Add<Shape>();
        var window = Element("Window", frame);
        window.Fill(10);
        window.SceneObject.Add<Clip>();
        var text = Element("Text", window);
        text.Fill();
        var label = text.SceneObject.Add<Label>(it => (it.FontSize, it.Align) = (16, Alignment.Left));
        _field = frame.SceneObject.Add<InputField>(it => it.Label = label);
        // These listeners are added before those of the tests, so _told has the line for an event
        // before a test's own listener reacts to it.
        _field.onChange.Add(words => _told.Add("change " + words));
        _field.onSubmit.Add(words => _told.Add("submit " + words));
        _field.onEndEdit.Add(words => _told.Add("end " + words));
        _field.onSelect.Add(_ => _told.Add("select"));
        _field.onDeselect.Add(_ => _told.Add("deselect"));
        Frames(2);
    }

    private static Rect Element(string name, Rect parent) => (Rect)new SceneObject(name, parent.SceneObject, rect: true).Transform;


    private static readonly Dictionary<string, Key> _keys = new()
    {
        ["Left"] = Key.LeftArrow, ["Right"] = Key.RightArrow, ["Up"] = Key.UpArrow, ["Down"] = Key.DownArrow,
        ["Home"] = Key.Home, ["End"] = Key.End, ["Back"] = Key.Backspace, ["Del"] = Key.Delete, ["Enter"] = Key.Enter, ["Esc"] = Key.Escape,
    };

    /// <summary>Plays keys from a text, separated by spaces. ^ stands for Ctrl, + for Shift, and '…' for text to type, with _ for a space.</summary>
    private void Press(string keys)
    {
        foreach (string word in keys.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // Text to type is handled first, so that a ^ or + within it isn't taken for Ctrl or
            // Shift.
            if (word[0] == '\'')
            {
                Devices.Send(InputEvent.Typed(word[1..].Replace('_', ' ')));
                continue;
            }
            string name = word.TrimStart('^', '+');
            // A name that isn't in the table counts as a small letter and is found by its distance
            // from a: v is 21 keys after Key.A.
            var key = _keys.TryGetValue(name, out var known) ? known : Key.A + (name[0] - 'a');
            if (word.Contains('^'))
                Devices.Send(InputEvent.KeyDown(Key.LeftControl));
            if (word.Contains('+'))
                Devices.Send(InputEvent.KeyDown(Key.LeftShift));
            Devices.Send(InputEvent.KeyDown(key));
            Devices.Send(InputEvent.KeyUp(key));
            // Both are let go after each key, even if they weren't pressed, so that Ctrl or Shift
            // never reaches the next word.
            Devices.Send(InputEvent.KeyUp(Key.LeftControl));
            Devices.Send(InputEvent.KeyUp(Key.LeftShift));
        }
        Frames();
    }

    private Vector2 PointBefore(int character)
    {
        var label = _field.Label!;
        ref var shown = ref label.Info.Characters[character];
        // Just inside the left edge of the character and a little above its baseline, so a click
        // there puts the caret before it. The point moves when the text scrolls and must be worked
        // out anew.
        var point = label.Transform.ToWorld(new Vector3(shown.Left + 1, shown.Baseline + 3, 0));
        return new Vector2(point.X, point.Y);
    }

    private void Click(Vector2 point)
    {
        Devices.Send(InputEvent.MouseTo(point));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames();
    }

    /// <summary>The field's text, with | for the caret or brackets around the selection.</summary>
    private string State
    {
        get
        {
            int length = _field.SelectedText.Length, caret = _field.Caret;
            string text = _field.Text;
            if (length == 0)
                return text.Insert(caret, "|");
            // The caret may be at either end of the selection. If the text before it equals the
            // selection, it is at the end. In "one two three" with the caret at 4 and "two "
            // selected, the text before is "one ", so the selection starts at the caret.
            int start = caret >= length && text.Substring(caret - length, length) == _field.SelectedText ? caret - length : caret;
            // The closing bracket goes in first, because the opening one would shift its place.
            return text.Insert(start + length, "]").Insert(start, "[");
        }
    }


    /// <summary>
    /// The second case step by step: "one two|", "one t|", "one tx|", "|one tx", "|ne tx", "O|ne
    /// tx". The emoji family and the e with its accent each count as one step of the caret, though
    /// they are several chars long. Undo takes back typing in groups: "mo" goes at once, the space
    /// before it separately, and moving the caret begins a new group.
    /// </summary>
    [Theory]
    [InlineData("", "'Hällo '_Wörld 'ß", "Hällo Wörldß|")]
    [InlineData("one two", "End Back Back 'x Home Del 'O", "O|ne tx")]
    [InlineData("one two three", "End ^Left ^+Left", "one [two ]three")]
    [InlineData("one two three", "End ^Back ^Back", "one |")]
    [InlineData("one two, three", "Home ^Right ^Right ^Del", "one two|three")]
    [InlineData("one two", "^a 'x", "x|")]
    [InlineData("one two", "Home ^+Right Left", "|one two")]
    [InlineData("one two", "Home ^+Right Right", "one |two")]
    [InlineData("one two", "^a ^x ^v ^v", "one twoone two|")]
    [InlineData("ab", "Home +Right ^c End ^v", "aba|")]
    [InlineData("👩‍👩‍👧e\u0301x", "End Left Left +Left", "[👩‍👩‍👧]e\u0301x")]
    [InlineData("a👩‍👩‍👧", "End Back", "a|")]
    [InlineData("start", "End '_more Home 'x ^z ^z", "start|")]
    [InlineData("start", "End '_ 'm 'o ^z ^z ^y", "start |")]
    [InlineData("text", "End Up Down 'x", "textx|")]
    public void Keys_edit_the_text_as_usual(string before, string keys, string after)
    {
        _field.Text = before;
        _field.Activate();
        Press(keys);
        Assert.Equal(after, State);
        Assert.Same(_field.SceneObject, Focus.Selected);
    }

    [Fact]
    public void Letters_before_a_click_belong_to_the_field_before()
    {
        _field.Activate();
        // All of this arrives in one frame.
        Devices.Send(InputEvent.Typed("ab"));
        // This point is outside the field and takes the focus away. The letters were sent before
        // it, so they must still go in, which needs the input to be handled in its order.
        Click(new Vector2(5));
        Assert.Equal("ab", _field.Text);
        Assert.NotSame(_field.SceneObject, Focus.Selected);
        Click(new Vector2(210, 120));
        Assert.Same(_field.SceneObject, Focus.Selected);
    }

    /// <summary>
    /// Whole keeps a minus only at the start and refuses a digit before it, and digits of other
    /// scripts become 0 to 9. Decimal turns the comma into a point and drops the second separator.
    /// A password can't be copied, or pasting would give "gehe1mgehe1m".
    /// </summary>
    [Theory]
    [InlineData(InputKind.Whole, "'-1,2.3-a4€5 Home '9", "-12345")]
    [InlineData(InputKind.Whole, "'۱٢๓", "123")]
    [InlineData(InputKind.Decimal, "'1,5.2 Home '-", "-1.52")]
    [InlineData(InputKind.Password, "'gehe1m ^a ^c End ^v", "gehe1m")]
    public void Each_kind_of_field_accepts_only_its_characters(InputKind kind, string keys, string text)
    {
        // The clipboard outlives a test. Text left in it would be pasted in the password case.
        Clipboard.Text = "";
        _field.Kind = kind;
        _field.Activate();
        Press(keys);
        Assert.Equal(text, _field.Text);
        Assert.Equal(kind == InputKind.Password, _field.Label!.Text.StartsWith("••••••"));
    }

    [Fact]
    public void The_end_of_a_copied_line_is_left_out()
    {
        Clipboard.Text = "my secret\r\n";
        _field.Activate();
        Press("^v");
        // A line break at the end is dropped, while one in the middle of a text becomes a space.
        Assert.Equal("my secret", _field.Text);
    }

    [Fact]
    public void The_first_word_of_a_new_text_can_be_undone()
    {
        _field.onSubmit.Add(_ => _field.Text = "");
        _field.Activate();
        Press("'a 'b Enter");
        _field.Activate();
        Press("'c 'd ^z");
        // Undo stops at the text set by the listener. It takes back "cd" in one step and doesn't
        // return to the submitted "ab".
        Assert.Equal("|", State);
    }

    [Fact]
    public void A_check_sees_every_character_and_a_limit_splits_none()
    {
        _field.Limit = 6;
        // The check gets one char at a time and refuses it by returning '\0'. It is asked about
        // Enter too, as '\n', so refusing that keeps the field from submitting.
        _field.Check = (_, _, typed) => typed is '`' or '\n' ? '\0' : char.ToUpperInvariant(typed);
        _field.Activate();
        Press("'a`b😀 'cd😀 Enter 'e");
        // The limit counts chars, and the emoji takes two: A, B, 2, C and D make 6. The second
        // emoji is left out whole.
        Assert.Equal("AB😀CD", _field.Text);
        Assert.True(_field.IsEditing);
        Assert.DoesNotContain(_told, line => line.StartsWith("submit"));
    }

    [Fact]
    public void Typed_markup_is_shown_as_it_was_typed()
    {
        _field.Activate();
        Press("'<size=300%><b>x</b>");
        // If the tags were obeyed, only the x would be left to count. The array can be longer than
        // the text, hence the cut at CharacterCount.
        Assert.Equal("<size=300%><b>x</b>".Length, _field.Label!.Info.Characters.AsSpan(0, _field.Label.Info.CharacterCount).ToArray()
            .Count(shown => shown.IsVisible || shown.Code > 32 && shown.Code < 128));
        Assert.Equal(1, _field.Label.Info.LineCount);
    }

    [Fact]
    public void An_input_method_composes_before_it_types()
    {
        _field.Text = "ab";
        _field.Activate();
        _field.Caret = 1;
        Devices.Send(InputEvent.Composing("´"));
        // While something is being composed, Backspace belongs to the input method and must not
        // delete the a.
        Devices.Send(InputEvent.KeyDown(Key.Backspace));
        Frames();
        // The composed sign is only shown in the label and isn't part of Text yet. The label may
        // end in a zero-width space, which isn't compared.
        Assert.Equal(("ab", "a´b"), (_field.Text, _field.Label!.Text.TrimEnd('\u200B')));
        Devices.Send(InputEvent.Composing(""));
        Devices.Send(InputEvent.Typed("é"));
        Frames();
        Assert.Equal("aé|b", State);
    }


    [Fact]
    public void The_mouse_places_the_caret_and_selects()
    {
        _field.SetSilently("one two three");
        Frames();
        Click(PointBefore(5));
        Assert.Equal("one t|wo three", State);
        Click(PointBefore(5));
        Assert.Equal("one [two] three", State);
        Click(PointBefore(5));
        Assert.Equal("[one two three]", State);
        // Time has to pass, or the next press would count as one more click of the same series,
        // which selects a word and then everything.
        Frames(30);

        Devices.Send(InputEvent.MouseTo(PointBefore(1)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseTo(PointBefore(2)));
        Devices.Send(InputEvent.MouseTo(PointBefore(6)));
        Frames();
        Assert.Equal("o[ne tw]o three", State);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Devices.Send(InputEvent.KeyDown(Key.LeftShift));
        Frames(20);
        Click(PointBefore(3));
        // With Shift held, the click moves only the far end of the selection. The drag began
        // before character 1, and that end stays.
        Assert.Equal("o[ne] two three", State);
    }

    /// <summary>A small movement of the mouse during the click changes nothing.</summary>
    [Fact]
    public void A_number_typed_after_a_click_replaces_the_old_one()
    {
        _field.Kind = InputKind.Whole;
        _field.SetSilently("1");
        Frames();
        Devices.Send(InputEvent.MouseTo(PointBefore(1)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Frames();
        // The first click into the number has selected all of it. This drag by one character must
        // not shrink the selection, or 24 would be added to the 1.
        Devices.Send(InputEvent.MouseTo(PointBefore(0)));
        Frames();
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Press("'24");
        Assert.Equal("24", _field.Text);
        // The second click is for a single digit.
        Frames(60);
        Click(PointBefore(1));
        Assert.Equal("2|4", State);

        // After Enter, the next digits replace the number, with or without a click before them.
        _field.onSubmit.Add(_ => _field.Activate());
        Press("Enter '30");
        Assert.Equal("30|", State);
        Press("Enter");
        Frames(60);
        Click(PointBefore(1));
        Press("'5");
        Assert.Equal("5|", State);
    }

    [Fact]
    public void Long_text_scrolls_with_the_caret()
    {
        _field.Activate();
        Press("'A_text_that_is_far_too_long_for_this_little_window");
        Frames(2);
        float X(int character) => PointBefore(character).X;
        // The caret has to stay within the window, whose right edge is at 290. PointBefore adds 1
        // to that.
        Assert.InRange(X(_field.Text.Length), 250, 291);
        Assert.True(X(0) < 0);
        Press("Home");
        Frames(2);
        Assert.InRange(X(0), 110, 112);
        // Scrolls to the end again, so that leaving the field has something to scroll back.
        Press("End");
        _field.Deactivate();
        Frames(2);
        Assert.InRange(X(0), 110, 112);
    }

    [Fact]
    public void Several_lines_keep_the_column()
    {
        _field.Lines = InputLines.Multiple;
        _field.Text = "long line\nab\nlong line";
        _field.Activate();
        _field.Caret = 6;
        Press("Down");
        Assert.Equal("long line\nab|\nlong line", State);
        Press("Down Down");
        Assert.Equal("long line\nab\nlong line|", State);
        // Here Enter adds a line instead of submitting. It is pressed at the start of the last
        // line, so Up leads to the new empty line, where the x goes.
        Press("Home Enter Up 'x");
        Assert.Equal("long line\nab\nx|\nlong line", State);
    }


    [Fact]
    public void Enter_submits_and_a_listener_may_go_on()
    {
        _field.onSubmit.Add(_ =>
        {
            _field.Text = "";
            _field.Activate();
        });
        Click(new Vector2(200, 120));
        Press("'hi Enter 'you");
        // "end hi" still has the submitted text, although the listener has emptied the field by
        // then. There is no second "select", as the field keeps the focus, and "you" arrives in
        // the same frame.
        Assert.Equal(["select", "change hi", "submit hi", "change ", "end hi", "change you"], _told);
        _told.Clear();
        Click(new Vector2(600, 600));
        Assert.Equal(["end you", "deselect"], _told);
        Press("'lost");
        Assert.Equal("you", _field.Text);
    }

    /// <summary>The event for the end of typing must always be sent, whatever ends it.</summary>
    [Theory]
    [InlineData("inactive")]
    [InlineData("disabled")]
    [InlineData("closed")]
    public void A_field_that_is_switched_off_lets_go(string how)
    {
        _field.Activate();
        _told.Clear();
        if (how == "inactive")
            _canvas.SceneObject.SetActive(false);
        else if (how == "disabled")
            _field.Enabled = false;
        else
            _field.Interactable = false;
        Frames();
        // The field is empty, so nothing follows "end ". It comes before "deselect", just as after
        // a click elsewhere.
        Assert.Equal(["end ", "deselect"], _told);
        Assert.Null(Focus.Selected);
        Assert.False(Typing.IsOn);
    }

    [Fact]
    public void A_field_set_by_code_tells_only_when_asked()
    {
        _field.SetSilently("a");
        // Setting the text it already has is no change and sends nothing.
        _field.Text = "a";
        Assert.Empty(_told);
        _field.Text = "two\r\nlines";
        Assert.Equal(["change two lines"], _told);
    }
}
