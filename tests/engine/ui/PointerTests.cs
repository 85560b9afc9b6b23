/*
 * Checks how pointer events travel through interface elements and colliders: who gets enter, down,
 * up, click, drag and drop, and in what order. Handler components write lines into one shared
 * list, and a test moves, presses and releases, then compares the list with the lines it expects.
 * Where only the order of hits matters, a test asks Pointers directly and compares names. Frames
 * run between building the elements and the first input.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public class PointerTests : InterfaceTest
{
    /// <summary>
    /// Static, because the nested handler components hold no reference to the test that made them.
    /// xUnit runs the tests of one class one after another, so they can share it.
    /// </summary>
    private static readonly List<string> _calls = [];

    /// <summary>
    /// xUnit makes a new instance for each test, so this drops what an earlier test left in the
    /// static list.
    /// </summary>
    public PointerTests() => _calls.Clear();

    private class Presses : Behaviour, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, IPointerClick
    {
        public void OnPointerEnter(PointerEvent pointer) => _calls.Add($"{Name} enter");
        public void OnPointerExit(PointerEvent pointer) => _calls.Add($"{Name} exit");
        public void OnPointerDown(PointerEvent pointer) => _calls.Add($"{Name} down");
        public void OnPointerUp(PointerEvent pointer) => _calls.Add($"{Name} up");
        public void OnPointerClick(PointerEvent pointer) => _calls.Add($"{Name} click {pointer.ClickCount}");
    }

    private sealed class Drags : Behaviour, IPotentialDrag, IBeginDrag, IDrag, IEndDrag
    {
        public bool AtOnce;

        public void OnInitializePotentialDrag(PointerEvent pointer)
        {
            // Decides while the drag is still only possible: with AtOnce a movement of 1 begins
            // it, without AtOnce a movement of 5 doesn't.
            pointer.UseDragThreshold = !AtOnce;
            _calls.Add($"{Name} may drag");
        }

        public void OnBeginDrag(PointerEvent pointer) => _calls.Add($"{Name} begin");
        /// <summary>
        /// The delta counts from the last move, not from the press: going from 155 to 175 writes
        /// 20, though the press was at 150.
        /// </summary>
        public void OnDrag(PointerEvent pointer) => _calls.Add($"{Name} drag {pointer.Delta.X}");
        public void OnEndDrag(PointerEvent pointer) => _calls.Add($"{Name} end");
    }

    private sealed class Drops : Behaviour, IDrop
    {
        /// <summary>
        /// The drop is sent before the drag ends, so Dragged must still be set here.
        /// </summary>
        public void OnDrop(PointerEvent pointer) => _calls.Add($"{Name} gets {pointer.Dragged!.Name}");
    }

    private sealed class Shrinks : Behaviour, IPointerDown, IPointerClick
    {
        public void OnPointerDown(PointerEvent pointer) => Transform.LocalScale = new Vector3(0.9f);
        public void OnPointerClick(PointerEvent pointer) => _calls.Add("click");
    }

    /// <summary>
    /// Compares the calls since the last check, in order, and then forgets them. An unexpected call
    /// fails the check just as a missing one does.
    /// </summary>
    private static void Saw(params string[] calls)
    {
        Assert.Equal(calls, _calls);
        _calls.Clear();
    }

    [Fact]
    public void A_button_that_shrinks_when_pressed_can_be_clicked_at_its_edge()
    {
        Element("button", Root, new(100, 100, 100, 100), o => { o.Add<Picture>(); o.Add<Shrinks>(); });
        Frames();
        // The button spans 100 to 200. Shrunk to 0.9 about its centre it would span 105 to 195,
        // which leaves the pointer at 102 outside when it is released. The click must come all the
        // same.
        MoveTo(102, 150);
        Press();
        Frames();
        MoveTo(102, 150);
        Release();
        Saw("click");
    }

    [Fact]
    public void Presses_go_to_the_nearest_handler_upward()
    {
        var row = Element("row", Root, new(100, 100, 400, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        var button = Element("button", row, new(300, 0, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        // The icon can be hit but handles nothing, so what happens on it has to climb to the
        // button.
        Element("icon", button, new(25, 25, 50, 50), o => o.Add<Picture>());
        Frames();
        MoveTo(110, 150);
        Saw("row enter");
        MoveTo(450, 150); // the icon
        // There is no row exit, because the button lies inside the row and the pointer is still
        // within both.
        Saw("button enter");
        Press();
        Release();
        Press();
        Release();
        Saw("button down", "button up", "button click 1", "button down", "button up", "button click 2");

        Press();
        MoveTo(150, 150);
        Release(); // released over the row, but pressed elsewhere
        // The up goes to the button that took the press, not to the row under the pointer, and no
        // click follows.
        Saw("button down", "button exit", "button up");

        MoveTo(10, 10);
        Saw("row exit");
        Assert.False(Pointers.IsOverAnything);

        // Pressing and releasing within one frame is a click too. Disabled components still get it.
        button.SceneObject.Get<Presses>()!.Enabled = false;
        Devices.Send(InputEvent.MouseTo(new Vector2(450, 150)));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames();
        // Only the last call is checked, since the way back to the button writes others before it.
        // The click count has started again at 1.
        Assert.Equal("button click 1", _calls[^1]);
    }

    /// <summary>The second press of a double click waits for the end of the frame in which the first one has loaded a window.</summary>
    [Fact]
    public void A_long_frame_does_not_split_a_double_click()
    {
        Element("button", Root, new(100, 100, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Frames();
        Click(150, 150);
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        // The second press waits through one frame of 0.8. It must still count as click 2.
        Frames(1, 0.8f);
        Release();
        // Enough frames pass here for the next click to count as a first one again.
        Frames(30);
        Click(150, 150);
        Saw("button enter", "button down", "button up", "button click 1", "button down", "button up", "button click 2",
            "button down", "button up", "button click 1");
    }

    [Fact]
    public void A_drag_begins_after_a_distance_and_takes_the_press_away()
    {
        var list = Element("list", Root, new(100, 100, 400, 400), o => { o.Add<Picture>(); o.Add<Drags>(); });
        Element("button", list, new(0, 0, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Element("basket", Root, new(600, 100, 100, 100), o => { o.Add<Picture>(); o.Add<Drops>(); });
        Frames();
        MoveTo(150, 150);
        Press();
        MoveTo(155, 150);
        // A movement of 5 is too short for a drag, so the list only hears that one may come, and
        // the button keeps its press.
        Saw("button enter", "button down", "list may drag");
        MoveTo(175, 150);
        MoveTo(650, 150);
        Release();
        // The move to 175 takes the press from the button: its up comes before the list's begin,
        // and no click follows. On release the basket gets its drop before the list hears the end.
        Saw("button up", "list begin", "list drag 20", "button exit", "list drag 475", "basket gets list", "list end");

        list.SceneObject.Get<Drags>()!.AtOnce = true;
        MoveTo(300, 300);
        Press();
        MoveTo(301, 300);
        Saw("list may drag", "list begin", "list drag 1");
    }

    [Fact]
    public void Fingers_press_independently()
    {
        Element("left", Root, new(0, 0, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Element("right", Root, new(200, 0, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Frames();
        Devices.Send(InputEvent.TouchDown(0, new Vector2(50, 50)));
        Frames();
        Devices.Send(InputEvent.TouchDown(1, new Vector2(250, 50)));
        Frames();
        // A finger has no place until it touches, so enter and down come together. For the same
        // reason exit follows when the finger lifts.
        Saw("left enter", "left down", "right enter", "right down");
        Assert.Equal("right", Pointers.Find(1)!.Pressed!.Name);
        // The first finger also acts as the mouse; a second one beside it must not.
        Assert.Equal((true, false), (Pointers.Find(0)!.MovesMouse, Pointers.Find(1)!.MovesMouse));
        Devices.Send(InputEvent.TouchUp(0));
        Frames();
        Devices.Send(InputEvent.TouchUp(1));
        Frames();
        Saw("left up", "left click 1", "left exit", "right up", "right click 1", "right exit");
    }

    [Fact]
    public void Hits_come_front_to_back_and_only_where_something_is_seen()
    {
        var window = Element("window", Root, new(0, 0, 400, 400), o => o.Add<Picture>());
        var view = Element("view", window, new(0, 0, 200, 200), o => o.Add<Clip>());
        Element("cut", view, new(0, 0, 400, 400), o => o.Add<Picture>());
        // A radius of 100 on a square of 200 leaves a circle around (300, 300). The point (205,
        // 205) is 95 away on both axes, about 134 in all, so it hits the window and not the disc.
        var round = Element("round", window, new(200, 200, 200, 200), o => o.Add<Clip>(clip => clip.Radius = 100));
        Element("disc", round, add: o => o.Add<Picture>());
        var canvas = Element("inner", window, new(0, 0, 400, 400), o => o.Add<Canvas>());
        Element("nested", canvas, new(50, 50, 50, 50), o => o.Add<Picture>());
        var ghost = Element("ghost", Root, add: o => { o.Add<Picture>(); o.Add<AlphaGroup>(group => group.BlocksPointer = false); });
        // Its own order of 5 puts the popup before "last", though "last" comes later under the
        // root.
        var above = Element("above", window, add: o => o.Add<Canvas>(c => (c.OwnOrder, c.Order) = (true, 5)));
        Element("popup", above, new(60, 60, 400, 20), o => o.Add<HitArea>());
        Element("last", Root, new(0, 0, 70, 70), o => o.Add<Picture>());
        Frames();
        Assert.Equal("popup last nested cut window", HitsAt(65, 65));
        Assert.Equal("cut window", HitsAt(150, 150));
        Assert.Equal("window", HitsAt(300, 150));
        Assert.Equal("disc window", HitsAt(300, 300));
        Assert.Equal("window", HitsAt(205, 205));

        // Each switch changes one name at (65, 65): the ghost begins to block and appears, the
        // disabled canvas takes "nested" away, and the canvas that refuses the pointer takes
        // "popup" away.
        ghost.SceneObject.Get<AlphaGroup>()!.BlocksPointer = true;
        canvas.SceneObject.Get<Canvas>()!.Enabled = false;
        above.SceneObject.Get<Canvas>()!.TakesPointer = false;
        Frames();
        Assert.Equal("last ghost cut window", HitsAt(65, 65));
        // A group that can't be seen isn't hit, even while BlocksPointer is true.
        ghost.SceneObject.Get<AlphaGroup>()!.Alpha = 0;
        Frames();
        Assert.Equal("last cut window", HitsAt(65, 65));
    }

    [Fact]
    public void Creatures_lie_behind_all_names_and_words_keep_the_pointer_from_both()
    {
        Element("far name", Root, new(0, 0, 100, 100), o => o.Add<HitArea>());
        var name = Element("near name", Root, new(0, 0, 100, 100), o => { o.Add<HitArea>(); o.Add<AlphaGroup>(); });
        // As a child of the near name the creature would come before both names; its kind puts it
        // behind them.
        Element("creature", name, new(0, 0, 100, 100), o => o.Add<HitArea>(area => area.Kind = HitKind.World));
        Frames();
        Assert.Equal("near name far name creature", HitsAt(50, 50));
        // Fading the group removes the name but not the creature inside it.
        name.SceneObject.Get<AlphaGroup>()!.Alpha = 0;
        Frames();
        Assert.Equal("far name creature", HitsAt(50, 50));
        // A cover isn't listed itself, but hides what lies behind it. It reaches down to 50, so at
        // 40 only the name added after it is left, and at 60 the others are back.
        Element("words", Root, new(0, 0, 100, 50), o => o.Add<HitArea>(area => area.Kind = HitKind.Cover));
        Element("nearest name", Root, new(0, 0, 100, 100), o => o.Add<HitArea>());
        Frames();
        Assert.Equal("nearest name", HitsAt(50, 40));
        Assert.Equal("nearest name far name creature", HitsAt(50, 60));
    }

    /// <summary>
    /// Lists the names from front to back. Names may contain spaces themselves, so "near name far
    /// name" stands for two hits.
    /// </summary>
    private static string HitsAt(float x, float y)
    {
        var hits = new List<PointerHit>();
        Pointers.GetHits(new Vector2(x, y), hits);
        return string.Join(' ', hits.Select(hit => hit.Object.Name));
    }

    [Fact]
    public void Colliders_and_canvases_of_a_camera_share_the_pointer()
    {
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.SceneObject.Add<ColliderTargets>();
        // From z = -10 a plane distance of 10 puts the canvas at z = 0, between the near box at -5
        // and the far box at 5.
        camera.Transform.Position = new Vector3(0, 0, -10);
        Root.SceneObject.Get<Canvas>()!.Kind = CanvasKind.Camera;
        Root.SceneObject.Get<Canvas>()!.Camera = camera;
        Root.SceneObject.Get<Canvas>()!.PlaneDistance = 10;
        Element("panel", Root, new(0, 0, 960, 1080), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Box("near", -5, 0);
        Box("far", 5, 3);
        Frames(2);
        // Starts away from the panel and the boxes, so that the next move brings a fresh enter.
        MoveTo(1900, 20);
        _calls.Clear();
        // The panel ends at 960, so 965 is beside it and the near box alone gets the events.
        MoveTo(965, 540);
        Press();
        Release();
        Saw("near enter", "near down", "near up", "near click 1");
        Assert.Equal("near panel", HitsAt(950, 540));
        // The far box is 15 deep and 3 aside, so it shows well to the right of the panel, which
        // would otherwise cover it.
        MoveTo(1147, 540);
        Saw("near exit", "far enter");

        static void Box(string name, float z, float x)
        {
            var box = new SceneObject(name);
            box.Transform.Position = new Vector3(x, 0, z);
            box.Add<BoxCollider>();
            box.Add<Presses>();
        }
    }

    [Fact]
    public void Events_can_be_sent_and_a_failing_handler_ends_alone()
    {
        var button = Element("button", Root, new(0, 0, 10, 10), o => { o.Add<Thrower>(); o.Add<Presses>(); });
        var icon = Element("icon", button);
        // The icon handles no clicks, so the event climbs to the button, which is returned as the
        // taker. Both handlers there are called: the first one throws, the error is reported, and
        // the second still gets the event with its count of 3.
        var taker = Pointers.SendUp<IPointerClick>(icon.SceneObject, new PointerEvent { ClickCount = 3 }, static (to, e) => to.OnPointerClick(e));
        Assert.Same(button.SceneObject, taker);
        ExpectError("broken on purpose");
        Saw("button click 3");
    }

    private sealed class Thrower : Behaviour, IPointerClick
    {
        public void OnPointerClick(PointerEvent pointer) => throw new InvalidOperationException("broken on purpose");
    }

    [Fact]
    public void A_finger_that_the_system_takes_over_clicks_nothing()
    {
        Element("button", Root, new(0, 0, 100, 100), o => { o.Add<Picture>(); o.Add<Presses>(); });
        Frames();
        Devices.Send(InputEvent.TouchDown(0, new Vector2(50, 50)));
        Frames();
        // A cancelled touch still sends up and exit, so that handlers can let go of the press, but
        // no click.
        Devices.Send(InputEvent.TouchUp(0) with { IsCanceled = true });
        Frames();
        Saw("button enter", "button down", "button up", "button exit");
    }
}
