/*
 * Checks the cursor's picture over interface elements and the gestures of two fingers on a panel.
 * The first test moves a simulated mouse over two areas and compares pictures by identity, so it
 * needs no knowledge of the images. The second passes PointerEvent objects directly to the panel
 * and changes them by hand between frames, while a zoom component linked to that panel turns the
 * pinch into an input axis.
 */
namespace Tamsel.CameraInput.Tests;

public class CursorTests : GameTest
{
    [Fact]
    public void The_first_object_under_the_cursor_says_how_it_looks_even_while_it_drags()
    {
        StartGame();
        var canvas = new SceneObject("Canvas", null, rect: true);
        canvas.Add<Canvas>(it => it.Order = 900);
        var field = Add("Field", 100, CursorManager.MouseCursorType.InputField);
        var edge = Add("Edge", 400, CursorManager.MouseCursorType.DraggableSize_Vertical);
        Frames(3);
        Assert.Null(Cursor.Picture);

        MoveTo(100);
        var text = Cursor.Picture;
        Assert.NotNull(text);
        MoveTo(400);
        var size = Cursor.Picture;
        Assert.NotSame(text, size);
        Devices.Send(InputEvent.MouseDown(MouseButton.Left));
        // The button went down over the edge, so the edge keeps the say over the picture until the
        // button is released.
        MoveTo(100); // over the field, but still dragging the edge
        Assert.Same(size, Cursor.Picture);
        Devices.Send(InputEvent.MouseUp(MouseButton.Left));
        Frames(2);
        Assert.Same(text, Cursor.Picture);
        // Removed while the mouse rests on it, so the picture has to be dropped without any mouse
        // movement.
        field.Destroy();
        Frames(3);
        Assert.Null(Cursor.Picture);

        static void MoveTo(float x)
        {
            Devices.Send(InputEvent.MouseTo(new Vector2(x, 500)));
            Frames(2);
        }

        SceneObject Add(string name, float x, CursorManager.MouseCursorType type)
        {
            var target = new SceneObject(name, canvas, rect: true);
            var rect = (Rect)target.Transform;
            // With both anchors in one corner, the position counts from that corner of the canvas.
            // The two areas are 80 wide and 300 apart, so they cannot overlap.
            rect.AnchorMin = rect.AnchorMax = Vector2.Zero;
            rect.Size = new Vector2(80);
            rect.AnchoredPosition = new Vector2(x, 500);
            target.Add<HitArea>();
            // Sets the private field while the component is being added, with the cursor type
            // written as its number.
            target.Add<UI_ChangeCursorOnHover>(it => FieldJson.ReadOver(it, $$"""{"_cursorType":{{(int)type}}}"""));
            return target;
        }
    }

    [Fact]
    public void Two_fingers_pinch_and_drag_until_the_last_is_lifted()
    {
        StartGame();
        var view = new SceneObject("View").Add<Camera>();
        var panel = new SceneObject("Panel").Add<UI_PinchPanel>();
        var told = new List<string>();
        panel.OnPinchStart.Add(() => told.Add("start"));
        panel.OnPinchEnd.Add(() => told.Add("end"));
        var zoom = new SceneObject("Zoom").Add<PinchToCameraZoom>(it => Link(it, panel));
        var fingers = new List<PointerEvent>();
        for (int i = 0; i < 3; i++)
        {
            fingers.Add(new PointerEvent
            {
                Id = i, Position = new Vector2(400 + 200 * i, 500),
                PressHit = new PointerHit(view.SceneObject, default, 0, view)
            });
            panel.Press(fingers[i]);
        }
        Frames();
        Assert.True(panel.IsMultitouching);
        Assert.Equal(0, TamselInputManager.InputPlayer.Axis(InputMapConsts.CameraZoom));

        // No device moves these fingers, so the test must keep position and delta in step itself.
        fingers[1].Position += new Vector2(192, 0);
        fingers[1].Delta = new Vector2(192, 0);
        panel.GetPinchValues(out float spread, out var middle);
        Assert.InRange(spread, 0.05f, 0.2f);
        // Halfway between the first two fingers, (400 + 792) / 2 = 596. The third finger at 800
        // has no influence.
        Assert.Equal(new Vector2(596, 500), middle);
        Frames();
        Assert.Equal(spread, TamselInputManager.InputPlayer.Axis(InputMapConsts.CameraZoom), 0.001f);

        // Two of three fingers are lifted, in a different order than they came, and the end is
        // still not reported until the third goes.
        panel.Release(fingers[1]);
        panel.Release(fingers[0]);
        Assert.Equal(["start"], told);
        panel.Release(fingers[2]);
        Assert.Equal(["start", "end"], told);
        Assert.False(panel.GetTwoFingerDragValues(out _, out _));
        zoom.SceneObject.Destroy();

        // Asks the base class for the field, because reflection on a derived type does not return
        // the private fields of its base.
        static void Link(TouchGesture gesture, UI_PinchPanel panel) =>
            typeof(TouchGesture).GetField("_pinchPanel",
                global::System.Reflection.BindingFlags.Instance | global::System.Reflection.BindingFlags.NonPublic)!.SetValue(gesture, panel);
    }
}
