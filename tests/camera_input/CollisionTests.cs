namespace Tamsel.CameraInput.Tests;

public class CollisionTests : CameraTest
{
    [Theory]
    [InlineData(30)]
    [InlineData(60)]
    public void Round_a_creature_with_its_back_to_a_wall_the_camera_stays_outside_of_both(float rate)
    {
        StartBehindCreature();
        AddBox(new Vector3(0, 3, -1.3f), new Vector3(20, 6, 2)); // a wall, 0.3 behind the creature
        AddBox(new Vector3(3, 1, 2), new Vector3(0.3f, 6, 0.3f)); // a tree beside the creature
        Run(1);
        float fastest = 0, toWall = float.MaxValue, toCreature = float.MaxValue;
        var before = Eye.Transform.Position;
        Devices.Send(InputEvent.MouseDown(MouseButton.Right));
        Frames(10);
        Play(12, rate, seconds =>
        {
            Devices.Send(InputEvent.MouseBy(new Vector2(180 * seconds, 0)));
            var place = Eye.Transform.Position;
            toWall = MathF.Min(toWall, place.Z + 0.3f);
            toCreature = MathF.Min(toCreature, Vector3.Distance(place, Creature.Transform.Position + 0.5f * Vector3.UnitY));
            fastest = MathF.Max(fastest, Vector3.Distance(place, before) / seconds);
            before = place;
        });
        Assert.InRange(toWall, Eye.Near, 1);
        Assert.InRange(toCreature, 0.9f, 2);
        Assert.InRange(fastest, 3, 20); // an instant jump would reach 120
    }

    [Fact]
    public void Obstacles_beside_the_way_never_hide_the_creature_and_the_camera_returns_slowly()
    {
        StartBehindCreature();
        float wanted = Vector3.Distance(Eye.Transform.Position, LookedAt);
        for (int i = 0; i < 6; i++)
            AddBox(new Vector3(5 + 7 * i, 2, -2), new Vector3(0.4f, 6, 0.4f));
        bool hidden = false;
        float fastestIn = 0, fastestOut = 0, nearest = wanted, before = wanted;
        Play(12, 60, seconds =>
        {
            Creature.Transform.Position += new Vector3(4 * seconds, 0, 0);
            var way = Eye.Transform.Position - LookedAt;
            hidden |= Physics.Cast(new Ray(LookedAt, way.Normalized()), out _, way.Length(), LayerMask.All & ~Layers.Mask("Actor"));
            fastestOut = MathF.Max(fastestOut, (way.Length() - before) / seconds);
            fastestIn = MathF.Max(fastestIn, (before - way.Length()) / seconds);
            nearest = MathF.Min(nearest, way.Length());
            before = way.Length();
        });
        Assert.False(hidden);
        Assert.InRange(nearest, 1.4f, 2);
        Assert.InRange(fastestIn, 1, 25);
        Assert.InRange(fastestOut, 0.5f, 12);
        Run(3);
        Assert.Equal(wanted, Vector3.Distance(Eye.Transform.Position, LookedAt), 0.05f);
    }
}
