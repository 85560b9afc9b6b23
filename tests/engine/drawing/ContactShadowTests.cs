/*
 * Checks where the soft shadow under a creature falls: at steps, hills, vehicles and walls. The
 * tests build white ground from cubes with colliders and look straight down on it, so a darker
 * pixel means shadow. The creature itself has no visual and can't hide the ground.
 */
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
        // The ground to the right of x = 0 is at height 0, the step to the left at 0.2.
        Put(Mesh.Cube, new Vector3(1, -1, 0), Color.White).SceneObject.Add<BoxCollider>();
        // The creature stands on the step, close to its edge.
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.15f, 0.2f, 0) } }.Add<ContactShadow>();
        Frames(3);
        // The point at 0.05 is only 0.2 from the creature and the one at -0.4 is 0.25, so the edge
        // and not the distance keeps the first one light. At -0.9 the shadow has faded out.
        Assert.True(IsShady(-0.4f) && !IsShady(0.05f) && !IsShady(-0.9f));

        bool IsShady(float x) => At(x, 0).G < 0.9f;
    }

    [Fact]
    public void TheShadowIsWholeOnTheEdgeOfAHill()
    {
        Eye.Transform.Position = new Vector3(0, 5, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        var top = Put(Mesh.Cube, new Vector3(-2, -2, 0), Color.White).SceneObject;
        // With edges of 4 and a turn of 45 degrees, half the diagonal is 2.828. The upper corner
        // therefore meets the edge of the flat top at the origin, and the hill falls from there.
        var slope = Put(Mesh.Cube, new Vector3(0, -2.828f, 0), Color.White).SceneObject;
        slope.Transform.LocalAngles = new Vector3(0, 0, 45);
        foreach (var part in (SceneObject[])[top, slope])
        {
            part.Transform.LocalScale = new Vector3(4);
            part.Add<BoxCollider>();
        }
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.15f, 0, 0) } }.Add<ContactShadow>();
        Frames(3);
        // From the creature down the slope, the ground only gets lighter.
        float last = 0;
        for (float x = 0.05f; x < 0.5f; x += 0.02f)
        {
            float now = At(x, 0.1f).G;
            // The small tolerance allows for rounding of the colours. A hard edge or a second dark
            // spot would be a larger drop.
            Assert.True(now > last - 0.02f, $"{now} after {last} at {x}");
            last = now;
        }
    }

    [Fact]
    public void TheShadowLiesOnSteepHillsToo()
    {
        Eye.Transform.Position = new Vector3(0, 5, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        var hill = Put(Mesh.Cube, Vector3.Zero, Color.White, 4).SceneObject;
        hill.Transform.LocalAngles = new Vector3(0, 0, 43);
        // Needs the rotation first, because Up follows from it. Half the edge length down that
        // axis brings the surface through the origin.
        hill.Transform.Position = hill.Transform.Up * -2;
        hill.Add<BoxCollider>();
        new SceneObject("Creature") { Transform = { Position = new Vector3(0, 0.1f, 0) } }.Add<ContactShadow>();
        Frames(3);
        // Above the creature as well as below it.
        Assert.True(At(-0.3f, 0).G < 0.9f && At(0.1f, 0).G < 0.9f);
    }

    [Fact]
    public void TheShadowOfARiderFallsOnTheGroundAndNotOnTheSled()
    {
        Eye.Transform.Position = new Vector3(0, 10, 0);
        Eye.Transform.LocalAngles = new Vector3(90, 0, 0);
        Eye.OrthographicSize = 1;
        Put(Mesh.Cube, new Vector3(0, -1.5f, 0), Color.White).SceneObject.Add<BoxCollider>();
        var sled = new SceneObject("Sled");
        sled.Add<RigidBody>().IsKinematic = true;
        new SceneObject("Rider", sled).Add<ContactShadow>();
        Frames(3);
        // Measured while nothing is between the rider and the ground at -0.5, so it is the shade
        // that the runner must not change.
        float expected = At(0, 0).G;
        // This part of the sled is right below the rider, and the shadow must not fall on it.
        new SceneObject("Runner", sled) { Transform = { Position = new Vector3(0.27f, -0.3f, 0) } }.Add<SphereCollider>().Radius = 0.28f;
        Frames(20);
        Assert.Equal(expected, At(0, 0).G, 0.01f);
        // Without this, the test would also pass if there were no shadow at all.
        Assert.True(expected < 0.95f);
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
        // Straight below x = -0.03, the wall's side is met at a height of about 0.27, before the
        // ground at 0. The shadow must not be lost on that almost upright face.
        new SceneObject("Creature") { Transform = { Position = new Vector3(-0.03f, 1, 0) } }.Add<ContactShadow>();
        Frames(3);
        Assert.True(At(0.25f, 0).G < 0.9f);
    }
}
