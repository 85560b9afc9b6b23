namespace Tamsel.CameraInput.Tests;

public class CollisionTests : CameraTest
{
    [Fact]
    public void Round_a_creature_with_its_back_to_a_wall_the_camera_stays_outside()
    {
        StartBehindCreature();
        AddBox(new Vector3(0, 3, -1.3f), new Vector3(20, 6, 2)); // its face is 0.3 behind the creature
        AddBox(new Vector3(3, 1, 2), new Vector3(0.3f, 6, 0.3f)); // a trunk beside it
        Run(1);
        float jump = 0, nearest = float.MaxValue;
        float before = Distance();
        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Frames(10);
        Play(12, 60, seconds =>
        {
            Devices.Send(InputEvent.MouseBy(new Vector2(3, 0)));
            nearest = MathF.Min(nearest, Eye.Transform.Position.Z + 0.3f);
            jump = MathF.Max(jump, MathF.Abs(Distance() - before));
            before = Distance();
        });
        Assert.InRange(nearest, Eye.Near, 1);
        Assert.InRange(jump, 0, 0.35f);

        static float Distance() => Vector3.Distance(Eye.Transform.Position, LookedAt);
    }
}
