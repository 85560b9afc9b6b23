/*
 * Checks that colliders on interface elements behave as a flat physics world of their own, apart
 * from the 3D one. Element makes such a collider, Falling gives it a body with scaled gravity, and
 * Run lets time pass before places, speeds and events are compared. Several scenes also hold 3D
 * boxes in the same space, which the flat bodies and point queries must not notice.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

/// <summary>Bodies and colliders of interface elements. All numbers are canvas units.</summary>
public sealed class FlatTests : PhysicsTest
{
    /// <summary>
    /// A round element takes its radius from the width alone. The Z of 7 is no default, so a test
    /// can tell whether the physics leaves depth untouched.
    /// </summary>
    private static Collider Element(string name, float x, float y, float width, float height, bool round = false)
    {
        var it = new SceneObject(name, null, rect: true);
        it.Transform.Position = new Vector3(x, y, 7);
        return round
            ? it.Add<SphereCollider>(ball => ball.Radius = width / 2)
            : it.Add<BoxCollider>(box => box.Size = new Vector3(width, height, 0));
    }

    private static RigidBody Falling(Collider collider) => collider.SceneObject.Add<RigidBody>(body => body.GravityScale = 250);

    private void Run(float seconds) => Frames((int)MathF.Round(seconds * 50));

    private static void IsNear(float expected, float actual, float tolerance) =>
        Assert.True(MathF.Abs(expected - actual) <= tolerance, $"Expected {expected} ± {tolerance}, got {actual}");

    [Fact]
    public void Boxes_stack_and_rest_in_the_plane_of_the_canvas()
    {
        Element("Floor", 0, -50, 800, 100);
        Box(new Vector3(0, 200, 0), new Vector3(800, 10, 800)); // in the 3D world, so nothing lands on it
        // The boxes start 2 units apart and shifted by 4 in turn, so the stack has to settle. With
        // the floor's top at 0, box i should rest at 30 + i * 60.
        var boxes = Enumerable.Range(0, 6).Select(i => Falling(Element($"Box{i}", i % 2 * 4, 30 + i * 62, 60, 60))).ToList();
        Run(4);
        for (int i = 0; i < boxes.Count; i++)
        {
            var place = boxes[i].Transform.Position;
            IsNear(30 + i * 60, place.Y, 8);
            IsNear(0, place.X, 20);
            Assert.Equal(7, place.Z);
        }
    }

    [Fact]
    public void Fast_drops_stay_above_a_floor_and_tell_that_they_hit_it()
    {
        var floor = Element("Floor", 0, -20, 2000, 40).SceneObject.Add<Witness>();
        var drops = Enumerable.Range(0, 20).Select(i =>
        {
            // At 2000 units a second a drop covers 40 in a fiftieth of a second, the whole
            // thickness of the floor. The drops are 60 apart and 20 wide, so they do not disturb
            // each other.
            var drop = Falling(Element("Drop", i * 60 - 600, 500, 20, 20, round: true));
            (drop.IsFast, drop.Velocity) = (true, new Vector3(0, -2000, 0));
            return drop;
        }).ToList();
        Run(2);
        Assert.All(drops, drop => IsNear(10, drop.Transform.Position.Y, 3));
        // All drops share one name, so 20 entries mean one blow for each. A drop that bounced and
        // hit again would raise the count.
        Assert.Equal(20, floor.Heard.Count(static heard => heard == "hit Drop"));
    }

    [Fact]
    public void Gravity_and_impulses_are_in_canvas_units()
    {
        Physics.Gravity = new Vector3(0, -20, 0); // as in the game's levels
        var falls = Falling(Element("Stone", 0, 0, 20, 20));
        var flies = Element("Puck", 500, 0, 20, 20).SceneObject.Add<RigidBody>(body => (body.UseGravity, body.Mass) = (false, 2));
        flies.Kick(new Vector3(600, 0, 0));
        Run(1);
        // The expected speed still uses 9.81, although world gravity was set to 20 above. Flat
        // bodies must not follow that setting, which would give about -5000.
        IsNear(-9.81f * 250, falls.Velocity.Y, 80);
        // Impulse 600 on mass 2 gives a speed of 300, which takes the puck from 500 to 800 in a
        // second.
        IsNear(300, flies.Velocity.X, 1);
        IsNear(800, flies.Pose.Position.X, 8);
    }

    [Fact]
    public void A_dragged_body_stops_at_a_wall_and_goes_on_when_the_wall_has_gone()
    {
        var wall = Element("Wall", 300, 0, 40, 400);
        var basket = Element("Basket", 0, 0, 120, 60).SceneObject.Add<RigidBody>(body => (body.UseGravity, body.IsFast) = (false, true));
        basket.SceneObject.Add<TargetJoint>(joint => joint.Target = new Vector3(600, 0, 0));
        Run(1);
        // The wall's near side is at 280 and half the basket is 60 wide, so it stops at 220
        // although its target lies behind the wall.
        IsNear(220, basket.Transform.Position.X, 6);
        wall.SceneObject.DestroyNow();
        Run(1);
        IsNear(600, basket.Transform.Position.X, 6);
    }

    [Fact]
    public void A_moved_paddle_pushes_a_puck_and_triggers_report_it()
    {
        var goal = Element("Goal", 400, 0, 40, 400);
        goal.IsTrigger = true;
        var seen = goal.SceneObject.Add<Witness>();
        var paddle = Element("Paddle", 0, 0, 20, 100).SceneObject.Add<RigidBody>(body => body.IsKinematic = true);
        var puck = Element("Puck", 60, 0, 40, 40, round: true).SceneObject.Add<RigidBody>(body => body.UseGravity = false);
        for (int i = 1; i <= 20; i++)
        {
            // Ten units a frame at 50 frames a second is a speed of 500. The paddle reaches the
            // puck at x = 30, where the 10 of its half width and the radius of 20 fill the gap.
            paddle.MoveTo(new Vector3(i * 10, 0, 0));
            Frames();
        }
        Assert.True(puck.Velocity.X > 400, $"{puck.Velocity}");
        Run(1);
        Assert.Equal("in Puck, out Puck", seen.Take());
    }

    [Fact]
    public void A_point_finds_only_elements_and_in_the_order_of_their_switching_on()
    {
        Box(Vector3.Zero, new Vector3(100));
        var first = Element("First", 0, 0, 100, 100);
        var second = Element("Second", 40, 0, 100, 100, round: true);
        Element("Far", 300, 0, 100, 100);
        var found = new Collider[4];
        // Physics.At returns how many entries it filled. The array is used again by later queries,
        // so only that many may be read.
        Assert.Equal([first, second], found[..Physics.At(new Vector2(30, 0), found)]);
        // This point is inside the square but about 76 from the circle's middle, whose radius is
        // 50.
        Assert.Equal([first], found[..Physics.At(new Vector2(-30, 30), found)]);
        Assert.Equal(0, Physics.At(new Vector2(0, 200), found));
    }
}
