using System.Numerics;

namespace Tamsel.Engine.Tests;

public class ContactShadowTests : PictureTest
{
    [Fact]
    public void TheShadowLiesOnBothSidesOfAStep()
    {
        Eye.Transform.Position = new Vector3(0, 10, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        Put(Mesh.Cube, new Vector3(-1, -1, 0), Color.White).SceneObject.Add<BoxCollider>();
        Put(Mesh.Cube, new Vector3(1, -0.8f, 0), Color.White).SceneObject.Add<BoxCollider>();
        // The creature stands just before the step.
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.05f, 0, 0) } }.Add<ContactShadow>();
        Frames(3);
        Assert.True(IsShady(-0.2f) && IsShady(0.15f) && !IsShady(-0.9f) && !IsShady(0.9f));

        bool IsShady(float x) => At(x, 0).G < 0.9f;
    }

    [Fact]
    public void TheShadowBendsOverTheBeginningOfASteepSlope()
    {
        Eye.Transform.Position = new Vector3(0, 2.33f, -5);
        Eye.Transform.LocalAngles = new Vector3(25, 0, 0);
        Eye.OrthographicSize = 1;
        Put(Mesh.Cube, new Vector3(-1, -1, 0), Color.White).SceneObject.Add<BoxCollider>();
        // The upper edge of the slope is that of the level ground.
        var (down, along) = MathF.SinCos(35 * Maths.ToRadians);
        var slope = Put(Mesh.Cube, new Vector3(along - down, -down - along, 0), Color.White).SceneObject;
        slope.Transform.LocalAngles = new Vector3(0, 0, -35);
        slope.Add<BoxCollider>();
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.05f, 0, 0) } }.Add<ContactShadow>();
        Frames(3);
        float darkest = At(-0.05f, 0).G;
        Assert.True(darkest < 0.6f);
        // It must not have gaps, nor dark places where two pieces of it overlap.
        for (float x = 0; x < 0.24f; x += 0.02f)
            Assert.InRange(At(x, -x * down / along).G, darkest - 0.02f, 0.8f);
    }
}
