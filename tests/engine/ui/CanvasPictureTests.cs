/*
 * Builds small canvases offscreen, draws them and compares single pixels with the colours that
 * order, alpha, clips, cameras and atlas pages should give. The constructor makes the root canvas,
 * and a test hangs elements on it with Box, where a later sibling lies over an earlier one. Draw
 * runs the engine and stores the window in _picture, which Shows reads, so a change to the scene
 * needs another Draw before it can be checked. Coordinates start at the bottom left, and a pixel
 * that nothing covers is black.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Draws canvases into pictures of 200 × 100 pixels. One unit is one pixel.</summary>
public class CanvasPictureTests : EngineTest
{
    private readonly Rect _root;
    private Texture? _picture;

    public CanvasPictureTests() : base(new LoopOptions { Offscreen = true, Width = 200, Height = 100 }) => _root = Root();

    private static Rect Root()
    {
        var root = new SceneObject("Canvas", null, rect: true);
        root.Add<Canvas>();
        root.Add<CanvasScaler>(scaler => scaler.Factor = 10.8f);
        return (Rect)root.Transform;
    }

    /// <summary>
    /// Left and bottom are distances from the parent's bottom left corner. A null colour leaves out
    /// the Picture and gives an invisible container. The callback runs last, when place and Picture
    /// are set, so it may fetch the Picture and change it.
    /// </summary>
    private static Rect Box(Rect parent, float left, float bottom, float width, float height, Color? color, Action<SceneObject>? add = null)
    {
        var made = new SceneObject("box", parent.SceneObject, rect: true);
        var rect = (Rect)made.Transform;
        rect.Place = new RectPlace(Vector2.Zero, Vector2.Zero, Vector2.Zero, new Vector2(left, bottom), new Vector2(width, height));
        if (color is { } shown)
            made.Add<Picture>(picture => picture.Color = shown);
        add?.Invoke(made);
        return rect;
    }

    private void Draw()
    {
        Frames();
        _picture = Capture.Window();
    }

    /// <summary>
    /// Needs a Draw before it, as _picture is null until then. The distance covers four channels,
    /// alpha included, and 0.02 is about 5 steps of 255, which leaves room for rounding.
    /// </summary>
    private void Shows(int x, int y, Color expected)
    {
        var seen = _picture!.GetPixel(x, y);
        Assert.True(Vector4.Distance(expected, seen) < 0.02f, $"Expected {expected.ToHex()} at {x}, {y}; saw {seen.ToHex()}");
    }

    /// <summary>
    /// Red with an alpha of 0.25 on opaque blue gives 0.25 red and 0.75 blue.
    /// </summary>
    private static Color Mix(Color under, Color over, float alpha) => Color.Lerp(under, over, alpha);

    [Fact]
    public void Elements_are_drawn_in_order_faded_by_groups_and_cut_by_clips()
    {
        Box(_root, 0, 0, 200, 100, Color.Blue);
        // Nested groups multiply: 0.5 × 0.5 leaves the red box an alpha of 0.25.
        var outer = Box(_root, 10, 10, 60, 60, null, o => o.Add<AlphaGroup>(group => group.Alpha = 0.5f));
        var inner = Box(outer, 0, 0, 60, 60, Color.Red, o => o.Add<AlphaGroup>(group => group.Alpha = 0.5f));
        var view = Box(_root, 100, 10, 50, 50, null, o => o.Add<Clip>());
        // The box covers 125 to 175 across and 35 to 85 up, but the clip ends at 150 and 60. So
        // 140, 50 is green, while 110, 50 is in the clip but left of the box.
        var moved = Box(view, 25, 25, 50, 50, Color.Green);
        // Radius 20 on a square of 40 makes a circle around 170, 70. The pixel 151, 54 is about
        // 24.8 from there, so it is outside although the square contains it.
        var disc = Box(_root, 150, 50, 40, 40, null, o => o.Add<Clip>(clip => clip.Radius = 20));
        Box(disc, 0, 0, 40, 40, Color.White);
        Draw();
        Shows(5, 5, Color.Blue);
        Shows(30, 30, Mix(Color.Blue, Color.Red, 0.25f));
        Shows(140, 50, Color.Green);
        Shows(110, 50, Color.Blue);
        Shows(95, 50, Color.Blue); // beside the clip
        Shows(170, 70, Color.White);
        Shows(151, 54, Color.Blue); // beyond the round corner

        // Moving, fading and reordering must not build the meshes again.
        outer.SceneObject.Get<AlphaGroup>()!.Alpha = 1;
        inner.SceneObject.Get<AlphaGroup>()!.Alpha = 0;
        moved.AnchoredPosition = Vector2.Zero;
        Draw();
        Shows(30, 30, Color.Blue);
        Shows(110, 50, Color.Green);
        Shows(145, 55, Color.Green);
        inner.SceneObject.Get<AlphaGroup>()!.Alpha = 1;
        outer.SceneObject.MoveFirst();
        Draw();
        Shows(30, 30, Color.Blue); // behind the background now
        outer.SceneObject.MoveLast();
        inner.Size = new Vector2(30, 60);
        Draw();
        Shows(30, 30, Color.Red);
        Shows(60, 30, Color.Blue);
    }

    private sealed class TwoSquares : Graphic
    {
        internal AtlasSpot Second = Atlas.White;

        protected override void Build(MeshWriter mesh)
        {
            mesh.Quad(new Area(Vector2.Zero, new Vector2(50, 100)), Atlas.White);
            mesh.Quad(new Area(new Vector2(50, 0), new Vector2(100, 100)), Second);
        }
    }

    [Fact]
    public void A_picture_that_moves_to_another_atlas_page_stays_visible()
    {
        // Too large for the page that already has the white spot.
        var pixels = new byte[2000 * 2040 * 4];
        // In little-endian order the bytes are FF, 00, 00, FF, which is opaque red in RGBA.
        System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(pixels.AsSpan()).Fill(0xFF0000FF);
        var far = Atlas.Add(2000, 2040, pixels);
        Assert.NotEqual(Atlas.White.Page, far.Page);
        TwoSquares squares = null!;
        Box(_root, 0, 0, 100, 100, null, o => squares = o.Add<TwoSquares>(made => made.Second = far)).Pivot = Vector2.Zero;
        Draw();
        Shows(75, 50, Color.Red);

        // Second is a plain field, so setting it tells nobody. MarkMesh asks for a new Build.
        squares.Second = Atlas.White;
        squares.MarkMesh();
        Draw();
        Shows(25, 50, Color.White);
        Shows(75, 50, Color.White);
    }

    [Fact]
    public void Canvases_within_canvases_share_clip_and_alpha()
    {
        // The clip lets 0 to 50 through and the nested canvas begins at 20, so red shows from 20
        // to 50. The pixel 60, 60 is inside the canvas but outside the clip.
        var view = Box(_root, 0, 0, 50, 100, null, o => { o.Add<Clip>(); o.Add<AlphaGroup>(group => group.Alpha = 0.5f); });
        var nested = Box(view, 20, 0, 100, 100, null, o => o.Add<Canvas>());
        Box(nested, 0, 0, 100, 100, Color.Red);
        Box(_root, 0, 0, 200, 30, Color.Green);
        Draw();
        Shows(40, 60, Mix(Color.Black, Color.Red, 0.5f));
        Shows(60, 60, Color.Black);
        Shows(40, 10, Color.Green);

        // With an order of its own the nested canvas comes after the root's elements, so its red
        // lies over the green bar. Clip and alpha of its parent still hold: after the move, red
        // shows from 120 to 150.
        nested.SceneObject.Get<Canvas>()!.OwnOrder = true;
        nested.SceneObject.Get<Canvas>()!.Order = 1;
        view.AnchoredPosition = new Vector2(100, 0);
        Draw();
        Shows(140, 10, Mix(Color.Green, Color.Red, 0.5f));
        Shows(40, 60, Color.Black);
        nested.SceneObject.Get<Canvas>()!.Enabled = false;
        Draw();
        Shows(140, 10, Color.Green);
    }

    [Fact]
    public void A_canvas_can_be_moved_onto_another_and_back()
    {
        var window = Box(_root, 0, 0, 100, 100, null, o => { o.Add<Canvas>(); o.Add<AlphaGroup>(group => group.Alpha = 0.5f); });
        var other = Box(_root, 100, 0, 100, 100, null, o => o.Add<Canvas>());
        var panel = Box(window, 0, 0, 50, 50, null, o => o.Add<Canvas>());
        Box(panel, 0, 0, 50, 50, Color.Red);
        var second = Box(window, 0, 0, 30, 30, null, o => o.Add<Canvas>());
        Box(second, 0, 0, 30, 30, Color.Green);
        Draw();
        Shows(40, 40, Mix(Color.Black, Color.Red, 0.5f));
        second.SceneObject.MoveFirst();
        // Without keepWorld the panel keeps its place relative to its parent, so it goes from 0 to
        // 100 on the screen. It also leaves the window's alpha group and turns full red.
        panel.SceneObject.SetParent(other.SceneObject, keepWorld: false);
        Draw();
        Shows(40, 40, Color.Black);
        Shows(140, 40, Color.Red);
        Shows(20, 20, Mix(Color.Black, Color.Green, 0.5f));
        // The panel comes back as the last child, so its half red lies over the half green.
        panel.SceneObject.SetParent(window.SceneObject, keepWorld: false);
        Draw();
        Shows(20, 20, Mix(Mix(Color.Black, Color.Green, 0.5f), Color.Red, 0.5f));
        second.SceneObject.MoveLast();
        Draw();
        Shows(20, 20, Mix(Mix(Color.Black, Color.Red, 0.5f), Color.Green, 0.5f));
        Shows(140, 40, Color.Black);
    }

    [Fact]
    public void Windows_in_front_of_others_show_on_the_screen_too()
    {
        Box(_root, 0, 0, 100, 100, Color.Blue);
        var front = Box(_root, 0, 0, 50, 50, Color.Red);
        front.LocalPosition = front.LocalPosition with { Z = -500 };
        Draw();
        Shows(20, 20, Color.Red);
        Shows(70, 20, Color.Blue);
    }

    [Fact]
    public void Elements_moved_out_of_an_inactive_canvas_still_change()
    {
        var asleep = Box(_root, 0, 0, 100, 100, null, o => o.Add<Canvas>());
        var awake = Box(_root, 100, 0, 100, 100, null, o => o.Add<Canvas>());
        var box = Box(asleep, 0, 0, 50, 50, Color.Red);
        Draw();
        var picture = box.SceneObject.Get<Picture>()!;
        // Colour and width are changed but not yet drawn when the box leaves and its old canvas
        // goes to sleep. Both changes must arrive with the box.
        picture.Color = Color.Blue;
        box.Width = 40;
        box.SceneObject.SetParent(awake.SceneObject, keepWorld: false);
        asleep.SceneObject.SetActive(false);
        Draw();
        Shows(110, 20, Color.Blue);
        picture.Color = Color.Green;
        box.Width = 80;
        Draw();
        Shows(170, 20, Color.Green);
        box.AnchoredPosition = new Vector2(0, 50);
        Draw();
        Shows(170, 20, Color.Black);
    }

    [Fact]
    public void Pictures_are_sliced_filled_and_mirrored()
    {
        var texture = new Texture(3, 1) { Smooth = false };
        texture.SetPixel(0, 0, Color.Red);
        texture.SetPixel(1, 0, Color.Green);
        texture.SetPixel(2, 0, Color.Blue);
        texture.Apply();
        // The border keeps one pixel at the left and right. Sliced to 90 units, red takes 0 to 10,
        // green 10 to 80 and blue the rest.
        var sprite = new Sprite(texture, new Area(0, 0, 3, 1), new Vector2(0.5f), 10, new Vector4(1, 0, 1, 0)); // a pixel is ten units
        Box(_root, 0, 0, 90, 40, Color.White, o => (o.Get<Picture>()!.Sprite, o.Get<Picture>()!.Kind) = (sprite, PictureKind.Sliced));
        var filled = Box(_root, 100, 0, 90, 40, Color.White, o => (o.Get<Picture>()!.Sprite, o.Get<Picture>()!.Kind) = (sprite, PictureKind.Filled));
        // Without slicing a colour takes 30 units, and half of 90 ends at 100 + 45 = 145. So 140
        // is green and 150 is black.
        filled.SceneObject.Get<Picture>()!.FillAmount = 0.5f;
        Box(_root, 0, 50, 90, 40, null, o => o.Add<TexturePicture>(picture =>
            (picture.Texture, picture.WindowPosition, picture.WindowSize) = (texture, Vector2.UnitX, new Vector2(-1, 1))));
        Draw();
        Shows(5, 20, Color.Red);
        Shows(15, 20, Color.Green);
        Shows(75, 20, Color.Green);
        Shows(85, 20, Color.Blue);
        Shows(110, 20, Color.Red);
        Shows(140, 20, Color.Green);
        Shows(150, 20, Color.Black);
        Shows(10, 70, Color.Blue);
        Shows(80, 70, Color.Red);
    }

    [Fact]
    public void Shapes_have_outlines_shadows_and_effects()
    {
        // The outline reaches from 20 inwards to 26. The shadow is the shape moved down by 15, so
        // it shows below the shape at 50, 10. The pixel 21, 79 is about 26.9 from the corner's
        // centre at 40, 60, beyond the radius of 20.
        Box(_root, 20, 20, 60, 60, null, o => o.Add<Shape>(shape =>
            (shape.Color, shape.Radius, shape.Outline, shape.OutlineColor, shape.ShadowColor, shape.ShadowOffset, shape.ShadowSoftness)
            = (Color.Red, 20, 6, Color.Green, Color.White, new Vector2(0, -15), 4)));
        Box(_root, 110, 20, 60, 60, null, o =>
        {
            o.Add<Shape>(shape => (shape.Color, shape.Radius) = (Color.Green, 0));
            o.Add<GraphicEffect>();
        });
        Draw();
        Shows(50, 50, Color.Red);
        Shows(22, 50, Color.Green);
        Shows(21, 79, Color.Black);
        Shows(50, 10, Color.White);
        // Pure green becomes a grey of 0.587, the usual weight of green in luma.
        float grey = 0.587f;
        Shows(140, 50, new Color(grey, grey, grey));
    }

    [Fact]
    public void A_camera_shows_its_canvas_behind_what_stands_before_it()
    {
        var eye = new SceneObject("Eye").Add<Camera>(camera => camera.Clear = ClearMode.Color);
        // From z = -10 a plane distance of 20 puts the canvas at z = 10. The ball at 0 stands
        // between them and hides the red in the middle of the picture.
        eye.Transform.Position = new Vector3(3, 4, -10);
        _root.SceneObject.Get<Canvas>()!.Kind = CanvasKind.Camera;
        _root.SceneObject.Get<Canvas>()!.Camera = eye;
        _root.SceneObject.Get<Canvas>()!.PlaneDistance = 20;
        Box(_root, 0, 0, 100, 100, Color.Red);
        var ball = new SceneObject("ball");
        ball.Transform.Position = new Vector3(3, 4, 0);
        ball.Add<MeshVisual>(visual =>
        {
            visual.Mesh = Mesh.Sphere;
            visual.Material = new Material("Tamsel/Unlit World") { Color = Color.Green };
        });
        Draw();
        Shows(5, 5, Color.Red);
        Shows(95, 95, Color.Red);
        Shows(105, 95, Color.Black);
        Shows(99, 50, Color.Green);

        eye.IsOrthographic = true;
        ball.SetActive(false);
        Draw();
        Shows(95, 95, Color.Red);
        Shows(105, 95, Color.Black);
        Assert.Equal(Vector3.Zero, _root.Position - new Vector3(Screen.Size / 2, 10));
    }

    [Fact]
    public void Many_elements_can_vanish_while_another_one_changes()
    {
        var crowd = Box(_root, 0, 0, 200, 100, null);
        for (int i = 0; i < 2500; i++)
            Box(crowd, i % 200, i / 200, 1, 1, Color.Red);
        var last = Box(_root, 0, 0, 50, 50, Color.Green);
        Draw();
        Shows(100, 5, Color.Red);

        // Both changes fall between two draws. The pixel 75, 25 is green only if the new width has
        // arrived, and 150, 5 is black only if the crowd is gone.
        crowd.SceneObject.DestroyNow();
        last.Size = new Vector2(100, 50);
        Draw();
        Shows(75, 25, Color.Green);
        Shows(150, 5, Color.Black);
    }

    private sealed class BrokenEffect : Behaviour, ICameraEffect
    {
        public void Change(RenderTarget from, RenderTarget into) => throw new InvalidOperationException("no such colour");
    }

    [Fact]
    public void A_camera_that_fails_is_reported_once_and_the_rest_is_drawn()
    {
        var eye = new SceneObject("Eye").Add<Camera>(camera => camera.Clear = ClearMode.Color);
        eye.SceneObject.Add<BrokenEffect>();
        Box(_root, 0, 0, 50, 50, Color.Red);
        // The second Draw gives a repeated report the chance to appear. The canvas isn't tied to
        // this camera and must show in spite of the failure.
        Draw();
        Draw();
        Shows(25, 25, Color.Red);
        ExpectError("no such colour");
    }
}
