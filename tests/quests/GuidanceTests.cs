/*
 * Checks what leads players to a goal: the ribbon on the ground, the arrow of the main quest, and
 * the walkable ground and colliders on which both they and the players depend. The arrow is tested
 * through GetIndicatorPosition, which gives the mark's own position until a way is found and
 * places along the way after that. It is asked again after each bit of time, as the arrow turns
 * gradually. The last tests cast rays to find colliders that are missing or in the way.
 */
namespace Tamsel.Quests.Tests;

/// <summary>What shows new players the way.</summary>
public class GuidanceTests : WorldTest
{
    [Fact]
    public void A_ribbon_on_the_ground_leads_to_the_end_of_the_dock()
    {
        Arrive();
        var dock = Objects.Find("DockEnd")!;
        var (ribbon, goal) = (dock.GetInChildren<ObjectivePath>(inactive: true)!, dock.Transform.Position);
        Avatar_Local.instance!.Teleport(new Vector3(-2, 1.5f, -17), Quaternion.Identity);
        Run(1);
        // The ribbon must run below a roof, not over it.
        var eaves = new SceneObject("Eaves").Add<BoxCollider>(static roof => roof.Size = new Vector3(30, 0.1f, 30));
        eaves.Transform.Position = Avatar_Local.instance.Transform.Position + new Vector3(0, 2.6f, 0);
        // Activated only now, with the player and the roof in place, so that its first points are
        // already laid out beneath the roof.
        ribbon.SceneObject.SetActive(true);
        Until(() => ribbon.LinePoints.Count > 1, what: "the ribbon");
        Assert.InRange(Vector3.Distance(ribbon.LinePoints[^1], goal), 0, 2);
        Assert.All(ribbon.LinePoints, static point => Assert.InRange(point.Y, 0, 3));
    }

    [Fact]
    public void The_arrow_of_the_quest_leads_around_obstacles()
    {
        Arrive();
        var mark = new SceneObject("Mark");
        var way = mark.Add<MinimapBlipMainQuestNavIndicator>();
        // The sign floats above the lighthouse's rock, which is too steep to climb from here.
        mark.Transform.Position = new Vector3(-13.2f, 9, 16.4f);
        // No way has been found yet, so the first answer is the mark itself.
        Assert.Equal(mark.Transform.Position, way.GetIndicatorPosition());
        Vector3 next = default, player = Avatar_Local.instance!.Transform.Position;
        Until(() => Vector3.Distance(next = way.GetIndicatorPosition(), mark.Transform.Position) > 5, what: "the way");
        // Asks through 60 steps of 0.02 seconds, 1.2 seconds in all, so that the arrow has settled
        // on a place before distances are compared.
        for (int i = 0; i < 60; i++)
        {
            Run(0.02f);
            next = way.GetIndicatorPosition();
        }
        Assert.True(Vector3.Distance(next, player) < Vector3.Distance(mark.Transform.Position, player) - 5);

        // High in the sky is no ground, so no way leads there.
        mark.Transform.Position = new Vector3(0, 300, 0);
        // With no way to be found, the arrow must fall back to exactly the mark's position.
        Until(() => way.GetIndicatorPosition() == mark.Transform.Position, what: "the straight line");
    }

    /// <summary>
    /// Follows the arrow by jumping to the place it shows, again and again, until it shows the mark
    /// itself. A new place within one unit of an earlier one would send the player back.
    /// </summary>
    [Fact]
    public void The_arrow_never_leads_back_to_a_corner_that_the_player_has_passed_during_a_long_search()
    {
        Arrive();
        var way = new SceneObject("Mark").Add<MinimapBlipMainQuestNavIndicator>();
        way.Transform.Position = new Vector3(-13.2f, 9, 16.4f);
        way.checkTime = float.PositiveInfinity; // only the first search takes place
        Vector3 goal = way.GetIndicatorPosition(), next = goal;
        Until(() => Vector3.Distance(next = way.GetIndicatorPosition(), goal) > 5, what: "the way");
        List<Vector3> passed = [];
        // The limit only keeps the loop from running for ever. Reaching it fails the test below,
        // as does a way with fewer than two corners.
        while (passed.Count < 20)
        {
            for (int i = 0; i < 60; i++)
            {
                Run(0.02f);
                next = way.GetIndicatorPosition();
            }
            // The arrow shows the mark itself once no corner is left before it.
            if (next == goal)
                break;
            Assert.All(passed, corner => Assert.True(Vector3.Distance(corner, next) > 1, $"back to {corner}"));
            passed.Add(next);
            Avatar_Local.instance!.Teleport(next, Quaternion.Identity);
        }
        Assert.InRange(passed.Count, 2, 19);
    }

    /// <summary>Corners can be so close together that the player runs past one before the arrow has turned to the next.</summary>
    [Fact]
    public void The_arrow_never_points_back_while_it_turns_to_the_next_place()
    {
        Arrive();
        var way = new SceneObject("Mark").Add<MinimapBlipMainQuestNavIndicator>();
        var player = Avatar_Local.instance!;
        // No way leads into the sky, so the arrow points straight to the mark.
        var start = player.Transform.Position;
        way.Transform.Position = start + new Vector3(1, 300, 0);
        way.GetIndicatorPosition();
        // The arrow stood at x + 1 and now has to turn to x + 3, while the player jumps to x + 2.
        // An arrow that only glides from the old place to the new one would still be behind the
        // player at the next call.
        way.Transform.Position = start + new Vector3(3, 300, 0);
        way.GetIndicatorPosition();
        player.Teleport(start + 2 * Vector3.UnitX, Quaternion.Identity);
        Assert.True(way.GetIndicatorPosition().X > player.Transform.Position.X);
    }

    /// <summary>
    /// Twelve frames of 0.1 seconds make 1.2 seconds but very few calls. A search that did a fixed
    /// small share of its work in each frame would not be done by then.
    /// </summary>
    [Fact]
    public void On_slow_machines_the_way_is_found_as_soon_as_on_others()
    {
        Arrive();
        var way = new SceneObject("Mark").Add<MinimapBlipMainQuestNavIndicator>();
        way.Transform.Position = Objects.Find("GateFront")!.Transform.Position;
        for (int i = 0; i < 12; i++)
        {
            way.GetIndicatorPosition();
            Frame(0.1f);
        }
        Assert.True(way.HasPath);
    }

    /// <summary>
    /// Takes points three units before and behind the gate and moves both to the nearest walkable
    /// ground. A way between them must exist, but it has to bend around the gate, which shows as
    /// more than one corner.
    /// </summary>
    [Fact]
    public void No_way_leads_through_a_gate()
    {
        Arrive();
        var gate = Objects.All<LevelGate>().First(static gate => gate.toLevelID == LevelDefDefines.MARKETPORT).Transform;
        List<Vector3> corners = [];
        Vector3 ahead = 3 * gate.Forward, from = gate.Position + ahead;
        Walkways.Nearest(from, 3, out from);
        Walkways.Nearest(gate.Position - ahead, 3, out var to);
        Assert.NotEqual(PathStatus.None, Walkways.Find(from, to, corners));
        Assert.True(corners.Count > 1);
    }

    /// <summary>
    /// The ray starts two units above the scales and ends one below. Its first hit must lie less
    /// than 0.3 above them; a higher one would be something that keeps players off.
    /// </summary>
    [Fact]
    public void Nothing_keeps_players_off_the_scales()
    {
        Arrive();
        var scales = Objects.Find("Scales")!.Transform.Position;
        Assert.True(Physics.Cast(new Ray(scales + Vector3.UnitY * 2, -Vector3.UnitY), out var hit, 3, ActorBase.COLLISION_LAYER_MASK,
            TriggerRule.Ignore) && hit.Point.Y < scales.Y + 0.3f);
    }

    /// <summary>
    /// The ray falls from eight units above the hut, and its first hit counts. A collider as high
    /// as the flag would be met before the roof and break the limit of 4.
    /// </summary>
    [Fact]
    public void Gliders_land_on_the_roof_of_the_hut_and_not_at_the_height_of_its_flag()
    {
        Arrive();
        var hut = Objects.Find("hut")!.Transform.Position;
        Assert.True(Physics.Cast(new Ray(hut + Vector3.UnitY * 8, -Vector3.UnitY), out var hit, 9, ActorBase.COLLISION_LAYER_MASK,
            TriggerRule.Ignore) && hit.Point.Y < hut.Y + 4);
    }

    [Fact]
    public void Nothing_invisible_stands_around_the_games_of_the_port()
    {
        Arrive();
        Travel(LevelDefDefines.MARKETPORT);
        // Above the hammer of the tower, and in front of the laundry.
        foreach (var (name, from) in new[] { ("TimingStand", new Vector3(1.2f, 2.5f, 2)), ("FlappyStand", new Vector3(0, 0.9f, 2)) })
        {
            // The starting point is given relative to the stand and turned with it, so the check
            // holds wherever the stand is placed. The name is passed along to tell which stand
            // failed.
            var stand = Objects.Find(name)!.Transform;
            Assert.False(Physics.Cast(new Ray(stand.ToWorld(from), -stand.Forward), out _, 1.6f, ActorBase.COLLISION_LAYER_MASK,
                TriggerRule.Ignore), name);
        }
    }
}
