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
    public void TheShadowOfAJumpPastAWallLiesOnTheGround()
    {
        Eye.Transform.Position = new Vector3(0, 10, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        Put(Mesh.Cube, new Vector3(0, -2, 0), Color.White, 4).SceneObject.Add<BoxCollider>();
        // The side of the wall leans a little, so it lies below the creature.
        var wall = Put(Mesh.Cube, new Vector3(-1, -0.2f, 0), Color.White).SceneObject;
        wall.Transform.LocalAngles = new Vector3(0, 0, 4);
        wall.Add<BoxCollider>();
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.03f, 1, 0) } }.Add<ContactShadow>();
        Frames(3);
        Assert.True(At(0.25f, 0).G < 0.9f);
    }
}
