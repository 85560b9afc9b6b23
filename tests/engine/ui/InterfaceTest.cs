using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Base of tests that put elements on a canvas and use them with mouse and keys.</summary>
public abstract class InterfaceTest : EngineTest
{
    protected readonly Rect Root;

    protected InterfaceTest() => Root = Element("Canvas", null, default, add: o => o.Add<Canvas>());

    /// <summary>Adds an element with this left, bottom, width and height in its parent. Without them it fills the parent.</summary>
    protected static Rect Element(string name, Rect? parent, Vector4 place = default, Action<SceneObject>? add = null)
    {
        var made = new SceneObject(name, parent.OrNull()?.SceneObject, rect: true);
        var rect = (Rect)made.Transform;
        if (place == default)
            rect.Fill();
        else
            rect.Place = new RectPlace(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(place.X, place.Y), new Vector2(place.Z, place.W));
        add?.Invoke(made);
        return rect;
    }

    protected void MoveTo(float x, float y)
    {
        Devices.Send(InputEvent.MouseTo(new Vector2(x, y)));
        Frames();
    }

    protected void Press(MouseButton button = MouseButton.Left)
    {
        Devices.Send(InputEvent.MouseDown(button));
        Frames();
    }

    protected void Release(MouseButton button = MouseButton.Left)
    {
        Devices.Send(InputEvent.MouseUp(button));
        Frames();
    }

    protected void Click(float x, float y)
    {
        MoveTo(x, y);
        Press();
        Release();
    }

    protected void Type(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Devices.Send(InputEvent.KeyDown(key));
            Devices.Send(InputEvent.KeyUp(key));
            Frames();
        }
    }
}
