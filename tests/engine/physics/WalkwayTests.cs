/*
 * Checks the ways that Walkways finds over the colliders of a world, and how a WalkAgent follows
 * them frame by frame. Find fills _corners anew at each call, so a test has to read the list
 * before it searches again. The list leaves out the start, which is why Length takes it as an
 * argument, and ends at the goal if the way is complete. Start and goal are 9.5 apart in a
 * straight line along Z.
 */
using System.Numerics;

namespace Tamsel.Engine.Tests;

public sealed class WalkwayTests : PhysicsTest
{
    private static readonly Vector3 _start = new(0.25f, 0, -4.75f), _goal = new(0.25f, 0, 4.75f);
    private readonly List<Vector3> _corners = [];

    private float Length(Vector3 from)
    {
        float length = 0;
        foreach (var corner in _corners)
        {
            length += Vector3.Distance(from, corner);
            from = corner;
        }
        return length;
    }

    [Fact]
    public void A_way_leads_around_a_wall_and_is_straight_when_the_wall_has_gone()
    {
        Ground();
        var wall = Box(new Vector3(0, 1, 0), new Vector3(8, 2, 0.5f));
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners));
        Assert.Contains(_corners, static corner => MathF.Abs(corner.X) > 4);
        // The shortest line around the end of the wall at x = 4 is about 12.2 long: twice √(3.75²
        // + 4.5²) ≈ 5.86, and 0.5 along the end.
        Assert.InRange(Length(_start), 12, 15);
        Assert.Equal(_goal, _corners[^1]);

        wall.SceneObject.DestroyNow();
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners));
        Assert.Equal([_goal], _corners);

        // This wall is wider than the ground, so nothing leads around it. The way must end on the
        // near side, where Z is negative.
        Box(new Vector3(0, 1, 0), new Vector3(60, 2, 0.5f));
        Assert.Equal(PathStatus.Partial, Walkways.Find(_start, _goal, _corners));
        Assert.InRange(_corners[^1].Z, -1.5f, -0.4f);
        // The start hangs 50 above the ground. There is no way at all then, and the corners of the
        // last search must be gone too.
        Assert.Equal(PathStatus.None, Walkways.Find(new Vector3(0, 50, 0), _goal, _corners));
        Assert.Empty(_corners);
    }

    [Fact]
    public void Ways_lead_through_deep_water_only_if_the_way_around_is_long_and_those_of_animals_never()
    {
        Ground();
        const int water = 6;
        (Walkways.Ground, Walkways.Water) = (~(1 << water), 1 << water);
        var pond = Box(new Vector3(0, 0.5f, 0), new Vector3(8, 1, 3));
        pond.SceneObject.Layer = water;
        foreach (bool isAnimal in new[] { false, true })
        {
            Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners, isAnimal));
            Assert.Contains(_corners, static corner => MathF.Abs(corner.X) > 3.9f);
        }
        pond.SceneObject.DestroyNow();
        Box(new Vector3(0, 0.5f, 0), new Vector3(60, 1, 3)).SceneObject.Layer = water;
        // Lakes stay where they are, so the depth at each place is only measured once. This forgets it.
        Walkways.Ground = LayerMask.All;
        Walkways.Ground = ~(1 << water);
        Assert.Equal(PathStatus.Partial, Walkways.Find(_start, _goal, _corners, isAnimal: true));
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners));
        // The lake is wider than the ground, so the way goes straight through it and is hardly
        // longer than 9.5.
        Assert.InRange(Length(_start), 9.4f, 10.5f);

        // A bridge beside the straight way, with steps at both ends.
        Box(new Vector3(5, 1.1f, 0), new Vector3(2, 0.2f, 4.6f));
        // The tops of the steps are at 0.3, 0.6 and 0.9, and the bridge follows at 1.2. The
        // highest step ends at z = 2.3, just where the bridge does.
        for (int i = 1; i <= 3; i++)
        {
            foreach (int side in new[] { -1, 1 })
                Box(new Vector3(5, i * 0.15f, side * (4.4f - i * 0.6f)), new Vector3(2, i * 0.3f, 0.6f));
        }
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners));
        // The way over the bridge is about 12 long at least, against 9.5 through the water. It is
        // only chosen if deep water costs more than its length.
        Assert.Contains(_corners, static corner => corner.X > 3.9f);
    }

    [Fact]
    public void Animals_walk_around_roots_that_others_climb_over_and_may_leave_them()
    {
        Ground();
        Box(Vector3.Zero, new Vector3(8, 0.6f, 3), new Vector3(0, 0, 20));
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners));
        Assert.Equal([_goal], _corners);
        Assert.Equal(PathStatus.Complete, Walkways.Find(_start, _goal, _corners, isAnimal: true));
        Assert.True(_corners.Count > 1);
        // This start is on the root. An animal avoids stepping onto it, but must still find a way
        // down when it is there already.
        Assert.Equal(PathStatus.Complete, Walkways.Find(new Vector3(0.25f, 0.4f, 0.25f), _goal, _corners, isAnimal: true));
    }

    [Fact]
    public void Ways_lead_over_steps_and_bridges_and_below_them()
    {
        Ground();
        Box(new Vector3(0, 2.9f, 0), new Vector3(4, 0.2f, 20)); // a bridge
        // Each step is 0.4 higher than the one before. The last has its top at 2.8 and the bridge
        // at 3, while the first has no height at all.
        for (int i = 0; i < 8; i++)
            Box(new Vector3(0, i * 0.2f, 14 - i * 0.5f), new Vector3(4, i * 0.4f, 0.5f)); // stairs up to it
        Assert.Equal(PathStatus.Complete, Walkways.Find(new Vector3(0.25f, 0, 17), new Vector3(0.25f, 3, -6), _corners));
        Assert.InRange(Length(new Vector3(0.25f, 0, 17)), 23, 26);
        // This way crosses below the bridge, so ground and bridge must be kept apart as two floors
        // at the same place. The goal as the single corner shows that the way is straight.
        Assert.Equal(PathStatus.Complete, Walkways.Find(new Vector3(-6, 0, 0), new Vector3(6, 0, 0), _corners));
        Assert.Single(_corners);
        Assert.True(Walkways.Nearest(new Vector3(0, 3.3f, 0), 1, out var place));
        Assert.Equal(3, place.Y, 0.01f);
    }

    [Fact]
    public void Agents_walk_around_a_wall_one_search_a_frame_and_stop_at_their_destination()
    {
        Ground(height: static (_, z) => z * 0.1f);
        Box(new Vector3(0, 1, 0), new Vector3(8, 4, 0.5f));
        var agents = Enumerable.Range(0, 3).Select(i =>
        {
            var it = new SceneObject("Walker");
            it.Transform.Position = _start + new Vector3(i * 0.5f, -0.475f, 0);
            return it.Add<WalkAgent>(agent => (agent.Speed, agent.StoppingDistance) = (3, i * 0.5f));
        }).ToList();
        foreach (var agent in agents)
            agent.Destination = _goal;
        Frames();
        // Only one search runs in a frame, so after the first frame the first agent has its way
        // and the others still wait.
        Assert.Equal([false, true, true], agents.ConvertAll(static agent => agent.IsWaiting));
        bool touched = false;
        for (int i = 0; i < 400; i++)
        {
            Frames();
            // The bounds are those of the wall with a small margin. One frame inside them is
            // enough to fail, as the result is gathered over the whole walk.
            touched |= agents.Exists(static agent => agent.Transform.Position is { Z: > -0.4f and < 0.4f, X: > -4.1f and < 4.1f });
        }
        Assert.False(touched);
        for (int i = 0; i < 3; i++)
        {
            var place = agents[i].Transform.Position;
            Assert.False(agents[i].HasPath);
            // Agent i stops i * 0.5 before the goal. The distance is measured flat, because the
            // ground rises by 0.1 for each unit of Z.
            Assert.InRange(Vector3.Distance(place, _goal with { Y = place.Y }), i * 0.5f - 0.15f, i * 0.5f + 0.15f);
            Assert.Equal(place.Z * 0.1f, place.Y, 0.02f);
        }
    }

    [Fact]
    public void An_agent_that_arrives_while_it_waits_for_its_next_way_goes_on()
    {
        Ground();
        var agents = Enumerable.Range(0, 2).Select(static _ => new SceneObject("Walker").Add<WalkAgent>()).ToList();
        foreach (var agent in agents)
            agent.Destination = new Vector3(2, 0, 0);
        Frames(3);
        // Brings the second agent close to its place. The new goals then make it wait while the
        // way of the first is searched, so it can arrive on its old way meanwhile, which must not
        // end its new walk.
        while (agents[1].Remaining > 0.1f)
            Frames();
        foreach (var agent in agents)
            agent.Destination = _goal;
        Frames(300);
        Assert.All(agents, static agent => Assert.InRange(Vector3.Distance(agent.Transform.Position, _goal), 0, 0.15f));
    }

    [Fact]
    public void Animals_turn_around_instead_of_walking_backwards()
    {
        Ground();
        var sheep = new SceneObject("Sheep").Add<WalkAgent>(static agent => (agent.IsAnimal, agent.TurnSpeed) = (true, 110));
        sheep.Destination = new Vector3(0.5f, 0, -4);
        float ahead = 0;
        for (int i = 0; i < 400; i++)
        {
            Frames();
            // Keeps the lowest speed along the direction in which the sheep looks; below zero, it
            // walks backwards. A fifth of its full speed is tolerated while it turns.
            ahead = MathF.Min(ahead, Vector3.Dot(sheep.Velocity, sheep.Transform.Forward));
        }
        Assert.InRange(ahead, -0.2f * sheep.Speed, 0);
        Assert.InRange(Vector3.Distance(sheep.Transform.Position, sheep.Destination), 0, 0.15f);
    }

    [Theory]
    [InlineData(0.6f, 0.02f)]
    [InlineData(0, 0.3f)]
    public void Agents_have_no_speed_after_their_way_also_on_slopes_and_on_slow_machines(float slope, float frame)
    {
        Ground(height: (_, z) => z * slope);
        var agent = new SceneObject("Walker").Add<WalkAgent>();
        agent.Destination = new Vector3(0, 2 * slope, 2);
        // Six seconds in both cases: 300 frames of 0.02 or 20 of 0.3. The velocity must be exactly
        // zero afterwards, without a tolerance.
        Frames((int)(6 / frame), frame);
        Assert.Equal((false, Vector3.Zero), (agent.HasPath, agent.Velocity));
    }
}
