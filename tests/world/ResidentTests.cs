/*
 * Tests the scripted players both in isolation and in the running world. One test feeds Resident
 * objects fixed time steps and checks the moves they return against their round, using
 * DistanceToRound. The other lets a player arrive and waits until Bramble turns and acts.
 */
namespace Tamsel.World.Tests;

/// <summary>The server's scripted players.</summary>
public class ResidentTests : WorldTest
{
    private const float Step = 0.2f;

    [Fact]
    public void Residents_keep_to_their_rounds_and_do_more_than_walk()
    {
        var facts = Part<WorldFacts>();
        var residents = facts.Levels.Values.SelectMany(level => level.Residents).ToList();
        Assert.NotEmpty(residents);
        foreach (var resident in residents)
        {
            var figure = new Resident(1, resident.Name, facts.Look(resident.Look), resident.Round);
            var last = (Vector3?)null;
            int actions = 0;
            for (float time = 0; time < 600; time += Step)
            {
                if (figure.Live(Step, []) is not { } move)
                    continue;
                var place = move.To.Position;
                Assert.True(DistanceToRound(resident.Round, place) < 1, $"{resident.Name} strays to {place}");
                // A step of 0.2 allows less than 0.48 units horizontally, and height has its own
                // limit. The first move has no predecessor and passes.
                Assert.True(last is not { } before || Vector3.Distance(before with { Y = place.Y }, place) < 2.4f * Step
                    && MathF.Abs(before.Y - place.Y) < 0.4f, $"{resident.Name} jumps to {place}");
                last = place;
                actions += move.Action > 0 ? 1 : 0;
            }
            Assert.InRange(actions, 5, 60);
        }
    }

    [Fact]
    public void Residents_greet_players_who_come_near()
    {
        Arrive();
        var (bramble, avatar) = (Other("Bramble"), Avatar_Local.instance!);
        Until(() =>
        {
            var way = avatar.Transform.Position - bramble.Transform.Position;
            // The angle below still uses the way from before the teleport, so a later poll judges
            // the new place.
            if (way.Length() > 4)
                avatar.Teleport(bramble.Transform.Position + new Vector3(2, 0.3f, 0), Rotations.FromAngles(0, -90, 0));
            return bramble.AnimationInAction && Maths.Angle(bramble.Transform.Forward, way with { Y = 0 }) < 15;
        }, 120, "a greeting");
    }

    private static float DistanceToRound(List<Vector3> round, Vector3 place) => Enumerable.Range(0, round.Count).Min(i =>
    {
        // The modulo closes the round from the last point to the first. Clamping keeps the nearest
        // point on the leg: with a leg from 0 to 4 and a place at 6, 24 / 16 = 1.5 becomes 1, and
        // the distance is 2.
        var (from, way) = (round[i], round[(i + 1) % round.Count] - round[i]);
        return Vector3.Distance(place, from + way * Maths.Clamp01(Vector3.Dot(place - from, way) / way.LengthSquared()));
    });
}
