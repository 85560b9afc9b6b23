/*
 * Checks the answers of cameras, visuals, textures, mesh files and materials by comparing numbers
 * and references. The tests share no fields, so each builds the objects it asks. Projection is
 * asked straight after the camera is placed, but IsSeen is read after Frames(), which has to run
 * again after a change before the answer counts.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Questions to cameras and assets that must work without a graphics device.</summary>
public class SeeingTests : EngineTest
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void PointsGoIntoThePictureAndBack(bool orthographic)
    {
        var camera = new SceneObject("Eye").Add<Camera>(it => it.IsOrthographic = orthographic);
        camera.Transform.Pose = new Pose(new Vector3(3, 2, -5), Rotations.FromAngles(10, 30, 0));
        // The point is given in the camera's own space, 1 to the right, 0.5 up and 8 ahead, so the
        // expected depth is 8 whatever the pose.
        var point = camera.Transform.ToWorld(new Vector3(1, 0.5f, 8));

        var view = camera.WorldToViewport(point);
        Assert.True(view.X > 0.5f && view.Y > 0.5f);
        Assert.Equal(8, view.Z, 0.001f);
        var screen = camera.WorldToScreen(point);
        Assert.Equal(view.X * Screen.Width, screen.X, 0.01f);
        Assert.True(Vector3.Distance(point, camera.ScreenToWorld(screen)) < 0.001f);
        var ray = camera.ScreenToRay(new Vector2(screen.X, screen.Y));
        // The distance serves as the ray's parameter, so this holds if the direction has length 1
        // and the point lies on the ray.
        Assert.True(Vector3.Distance(point, ray.At(Vector3.Distance(ray.Origin, point))) < 0.001f);
        // The upper edge lies half the field of view above the middle.
        var up = camera.ViewportToRay(new Vector2(0.5f, 1)).Direction;
        // The rays of an orthographic camera are parallel, which gives 0, while the 30 rests on a
        // default field of view of 60 degrees.
        Assert.Equal(orthographic ? 0 : 30, Maths.Angle(up, camera.Transform.Forward), 0.01f);
    }

    [Fact]
    public void VisualsKnowWhetherAnyCameraSeesThem()
    {
        var camera = new SceneObject("Eye").Add<Camera>();
        var cube = new SceneObject("Cube").Add<MeshVisual>(visual => visual.Mesh = Mesh.Cube);
        cube.Transform.Position = new Vector3(0, 0, 10);
        Frames();
        Assert.True(cube.IsSeen);

        cube.Transform.Position = new Vector3(0, 0, -10);
        Frames();
        Assert.False(cube.IsSeen);

        cube.Transform.Position = new Vector3(0, 0, 10);
        cube.SceneObject.Layer = 5;
        camera.Layers = ~(LayerMask)(1 << 5);
        Frames();
        Assert.False(cube.IsSeen);
        // Sees goes by the bounds and passes over the layer mask that keeps IsSeen false.
        Assert.True(camera.Sees(cube.Bounds));
    }

    [Fact]
    public void PicturesAreReadFromTheLowerLeft()
    {
        var drawn = new Texture(3, 2);
        drawn.SetPixel(0, 0, Color.Red);
        drawn.SetPixel(2, 1, new Color(0, 0, 1, 0.4f));
        var read = Texture.FromFile(drawn.ToPng());
        Assert.Equal((3, 2), (read.Width, read.Height));
        Assert.Equal(Color.Red, read.GetPixel(0, 0));
        Assert.Equal(0.4f, read.GetPixel(2, 1).A, 0.01f);
        // In a row of 3 pixels the first centre lies at 0.5 / 3 and the border to the next pixel
        // at 1 / 3, where smoothing mixes red 1 and 0 to 0.5.
        Assert.Equal(1, read.Sample(new Vector2(0.5f / 3, 0.25f)).R, 0.001f);
        Assert.Equal(0.5f, read.Sample(new Vector2(1f / 3, 0.25f)).R, 0.001f);
        Assert.Throws<InvalidDataException>(() => Texture.FromFile("no picture"u8));
    }

    [Fact]
    public void DamagedMeshesAreRefused()
    {
        byte[] file = MeshFile.Write(Mesh.Sphere.Data);
        Assert.Equal(Mesh.Sphere.Data.Positions, MeshFile.Read(file).Positions);
        Assert.Throws<InvalidDataException>(() => MeshFile.Read(file[..^9]));
        // Two positions allow the indices 0 and 1, so index 2 must be refused.
        Assert.Throws<InvalidDataException>(() => new Mesh(new MeshData { Positions = new Vector3[2], Indices = [0, 1, 2] }));
    }

    [Fact]
    public void OwnMaterialsLeaveTheSharedOneAlone()
    {
        var shared = new Material("Tamsel/World") { Color = Color.Red };
        var one = new SceneObject("One").Add<MeshVisual>(visual => visual.Material = shared);
        var two = new SceneObject("Two").Add<MeshVisual>(visual => visual.Material = shared);
        var own = one.OwnMaterial()!;
        own.Color = Color.Blue;
        Assert.Same(own, one.OwnMaterial());
        Assert.Equal(Color.Red, two.Material!.Color);
        var copied = one.SceneObject.Copy().Get<MeshVisual>()!;
        Assert.NotSame(own, copied.Material);
        Assert.Equal(Color.Blue, copied.Material!.Color);

        // The value is set under the first shader and must outlive the change to another.
        shared.SetFloat("_Cutoff", 0.3f);
        shared.Shader = Shader.Find("Tamsel/Unlit Cutout World")!;
        Assert.True(shared.Has("_Cutoff"));
        Assert.Equal(0.3f, shared.GetFloat("_Cutoff"));
        Assert.Equal(Color.Red, shared.Color);
    }
}
