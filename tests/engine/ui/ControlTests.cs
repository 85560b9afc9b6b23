/*
 * Plays a user with mouse, keys, gamepad and fingers on buttons, sliders, toggles, scroll views
 * and dropdowns, and checks what they report, where they move and what is selected. The input
 * helpers of the base class send an event and then run frames, so a control has had time to react
 * when the next line runs. Listeners write into _heard, which a test compares with the expected
 * entries in order and number. Mouse positions and the places of elements use the same units, from
 * the bottom left.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class ControlTests : InterfaceTest
{
    private readonly List<string> _heard = [];

    private Button MakeButton(string name, float x, float y) => Element(name, Root, new(x, y, 100, 50), o =>
    {
        o.Add<Picture>();
        o.Add<Button>().onClick.Add(() => _heard.Add(name));
    }).SceneObject.Get<Button>()!;

    /// <summary>
    /// Records the states instead of showing them, as the base method isn't called.
    /// </summary>
    private sealed class States : Button
    {
        public readonly List<WidgetState> Shown = [];
        protected override void ShowState(WidgetState state, bool instant) => Shown.Add(state);
    }

    [Fact]
    public void A_control_shows_what_is_done_with_it()
    {
        var group = Element("group", Root, add: o => o.Add<AlphaGroup>());
        var button = Element("button", group, new(0, 0, 100, 50), o => { o.Add<Picture>(); o.Add<States>(); }).SceneObject.Get<States>()!;
        Frames();
        // After the click the pointer is still over the button, yet Selected is shown, not
        // Highlighted. Moving away adds nothing, and the press beside it takes the selection away,
        // hence the second Normal.
        Click(50, 25);
        MoveTo(500, 500);
        Press(); // beside it
        // The button must turn to Disabled at once, as no frame runs before the check.
        group.SceneObject.Get<AlphaGroup>()!.Interactable = false;
        Assert.Equal([WidgetState.Normal, WidgetState.Highlighted, WidgetState.Pressed, WidgetState.Selected, WidgetState.Normal,
            WidgetState.Disabled], button.Shown);
        Release();
        button.onClick.Add(() => _heard.Add("click"));
        Click(50, 25);
        Assert.Empty(_heard);
    }

    [Fact]
    public void Only_the_selected_control_is_marked_even_if_the_former_one_is_disabled()
    {
        Button former = MakeButton("Former", 0, 0), next = MakeButton("Next", 200, 0);
        former.FocusMark = Element("Mark", former.Rect, add: static o => o.Add<Picture>()).SceneObject.Get<Picture>();
        former.SceneObject.SetActive(false);
        former.Interactable = false;
        // The button is selected while it is inactive and disabled. Its mark must be there as soon
        // as it wakes, without a frame, whereas the fade to 0 gets 60 frames.
        Focus.SelectByKeys(former.SceneObject);
        former.SceneObject.SetActive(true);
        Assert.Equal(1, former.FocusMark!.FadedAlpha);
        Focus.Select(next.SceneObject);
        Frames(60);
        Assert.Equal(0, former.FocusMark.FadedAlpha);
    }

    /// <summary>A form: a short field above a wide check box, above arrows that are turned.</summary>
    [Fact]
    public void Arrow_keys_reach_wide_and_turned_controls()
    {
        // The middle of Field is at 330 and that of Box at 200, so middles alone would put Box far
        // to the side, though it reaches below Field.
        var field = Element("Field", Root, new Vector4(300, 300, 60, 40), static o => o.Add<Button>());
        var box = Element("Box", Root, new Vector4(0, 240, 400, 40), static o => o.Add<Button>());
        Element("Link", Root, new Vector4(180, 100, 60, 40), static o => o.Add<Button>());
        var arrow = Element("Arrow", Root, new Vector4(180, 230, 40, 40), static o => o.Add<Button>());
        // Turned a quarter clockwise around its bottom left corner, the arrow covers 180 to 220
        // across and 190 to 230 up, between Box and Link. Its own lower side now points left, but
        // the Down key must still mean down on the screen.
        arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, -MathF.PI / 2);
        Frames();
        Focus.Select(field.SceneObject);
        Type(Key.DownArrow);
        Assert.Equal(box.SceneObject, Focus.Selected);
        Type(Key.DownArrow);
        Assert.Equal("Arrow", Focus.Selected!.Name);
        Type(Key.DownArrow);
        Assert.Equal("Link", Focus.Selected!.Name);
    }

    [Fact]
    public void Keys_and_gamepads_go_from_control_to_control()
    {
        var left = MakeButton("left", 0, 0);
        var right = MakeButton("right", 200, 10);
        var far = MakeButton("far", 500, 0);
        var up = MakeButton("up", 0, 200);
        MakeButton("off", 100, 100).Interactable = false;
        MakeButton("unseen", 110, 5).SceneObject.Add<AlphaGroup>(static group => group.Alpha = 0);
        Frames();
        Focus.Select(left.SceneObject);
        // The path is right, far, far again as nothing lies beyond, back over right to left, then
        // up. The disabled and the invisible button lie nearer but are passed over.
        Type(Key.RightArrow, Key.Enter, Key.RightArrow, Key.RightArrow, Key.Enter, Key.LeftArrow, Key.LeftArrow, Key.UpArrow, Key.Enter);
        Assert.Equal(["right", "far", "up"], _heard);

        Devices.Send(InputEvent.PadAdded(1, "Pad"));
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftY, -1));
        Frames();
        Assert.Same(left.SceneObject, Focus.Selected);
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftY, 0));
        Devices.Send(InputEvent.PadDown(1, PadButton.South));
        Frames();
        Assert.Equal("left", _heard[^1]);

        // A control that ComesLast gives way to others in that direction: far wins while it can be
        // used, and right gets its turn once far is disabled.
        right.Navigation = new Navigation { ComesLast = true };
        Type(Key.RightArrow);
        Assert.Same(far.SceneObject, Focus.Selected);
        far.Interactable = false;
        Focus.Select(left.SceneObject);
        Type(Key.RightArrow);
        Assert.Same(right.SceneObject, Focus.Selected);
        far.Interactable = true;
        Focus.Select(left.SceneObject);

        // No target is given for Up, so that key changes nothing, and Right goes straight to far.
        left.Navigation = new Navigation { Mode = NavigationMode.Explicit, Right = far };
        Type(Key.UpArrow, Key.RightArrow);
        Assert.Same(far.SceneObject, Focus.Selected);
        far.SceneObject.SetActive(false);
        Assert.Null(Focus.Selected);
        Assert.True(right.Exists() && up.Exists());
    }

    [Fact]
    public void A_slider_follows_pointer_and_keys()
    {
        var slider = Element("slider", Root, new(100, 0, 220, 40), o => o.Add<HitArea>());
        // The way runs from 110 to 310, so 20 pixels are one of 10 units. Pressing at 210 gives 5,
        // 230 gives 6, and 900 is held at 10. The arrow key then takes off 0.5.
        var way = Element("way", slider, new(10, 0, 200, 40));
        var handle = Element("handle", way, new(0, 0, 20, 0));
        handle.Pivot = new Vector2(0.5f);
        var control = slider.SceneObject.Add<Slider>(s => (s.Handle, s.Max) = (handle, 10));
        control.onChange.Add(value => _heard.Add(value.ToString("0.#")));
        Frames();
        MoveTo(210, 20);
        Press(); // beside the handle: the handle jumps there
        MoveTo(230, 20);
        MoveTo(900, 700);
        Release();
        Type(Key.LeftArrow);
        // The silent 3 leaves no entry in _heard. With Whole set, 4.4 becomes 4, which puts the
        // handle's anchor at 4 / 10.
        control.SetSilently(3);
        control.Whole = true;
        control.Value = 4.4f;
        Assert.Equal(["5", "6", "10", "9.5", "4"], _heard);
        Assert.Equal(0.4f, handle.AnchorMin.X);

        // A handle that is grabbed beside its middle doesn't jump.
        MoveTo(100 + 10 + 80 + 5, 20);
        Press();
        MoveTo(100 + 10 + 80 + 5 + 20, 20);
        Assert.Equal(5, control.Value);
    }

    [Fact]
    public void A_toggle_flips_and_can_be_set_silently()
    {
        var mark = Element("mark", Root, new(0, 0, 10, 10), o => o.Add<Picture>(p => p.TakesPointer = false)).SceneObject.Get<Picture>()!;
        var toggle = Element("toggle", Root, new(0, 0, 100, 50), o => o.Add<HitArea>()).SceneObject.Add<Toggle>(t => t.Mark = mark);
        toggle.onChange.Add(on => _heard.Add(on.ToString()));
        Frames();
        Click(50, 25);
        Frames(10);
        Assert.Equal(1, mark.FadedAlpha);
        // The silent false makes the next true a real change, so it is reported. Enter then
        // switches off and Space on again.
        toggle.SetSilently(false);
        toggle.Value = true;
        Type(Key.Enter, Key.Space);
        Assert.Equal(["True", "True", "False", "True"], _heard);
    }

    /// <summary>
    /// The content hangs on the window's top edge, so AnchoredPosition.Y is the distance scrolled:
    /// 0 at the top and height - 300 at the end. VerticalPosition runs the other way, from 1 at the
    /// top to 0.
    /// </summary>
    private (ScrollView View, Rect Content) MakeScrollView(float height, ScrollEnds ends = ScrollEnds.Elastic)
    {
        var window = Element("view", Root, new(0, 0, 200, 300), o => { o.Add<HitArea>(); o.Add<Clip>(); });
        var content = Element("content", window);
        content.Place = new RectPlace(new(0, 1), Vector2.One, new(0.5f, 1), default, new(0, height));
        return (window.SceneObject.Add<ScrollView>(v => (v.Content, v.Ends) = (content, ends)), content);
    }

    [Fact]
    public void A_scroll_view_can_be_pulled_beyond_its_end_and_comes_back()
    {
        var (view, content) = MakeScrollView(1000);
        view.onScroll.Add(position => _heard.Add("moved"));
        Frames(2);
        Assert.Equal(1, view.VerticalPosition);
        _heard.Clear();

        MoveTo(100, 250);
        Press();
        // The pull is 200 pixels, but beyond its end the content gives way by only 50 to 150.
        MoveTo(100, 50); // scrolls past the top of the list
        Assert.InRange(content.AnchoredPosition.Y, -150, -50);
        Assert.True(view.VerticalPosition > 1);
        MoveTo(100, 50);
        Release();
        Frames(60);
        Assert.Equal(0, content.AnchoredPosition.Y, 0.01f);

        MoveTo(100, 50);
        Press();
        // Ten steps of 20 pixels give the list a speed that carries it on after the release.
        for (int i = 1; i <= 10; i++)
            MoveTo(100, 50 + 20 * i);
        Release();
        float released = content.AnchoredPosition.Y;
        Assert.InRange(released, 190, 215); // the list has moved on by one frame
        Frames(5);
        Assert.True(content.AnchoredPosition.Y > released + 20, "it goes on by itself");
        Frames(300);
        Assert.Equal(0, view.Velocity.Y);
        Assert.NotEmpty(_heard);

        view.VerticalPosition = 0;
        Assert.Equal(700, content.AnchoredPosition.Y);
    }

    /// <summary>With two thumbs, the next swipe begins before the last one has ended.</summary>
    [Fact]
    public void A_list_follows_the_last_finger_that_drags_it()
    {
        var (_, content) = MakeScrollView(1000);
        Frames(2);
        Drag(0, 50, 110);
        Drag(1, 200, 220);
        float place = content.AnchoredPosition.Y;
        // Finger 1 has taken over, so moving finger 0 changes nothing and lifting it doesn't end
        // the drag. The 40 pixels from 220 to 260 must then arrive in full.
        Devices.Send(InputEvent.TouchMove(0, new(100, 120)));
        Frames();
        Assert.Equal(place, content.AnchoredPosition.Y, 0.1f);
        Devices.Send(InputEvent.TouchUp(0));
        Frames();
        Devices.Send(InputEvent.TouchMove(1, new(100, 260)));
        Frames();
        Assert.Equal(place + 40, content.AnchoredPosition.Y, 0.1f);

        void Drag(int finger, float from, float to)
        {
            Devices.Send(InputEvent.TouchDown(finger, new(100, from)));
            Frames();
            Devices.Send(InputEvent.TouchMove(finger, new(100, to)));
            Frames();
        }
    }

    /// <summary>
    /// One notch is worth 90, so 3 give 270, and 30 stop at 1000 - 300 = 700. Content of 200 fits
    /// into the window and stays at 0. The range is checked after each step, so even an elastic
    /// list may not swing past its end under the wheel.
    /// </summary>
    [Theory]
    [InlineData(ScrollEnds.Hard, 1000, 3, 270)]
    [InlineData(ScrollEnds.Hard, 1000, 30, 700)]
    [InlineData(ScrollEnds.Elastic, 1000, 30, 700)]
    [InlineData(ScrollEnds.Elastic, 200, 3, 0)]
    public void The_wheel_scrolls_up_to_the_end(ScrollEnds ends, float height, int notches, float expected)
    {
        var (_, content) = MakeScrollView(height, ends);
        MoveTo(100, 100);
        for (int i = 0; i < notches; i++)
            Devices.Send(InputEvent.Turn(new Vector2(0, -1)));
        for (int i = 0; i < 120; i++)
        {
            Frames();
            Assert.InRange(content.AnchoredPosition.Y, 0, expected + 0.1f);
        }
        Assert.Equal(expected, content.AnchoredPosition.Y, 0.1f);
    }

    /// <summary>
    /// With 20 frames between them 30 turns count as 30, with 3 frames between them as 96. The
    /// content is 20000 high so that its end doesn't cut the result.
    /// </summary>
    [Theory]
    [InlineData(3, 96 * 90)]
    [InlineData(20, 30 * 90)]
    public void Quick_turns_of_the_wheel_scroll_further(int framesBetween, float expected)
    {
        var (_, content) = MakeScrollView(20000, ScrollEnds.Elastic);
        MoveTo(100, 100);
        for (int i = 0; i < 30; i++)
        {
            Devices.Send(InputEvent.Turn(new Vector2(0, -1)));
            Frames(framesBetween);
        }
        Frames(120);
        Assert.Equal(expected, content.AnchoredPosition.Y, 0.5f);
    }

    [Fact]
    public void Selecting_by_keys_scrolls_to_the_selected()
    {
        var (view, content) = MakeScrollView(1000);
        // The element lies at the lower end of the content, outside the window, and shows in full
        // only when the list is scrolled to its end.
        var last = Element("last", content, new(0, 0, 200, 50), o => { o.Add<Picture>(); o.Add<Button>(); });
        Frames();
        Focus.Select(last.SceneObject);
        Frames(60);
        Assert.Equal(0, view.VerticalPosition, 0.01f);
    }

    [Fact]
    public void A_scrollbar_and_its_view_move_each_other()
    {
        var (view, content) = MakeScrollView(1200);
        var way = Element("bar", Root, new(300, 0, 20, 300), o => o.Add<Picture>());
        var handle = Element("handle", way);
        var bar = way.SceneObject.Add<Scrollbar>(b => (b.Handle, b.Direction) = (handle, SlideDirection.BottomToTop));
        view.VerticalBar = bar;
        Frames(2);
        // 300 of 1200 are visible, so the handle takes a quarter of the bar, 75. That leaves 225
        // to travel, and the whole way scrolls by 1200 - 300 = 900.
        Assert.Equal((1, 0.25f), (bar.Value, bar.Size));
        Assert.Equal(75, handle.Height);
        MoveTo(310, 280);
        Press();
        MoveTo(310, 280 - 225);
        Release();
        Assert.Equal(900, content.AnchoredPosition.Y, 0.1f);
        content.Height = 200;
        Frames();
        Assert.False(bar.SceneObject.Active);
    }

    [Fact]
    public void A_dropdown_opens_chooses_and_closes()
    {
        var box = Element("box", Root, new(100, 500, 200, 50), o => o.Add<Picture>());
        var list = Element("list", box);
        // The list hangs from the lower edge of the box at 500. Rows are 40 high, so the second
        // covers 420 to 460 and a click at 440 chooses index 1.
        list.Place = new RectPlace(Vector2.Zero, new(1, 0), new(0.5f, 1), default, new(0, 400));
        list.SceneObject.SetActive(false);
        list.SceneObject.Add<VerticalLayout>();
        var item =
            Element("item", list, add: o => { o.Add<Picture>(); o.Add<LayoutItem>(i => i.PreferredHeight = 40); }).SceneObject.Add<DropdownItem>();
        var dropdown = box.SceneObject.Add<Dropdown>(d => (d.List, d.Item) = (list, item));
        dropdown.SetOptions(["one", "two", "three"]);
        dropdown.onChange.Add(value => _heard.Add(value.ToString()));
        Frames();

        Click(200, 525);
        Assert.True(dropdown.IsOpen);
        Assert.Equal("Item 0", Focus.Selected!.Name);
        Frames(10);
        Click(200, 440); // the second row
        Assert.False(dropdown.IsOpen);
        Assert.Same(box.SceneObject, Focus.Selected);
        // The list opens at the chosen row 1, so one Down leads to row 2. Escape, and later the
        // click beside the list, close it without a report.
        Type(Key.Enter, Key.DownArrow, Key.Enter);
        Type(Key.Enter, Key.Escape);
        Click(200, 525);
        Frames(10);
        Click(900, 900); // beside the list
        Assert.False(dropdown.IsOpen);
        Frames(20);
        Assert.Equal(["1", "2"], _heard);
        // Nothing that opening added may stay behind, only the list that serves as the template.
        Assert.Equal(["box"], Root.SceneObject.Children.Select(child => child.Name));
        Assert.Equal(["list"], box.SceneObject.Children.Select(child => child.Name));
    }

    /// <summary>Players walk with the same stick and arrows. A question that opens meanwhile keeps its answer.</summary>
    [Fact]
    public void A_direction_that_was_held_before_a_window_opened_selects_nothing_in_it()
    {
        var window = Element("Window", Root);
        var left = MakeButton("left", 0, 0);
        var right = MakeButton("right", 200, 0);
        left.SceneObject.SetParent(window.SceneObject);
        right.SceneObject.SetParent(window.SceneObject);
        Devices.Send(InputEvent.PadAdded(1, "Pad"));
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftX, 1));
        Devices.Send(InputEvent.KeyDown(Key.RightArrow));
        Frames();
        Focus.Scope = window.SceneObject;
        Focus.Select(left.SceneObject);
        // KeyDown without KeyUp acts like a key that is still held. Only the stick goes back to 0
        // and out again afterwards, which counts as a new direction.
        for (int i = 0; i < 60; i++)
        {
            Devices.Send(InputEvent.KeyDown(Key.RightArrow));
            Frames();
        }
        Assert.Same(left.SceneObject, Focus.Selected);
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftX, 0));
        Frames();
        Devices.Send(InputEvent.PadMove(1, PadAxis.LeftX, 1));
        Frames();
        Assert.Same(right.SceneObject, Focus.Selected);
    }
}
