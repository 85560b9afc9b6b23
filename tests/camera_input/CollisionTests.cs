/*
 * Checks how the camera copes with walls, poles and posts close to the creature. Each test starts
 * behind the creature, adds boxes, lets time pass and then judges the view by Distance and
 * IsHidden, which read the camera's position at that moment. Where a test samples during movement,
 * it does so in the action given to Play and keeps the extremes in local variables.
 */
namespace Tamsel.CameraInput.Tests;

public class CollisionTests : CameraTest
{
    private static float Distance => Vector3.Distance(Eye.Transform.Position, LookedAt);

    /// <summary>
    /// Leaves out the "Actor" layer, because the line starts at the creature and its own collider
    /// must not count as cover.
    /// </summary>
    private static bool IsHidden => Physics.Line(LookedAt, Eye.Transform.Position, out _, LayerMask.All & ~Layers.Mask("Actor"), TriggerRule.Ignore);

    /// <summary>A high wall right behind the creature, and the front of a house that it has just left.</summary>
    [Theory]
    [InlineData(0.3f, 6)]
    [InlineData(2, 2.6f)]
    public void With_its_back_to_a_wall_the_creature_is_seen_from_the_side(float behind, float height)
    {
        StartBehindCreature();
        // The box is 2 deep, so its near face lies exactly "behind" units back: 0.3 gives a wall
        // from -0.3 to -2.3.
        AddBox(new Vector3(0, height / 2, -behind - 1), new Vector3(20, height, 2));
        TamselCamera.ForceSnapRecenter();
        Run(2);
        Assert.False(IsHidden);
        Assert.InRange(Distance, 2.4f, 5);
        // Positive angles look down. The limit of 20 rules out escaping the wall by looking at the
        // creature from above.
        Assert.InRange(Eye.Transform.Angles.X, 0, 20);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Players_look_around_a_creature_at_a_wall_without_jumps(float rate)
    {
        StartBehindCreature();
        AddWall();
        AddBox(new Vector3(3, 1, 2), new Vector3(1.5f, 6, 0.3f));
        Run(1);
        float fastest = 0, nearest = float.MaxValue;
        var before = Eye.Transform.Position;
        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Frames(10);
        Play(12, rate, seconds =>
        {
            // Scaled by the frame's length, so the mouse travels 180 per second at both rates: 6 a
            // frame at 30, 3 at 60.
            Devices.Send(InputEvent.MouseBy(new Vector2(180 * seconds, 0)));
            nearest = MathF.Min(nearest, Distance);
            fastest = MathF.Max(fastest, Vector3.Distance(Eye.Transform.Position, before) / seconds);
            before = Eye.Transform.Position;
        });
        Assert.InRange(nearest, 1.5f, 2);
        Assert.InRange(fastest, 3, 35); // an instant jump would reach 120

        // The side that they chose stays until the creature moves.
        Devices.Send(InputEvent.MouseUp(MouseButton.Right));
        Frames(2);
        float yaw = Eye.Transform.Angles.Y;
        Run(1);
        Assert.Equal(0, Maths.DeltaAngle(yaw, Eye.Transform.Angles.Y), 1f);
    }

    [Fact]
    public void Poles_do_not_move_the_camera_and_no_wall_hides_the_creature()
    {
        StartBehindCreature();
        // Both begin at the settled distance, so nearest can only fall if something pulls the
        // camera in.
        float wanted = Distance, nearest = wanted;
        int hidden = 0;
        for (int i = 0; i < 6; i++)
            AddBox(new Vector3(5 + 3 * i, 2, -2), new Vector3(0.1f + 0.01f * i, 6, 0.1f));
        AddBox(new Vector3(30, 4, -2), new Vector3(3, 10, 0.4f));
        // Ends at x = 22, beyond the last pole at 20 but before the wall, which starts at 28.5.
        Walk(22);
        Assert.Equal(wanted, nearest, 0.1f);
        // Poles may cover the creature for a moment, so only frames at the wall are counted. The
        // next walk has 240 frames, of which 15 may be hidden.
        hidden = 0;
        Walk(16);
        Assert.InRange(hidden, 0, 15);
        Run(3);
        Assert.Equal(wanted, Distance, 0.05f);

        void Walk(float way) => Play(way / 4, 60, seconds =>
        {
            Creature.Transform.Position += new Vector3(4 * seconds, 0, 0);
            nearest = MathF.Min(nearest, Distance);
            hidden += IsHidden ? 1 : 0;
        });
    }

    [Fact]
    public void Photos_show_the_creature_beside_a_post_that_stands_before_it()
    {
        StartBehindCreature();
        AddBox(new Vector3(0, 1, 1.2f), new Vector3(0.15f, 2, 0.15f));
        PlayerCamera.instance!.EnableSelfieMode();
        PlayerCamera.instance.Mode = PlayerCameraMode.Selfie;
        Frames(2);
        TamselCamera.ForceSnapRecenter();
        Run(2);
        Assert.False(IsHidden);
        // Height is dropped to compare directions on the ground. Near 0 degrees the camera would
        // look straight through the post, so it has to stand at least 5 to the side, yet still in
        // front.
        var way = (Eye.Transform.Position - LookedAt) with { Y = 0 };
        Assert.InRange(Maths.Angle(way, Creature.Transform.Forward), 5, 60);
    }

    /// <summary>Its face is 0.3 behind the creature.</summary>
    private static void AddWall() => AddBox(new Vector3(0, 3, -1.3f), new Vector3(20, 6, 2));
}
