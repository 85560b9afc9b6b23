/*
 * Checks components that turn objects towards the creature, the camera or a named partner. Each
 * case places something, runs the game long enough for the turn to finish, and then reads angles
 * in degrees. Angles pass through DeltaAngle where they may be negative, since a stored angle of
 * 345 and one of -15 mean the same.
 */
namespace Tamsel.CameraInput.Tests;

public class FacingTests : CameraTest
{
    [Fact]
    public void A_statue_turns_its_head_as_far_as_its_neck_goes_and_then_its_body()
    {
        StartBehindCreature();
        var statue = new SceneObject("Statue");
        var neck = new SceneObject("Neck", statue).Transform;
        neck.LocalPosition = Vector3.UnitY;
        FieldJson.ReadOver(statue.Add<FaceLocalPlayer>(), """{"_allowNeckPitch":true}""");

        Creature.Transform.Position = new Vector3(5, 5, 9); // too far away
        Run(3);
        Assert.Equal(0, neck.Angles.Y, 0.1f);
        Creature.Transform.Position = new Vector3(2, 3, 4); // up and to the right: the neck alone
        Run(3);
        Assert.Equal(0, statue.Transform.Angles.Y, 0.1f);
        // The creature is 2 to the right and 4 ahead, which is a yaw of about 26.6 degrees.
        Assert.InRange(neck.Angles.Y, 20, 30);
        // Up is negative. From the neck at height 1 the creature lies about 24 degrees up, so the
        // neck has stopped at its limit of 15.
        Assert.Equal(-15, Maths.DeltaAngle(0, neck.Angles.X), 0.5f);
        Creature.Transform.Position = new Vector3(-4, 0, -1); // behind it
        Run(4);
        // The creature is at a yaw of about -104 degrees. The body may stop short of that, because
        // the neck can cover the rest.
        Assert.InRange(Maths.DeltaAngle(0, statue.Transform.Angles.Y), -104, -55);
    }

    [Fact]
    public void Pictures_face_as_the_camera_looks_and_heads_know_their_partners()
    {
        StartBehindCreature();
        var picture = new SceneObject("Picture");
        var facing = picture.Add<FaceMainCamera>();
        Run(0.2f);
        // Compares the two forward directions, so the picture is parallel to the view and does not
        // aim at the camera's position.
        Assert.InRange(Maths.Angle(Eye.Transform.Forward, picture.Transform.Forward), 0, 1);
        facing.Enabled = false;
        Frames(2);
        facing.Enabled = true;
        picture.Transform.Angles = new Vector3(0, 90, 0);
        Run(0.2f);
        Assert.InRange(Maths.Angle(Eye.Transform.Forward, picture.Transform.Forward), 0, 1);

        var left = new SceneObject("Left");
        left.Transform.Position = new Vector3(-10, 0, 0);
        var head = new SceneObject("Head");
        var face = head.Add<FaceTarget>(it =>
        {
            it.dovudiTarget = left.Transform;
            // The head node is private and has to be set while the component is being added.
            typeof(FaceTarget).GetField("_headNode",
                global::System.Reflection.BindingFlags.Instance | global::System.Reflection.BindingFlags.NonPublic)!.SetValue(it, head.Transform);
        });
        Frames(2);
        face.SetNewTarget("Dovudi");
        Run(1);
        // The partner stands at x = -10 and the head at the origin, hence -90.
        Assert.Equal(-90, Maths.DeltaAngle(0, head.Transform.Angles.Y), 0.1f);
        face.SetNewTarget("Nobody");
        ExpectError("Incorrect target for FaceTarget script");
        Run(1);
        // An unknown name reports an error and leaves the head on its former partner.
        Assert.Equal(-90, Maths.DeltaAngle(0, head.Transform.Angles.Y), 0.1f);
    }
}
