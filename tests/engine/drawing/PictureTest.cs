using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Draws small pictures with the real renderer, without a window.</summary>
public abstract class PictureTest : EngineTest
{
    protected static readonly Material Plain = new("Tamsel/Unlit World");

    protected readonly Camera Eye;

    protected PictureTest() : base(new LoopOptions { Offscreen = true, Width = 200, Height = 100 })
    {
        DrawQuality.SmoothEdges = false;
        new SceneObject("Air").Add<Atmosphere>(air => air.HasFog = false);
        // One unit is ten pixels; the picture reaches from (-10, -5) to (10, 5).
        Eye = new SceneObject("Eye").Add<Camera>(camera =>
        {
            camera.IsOrthographic = true;
            camera.OrthographicSize = 5;
            camera.Clear = ClearMode.Color;
            camera.Background = new Color(0.2f, 0.2f, 0.2f);
        });
        Eye.Transform.Position = new Vector3(0, 0, -10);
    }

    protected static MeshVisual Put(Mesh mesh, Vector3 at, Color color, float size = 2)
    {
        var it = new SceneObject(mesh.Name);
        it.Transform.SetLocal(at, Quaternion.Identity, new Vector3(size));
        return it.Add<MeshVisual>(visual =>
        {
            visual.Mesh = mesh;
            visual.Material = Plain;
            visual.OwnMaterial()!.Color = color;
        });
    }

    /// <summary>The colour that shows at a place of the plane z = 0, of the last frame.</summary>
    protected Color At(float x, float y)
    {
        var point = Eye.WorldToViewport(new Vector3(x, y, 0));
        var picture = Capture.Window();
        return picture.GetPixel((int)(point.X * picture.Width), (int)(point.Y * picture.Height));
    }

    protected static void Same(Color expected, Color seen, float tolerance = 0.01f) =>
        Assert.True(Vector4.Distance(expected, seen) <= tolerance, $"Expected {expected.ToHex()}, saw {seen.ToHex()}");
}
