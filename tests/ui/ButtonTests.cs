/*
 * Plays presses, holds and releases on buttons and a sliding switch and checks which events they
 * raise and in what order. Make ties the events of a button to _told, so a test makes a gesture,
 * lets frames pass and compares the whole list. xUnit creates a new instance for each test case,
 * so _told starts empty. The switch test also reads the handle's anchor, which is 0 when off and 1
 * when on.
 */
namespace Tamsel.Ui.Tests;

public class ButtonTests : UiTest
{
    private readonly List<string> _told = [];

    private TamselButton Make(string name, float x)
    {
        // A second call finds the canvas of the first, so both buttons of a test lie on one
        // canvas.
        var canvas = Objects.Find("Canvas") ?? new SceneObject("Canvas", rect: true);
        canvas.GetOrAdd<Canvas>();
        var made = new SceneObject(name, canvas, rect: true);
        ((Rect)made.Transform).AnchoredPosition = new System.Numerics.Vector2(x, 0);
        made.Add<HitArea>();
        return made.Add<TamselButton>(button =>
        {
            button.onClick.Add(() => _told.Add(name));
            button.toggleEvent.Add(on => _told.Add($"{name} {on}"));
            button.onLongPress.Add(() => _told.Add($"{name} long"));
            button.onLongPressEnd.Add(() => _told.Add($"{name} end"));
            button.onLongPressCancel.Add(() => _told.Add($"{name} cancel"));
        });
    }

    [Fact]
    public void A_second_button_pressed_at_once_is_ignored()
    {
        Make("A", -200);
        var b = Make("B", 200);
        Run(0.5f);
        Hand.Press("A");
        Frames(2);
        Hand.Press("B");
        Frames(2);
        // B was pressed two frames after A, so it tells its cancel but no toggle and no click.
        Assert.Equal(["A cancel", "A True", "A", "B cancel"], _told);
        Run(0.3f);
        _told.Clear();
        // The locked colorset holds back the toggle event only: "B True" is missing, but the click
        // is still told.
        b.OverrideColorset(new UI_ButtonColorSet(), inIsLocked: true);
        Hand.Press("B");
        Frames(2);
        Assert.Equal(["B cancel", "B"], _told);
    }

    [Theory]
    [InlineData(true, "A long|A end")]
    [InlineData(false, "A end|A True|A")]
    public void A_long_press_is_no_click_if_it_means_something_else(bool hasMeaning, string told)
    {
        var button = Make("A", 0);
        // This removes the "A long" listener alone. The hold still tells its end, and the release
        // then counts as a click.
        if (!hasMeaning)
            button.onLongPress.RemoveAll();
        Run(0.5f);
        Devices.Send(InputEvent.MouseTo(Screen.Size / 2));
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        Run(0.6f);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        Assert.Equal(told.Split('|'), _told);
    }

    [Fact]
    public void A_switch_slides_and_tells_once()
    {
        var canvas = new SceneObject("Canvas", rect: true);
        canvas.Add<Canvas>();
        var made = new SceneObject("Switch", canvas, rect: true);
        made.Add<HitArea>();
        var handle = (Rect)new SceneObject("Handle", made, rect: true).Transform;
        var slider = made.Add<KxToggleSlider>(s => s.onValueChanged.Add(on => _told.Add($"{on}")));
        slider.handleRect = handle;
        slider.Set(true, sendCallback: false);
        Frames(2);
        Assert.Equal(1, handle.AnchorMin.X); // a switch that has just appeared doesn't slide
        slider.Set(false, sendCallback: false);
        Run(0.5f);
        Hand.Press("Switch");
        Frames(5);
        Assert.InRange(handle.AnchorMin.X, 0.05f, 0.95f);
        Hand.Press("Switch"); // pressed again while it slides, so it turns back
        Run(0.5f);
        Assert.Equal(0, handle.AnchorMin.X);
        // The silent Set still slides the handle to 1. The press then changes nothing, because the
        // switch isn't interactable.
        slider.Set(true, sendCallback: false);
        slider.Interactable = false;
        Hand.Press("Switch");
        Run(0.5f);
        Assert.Equal((1, true), (handle.AnchorMin.X, slider.isOn));
        Assert.Equal(["True", "False"], _told);
    }

    [Fact]
    public void A_press_counts_after_a_long_one_that_ended_beside_the_button()
    {
        Make("A", 0);
        Run(0.5f);
        Hand.PointAt(Screen.Size / 2);
        Hand.Hold(MouseButton.Left);
        Run(0.6f);
        // The pointer leaves while the button is held, so the release happens elsewhere and gives
        // no click.
        Hand.PointAt(Screen.Size / 4);
        Frames(2);
        Hand.LetGo(MouseButton.Left);
        Frames(2);
        Hand.Press("A");
        Frames(2);
        Assert.Equal(["A long", "A end", "A cancel", "A True", "A"], _told);
    }
}
