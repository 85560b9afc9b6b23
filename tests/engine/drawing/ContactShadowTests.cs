using System.Numerics;

namespace Tamsel.Engine.Tests;

public class ContactShadowTests : PictureTest
{
    [Fact]
    public void TheShadowEndsAtTheEdgeOfAStep()
    {
        Eye.Transform.Position = new Vector3(0, 5, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        Put(Mesh.Cube, new Vector3(-1, -0.8f, 0), Color.White).SceneObject.Add<BoxCollider>();
        Put(Mesh.Cube, new Vector3(1, -1, 0), Color.White).SceneObject.Add<BoxCollider>();
        // The creature stands on the step, close to its edge.
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.15f, 0.2f, 0) } }.Add<ContactShadow>();
        Frames(3);
        Assert.True(IsShady(-0.4f) && !IsShady(0.05f) && !IsShady(-0.9f));

        bool IsShady(float x) => At(x, 0).G < 0.9f;
    }
}
